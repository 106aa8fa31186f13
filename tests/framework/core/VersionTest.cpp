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
    struct Case {
        Profiler::Modes mode;
        double outer;
    };
    for (Case c : {Case{Profiler::Modes::Normal, 30}, Case{Profiler::Modes::Unit, 10}, Case{Profiler::Modes::Flat, 10}}) {
        Profiler::SetEnabled(true, c.mode);
        {
            Profiler::Sample outer(u"outer");
            std::this_thread::sleep_for(10ms);
            Profiler::Sample inner(u"inner");
            std::this_thread::sleep_for(20ms);
        }
        Profiler::FrameUpdate();
        Profiler::SecondUpdate();
        EXPECT_GE(Profiler::GetSampleTime(u"outer"), c.outer);
        EXPECT_LT(Profiler::GetSampleTime(u"outer"), c.outer + 9);
        EXPECT_GE(Profiler::GetSampleTime(u"inner"), 20);
    }
}

} // namespace
} // namespace pelta
