#pragma once

#include "game/state/ProjectState.h"

namespace game {

// How projects begin, and what a power-up promises.
struct DevelopmentStart : ProjectState {
    static void CallSuccessPer(); // of a power-up, in per cent
    static void StartGame();
    static void StartOwnConsole();
    static void FinishOwnConsole();
};

} // namespace game
