#pragma once

#include "framework/core/JRandom.h"

namespace game {

// Every random decision of the game's rules, so that the same seed plays the same game.
struct Chance {
    static inline pelta::JRandom Rnd;
    // 0 to n - 1.
    static int32_t Rndm(int32_t n);
};

} // namespace game
