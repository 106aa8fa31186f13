#pragma once

#include "game/state/ExpoState.h"

namespace game {

// The visitors of the expo, who come, look at our booth and go on.
struct ExpoCrowd : ExpoState {
    static void StepExpo();
};

} // namespace game
