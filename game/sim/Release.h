#pragma once

#include "game/state/GameState.h"

namespace game {

// A finished game goes to the shops, and four reviewers say what they think.
struct Release : GameState, SalesState {
    static void ReleaseProject();

private:
    static void Review();
};

} // namespace game
