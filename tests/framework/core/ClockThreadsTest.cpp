#include "framework/core/ClockTime.h"

#include <gtest/gtest.h>

#include <latch>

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
    constexpr int Readers = 4;
    std::latch ready(Readers);
    std::atomic<bool> over = false;
    std::atomic<int> wrong = 0;
    for (int i = 0; i < Readers; i++) {
        JThread([&] {
            ready.count_down();
            while (!over) {
                int64_t time = ClockTime::GetTime();
                wrong += time != Server && time != Device;
            }
        }).Start();
    }
    ready.wait();
    // Each time starts a thread, which on a busy machine waits long for its turn.
    for (int times = 0; times < 100; times++) {
        ClockTime::SetTime(Server, 1);
        ClockTime::Destroy();
    }
    over = true;
    EXPECT_TRUE(JThread::AbortAll(600'000, [] {})) << "its threads end";
    EXPECT_EQ(wrong, 0);
}

} // namespace
} // namespace pelta
