#pragma once

#include <cstdint>
#include <functional>

namespace pelta {

// Calls step(0) to step(count - 1) on the UI thread and waits for them. On behalf of another thread, they
// take at most so many milliseconds of each frame (and the last one's time), so that the screen goes on.
void RunInSlices(int32_t count, int32_t millis, const std::function<void(int32_t)>& step);

} // namespace pelta
