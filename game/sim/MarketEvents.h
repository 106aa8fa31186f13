#pragma once

#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"

namespace game {

// New consoles and old ones, and the expo.
struct MarketEvents : EventState, ConsoleState, CursorState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);

private:
    static void PrepareStage();
    static void PresentConsole();
    static void InviteToExpo();
    static void AnnounceEnd();
};

} // namespace game
