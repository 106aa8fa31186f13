// Applicants, salaries, and what lasts beyond a game.
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/state/HiringState.h"
#include "game/state/RecordState.h"
#include "tests/game/sim/Events.h"
#include "tests/shared/Mishaps.h"

namespace game {
namespace {

// HiringState is a base here so that the tests can set the advertisement and read the list of
// applicants directly.
class CompanyEventsTest : public EventsTest, protected HiringState {};

TEST_F(CompanyEventsTest, ASmallAdvertisementFindsBeginners) {
    BosyuKetteiIndex = 0;
    // Who applies, and whether two or three come, is drawn, so one seed would prove little; a
    // hundred have to keep within the same limits.
    for (int32_t seed = 0; seed < 100; ++seed) {
        Chance::Rnd.SetSeed(seed);
        Tell(Applicants);
        // Both bounds are ASSERTs because the lines below read entries 0 and 1 and run up to
        // KoyoListMax; with fewer than two they would look at leftovers.
        ASSERT_GE(KoyoListMax, 2);
        ASSERT_LE(KoyoListMax, 3);
        EXPECT_NE(KoyoList[0], KoyoList[1]);
        for (int32_t i = 0; i < KoyoListMax; ++i) {
            EXPECT_LE(SyainBosyuPoint[KoyoList[i]], 1);
            EXPECT_EQ(SyainEnabled[KoyoList[i]], 1);
            EXPECT_EQ(SyainSyurui[KoyoList[i]], 0);
        }
    }
    EXPECT_EQ(KaiwaMoforiForm, ScreenNumber::StaffChoice);
}

TEST_F(CompanyEventsTest, ALegendComesWhenNobodyElseDoes) {
    // State 1 is the one in which an applicant is found above. Moving each such row to 2 leaves
    // nobody to apply; other states stay as they are.
    for (int32_t& state : SyainEnabled) {
        state = state == 1 ? 2 : state;
    }
    BosyuKetteiIndex = 5;
    KaishaOffice = 2;
    EXPECT_TRUE(Has(Tell(Applicants), u"応募は0件"));
    EXPECT_EQ(KaiwaMoforiForm, 0);
    const int32_t legend = SyainPointIndex[92];
    SyainEnabled[legend] = 1;
    // Two things must hold before he applies: his row is in state 1 and EventCall[72] has reached
    // 2. At 1 the answer is still that nobody came.
    EventCall[72] = 1;
    EXPECT_TRUE(Has(Tell(Applicants), u"応募は0件")) << "the magazine hasn't told of him yet";
    EventCall[72] = 2;
    EXPECT_TRUE(Has(Tell(Applicants), u"1人の応募"));
    EXPECT_EQ(KoyoList[0], legend);
}

TEST_F(CompanyEventsTest, SalariesAreDueFromTheSecondYearOn) {
    KaishaZisyaMax = 5;
    ZisyaSyain.Fill(-1);
    ZisyaSyain[0] = 0;
    ZisyaSyain[1] = 1;
    // Place 2 stays at -1 between two taken ones, so the sum has to go past a gap: 300 + 450 give
    // the 750 looked for below.
    ZisyaSyain[3] = 2;
    SyainKyuryo[0] = 5000;
    SyainKyuryo[1] = 300;
    SyainKyuryo[2] = 450;
    EXPECT_TRUE(Has(Tell(Salaries), u"国が年俸を負担"));
    EXPECT_EQ(KaiwaNextAction, 0);
    HelpTalk[Advice::Salaries] = 2; // January has come
    // With the argument 1 the talk is about finding the money and leaves no action behind; with 0
    // it names the sum and leaves action 24.
    EXPECT_TRUE(Has(Tell(Salaries, 1), u"資金繰り"));
    EXPECT_EQ(KaiwaNextAction, 0);
    EXPECT_TRUE(Has(Tell(Salaries), u"750万円が引かれます"));
    EXPECT_EQ(KaiwaNextAction, 24);
}

TEST_F(CompanyEventsTest, TheSellerBringsWhatIsMissingOrUsedUp) {
    // All items are there and unused except 2, which is missing, and 5, which is used up. Just
    // these two make up the list, in the order of their rows.
    ItemHave.Fill(1);
    ItemHave[2] = 0;
    ItemHeruka.Fill(0);
    ItemHeruka[5] = 1;
    EXPECT_TRUE(Has(Tell(ItemSeller), u"はじめまして"));
    EXPECT_EQ(ListMax, 2);
    EXPECT_EQ(List[0], 2);
    EXPECT_EQ(List[1], 5);
    EXPECT_EQ(KaiwaName, u"アイテム屋さん");
    // The other greeting shows that the first visit is remembered outside the talk, since Tell()
    // clears the screens in between.
    EXPECT_TRUE(Has(Tell(ItemSeller), u"こんにちは"));
}

TEST_F(CompanyEventsTest, TheLastYearHasItsEndingOnAFullDisk) {
    HoukouPointMax = 33;
    {
        // The disk is full until the end of this block, so the ending must open without a save,
        // while the AutoSave() after it can write.
        const platform::FullDisk full(0);
        Tell(GameEnds);
        EXPECT_EQ(KaiwaMoforiForm, ScreenNumber::Ending);
    }
    Saves::AutoSave();
    // Cleared in memory, so that the 33 can come back through the two loads alone.
    RecordState::KirokuHoukouPoint = 0;
    AppData::GetInstance().LoadSystem();
    Saves::LoadSystemData();
    EXPECT_EQ(RecordState::KirokuHoukouPoint, 33) << "it comes with the next save";
}

TEST_F(CompanyEventsTest, TheNextGameStartsWithWhatThisOneHasReached) {
    KaishaName = u"星空社";
    // Rows without a project keep -1. Row 2 has the highest number of copies but no project, so
    // 70'000 in row 1 is the best to be named.
    KaishaBestProject.Fill(-1);
    KaishaBestProject[0] = 3;
    KaishaBestProject[1] = 4;
    KaishaBestHonsu[0] = 5000;
    KaishaBestHonsu[1] = 70'000;
    KaishaBestHonsu[2] = 999'999; // of a game before this company
    KaishaBestName[1] = u"大冒険";
    ZyanruLevel[3] = 40;
    NaiyoLevel[7] = 30;
    HoukouPointMax = 33;
    // The record of 50 is above the 30 of this game. The higher one has to last, so the next game
    // starts with 50.
    RecordState::KirokuNaiyoLevel[7] = 50;
    const pelta::String said = Tell(GameEnds);
    EXPECT_TRUE(Has(said, u"大冒険で70,000本")) << pelta::ToUtf8(said);
    EXPECT_EQ(KaiwaMoforiForm, ScreenNumber::Ending);

    NewGamePara();
    Tell(Help, 0);
    EXPECT_EQ(ZyanruLevel[3], 40);
    EXPECT_EQ(NaiyoLevel[7], 50);
    EXPECT_EQ(HoukouPointMax, 33);
}

// Whoever plays on for ever would beat everybody.
TEST_F(CompanyEventsTest, MoneyIsARecordForTwentyYears) {
    // A year has 48 days, so this is day 959, the last of the twentieth year. The 5000 still
    // count; a day later, on 960, the 6000 must leave the record alone.
    TimeDay = 20 * 48 - 1;
    for (const int32_t money : {5000, 6000}) {
        Shikin = money;
        Saves::HiScoreSave();
        EXPECT_EQ(RecordState::KirokuSuzi[1], 5000);
        ++TimeDay;
    }
}

} // namespace
} // namespace game
