#include "framework/resources/Slices.h"

#include <chrono>

#include "framework/app/IApplication.h"

namespace pelta {

void RunInSlices(int32_t count, int32_t millis, const std::function<void(int32_t)>& step) {
    using Clock = std::chrono::steady_clock;
    for (int32_t next = 0; next < count;) {
        IApplication::RunOnUiThread([&] {
            auto end = Clock::now() + std::chrono::milliseconds(millis);
            do {
                step(next++);
            } while (next < count && Clock::now() < end);
        });
    }
}

} // namespace pelta
