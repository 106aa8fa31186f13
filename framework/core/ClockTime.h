#pragma once

#include <cstdint>

#include "framework/core/Upcall.h"

namespace pelta {

// A current time that the player can't move by changing the device's clock. The server sets it; from then on
// it follows the time that passes. Before that it is the device's clock.
class ClockTime {
public:
    // Milliseconds since 1970 UTC, and how often the time is carried on.
    static void SetTime(int64_t time, int32_t precision);
    static int64_t GetTime();
    // Asks the server again, on a thread of its own, until it answers.
    static void UpdateServerTime();
    static inline Upcall<void()> AskServer; // sets the time, or raises the error
    static void Destroy();
};

} // namespace pelta
