#pragma once

#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"

namespace game {

// New consoles and old ones, and the expo.
struct MarketEvents : EventState, ConsoleState, CursorState {
    static void OpenStage(); // for a new console or the awards
    static void InviteToExpo();
    static void AnnounceEnd(); // of a console

private:
    static void PresentConsole();
};

} // namespace game
