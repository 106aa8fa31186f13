#pragma once

#include <cstdint>
#include <functional>

namespace pelta {

class UiQueue;

// Puts work off: it runs on the UI thread, in the first frame after its time has come. Any thread may post.
class Handler {
public:
    explicit Handler(UiQueue& queue) : queue_(queue) {}

    void Post(std::function<void()> start);
    void PostDelayed(std::function<void()> start, int64_t delayMillis);
    void PostAtTime(std::function<void()> start, int64_t uptimeMillis); // by JSystem::CurrentTimeMillis

private:
    UiQueue& queue_;
};

} // namespace pelta
