#include "framework/core/ClockTime.h"

#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/core/JThread.h"
#include "platform/engine/Clock.h"

namespace pelta {
namespace {

constexpr int64_t Device = 1'700'000'000'000, Server = 1'000'000'000'000, Hour = 3'600'000;

// Where the device has no clock of that kind.
struct ClockTimeTest : testing::Test {
    ClockTimeTest() {
        Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
        platform::Clock::Hold(Device);
    }
};

void ExpectSoon(int64_t time) {
    for (int i = 0; i < 10'000 && ClockTime::GetTime() != time; i++) {
        JThread::Sleep(1);
    }
    EXPECT_EQ(ClockTime::GetTime(), time);
}

TEST_F(ClockTimeTest, FollowsTheTimeThatPassesWhateverThePlayerDoes) {
    EXPECT_EQ(ClockTime::GetTime(), Device) << "until the server tells";
    ClockTime::SetTime(Server, 1);
    platform::Clock::Advance(0.3);
    ExpectSoon(Server + 300);
    platform::Clock::Hold(Device - Hour);
    JThread::Sleep(50);
    ExpectSoon(Server + 300);
    platform::Clock::Hold(Device + Hour);
    ExpectSoon(Server + 1300);
    ClockTime::Destroy();
    EXPECT_EQ(ClockTime::GetTime(), Device + Hour);
}

// The application ends while requests still stamp themselves, and a reply sets the time.
TEST_F(ClockTimeTest, IsReadWhileItIsSetAndDestroyed) {
    std::atomic<int> reading = 4, wrong = 0;
    for (int i = 0; i < 4; i++) {
        JThread([&] {
            for (int reads = 0; reads < 20'000; reads++) {
                int64_t time = ClockTime::GetTime();
                wrong += time != Server && time != Device;
            }
            reading--;
        }).Start();
    }
    while (reading > 0) {
        ClockTime::SetTime(Server, 1);
        ClockTime::Destroy();
    }
    EXPECT_EQ(wrong, 0);
    EXPECT_TRUE(JThread::AbortAll(600'000, [] {})) << "its threads end";
}

} // namespace
} // namespace pelta
