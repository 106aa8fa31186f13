#pragma once

#include "game/state/SceneState.h"

namespace game {

// Somebody works on a game alone, step by step, while the player looks on.
struct Scenes : SceneState {
    static void StepScene();
};

} // namespace game
