// What games bring in, and what their release makes of them.
#include "game/sim/Sales.h"

#include <gtest/gtest.h>

#include "game/catalogue/NewGame.h"
#include "game/saves/GameBlock.h"
#include "game/sim/OwnConsoleLaunch.h"
#include "game/sim/Release.h"
#include "game/state/DebugState.h"
#include "game/state/ExpoState.h"
#include "game/state/FanState.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

// Sales are stepped directly here, without the event queue. The clock is set to its start and the
// number of fans is fixed, as the expected copies are exact.
class SalesTest : public testing::Test, protected NewGame, protected ClockState {
protected:
    SalesTest() {
        pelta::Speak(u"ja-JP");
        NewGamePara();
        TimeDay = TimeHour = 0;
        FanState::KaishaFanMax = 500;
    }

    // The game in the row and slot of this number; its fame has settled, so that chance changes nothing.
    static void Offer(int32_t game, int32_t console) {
        GameEnabled[game] = MarketStage::OnSale;
        // Row and slot are the same number and refer to each other, so a test needs one number for
        // both.
        GameHanbai[game] = HanbaiGame[game] = game;
        GameHard[game] = console;
        GameNinki[game] = 400;
        GameSyukka[game] = GameUriage[game] = 0;
        HanbaiLong[game] = 100;
        HanbaiNinkiLong[game] = 10;
        HanbaiBonus[game] = 60;
    }
    static void SellForAWeek() {
        // The clock's own hour is the counter, so that each step sees the hour it belongs to. A
        // week is one TimeDay, and it ends with the hour back at 0 but the day unchanged.
        for (TimeHour = 0; TimeHour < TimeDayWidth; ++TimeHour) {
            Sales::StepSales();
        }
        TimeHour = 0;
    }
};

TEST_F(SalesTest, DependOnTheSeasonTheExpoAndTheConsole) {
    struct Case {
        int32_t Month, ExpoVisitors, Consoles, Copies, Revenue;
    };
    // Revenue per copy falls as the console spreads: 7 hundredths at 1'000'000, 5 above 5'000'000
    // and 3 above 8'500'000. So 99'026 copies bring 6'931. The expo's visitors add copies in month
    // 7 but none in month 6.
    for (const Case& c : {Case{1, 0, 1'000'000, 99'026, 6'931},
                          {6, 50'000, 1'000'000, 66'016, 4'621}, // the last expo is long ago
                          {7, 0, 1'000'000, 107'278, 7'509},
                          {7, 50'000, 1'000'000, 114'660, 8'026},
                          {1, 0, 5'000'001, 257'484, 12'874},
                          {1, 0, 8'500'001, 396'140, 11'884}}) {
        // Offered anew in each case, which sets copies and income back to 0. The funds run on, so
        // their difference is compared.
        Offer(0, 3);
        // Four days make a month, so month 7 begins on day 24.
        TimeDay = (c.Month - 1) * 4;
        ExpoState::GameDexHuman = c.ExpoVisitors;
        HardSyukka[3] = c.Consoles;
        const int32_t funds = Shikin;
        SellForAWeek();
        EXPECT_EQ(GameSyukka[0], c.Copies) << c.Month << " " << c.Consoles;
        EXPECT_EQ(Shikin - funds, c.Revenue) << c.Month << " " << c.Consoles;
    }
}

TEST_F(SalesTest, GoOnForTheOldConsoleWhenTheNextOneIsLaunched) {
    const int32_t own = HardPointIndex[MyHardPoint], other = 3;
    OwnConsoleLaunch::Launch();
    Offer(1, own);
    Offer(2, other);
    HardSyukka[own] = HardSyukka[other] = 9'000'000;
    GameSyukka[1] = GameSyukka[2] = 20'000'000;
    GameUriage[1] = GameUriage[2] = 600'000;

    // The second launch puts a new console in the same row. Game 1 was made for the old one and
    // game 3 is for the new one, though both name the same console.
    OwnConsoleLaunch::Launch();
    Offer(3, own);
    const int32_t funds = Shikin;
    SellForAWeek();
    // Game 2, on a console of another maker with equal sales, is the measure: the launch must make
    // no difference to game 1.
    EXPECT_EQ(GameSyukka[1], GameSyukka[2]);
    EXPECT_EQ(GameUriage[1], GameUriage[2]);
    // Games 1 and 2 earned the same, so twice the gain of one and all that game 3 took must
    // account for the whole change of the funds.
    EXPECT_EQ(Shikin - funds, 2 * (GameUriage[2] - 600'000) + GameUriage[3]);
    EXPECT_LT(GameSyukka[3], GameSyukka[2] - 20'000'000) << "few people have the new one yet";

    // The old console's sales have to survive saving and loading, or game 1 would fall behind game
    // 2 in the next week.
    GameBlock::Read(GameBlock::Write(), NewGamePara);
    FanState::KaishaFanMax = 500;
    SellForAWeek();
    EXPECT_EQ(GameSyukka[1], GameSyukka[2]);
    EXPECT_EQ(GameUriage[1], GameUriage[2]);
}

// It takes the place of the tenth best, once it has sold more.
TEST_F(SalesTest, PutAGameAmongTheTenBestOnlyWhereItBelongs) {
    for (int32_t place = 0; place < KaishaBestProject.size(); ++place) {
        KaishaBestProject[place] = 100 + place;
        // Place 0 has 100'005 and place 5 has 100'000, so taking the last place for the weakest
        // would remove the wrong game.
        KaishaBestHonsu[place] = 100'000 + (place + 5) % 10; // the least sold is in the middle
    }
    const Ints<10> best = KaishaBestProject;
    Offer(0, 3);
    HardSyukka[3] = 1'000'000;
    GameProject[0] = 7;
    // A game that has sold next to nothing leaves the list as it was.
    Sales::StepSales();
    EXPECT_EQ(KaishaBestProject, best);

    // This only equals the weakest entry; the copies sold in the next step lift it above.
    GameSyukka[0] = 100'000;
    Sales::StepSales();
    EXPECT_EQ(KaishaBestProject[5], 7);
    EXPECT_EQ(KaishaBestHonsu[5], GameSyukka[0]);
}

TEST_F(SalesTest, AreHelpedByEachKindOfPromotionUpToAPoint) {
    Offer(0, 3);
    HanbaiBonus[0] = 100;
    // 112 and 12 more would pass 120, where this kind of promotion stops.
    for (const int32_t bonus : {112, 120, 120}) {
        Sales::AddHanbaiSendenNinki(0, 12);
        EXPECT_EQ(HanbaiBonus[0], bonus);
    }
    HanbaiBonus[0] = 100;
    // The 12 is a percentage of what is there: 112 grow to 125.44, cut to 125. The next step would
    // be 140 but is held at 132, a higher limit than the other kind has.
    for (const int32_t bonus : {112, 125, 132, 132}) {
        Sales::AddHanbaiSyokaiNinki(0, 12);
        EXPECT_EQ(HanbaiBonus[0], bonus);
    }
}

TEST_F(SalesTest, BeginWithWhatTheReleaseMadeOfAGame) {
    struct Case {
        int32_t Masterpiece, Values[4], Company, Released, Renown, Weeks;
    };
    // The last two cases differ only in the games released before: the same company fame of 400
    // gives 558 with five of them and 390 with none.
    for (const Case& c :
         {Case{1, {120, 150, 80, 40}, 40, 5, 546, 11}, {0, {}, 400, 5, 558, 6}, {0, {}, 400, 0, 390, 6}}) {
        // A new game for each case, so that the release lands in row 0 again and no trend is left
        // from the case before.
        NewGamePara();
        KikakuHard = 1;
        KikakuZyanru = KikakuNaiyo = 2;
        KikakuSeries = -1;
        KumiZyanruNaiyo[ZyanruPoint[2]][NaiyoPoint[2]] = Match::VeryGood;
        ZyanruNinkiNow[2] = 30;
        NaiyoNinkiNow[2] = 20;
        ZyanruLevel[2] = 50;
        std::copy(std::begin(c.Values), std::end(c.Values), KikakuPara.begin());
        KaishaNinki = c.Company;
        GameMax = c.Released;
        DebugState::DebugNextDendo = c.Masterpiece;
        Release::ReleaseProject();
        const int32_t slot = GameHanbai[0], review = GameCrossTen[0];
        EXPECT_EQ(review, c.Masterpiece == 1 ? 36 : 4);
        EXPECT_EQ(GameNinki[0], c.Renown);
        EXPECT_EQ(HanbaiLong[slot], c.Weeks * TimeWeekHanbai);
        // The review also lifts console and genre, in whole numbers: 36 give 6 and 2, while 4 give
        // nothing to either.
        EXPECT_EQ(HardUpNinki[1], review / 6);
        EXPECT_EQ(ZyanruNinkiNow[2], 30 + review / 15);
    }
}

} // namespace
} // namespace game
