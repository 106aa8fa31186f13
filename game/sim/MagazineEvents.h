#pragma once

#include "game/state/EventState.h"
#include "game/state/FanState.h"

namespace game {

struct Article;

// Articles of the magazine, and letters from fans.
struct MagazineEvents : EventState, FanState {
    static void Print();

private:
    static pelta::String Write(const Article& article);
    static void Vary(int32_t limit); // what the article wins
};

} // namespace game
