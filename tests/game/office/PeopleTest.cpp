/*
 * Runs the office tick by tick and watches what people do over time: working, talking, receiving
 * visitors, throwing points, moving and leaving. OfficeTest repeats its tests in all three
 * offices, while WorkTest uses the first one with a project under way. Both inherit from Office
 * and so read and set the shared static state directly. Many tests first let 1000 ticks pass, so
 * that people have reached their places, then set up a situation and tick on until it is resolved.
 */
#include <gtest/gtest.h>

#include "game/sim/EventQueue.h"
#include "game/state/ContractState.h"
#include "game/state/ShopState.h"
#include "tests/shared/Office.h"

// An operation of the sanitizer that the tests are built with; not every compiler brings the header.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*taken)(const volatile void*, size_t),
                                                         void (*given)(const volatile void*));

namespace game {
namespace {

int32_t allocations = 0;

// Runs inside the allocation itself, so it must not allocate and does nothing but count.
void CountAllocation(const volatile void*, size_t) {
    ++allocations;
}

class OfficeTest : public testing::TestWithParam<int32_t>, protected Office {
protected:
    OfficeTest() : Office(GetParam()) {}

    // Work of another kind in each month, and none in every fifth.
    static void ChangeProject(int32_t month) {
        // Months 0 to 3 have modes 0, 1, 5 and 8. Month 4 has mode 0 again but no work, as the
        // next line sets it to 0.
        KikakuMode = Ints<5>{0, 1, 5, 8, 0}[month % 5];
        KikakuSigotoNow = month % 5 == 4 ? 0 : 50;
        KikakuSigotoMax = 100;
        KikakuPara = {};
        KikakuPara[4] = 40;
        ContractState::ZyuchuPara[0] = {30, 0, 400, 0};
        KikakuNewHardPara = {0, 90, 90, 0};
    }
    // Desk and employee point at each other, so both directions have to change together. With the
    // same desk twice nothing changes.
    static void SwapDesks(int32_t one, int32_t other) {
        std::swap(DeskSyain[one], DeskSyain[other]);
        SyainMyDesk[DeskSyain[one]] = one;
        SyainMyDesk[DeskSyain[other]] = other;
    }
};

TEST_P(OfficeTest, LivesForYears) {
    // A test lasts 30 months, 16,800 ticks. The limit is longer than a month, which gives people
    // time to walk to a desk that was swapped.
    static constexpr int32_t month = 560, longest = 700;
    GameMax = 1;
    AddVisitor(0, 20);
    AddVisitor(1, 21);
    Ints<20> away; // ticks since somebody sat at the own desk
    // The call returns 0 if the hook can't be installed, and without it the check for allocations
    // would pass unnoticed. It is installed anew for each office, so one allocation may count
    // several times, but what matters is whether there are none.
    ASSERT_GE(__sanitizer_install_malloc_and_free_hooks(CountAllocation, [](const volatile void*) {}), 1);

    for (int32_t tick = 0; tick < month * 30; ++tick) {
        if (tick % month == 0) {
            ChangeProject(tick / month);
            // The desk at 0 is left out of the swaps.
            SwapDesks(1 + Chance::Rndm(KaishaZisyaMax - 1), 1 + Chance::Rndm(KaishaZisyaMax - 1));
        }
        ShopState::ItemRaikyakuRndGo = tick % 900 == 0; // an item seller may come
        // Emptied in every round, so that events don't pile up over the months.
        EventMode = {};
        // Reset right before the tick, so that the test's own allocations don't count.
        allocations = 0;
        Tick();
        const bool thrown = std::any_of(HumanBallTime.begin(), HumanBallTime.end(),
                                        [](int32_t time) { return time == 1 || time == 2; });
        ASSERT_TRUE(allocations == 0 || thrown) << "tick " << tick; // a sound may be loaded

        for (int32_t human = 0; human < KaishaZisyaMax; ++human) {
            // Starts again at 0 as soon as the person sits at the own desk, so it measures one
            // absence and not their sum.
            away[human] = SitsAtOwnDesk(human) ? 0 : away[human] + 1;
            ASSERT_LT(away[human], longest) << "person " << human << " at " << HumanNowPoint[human];
            ASSERT_TRUE(HumanDegree[human] >= -90 && HumanDegree[human] <= 270);
        }
    }
}

// Somebody talks, another asks, and a visitor is there: nothing of it goes on in the next office.
TEST_P(OfficeTest, MovesWithEverybody) {
    Ticks(1000);
    const int32_t visitor = AddVisitor(0, 20);
    // Talks begin by chance, so the test waits for one, with a limit and a check after it.
    for (int32_t tick = 0; tick < 100'000 && HumanMode[1] != Activity::Talks; ++tick) {
        Tick();
    }
    ASSERT_EQ(HumanMode[1], Activity::Talks);
    const auto things = [] { return std::count(ObjecEnabled.begin(), ObjecEnabled.end(), 1); };
    // Without the furniture, whose number differs between offices, the objects that remain can be
    // compared before and after the move.
    const auto before = things() - OfficeObjecMax;

    // Has to be kept before the move, which sets KaishaZisyaMax for the new office.
    const int32_t staff = KaishaZisyaMax;
    KaishaOffice = (KaishaOffice + 1) % 3;
    Layout::CallHikkosi(KaishaOffice);
    // From the last office the move goes back to the first. Whoever finds no seat there takes one
    // object along, and in an office with enough seats this is 0.
    const int32_t left = std::max(staff - KaishaZisyaMax, 0);
    EXPECT_EQ(things() - OfficeObjecMax, before - left);
    EXPECT_EQ(HumanNowPoint[visitor], Outside);

    Ticks(800);
    for (int32_t human = 0; human < std::min(staff, KaishaZisyaMax); ++human) {
        // After 800 ticks nobody may be stuck: a person sits, does something or is in a meeting.
        EXPECT_TRUE(Sits(human) || HumanMode[human] != 0 || HumanMeetMode[human] != 0) << human;
        EXPECT_EQ(DeskSyain[SyainMyDesk[human]], human);
    }
}

TEST_P(OfficeTest, InterviewsTwoEmployeesAndLeaves) {
    Ticks(1000);
    const int32_t visitor = AddVisitor(0, 20);
    // The visitor is put straight to the counter, about to choose somebody, which skips the way
    // in.
    HumanNowPoint[visitor] = Counter;
    PutAt(visitor, Counter);
    HumanMode[visitor] = Activity::Chooses;

    int32_t interviews = 0;
    for (int32_t tick = 0; tick < 3000 && HumanNowPoint[visitor] != Outside; ++tick) {
        Tick();
        // An interview lasts many ticks, but its time is 1 in just one of them, so each is counted
        // once.
        interviews += HumanMode[visitor] == Activity::Interviews && HumanTime[visitor] == 1;
    }
    EXPECT_EQ(HumanNowPoint[visitor], Outside);
    EXPECT_EQ(interviews, 2);
}

TEST_P(OfficeTest, SellsItemsToThePresident) {
    const int32_t visitor = AddVisitor(1, 20);
    VisitorHuman[0] = visitor;
    Ticks(1000);
    // The seller may come in this single tick. Afterwards the flag is taken back, so that the
    // visit isn't started again.
    ShopState::ItemRaikyakuRndGo = 1;
    Tick();
    ShopState::ItemRaikyakuRndGo = 0;
    // Cleared so that the loop below stops at the seller's event and not at an older one.
    EventMode = {};
    for (int32_t tick = 0; tick < 1000 && EventMode[0] == 0; ++tick) {
        Tick();
    }
    EXPECT_EQ(EventMode[0], 7);
    Ticks(1000);
    EXPECT_EQ(HumanNowPoint[visitor], Outside);
}

INSTANTIATE_TEST_SUITE_P(Offices, OfficeTest, testing::Values(0, 1, 2));

class WorkTest : public testing::Test, protected Office {
protected:
    // People get 1000 ticks to sit down before there is work, so a point is thrown after the test
    // has set its own conditions.
    WorkTest() : Office(0) {
        Ticks(1000);
        KikakuSigotoNow = KikakuSigotoMax = 100;
    }
    // The first point that somebody throws.
    static int32_t Thrower() {
        // Gives the person back while the point is still in the air. If nobody throws within 1000
        // ticks it ends with an exception, which one test below expects.
        for (int32_t tick = 0; tick < 1000; ++tick) {
            Tick();
            for (int32_t human = 0; human < HumanMax; ++human) {
                if (HumanBallTime[human] >= 1) {
                    return human;
                }
            }
        }
        throw std::runtime_error("nobody threw a point");
    }
};

TEST_F(WorkTest, APauseHoldsOnlyARunningProject) {
    KikakuStopTime = 1;
    Tick();
    EXPECT_EQ(KikakuDevelop, 0);

    // Without a project the pause must not keep people from resting, so somebody's stamina has to
    // rise above 50 within 20 ticks.
    KikakuSigotoNow = 0; // abandoned meanwhile
    HumanTairyoku.Fill(50);
    Ticks(20);
    EXPECT_GT(*std::max_element(HumanTairyoku.begin(), HumanTairyoku.end()),
              50); // people rest at their desks
}

TEST_F(WorkTest, APromisedPointGrowsInTheAir) {
    ZisyaYoyakuHonou.Fill(1);
    KikakuMode = Project::Contract;
    // The customer wants 500 of the third kind and nothing else.
    ContractState::ZyuchuPara[0] = {0, 0, 500, 0};
    const int32_t human = Thrower();
    // A promised point starts at 0 and gets its value in flight, up to 50. The promise is used up
    // as it is thrown.
    EXPECT_EQ(HumanBallMode[human], 2);
    EXPECT_EQ(HumanBallNumber[human], 0);
    EXPECT_EQ(ZisyaYoyakuHonou[HumanZisya[human]], 0);
    Ticks(100);
    const int32_t grown = HumanBallNumber[human];
    EXPECT_TRUE(grown > 0 && grown <= 50) << grown;
    // Where the point lands depends on its kind: 6 goes to the research data, and here the others
    // go to the third project value.
    const int32_t before = HumanBallIndex[human] == 6 ? KaishaData : KikakuPara[2];
    Ticks(5);
    // Others may score in the same ticks, so the sum can grow by more than this point.
    EXPECT_GE((HumanBallIndex[human] == 6 ? KaishaData : KikakuPara[2]) - before, grown);
}

TEST_F(WorkTest, TheFirstPointIsExplained) {
    EventMode = {};
    Thrower();
    Ticks(300);
    EXPECT_EQ(EventMode[0], EventQueue::Help);
    EXPECT_EQ(EventTemp[0], Advice::Points);
    // Further points in these 300 ticks must not queue the same help again.
    EXPECT_EQ(std::ranges::count(EventMode, EventQueue::Help), 1);
}

TEST_F(WorkTest, AFinishedContractGetsNoMorePoints) {
    KikakuMode = Project::Contract;
    // A contract that asks for nothing is fulfilled from the start.
    ContractState::ZyuchuPara[0] = {};
    EXPECT_THROW(Thrower(), std::runtime_error);
}

// The colleague doesn't listen to an empty place for ever, but works.
TEST_F(WorkTest, ATalkEndsWithADismissal) {
    // Gives the number of people when nobody listens, which the loop below takes as a sign to go
    // on.
    const auto listener = [] {
        return int32_t(std::ranges::find(HumanMode, Activity::Listens) - HumanMode.begin());
    };
    while (listener() == HumanMode.size()) {
        Tick();
    }
    // Kept before the dismissal, since afterwards the search might find somebody else or nobody.
    const int32_t human = listener();
    TakeOut(HumanMeetSyain[human]);
    Ticks(2);
    EXPECT_NE(HumanMode[human], Activity::Listens);
}

TEST_F(WorkTest, WhoeverLeavesMakesRoom) {
    EXPECT_FALSE(BringIn(9)); // every seat is taken
    TakeOut(3);
    // An employee who leaves gets the same state as an applicant who can be hired.
    EXPECT_EQ(SyainEnabled[3], 1);
    Ticks(2);
    // The chair counts as free again, and the next one hired gets exactly this desk.
    EXPECT_EQ(ObjecPoint[ChairMainObjec[3]], -1);
    Hire(9);
    EXPECT_EQ(SyainMyDesk[9], 3);
    Ticks(1000);
    EXPECT_TRUE(SitsAtOwnDesk(SyainHuman[9]) || HumanMeetMode[SyainHuman[9]] != 0);
}

} // namespace
} // namespace game
