#pragma once

#include "game/state/EventState.h"

namespace game {

// People who come and go, contracts, moves, advice, and the end of the game.
struct CompanyEvents : EventState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);
};

} // namespace game
