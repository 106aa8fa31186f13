#pragma once

#include "game/state/EventState.h"

namespace game {

// New consoles and old ones, the awards, and the expo.
struct MarketEvents : EventState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);
};

} // namespace game
