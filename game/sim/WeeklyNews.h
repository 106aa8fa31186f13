#pragma once

#include "game/state/EventState.h"

namespace game {

// The magazine and the letters that come in a week, and what the company has reached.
struct WeeklyNews : EventState {
    static void StepNews();
};

} // namespace game
