#pragma once

#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/GameState.h"

namespace game {

// What the information screens list.
struct Lists : CursorState, GameState, ConsoleState {
    static void Games();      // the latest first
    static void Consoles();   // those on sale, the most common first
    static void OpenMarket(); // the screen that shows the consoles
};

} // namespace game
