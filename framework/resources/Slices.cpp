#include "framework/resources/Slices.h"

#include <chrono>

#include "framework/core/JThread.h"
#include "framework/core/UiThread.h"

namespace pelta {

void RunInSlices(int32_t count, int32_t millis, const std::function<void(int32_t)>& step) {
    using Clock = std::chrono::steady_clock;
    const bool worker = !UiThread::IsCurrent();
    int32_t next = 0, lastFrame = -1;
    Clock::time_point end;
    auto slice = [&] {
        // What threads ask for is done several times in a frame, but one slice is enough for it. There may be
        // no next frame, when the UI thread waits for this very thread.
        int32_t frame = worker ? UiThread::GetTotalFrames() : 0;
        if (frame == std::exchange(lastFrame, frame) && Clock::now() < end + std::chrono::milliseconds(100)) {
            return false;
        }
        end = Clock::now() + std::chrono::milliseconds(millis);
        do {
            step(next++);
        } while (next < count && (!worker || Clock::now() < end));
        end = Clock::now();
        return true;
    };
    while (next < count) {
        if (!UiThread::Run(slice)) {
            JThread::Sleep(1);
        }
    }
}

} // namespace pelta
