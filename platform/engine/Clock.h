#pragma once

#include <cstdint>

namespace platform {

// The machine's time, unless a test has taken the clock over (see Headless).
class Clock {
public:
    static int64_t UnixMillis(); // since 1970, UTC
    static double Seconds();     // since the program began; never goes back
    static int64_t Millis();     // as Seconds
    // As Millis, but it goes on while the machine sleeps.
    static int64_t MillisWithSleep();
    // From now on time stands still but for Advance; Release gives it back to the machine.
    static void Hold(int64_t unixMillis);
    static void Advance(double seconds);
    static void Release();
};

} // namespace platform
