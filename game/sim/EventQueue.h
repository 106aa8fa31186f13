#pragma once

#include "game/state/EventState.h"

namespace game {

// What happens waits here until the office is free; then one event at a time is told.
struct EventQueue : EventState {
    static void AddEvent(int32_t event, int32_t argument = 0, int32_t argument2 = 0);
    static void DoEvent();
};

} // namespace game
