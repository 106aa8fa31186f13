#pragma once

#include "game/state/ExpoState.h"
#include "game/state/StaffState.h"

namespace game {

// Whom the people of the expo and of the shops' queue look like.
struct CrowdFaces : ExpoState, StaffState {
    static void LookLike(int32_t person, int32_t staff); // by catalogue number
    // Somebody whom companies employ.
    static int32_t Anybody();
};

} // namespace game
