#pragma once

#include <cstdint>
#include <random>

#include "framework/core/Text.h"

namespace pelta {

// The random source of the game and the framework: the same seed gives the same numbers.
class JRandom {
public:
    // From now on every seed is 0, so that a recorded play meets the same numbers again.
    static inline bool FixedSeed = false;

    JRandom() = default; // seeded with the time when it is first asked
    explicit JRandom(int64_t seed) { SetSeed(seed); }

    void SetSeed(int64_t seed); // its low 32 bits count
    int32_t NextInt();          // 0 to 2147483646
    // 0 to |n| - 1; any number for n = 0.
    int32_t NextInt(int32_t n);
    int64_t NextLong() { return NextInt(); }

private:
    bool seeded_ = false;
    std::mt19937 random_;
};

class Extensions {
public:
    // What follows the point, with the number's sign.
    static double GetDecimals(double value);
    // So many places before the point, padded with blanks, and after it, cut off.
    static String ToString(double value, int32_t figures, int32_t decimals);
};

} // namespace pelta
