#include "framework/bridge/JavaPlugin.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/DisplayMetrics.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using DeviceThreads = WorkersTest;

TEST_F(DeviceThreads, FactsAreTheSameOnEveryThread) {
    RunWorkers(
        4,
        [](int) {
            for (int i = 0; i < 100; i++) {
                EXPECT_EQ(PeltaPlugin::GetPackageName(), u"game.company");
                EXPECT_EQ(PeltaPlugin::GetReleaseNumber(), u"13");
                EXPECT_EQ(JavaPlugin::GetUtcOffset(u"Asia/Tokyo"), 32400000);
                EXPECT_GT(DisplayMetrics::Density(), 0);
            }
        },
        [] {
            EXPECT_EQ(PeltaPlugin::GetReleaseNumber(), u"13");
            DisplayMetrics::Update();
        });
}

} // namespace
} // namespace pelta
