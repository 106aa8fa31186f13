#pragma once

#include "game/state/InfoState.h"
#include "game/state/ProjectState.h"

namespace game {

// The company has nothing to make any more.
struct ProjectEnd : ProjectState, InfoState {
    static void Close();   // and the bar shows the company again
    static void Abandon(); // with the points that are still in the air
};

} // namespace game
