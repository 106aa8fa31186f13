#pragma once

#include <cstdint>
#include <functional>

namespace pelta {

// Calls step(0) to step(count - 1) on the UI thread and waits for them. After so many milliseconds the next
// frame comes first, when the caller is another thread.
void RunInSlices(int32_t count, int32_t millis, const std::function<void(int32_t)>& step);

} // namespace pelta
