#pragma once

#include "game/state/ClockState.h"

namespace game {

// What the calendar brings: each new week, month and year, and what happens at certain hours of a week.
struct Calendar : ClockState {
    static void NewWeek();
    static void Hour(); // once in each tick of the office, after the clock
};

} // namespace game
