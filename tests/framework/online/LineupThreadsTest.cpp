#include "framework/online/LineupManager.h"
#include "tests/shared/Lineup.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using LineupThreads = StandInTest;

// How often each product was shown is part of what the game saves, also while a worker chooses one.
TEST_F(LineupThreads, CountWhileTheGameSaves) {
    StoreLineup(u"0,12\n12,1", u"12\ttext@x@@0@0,5");
    LineupManager lineup;
    RunWorkers(
        1, [&](int) { lineup.Start(1); }, [&] { lineup.Write(); });
    EXPECT_EQ(lineup.Write().size(), 2u + 13);
}

} // namespace
} // namespace pelta
