#pragma once

#include "game/state/EventState.h"
#include "game/state/FanState.h"

namespace game {

struct Article;

// Articles of the magazine, and letters from fans.
struct MagazineEvents : EventState, FanState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);

private:
    static constexpr int32_t FirstLetter = 40, NewestGameLetter = 45, Disappointed = 46;

    static void Print();
    static pelta::String Write(const Article& article);
    static void Vary(int32_t limit); // what the article wins
};

} // namespace game
