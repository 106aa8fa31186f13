/*
 * Hands work to the UI thread, either directly or through the queue with a delay.
 */
#include "framework/app/Handler.h"

#include "framework/app/IApplication.h"
#include "framework/core/JSystem.h"

namespace pelta {

void Handler::Post(std::function<void()> start) {
    IApplication::RunOnUiThread(std::move(start), false);
}

void Handler::PostDelayed(std::function<void()> start, int64_t delayMillis) {
    queue_.PostDelayed(std::move(start), delayMillis);
}

void Handler::PostAtTime(std::function<void()> start, int64_t uptimeMillis) {
    // The queue wants a delay, so a time already past gives a negative one.
    queue_.PostDelayed(std::move(start), uptimeMillis - JSystem::CurrentTimeMillis());
}

} // namespace pelta
