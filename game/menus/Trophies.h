#pragma once

#include "game/state/AwardState.h"
#include "game/state/CursorState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// What the company has won at the yearly awards, an award a page.
struct Trophies : AwardState, CursorState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static void DrawWins(pelta::Graphics& g);
    static void DrawDescription(pelta::Graphics& g);
};

} // namespace game
