#include <gtest/gtest.h>

#include <thread>

#include "framework/core/Exception.h"
#include "framework/core/Profiler.h"
#include "framework/core/VersionCode.h"

namespace pelta {
namespace {

TEST(VersionCode, TellsTheVersionOfWhatIsBeingRead) {
    VersionCode code(3);
    EXPECT_EQ(code.OpenWrite().ToByteArray(), (Bytes{0, 0, 0, 3}));
    {
        auto outer = code.OpenRead({0, 0, 0, 1, 7});
        EXPECT_EQ(outer->Read(), 7);
        {
            auto inner = code.OpenRead({0, 0, 0, 2});
            EXPECT_EQ(code, 2);
        }
        EXPECT_EQ(code, 1);
        EXPECT_EQ(code.OpenWrite().ToByteArray(), (Bytes{0, 0, 0, 1})) << "written anew while the old one is read";
    }
    EXPECT_EQ(code, 3);
    EXPECT_THROW(code.OpenRead({0, 0, 0, 4}), Exception);
    EXPECT_ANY_THROW(code.OpenRead({0, 0}));
    EXPECT_EQ(code, 3);
}

TEST(Profiler, GivesEachSampleItsTime) {
    using namespace std::chrono_literals;
    for (Profiler::Modes mode : {Profiler::Modes::Normal, Profiler::Modes::Unit, Profiler::Modes::Flat}) {
        Profiler::SetEnabled(true, mode);
        {
            Profiler::Sample outer(u"outer");
            Profiler::Sample inner(u"inner");
            std::this_thread::sleep_for(50ms);
        }
        Profiler::FrameUpdate();
        Profiler::SecondUpdate();
        EXPECT_GE(Profiler::GetSampleTime(u"inner"), 50);
        EXPECT_EQ(Profiler::GetSampleTime(u"outer") >= Profiler::GetSampleTime(u"inner"), mode == Profiler::Modes::Normal);
    }
}

} // namespace
} // namespace pelta
