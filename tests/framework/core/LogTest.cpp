#include "framework/core/Log.h"

#include "framework/core/ClockTime.h"
#include "framework/core/JSystem.h"
#include "framework/core/JThread.h"
#include "framework/core/PeltaException.h"
#include "tests/platform/engine/TemporaryHome.h"

namespace pelta {
namespace {

using LogTest = platform::HomeTest;

TEST_F(LogTest, TellsItsListenerWhetherItPrintsOrNot) {
    struct Listener : LogListener {
        std::vector<String> texts;
        void OnRecvLog(const String& log) override { texts.push_back(log); }
    } listener;
    Log::SetListener(&listener);
    EXPECT_EQ(Log::Error(u"a save", IllegalFileException(u"damaged")), u"IllegalFile:a save");
    Log::Info(u"only for the console");
    Log::SetListener(nullptr);
    EXPECT_EQ(listener.texts, std::vector<String>{u"IllegalFile:a save"});
}

TEST_F(LogTest, KeepsLinesForTheNextRun) {
    Log::Write(u"一行目");
    Log::Write(u"b");
    EXPECT_EQ(Log::Read(), u"一行目\nb\n");
    Log::Delete();
    EXPECT_EQ(Log::Read(), u"");
}

TEST(ClockTime, GoesOnFromTheServersTime) {
    int64_t device = JSystem::CurrentTimeMillis();
    EXPECT_NEAR(double(ClockTime::GetTime()), double(device), 100);
    constexpr int64_t Server = 1'000'000'000'000;
    ClockTime::SetTime(Server, 10);
    JThread::Sleep(300);
    EXPECT_GE(ClockTime::GetTime(), Server + 200);
    EXPECT_LE(ClockTime::GetTime(), Server + 1000);
    ClockTime::Destroy();
    EXPECT_TRUE(JThread::AbortAll(2000, [] {})) << "its thread ends";
}

} // namespace
} // namespace pelta
