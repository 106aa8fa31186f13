// Which news a week brings.
#include "game/sim/WeeklyNews.h"
#include "game/state/AwardState.h"
#include "game/state/FanState.h"
#include "tests/game/sim/Events.h"

namespace game {
namespace {

class WeeklyNewsTest : public EventsTest {
protected:
    using Event = std::array<int32_t, 3>;

    // A test opens the news it is about by setting its NewsTalk back to a low number.
    WeeklyNewsTest() {
        TimeDay = 300;
        NewsTalk.Fill(10); // all is told
    }
    // The queue is emptied first, so that only this week's events are read. The first EventMode of
    // 0 ends the list. TimeDay isn't moved on here.
    static std::vector<Event> Week() {
        EventMode.Fill(0);
        WeeklyNews::StepNews();
        std::vector<Event> events;
        for (int32_t i = 0; EventMode[i] != 0; ++i) {
            events.push_back({EventMode[i], EventTemp[i], EventTemp2[i]});
        }
        return events;
    }
    using Events = std::vector<Event>;
};

TEST_F(WeeklyNewsTest, PrintsOneArticleAWeek) {
    KaishaBestHonsu[3] = 1'200'000;
    // Article 13 is open as well, but with 1,200,000 copies it doesn't come: the fourth week is
    // empty.
    NewsTalk[11] = NewsTalk[12] = NewsTalk[13] = NewsTalk[46] = 0;
    EXPECT_EQ(Week(), (Events{{Article, 11, 0}}));
    NewsTalk[46] = 1; // a letter takes the place
    EXPECT_EQ(Week(), (Events{{Article, 46, 0}}));
    EXPECT_EQ(Week(), (Events{{Article, 12, 0}}));
    EXPECT_EQ(Week(), Events{});
}

TEST_F(WeeklyNewsTest, VisitorsOfTheExpoWrite) {
    GameMax = 3;
    EventCall[19] = TimeDay;
    NewsTalk[60] = 2;
    NewsTalk[61] = 1;
    int32_t letters = 0;
    // Which week brings the letter is left open. The sum over forty weeks shows that it comes, and
    // that it doesn't come twice.
    for (int32_t week = 0; week < 40; ++week) {
        letters += int32_t(std::ranges::count(Week(), Event{Article, 61, 0}));
    }
    EXPECT_EQ(letters, 1);
}

TEST_F(WeeklyNewsTest, RemindsOfALongSilence) {
    GameMax = 1;
    EventCall[19] = TimeDay - 45;
    EXPECT_EQ(Week(), (Events{{Research, 4, 0}, {Research, 4, 0}}));
    EXPECT_EQ(Week(), Events{});
}

TEST_F(WeeklyNewsTest, AnAdvertisementTellsAfterThreeWeeks) {
    EventCall[1] = 1;
    FanState::GameZinko[1][0] = 100;
    EventCall[15] = 1;
    EXPECT_EQ(Week(), Events{});
    EXPECT_EQ(Week(), Events{});
    // These fans are set after two weeks of waiting, and their event follows a week behind the
    // first one. The lack of money is told in the same week as the first.
    FanState::GameZinko[3][1] = 100;
    Shikin = 500;
    EXPECT_EQ(Week(), (Events{{MoreFans, 1, 0}, {EmergencyFunds, 0, 0}}));
    EXPECT_EQ(Week(), (Events{{MoreFans, 16, 0}}));
}

TEST_F(WeeklyNewsTest, MakersCourtTheLargest) {
    const int32_t console = HardPointIndex[24];
    AwardState::TaisyoZyusyoMax[AwardState::GrandPrize] = 2;
    // One copy less than 16 million leaves the console where it was, and exactly 16 million brings
    // it back.
    KaishaBestHonsu[0] = 15'999'999;
    Week();
    EXPECT_EQ(HardEnabled[console], MarketStage::Ended);
    KaishaBestHonsu[0] = 16'000'000;
    Week();
    EXPECT_EQ(HardEnabled[console], MarketStage::Announced);
}

} // namespace
} // namespace game
