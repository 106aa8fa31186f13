// How the player plans a game, until its development starts.
#include "game/menus/Proposal.h"

#include "game/sim/ProjectUndo.h"
#include "game/state/ClockState.h"
#include "tests/game/menus/Company.h"

namespace game {
namespace {

using namespace pelta;

// Keys go straight to the planning screens, while money, prices and choices are set in the fields
// behind them. Tests begin on the plan's top row with the first console, genre, content and policy
// chosen and no sequel.
class ProposalTest : public CompanyTest, public GenreState, public ConsoleState, public ShopState {
protected:
    enum Screen {
        Plan = 13,
        List = 16,
        Consoles = 21,
        Games = 23,
        Policies = 41,
        SequelPlan = 45,
        Points = 51
    };

    ProposalTest() {
        KikakuSeries = -1;
        KikakuHard = KikakuZyanru = KikakuNaiyo = KikakuHousin = 0;
        Shikin = 100'000;
        Open(Plan);
    }
    static void Open(int32_t sheet) {
        ModeForm = sheet;
        StatusY = 0;
    }
    static void Press(std::initializer_list<int32_t> keys) {
        for (int32_t key : keys) {
            // The overload for several keys hides the inherited Press, so the base has to be named
            // here.
            CompanyTest::Press(key);
        }
    }
    static void StartDevelopment() {
        // Up from the top row goes around to the button at the bottom. Select there pays and opens
        // the directions, where the same two keys reach the start. The money must cover the cost,
        // or the second pair of keys goes to another screen.
        Open(Plan);
        Press({Up, Select, Up, Select});
    }
};

TEST_F(ProposalTest, CostsWhatItsChoicesDo) {
    // Genre and content make 500 together here, beside the console's 500 times its factor in whole
    // hundreds. A factor of 200 gives 500 * 2 + 500 = 1500, 150 counts like 100, and 90 leaves
    // just the 500. A policy of 30 turns 1000 into 1300.
    HardKaihatuhi[0] = 500;
    ZyanruHiyou[0] = 300;
    NaiyoHiyou[0] = 100;
    NaiyoNinkiNow[0] = 20;
    struct Case {
        int32_t Factor, Policy, Cost;
    };
    // Half a factor counts for nothing.
    for (const Case& c :
         {Case{100, 0, 1000}, {150, 0, 1000}, {200, 0, 1500}, {90, 0, 500}, {100, 30, 1300}}) {
        HardHiyouKeisu[0] = c.Factor;
        HousinHiyou[0] = c.Policy;
        // One short is refused and takes nothing; the exact cost below is accepted.
        Shikin = c.Cost - 1;
        Open(Plan);
        Press({Up, Select});
        ExpectMessage(MessageNumber::NoMoney, Plan);
        EXPECT_EQ(Shikin, c.Cost - 1);
        Shikin = c.Cost;
        Press({Select});
        EXPECT_EQ(ModeForm, Points);
        EXPECT_EQ(Shikin, 0);
        // Leaving the directions pays the whole cost back. Without that, going back and forth
        // would charge the player twice.
        Press({Back});
        EXPECT_EQ(ModeForm, Plan);
        EXPECT_EQ(StatusY, 4) << "on the button that led there";
        EXPECT_EQ(Shikin, c.Cost);
    }
}

TEST_F(ProposalTest, ChoosesFromListsThatOpenWhereTheChoiceIs) {
    for (int32_t genre = 0; genre < ZyanruMax; ++genre) {
        ZyanruEnabled[genre] = genre % 2 == 0 ? 2 : 1; // every other one is known
    }
    KikakuZyanru = 14;
    Press({Down, Select});
    EXPECT_EQ(ModeForm, List);
    // The division rounds up because genre 0 is among the known ones: of seven genres, 0, 2, 4 and
    // 6 make four entries. Genre 14 is entry 7, which is row 1 of the second page.
    EXPECT_EQ(ListMax, (ZyanruMax + 1) / 2);
    EXPECT_EQ(FormX, 1);
    EXPECT_EQ(StatusY, 1);
    // One row up is entry 6, genre 12.
    Press({Up, Select});
    EXPECT_EQ(KikakuZyanru, 12);
    EXPECT_EQ(ModeForm, Plan);
    EXPECT_EQ(StatusY, 1);

    // The plan opens again on the genre's row 1, so two steps down reach the policy in row 3.
    Press({Down, Down, Select});
    EXPECT_EQ(ModeForm, Policies);
    // The list opens on policy 0, and Up goes around to the last one, number 4.
    Press({Up, Select});
    EXPECT_EQ(KikakuHousin, 4);
    EXPECT_EQ(ModeForm, Plan);
    EXPECT_EQ(StatusY, 3);

    Press({Up, Up, Up, Select});
    EXPECT_EQ(ModeForm, Consoles);
    EXPECT_EQ(HardList[StatusX], KikakuHard);
}

TEST_F(ProposalTest, OffersGamesOfTheHallOfFameForASequel) {
    Open(SequelPlan);
    // The button at the bottom refuses as long as no game is chosen to be continued.
    Press({Up, Select});
    ExpectTalk(SequelPlan, u"何の続編");
    Press({Up, Up, Select});
    ExpectTalk(SequelPlan, u"殿堂入りしたゲームがありません");
    struct Game {
        int32_t Day, Review, Continued;
    };
    // A review of 32 is enough and 31 is not, which drops game 2; game 3 already has a sequel. The
    // others are sorted by day, not by number or review: 10, 30 and 50 belong to games 1, 4 and 0.
    const Game games[] = {{50, 33, 0}, {10, 40, 0}, {20, 31, 0}, {60, 36, 1}, {30, 32, 0}};
    for (int32_t row = 0; row < int32_t(std::size(games)); ++row) {
        GameState::GameEnabled[row] = MarketStage::Gone;
        GameState::GameDay[row] = games[row].Day;
        GameState::GameCrossTen[row] = games[row].Review;
        GameState::GameSeriesEnd[row] = games[row].Continued;
    }
    // The cursor still stands on the row that had no games to offer a moment ago.
    Press({Select});
    EXPECT_EQ(ModeForm, Games);
    EXPECT_EQ(std::vector(CursorState::List.begin(), CursorState::List.begin() + ListMax),
              (std::vector{1, 4, 0}));
    EXPECT_EQ(StatusX, 2) << "the latest";
}

TEST_F(ProposalTest, SpreadsPointsOverDirections) {
    HoukouPointMax = 12;
    HoukouPoint.Fill(0);
    // Points spread earlier count against the maximum when the screen opens: 12 - 1 = 11.
    HoukouPoint[1] = 1;
    Press({Up, Select});
    EXPECT_EQ(HoukouPointNow, 11);
    Press({Left});
    EXPECT_EQ(HoukouPointNow, 11) << "nothing to take back";
    // A direction takes 10 points at most, so the last two presses change nothing and one point
    // stays free.
    for (int32_t i = 0; i < 12; ++i) {
        Press({Right});
    }
    EXPECT_EQ(HoukouPoint[0], 10);
    // The first press uses up the last free point and the other two do nothing. Going left gives
    // two points back and stops at 0.
    Press({Down, Right, Right, Right});
    EXPECT_EQ(HoukouPoint[1], 2);
    EXPECT_EQ(HoukouPointNow, 0);
    Press({Left, Left, Left});
    EXPECT_EQ(HoukouPoint[1], 0);
    EXPECT_EQ(HoukouPointNow, 2);
}

TEST_F(ProposalTest, StartsTheDevelopment) {
    struct Case {
        int32_t Policy, Percent, OnFire;
    };
    KaishaZisyaMax = 5;
    ZisyaSyain[3] = 0; // a row that never burns
    for (const Case& c : {Case{0, 100, 0}, {1, 75, 0}, {2, 115, 0}, {4, 100, 2}}) {
        ZisyaYoyakuHonou.Fill(0);
        KikakuHousin = c.Policy;
        KikakuPara.Fill(7);
        // The start moves this team from place 0 to place 1 and empties place 0 for the new
        // project.
        KikakuDevSyain[0] = {1, 2, 3};
        StartDevelopment();
        // The work is kept in hundredths: the sum is multiplied by the policy's percentage and not
        // divided again, so a sum of 10 at 75 percent is 750.
        EXPECT_EQ(KikakuSigotoMax, (HardSigoto[0] + ZyanruSigoto[0] + NaiyoSigoto[0]) * c.Percent);
        EXPECT_EQ(KikakuSigotoNow, 1);
        EXPECT_EQ(KikakuPara[3], 0);
        EXPECT_EQ(KikakuDevSyain[1][2], 3) << "who made the last game";
        EXPECT_EQ(KikakuDevSyain[0][0], 0);
        // Policy 4 gives two marks to these seats together; the other policies here give none.
        EXPECT_EQ(ZisyaYoyakuHonou[1] + ZisyaYoyakuHonou[2], c.OnFire);
        EXPECT_EQ(ZisyaYoyakuHonou[3], 0);
        EXPECT_EQ(KaiwaNextAction, 2);
        ExpectTalk(0, u"記念すべき一作目");
    }
    // The four cases have started four developments on this console. Putting back undoes just the
    // last of them.
    EXPECT_EQ(HardDevelop[0], 4);
    ProjectUndo::PutBack();
    EXPECT_EQ(HardDevelop[0], 3) << "the planning can still be called off";
}

TEST_F(ProposalTest, LearnsFromDirectionsThatSuitTheGenre) {
    struct Case {
        int32_t Level, Gathered, NewLevel, NewGathered;
    };
    // The genre wants directions 2 and 5; minus one is an empty place. They hold 3 and 4 points, 7
    // together. The other directions hold 9, so counting one of them would show in the result.
    ZyanruNeedHoukou[0] = {2, -1, 5};
    HoukouPoint = {9, 9, 3, 9, 9, 4, 9, 9};
    // Level 9 rises at once and gathers nothing, while level 50 does neither. Level 20 gathers the
    // full 7, but level 10 stops at 4, and level 25 goes from 7 to 12 instead of 14.
    const Case cases[] = {{9, 0, 10, 0}, {10, 0, 10, 4}, {20, 0, 20, 7}, {25, 7, 25, 12}, {50, 0, 50, 0}};
    for (const Case& c : cases) {
        ZyanruLevel[0] = c.Level;
        ZyanruHaveHoukou[0] = c.Gathered;
        StartDevelopment();
        EXPECT_EQ(ZyanruLevel[0], c.NewLevel) << c.Level;
        EXPECT_EQ(ZyanruHaveHoukou[0], c.NewGathered) << c.Level;
    }
}

} // namespace
} // namespace game
