#pragma once

#include "game/state/EventState.h"

namespace game {

// What happens to games on sale, to fans, and in the press.
struct SalesEvents : EventState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);
};

} // namespace game
