// What the market and the press do to games and fans.
#include "game/state/FanState.h"
#include "tests/game/sim/Events.h"

namespace game {
namespace {

class SalesEventsTest : public EventsTest, protected FanState {
protected:
    SalesEventsTest() {
        GameEnabled[4] = MarketStage::OnSale;
        GameTitle[4] = u"大冒険";
        // Game 4 and slot 1 refer to each other. The numbers differ, so a row taken for a slot
        // would show.
        GameHanbai[4] = 1;
        HanbaiGame[1] = 4;
    }
};

TEST_F(SalesEventsTest, ReportsThePlaceOfTheFirstWeek) {
    struct Case {
        int32_t Place;
        const char16_t* Text;
    };
    HanbaiWeekly[1][0] = 12'345;
    // The places lie on both sides of each change of tone: 10 and 11, then 30 and 31, from where
    // the place is no longer named.
    for (const Case& c : {Case{1, u"売上チャートは…1位でした!!どのくらい"},
                          {10, u"10位でした!!みごと"},
                          {11, u"11位でした。惜しくも"},
                          {30, u"30位でした。なんとか"},
                          {31, u"売上チャートは…圏外"}}) {
        HanbaiChart[1][0] = c.Place;
        const pelta::String said = Tell(FirstWeek, 1);
        EXPECT_TRUE(Has(said, c.Text)) << pelta::ToUtf8(said);
        EXPECT_TRUE(Has(said, u"大冒険の一週目")) << pelta::ToUtf8(said);
        EXPECT_TRUE(Has(said, u"12,345本")) << pelta::ToUtf8(said);
    }
}

TEST_F(SalesEventsTest, CelebratesCopiesAsEachLanguageCountsThem) {
    // The same number of copies in both, but Japanese counts in units of ten thousand.
    for (const auto& [language, copies] : {std::pair{u"ja-JP", u"が10万本"}, {u"en-US", u"が100,000"}}) {
        pelta::Speak(language);
        const pelta::String said = Tell(Milestone, 4, Past::FirstMilestone);
        EXPECT_TRUE(Has(said, copies)) << pelta::ToUtf8(said);
    }
}

TEST_F(SalesEventsTest, ARecallCostsEveryCopy) {
    // The cost is 12 hundredths a copy, cut to whole numbers: 83 copies make 9.96 and so 9. For
    // two thousand million copies, 12 times the number no longer fits into 32 bits.
    for (auto [copies, cost] : {std::pair(2'000'000, -240'000), {83, -9}, {2'000'000'000, -240'000'000}}) {
        GameSyukka[4] = copies;
        Tell(BugFound, 1, 4);
        EXPECT_EQ(EventNextShikin, cost);
        EXPECT_EQ(GameEnabled[4], MarketStage::Ended);
    }
    EXPECT_LE(ZinkoHenka[4][1], -15);
}

TEST_F(SalesEventsTest, OnlyNewcomersProfitFromTelevision) {
    // 200 fans are the limit: this group gains nothing, while 199 beside it still gain at least
    // 17.
    GameZinko[2][1] = 200;
    GameZinko[2][0] = 199;
    KaishaNinki = 60;
    Tell(Coverage, 4, 4);
    EXPECT_EQ(ZinkoHenka[2][1], 0);
    EXPECT_GE(ZinkoHenka[2][0], 17);
    EXPECT_EQ(KaishaNinki, 60);
    EXPECT_EQ(HanbaiNinkiLong[1], 20);
    EXPECT_EQ(FlowState::ModeForm, ScreenNumber::Event);
}

TEST_F(SalesEventsTest, FansGrowUp) {
    // Each group moves up by one: the 40 pupils are found in row 1 afterwards and the 6 of row 3
    // in row 4, whose old fans are gone. New pupils fill row 0.
    GameZinko = {{40, 20}, {1, 2}, {3, 4}, {5, 6}, {100, 60}};
    Tell(FanGenerations);
    const Ints<2>& pupils = GameZinko[0];
    // 40, 50 or 65 % of the boys and 5 % less of the girls
    const std::pair<int32_t, int32_t> seen{pupils[0], pupils[1]};
    // One draw decides for boys and girls together, so the numbers must come in these pairs and
    // not mixed.
    EXPECT_TRUE(seen == std::pair(28, 14) || seen == std::pair(35, 18) || seen == std::pair(45, 24));
    EXPECT_EQ(GameZinko[1][0], 40);
    EXPECT_EQ(GameZinko[4][1], 6);
}

TEST_F(SalesEventsTest, ANewLevelOfAGenreOpensDirections) {
    struct Case {
        int32_t Level, Before, After;
    };
    // Level 20 and 52 bring two points, level 30 none. The limit of 80 is looked at before adding,
    // so 79 still becomes 81 while 80 stays.
    for (const Case& c : {Case{52, 79, 81}, {52, 80, 80}, {30, 12, 12}, {20, 12, 14}}) {
        ZyanruLevel[3] = c.Level;
        HoukouPointMax = c.Before;
        const pelta::String said = Tell(LevelUp, 0, 3);
        EXPECT_EQ(HoukouPointMax, c.After);
        EXPECT_EQ(Has(said, u"2ﾎﾟｲﾝﾄ増加"), c.After != c.Before);
        EXPECT_TRUE(Has(said, pelta::Text(u"Lv", c.Level / 10)));
    }
}

} // namespace
} // namespace game
