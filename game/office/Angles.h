#pragma once

#include "game/state/Values.h"

namespace game {

// Angles and distances in the game's own whole numbers.
struct Angles {
    // The way from one place to another in degrees, 0 to 359: 0 to the right, 90 up.
    static int32_t Atan2(int32_t x1, int32_t y1, int32_t x2, int32_t y2);

    // Along the two sides, not straight across.
    static int32_t Distan(int32_t x1, int32_t y1, int32_t x2, int32_t y2) {
        return std::abs(x2 - x1) + std::abs(y2 - y1);
    }

    static const Ints<240> sintbl, costbl; // 256 for 1, by 1.5 degrees

private:
    static const Ints<16, 16> atantbl; // by y and x: 1024 for a right angle
};

} // namespace game
