/*
 * Times nested profiler samples in each mode and across the moment the profiler is switched on.
 * Sleeps set the lower bounds. Totals are read after FrameUpdate and then SecondUpdate, once the
 * samples have gone out of scope.
 */
#include "framework/graphics/Profiler.h"

#include <gtest/gtest.h>

#include "framework/core/JThread.h"

namespace pelta {
namespace {

struct Times {
    double outer, inner, passed;
};

Times Measure(Profiler::Modes mode) {
    Profiler::SetMode(mode);
    Profiler::SetEnabled(true);
    const auto begin = std::chrono::steady_clock::now();
    {
        Profiler::Sample outer(u"outer");
        JThread::Sleep(2);
        Profiler::Sample inner(u"inner");
        JThread::Sleep(50);
    }
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - begin;
    Profiler::FrameUpdate();
    Profiler::SecondUpdate();
    return {Profiler::GetSampleTime(u"outer"), Profiler::GetSampleTime(u"inner"), passed.count()};
}

TEST(Profiler, CountsWhatIsWithinASampleInNormalModeOnly) {
    Times normal = Measure(Profiler::Modes::Normal);
    EXPECT_GE(normal.inner, 50);
    EXPECT_GE(normal.outer, normal.inner + 2);
    for (Profiler::Modes mode : {Profiler::Modes::Unit, Profiler::Modes::Flat}) {
        Times own = Measure(mode);
        EXPECT_GE(own.inner, 50);
        EXPECT_GE(own.outer, 2);
        // Outside Normal mode each stretch counts for one sample. If outer held inner's time too,
        // the sum would be at least 102 ms, with only about 52 passed.
        EXPECT_LE(own.outer + own.inner, own.passed);
    }
}

TEST(Profiler, TakesNothingWhileItIsOff) {
    {
        // Begun while the profiler is off, so it stays at 0 although it ends after the switch.
        Profiler::Sample before(u"before");
        Profiler::SetEnabled(true);
        Profiler::Sample within(u"within");
        JThread::Sleep(2);
    }
    Profiler::FrameUpdate();
    Profiler::SecondUpdate();
    EXPECT_EQ(Profiler::GetSampleTime(u"before"), 0);
    EXPECT_GE(Profiler::GetSampleTime(u"within"), 2);
}

} // namespace
} // namespace pelta
