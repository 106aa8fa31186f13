#pragma once

#include "game/state/ProjectState.h"

namespace game {

// How the work on projects begins.
struct DevelopmentStart : ProjectState {
    // What ProjectStart has begun is planned, and goes into development.
    static void StartGame();
    static void StartOwnConsole();
    static void StartSecondHalf(); // of the own console

private:
    static int32_t Recognition();
    static void Inherit(int32_t game); // what a sequel has from the game before it
    static void WelcomePairing();
    static void BeginHalf(int32_t mode, int32_t firstTarget);
};

} // namespace game
