#include "platform/engine/Clock.h"

#include <atomic>
#include <chrono>

namespace platform {
namespace {

const auto Begin = std::chrono::steady_clock::now();
std::atomic<bool> held = false;
std::atomic<int64_t> heldUnixMicros = 0;
std::atomic<int64_t> heldMicros = 0;

int64_t Micros(auto duration) {
    return std::chrono::duration_cast<std::chrono::microseconds>(duration).count();
}

} // namespace

int64_t Clock::UnixMillis() {
    return (held ? heldUnixMicros.load() : Micros(std::chrono::system_clock::now().time_since_epoch())) /
           1000;
}

double Clock::Seconds() {
    return double(held ? heldMicros.load() : Micros(std::chrono::steady_clock::now() - Begin)) / 1e6;
}

void Clock::Hold(int64_t unixMillis) {
    heldMicros = Micros(std::chrono::steady_clock::now() - Begin);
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
