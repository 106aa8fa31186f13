// New consoles, and who wins the yearly awards.
#include "game/state/AwardState.h"
#include "tests/game/sim/Events.h"

namespace game {
namespace {

class MarketEventsTest : public EventsTest, protected AwardState {
protected:
    MarketEventsTest() { KaishaName = u"星空社"; }

    // All games share genre 2, but each has its row number as its content, so Pair() can set the
    // match of one without touching the others.
    void Release(int32_t game, const Ints<6>& para, int32_t day) {
        GameEnabled[game] = MarketStage::OnSale;
        GameDay[game] = day;
        GameTitle[game] = pelta::Text(u"作品", game);
        GamePara[game] = para;
        GameZyanru[game] = 2;
        GameNaiyo[game] = game;
    }
    void Pair(int32_t game, int32_t pairing) {
        KumiZyanruNaiyo[ZyanruPoint[2]][NaiyoPoint[game]] = int8_t(pairing);
    }
    int32_t Wins() const {
        // A place without a winner of ours is negative.
        return int32_t(std::ranges::count_if(DexZyusyoGame, [](int32_t game) { return game >= 0; }));
    }
};

TEST_F(MarketEventsTest, EachGameWinsOneAward) {
    // Day 94 is in the second year, which began on day 48. Game 5 came out on day 47 and just
    // misses it, so four of the five compete.
    TimeDay = 48 + 46;
    Release(1, {200, 200, 200, 200}, 50); // best in everything
    Release(2, {120, 90, 60, 60}, 60);
    Release(3, {120, 90, 60, 60}, 70); // as good, but later in the list
    Release(4, {10, 10, 0, 0}, 80);
    Release(5, {300, 300, 300, 300}, 47); // last year's
    for (int32_t game = 1; game <= 5; ++game) {
        // Game 4 has a different pairing as well as low values, which makes it the one for the
        // award that costs money.
        Pair(game, game == 4 ? 4 : 1);
    }
    const pelta::String said = Tell(NewConsole, 0, 1);
    EXPECT_TRUE(Has(said, u"星空社からは4作")) << pelta::ToUtf8(said);
    // The best game takes the highest award and is then out of the running; otherwise it would win
    // the others too. Equal games 2 and 3 follow in the order of their rows.
    EXPECT_EQ(DexZyusyoGame[4], 1);
    EXPECT_EQ(DexZyusyoGame[3], 2);
    EXPECT_LT(DexZyusyoGame[2], 0) << "a newcomer isn't spared";
    EXPECT_EQ(DexZyusyoGame[1], 3);
    EXPECT_LT(DexZyusyoGame[0], 0);
    EXPECT_EQ(KaiwaNextShikin, 10'000 + 5000 + 1000);
    EXPECT_EQ(KaiwaNextAction, 6);
    EXPECT_EQ(TaisyoZyusyoName[GrandPrize][0], u"作品1");
    // Day 94 divided by 48 gives 1, and years are counted from 1.
    EXPECT_EQ(TaisyoZyusyoYear[GrandPrize][0], 2);

    // At the second ceremony the company is no newcomer: game 4 now gets award 2, and 3000 are
    // taken off the 16'000. The winners are added to the list behind the first ones.
    Tell(NewConsole, 0, 1);
    EXPECT_EQ(DexZyusyoGame[2], 4);
    EXPECT_EQ(KaiwaNextShikin, 10'000 + 5000 + 1000 - 3000);
    EXPECT_EQ(TaisyoZyusyoMax[GrandPrize], 2);
    EXPECT_EQ(TaisyoZyusyoName[GrandPrize][1], u"作品1");
}

TEST_F(MarketEventsTest, ManyGamesOfAYearAllCompete) {
    TimeDay = 46;
    for (int32_t game = 0; game < 20; ++game) {
        // The first value grows with the row, so the last of the twenty is the best. It wins only
        // if none is left out of the comparison.
        Release(game, {30 + game, 0, 50, 0}, 20);
    }
    EXPECT_TRUE(Has(Tell(NewConsole, 0, 1), u"20作"));
    EXPECT_EQ(DexZyusyoGame[0], 19);
    EXPECT_EQ(TaisyoCorpMax, 64);
}

TEST_F(MarketEventsTest, AYearWithoutGamesHasNoCeremony) {
    TimeDay = 46;
    EXPECT_TRUE(Has(Tell(NewConsole, 0, 1), u"エントリーは無かった"));
    EXPECT_EQ(Wins(), 0);
    // Without a ceremony no action may follow; the 6 would lead on to one.
    EXPECT_EQ(KaiwaNextAction, 0);
    EXPECT_EQ(KaiwaNextShikin, 0);
}

TEST_F(MarketEventsTest, ANewConsoleIsOnSaleFromItsPresentationOn) {
    const int32_t console = HardPointIndex[5];
    // The presentation itself has to turn an announced console into one on sale, and date it
    // today.
    HardEnabled[console] = MarketStage::Announced;
    EXPECT_TRUE(Has(Tell(NewConsole, console), MakerName_[HardMaker[console]] + u"社が"));
    EXPECT_EQ(HardEnabled[console], MarketStage::OnSale);
    EXPECT_EQ(HardDay[console], TimeDay);
    EXPECT_EQ(KaiwaNextAction, 6);
}

} // namespace
} // namespace game
