#include "framework/core/ClockTime.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"
#include "framework/online/PeltaBase.h"

namespace pelta {
namespace {

// Follows the device's clock by its steps: never back, and never more than a second at once.
class ClockTimeCounter : public std::enable_shared_from_this<ClockTimeCounter> {
public:
    int64_t Now() const { return now_; }

    void SetTime(int64_t time, int32_t precision) {
        std::lock_guard guard(lock_);
        now_ = time;
        lastUpdateTime_ = JSystem::CurrentTimeMillis();
        precision_ = precision;
        if (!th_) {
            th_ = JThread([self = shared_from_this()] { self->Run(); });
            th_.Start();
        }
    }
    void Stop() {
        stop_ = true;
        std::lock_guard guard(lock_);
        th_.Interrupt();
    }

private:
    void Run() {
        while (!stop_) {
            int32_t pause;
            {
                std::lock_guard guard(lock_);
                int64_t device = JSystem::CurrentTimeMillis();
                now_ += std::clamp<int64_t>(device - lastUpdateTime_, 0, 1000);
                lastUpdateTime_ = device;
                pause = precision_;
            }
            JThread::Sleep(pause);
        }
    }

    std::atomic<int64_t> now_ = 0;
    std::atomic<bool> stop_ = false;
    std::mutex lock_;
    int64_t lastUpdateTime_ = 0;
    int32_t precision_ = 10;
    JThread th_;
};

std::atomic<bool> isSetTime = false;
std::atomic<std::shared_ptr<ClockTimeCounter>> counter;
std::atomic<bool> serverTimeUpdating = false;

// Answers whether asking is over: the server answered, or it has no such service.
bool AskServer() {
    try {
        [[maybe_unused]] auto connection = PeltaBase::GetInstance().ReadyConnection();
        PeltaBase::GetInstance().ConnectTime();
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
    if (!PeltaPlugin::SetClockTime(time, precision)) {
        std::shared_ptr<ClockTimeCounter> none, made = std::make_shared<ClockTimeCounter>();
        counter.compare_exchange_strong(none, made);
        counter.load()->SetTime(time, precision);
    }
    isSetTime = true;
}

int64_t ClockTime::GetTime() {
    if (!isSetTime) {
        return JSystem::CurrentTimeMillis();
    }
    std::shared_ptr<ClockTimeCounter> counting = counter;
    return counting ? counting->Now() : PeltaPlugin::GetClockTime();
}

void ClockTime::UpdateServerTime() {
    if (!isSetTime || !counter.load() || serverTimeUpdating.exchange(true)) {
        return;
    }
    JThread([] {
        struct Done {
            ~Done() { serverTimeUpdating = false; }
        } done;
        constexpr int64_t Seconds[] = {5, 15, 30, 60};
        for (size_t wait = 0; !AskServer(); wait = std::min(wait + 1, std::size(Seconds) - 1)) {
            JThread::Sleep(Seconds[wait] * 1000);
        }
    }).Start();
}

void ClockTime::Destroy() {
    if (std::shared_ptr<ClockTimeCounter> counting = counter.exchange(nullptr)) {
        counting->Stop();
    }
}

} // namespace pelta
