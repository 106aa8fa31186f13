#pragma once

#include "game/state/EventState.h"

namespace game {

// Stages of a project, its end, and what comes between.
struct DevelopmentEvents : EventState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);
};

} // namespace game
