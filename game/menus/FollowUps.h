#pragma once

#include "game/sim/Talk.h"

namespace game {

// What happens when the player has heard a talk to its end.
struct FollowUps : FollowUp {
    // 0 leads to nothing.
    static void Run(int32_t number);
};

} // namespace game
