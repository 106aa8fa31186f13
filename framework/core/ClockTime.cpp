#include "framework/core/ClockTime.h"

#include "framework/core/Device.h"
#include "framework/core/Finally.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"

namespace pelta {
namespace {

std::atomic<bool> isSetTime = false;
std::atomic<bool> counting = false;
std::atomic<int64_t> now = 0; // while counting

std::mutex lock; // guards what follows, and each step
int64_t lastUpdateTime = 0;
int32_t precision = 0;
int32_t counter = 0; // the number of the thread that counts

// Follows the device's clock by its steps: never back, and never more than a second at once.
void Count(int32_t self) {
    for (;;) {
        int32_t pause;
        {
            std::lock_guard guard(lock);
            if (counter != self) {
                return;
            }
            int64_t device = JSystem::CurrentTimeMillis();
            now += std::clamp<int64_t>(device - lastUpdateTime, 0, 1000);
            lastUpdateTime = device;
            pause = precision;
        }
        JThread::Sleep(pause);
    }
}

void SetCounter(int64_t time, int32_t pause) {
    std::lock_guard guard(lock);
    now = time;
    lastUpdateTime = JSystem::CurrentTimeMillis();
    precision = pause;
    if (!counting) {
        JThread([self = ++counter] { Count(self); }).Start();
        counting = true;
    }
}

std::atomic<bool> serverTimeUpdating = false;

// Answers whether asking is over: the server answered, or it has no such service.
bool TryServer() {
    try {
        ClockTime::AskServer();
        return true;
    } catch (const std::exception& error) {
        if (std::string_view(error.what()).find("404") == std::string_view::npos) {
            return false;
        }
        Log::Info(u"time.php : " + ToUtf16(error.what()));
        return true;
    }
}

} // namespace

void ClockTime::SetTime(int64_t time, int32_t precision) {
    if (!Device::SetClockTime(time, precision)) {
        SetCounter(time, precision);
    }
    isSetTime = true;
}

int64_t ClockTime::GetTime() {
    if (counting) {
        return now;
    }
    return isSetTime ? Device::GetClockTime() : JSystem::CurrentTimeMillis();
}

void ClockTime::UpdateServerTime() {
    if (!counting || serverTimeUpdating.exchange(true)) {
        return;
    }
    JThread([] {
        Finally done([] { serverTimeUpdating = false; });
        constexpr int64_t Seconds[] = {5, 15, 30, 60};
        for (size_t wait = 0; !TryServer(); wait = std::min(wait + 1, std::size(Seconds) - 1)) {
            JThread::Sleep(Seconds[wait] * 1000);
        }
    }).Start();
}

void ClockTime::Destroy() {
    std::lock_guard guard(lock);
    counting = false;
    counter++;
}

} // namespace pelta
