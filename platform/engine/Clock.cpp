/*
 * Answers what time it is, from the machine's clocks or, while time is held, from two stored
 * counters. Hold fills both counters before it raises the flag, Advance moves both by the same
 * amount, and Release lowers the flag, so that the next question goes to the machine again.
 */
#include "platform/engine/Clock.h"

#include <ctime>

#include <atomic>
#include <chrono>

namespace platform {
namespace {

int64_t MillisSinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return int64_t(time.tv_sec) * 1000 + time.tv_nsec / 1'000'000;
}

const auto Begin = std::chrono::steady_clock::now();
const int64_t BeginSinceBoot = MillisSinceBoot();
std::atomic<bool> held = false;
std::atomic<int64_t> heldUnixMicros = 0;
std::atomic<int64_t> heldMicros = 0;

int64_t Micros(auto duration) {
    return std::chrono::duration_cast<std::chrono::microseconds>(duration).count();
}

int64_t MicrosSinceBegin() {
    return held ? heldMicros.load() : Micros(std::chrono::steady_clock::now() - Begin);
}

} // namespace

int64_t Clock::UnixMillis() {
    return (held ? heldUnixMicros.load() : Micros(std::chrono::system_clock::now().time_since_epoch())) /
           1000;
}

double Clock::Seconds() {
    return double(MicrosSinceBegin()) / 1e6;
}

int64_t Clock::Millis() {
    return MicrosSinceBegin() / 1000;
}

int64_t Clock::MillisWithSleep() {
    return held ? heldMicros / 1000 : MillisSinceBoot() - BeginSinceBoot;
}

// With 2.4 seconds gone, time is held at 3,000,000 microseconds. The next whole second lies ahead
// of the last reading, so Seconds doesn't step back here.
void Clock::Hold(int64_t unixMillis) {
    // From a whole second on, so that what is rounded in a test is rounded alike each time.
    heldMicros = (MicrosSinceBegin() / 1'000'000 + 1) * 1'000'000;
    heldUnixMicros = unixMillis * 1000;
    held = true;
}

void Clock::Advance(double seconds) {
    heldMicros += int64_t(seconds * 1e6);
    heldUnixMicros += int64_t(seconds * 1e6);
}

void Clock::Release() {
    held = false;
}

} // namespace platform
