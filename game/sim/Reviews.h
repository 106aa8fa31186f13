#pragma once

#include "game/state/GameState.h"
#include "game/state/ProjectState.h"

namespace game {

// Four reviewers play a game before it comes out, each with a taste of their own.
struct Reviews : GameState, ProjectState {
    static void ReviewProject(); // 1 to 10 points each
    static void Comment();       // a sentence each

private:
    static int32_t Rating(int32_t reviewer);
    static int32_t Score(int32_t rating);
};

} // namespace game
