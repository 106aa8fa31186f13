// What becomes of a project when it is done, and what happens on the way.
#include "game/state/ContractState.h"
#include "game/state/ExpoState.h"
#include "game/state/GrowthState.h"
#include "tests/game/sim/Events.h"

namespace game {
namespace {

// The base of tests that need a project at its end: the work done equals the work needed, and a
// series of -1 continues no earlier game.
class DevelopmentEventsTest : public EventsTest {
protected:
    DevelopmentEventsTest() {
        KikakuSigotoNow = KikakuSigotoMax = 100;
        KikakuSeries = -1;
        KikakuMode = 0;
    }
    // All rows are taken; the lower ones are the older ones.
    static void FillGames() {
        // The day grows with the row, so row 0 is the oldest. With no row at 0, a new game finds
        // room only where an old one is given up.
        for (int32_t game = 0; game < GameEnabled.size(); ++game) {
            GameEnabled[game] = MarketStage::Gone;
            GameDay[game] = 100 + game;
            GameTitle[game] = GameSeriesMoto[game] = pelta::Text(u"作品", game);
        }
        GameMax = GameEnabled.size();
    }
};

TEST_F(DevelopmentEventsTest, ForgetsTheOldestGameOnlyForAFinishedOne) {
    FillGames();
    KikakuSeries = 0; // continues the oldest one
    // The number in a sequel's title is this count plus 2: 1 gives the 3 of 作品03, and a row left
    // at 0 gives a 2.
    GameSeriesTime[0] = 1;
    // Slot 2 sells row 1, the row about to be reused. Unless the slot is emptied, it would go on
    // with whatever game takes that row.
    HanbaiGame[2] = 1;
    // A value above 0 in the last place sends the finished work to bug removal first. Once it is
    // 0, the second Tell() completes the game.
    KikakuPara[4] = 7;
    EXPECT_TRUE(Has(Tell(ProjectDone), u"『作品0』の続編の開発が完了しました。"));
    EXPECT_EQ(KikakuMode, Project::BugRemoval);
    EXPECT_EQ(std::ranges::count(GameEnabled, 0), 0) << "it could still be given up";

    // 120 in place 1 stands out, so the talk has to praise ParaName[1] and mark a new best there.
    KikakuPara = {50, 120, 10, 10, 0};
    const pelta::String said = Tell(ProjectDone);
    EXPECT_TRUE(Has(said, u"『作品0』の続編がついに完成しました!!")) << pelta::ToUtf8(said);
    EXPECT_TRUE(Has(said, ParaName[1] + u"が高く殿堂入りが期待できます!!"));
    EXPECT_EQ(KikakuMode, Project::FinishedGame);
    EXPECT_EQ(KaiwaMoforiForm, ScreenNumber::Project);
    // Row 0 is older, but the project continues it, so the next oldest has to go.
    EXPECT_EQ(GameIndex, 1);
    EXPECT_EQ(GameEnabled[1], 0);
    EXPECT_EQ(HanbaiGame[2], -1) << "the forgotten game sells under the new title";
    EXPECT_EQ(GameTitle[1], u"作品03");
    EXPECT_EQ(GameTitle[0], u"作品0");
    EXPECT_EQ(NewParaBest[1], 1);
}

TEST_F(DevelopmentEventsTest, CutsTheTitleOfASequelToItsRoom) {
    FillGames();
    // A free row, so that the new game lands in row 5 and no other has to be forgotten. It is
    // freed again before the second title.
    GameEnabled[5] = 0;
    KikakuSeries = 3;
    GameSeriesMoto[3] = u"とても長い名前の冒険物語";
    GameSeriesTime[3] = 9;
    Tell(ProjectDone);
    // Six characters of the old title are left before the number, which is 9 + 2 = 11.
    EXPECT_EQ(GameTitle[5], u"とても長い名11");
    GameEnabled[5] = 0;
    GameSeriesMoto[3] = u"🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵🇯🇵";
    Tell(ProjectDone);
    EXPECT_LT(GameTitle[5].size(), GameSeriesMoto[3].size());
    // A flag is four UTF-16 units, two for each half. Whole flags and the two digits leave a
    // remainder of 2; half a flag more would make it 0.
    EXPECT_EQ(GameTitle[5].size() % 4, 2u) << "no half flag before the 11";
}

TEST_F(DevelopmentEventsTest, KeepsTheNumberOfASequelApartInEnglish) {
    pelta::Speak(u"en-US");
    FillGames();
    KikakuSeries = 3;
    // The first title has 12 characters and takes a space and the 2, 14 in all. The second has 15
    // and takes the 2 without a space, 16 in all.
    for (const auto& [first, sequel] : {std::pair{u"Game 60 Plus", u"Game 60 Plus 2"},
                                        std::pair{u"100 Space Quest", u"100 Space Quest2"}}) {
        GameEnabled[5] = 0;
        GameSeriesMoto[3] = first;
        Tell(ProjectDone);
        EXPECT_EQ(GameTitle[5], sequel);
    }
}

TEST_F(DevelopmentEventsTest, AContractThatIsLostIsNoGame) {
    KikakuMode = Project::Contract;
    EXPECT_TRUE(Has(Tell(ProjectDone), u"納品"));
    EXPECT_EQ(KaiwaNextAction, 3);
    // The contract's time has run out in the same tick, and the client has taken it away.
    KikakuMode = KikakuSigotoNow = 0;
    // Tell() sets ModeForm to 0 beforehand, so a 0 afterwards means that the event itself opened
    // nothing.
    Tell(ProjectDone);
    EXPECT_EQ(FlowState::ModeForm, 0);
    EXPECT_EQ(KikakuMode, 0);
    Tell(PowerUp);
    EXPECT_EQ(FlowState::ModeForm, 0);
}

TEST_F(DevelopmentEventsTest, StaffHelpAContractWhereItIsBehind) {
    KikakuMode = Project::Contract;
    KikakuZyuchu = 2;
    ContractState::ZyuchuPara[2] = {10, 10, 30, 10};
    // Against the 10, 10, 30, 10 that are wanted, place 2 alone is short, by one point. That it is
    // already the highest value must not matter.
    KikakuPara = {10, 20, 29, 10};
    // The prices are a twentieth of the funds and not below 500: 50'000 give 2500, while 9'999
    // would give 499 and a debt less than nothing.
    for (auto [funds, price] : {std::pair(9'999, 500), {50'000, 2500}, {160'000, 8000}, {-300, 500}}) {
        Shikin = funds;
        EXPECT_TRUE(Has(Tell(PowerUp, SyainHuman[DeskSyain[1]]), ParaName[2]));
        EXPECT_EQ(GrowthState::ChosenHiyou, price);
        EXPECT_EQ(KaiwaName, SyainName[DeskSyain[1]]);
    }
    KikakuPara[2] = 30; // all that the customer wants
    // A mode left over from before must not decide what this talk offers. With nothing behind any
    // more, the offer is ParaName[0].
    GrowthState::ChosenMode = 5;
    EXPECT_TRUE(Has(Tell(PowerUp, SyainHuman[DeskSyain[1]]), ParaName[0])) << "an item was used last";
}

TEST_F(DevelopmentEventsTest, NoPresidentQueuesForAGame) {
    const int32_t president = SyainFaceG[0] = 99; // like nobody else
    for (int32_t seed = 0; seed < 50; ++seed) {
        Tell(ShopQueue, 11, 3);
        for (int32_t person = 0; person < 11; ++person) {
            EXPECT_NE(ExpoState::HumanDexFaceG[person], president);
        }
    }
    EXPECT_EQ(FlowState::ModeForm, ScreenNumber::ShopQueue);
    EXPECT_EQ(KaiwaLine[0], u"行列ができてます!!");
    // Twelve are asked for but eleven stand there, and the last of them has the face of the first.
    Tell(ShopQueue, 12, 3);
    EXPECT_EQ(ExpoState::HumanDexMax, 11);
    EXPECT_EQ(ExpoState::HumanDexFaceG[0], ExpoState::HumanDexFaceG[10]);
}

TEST_F(DevelopmentEventsTest, APowerFailureTakesPointsOfAGameAlone) {
    for (const int32_t mode : {0, 1, 2, 5}) {
        KikakuMode = mode;
        // Filled anew for each mode, or the loss of one round would carry over to the next.
        KikakuPara = {100, 100, 100, 100, 100};
        Tell(PowerFailure);
        // In modes 0 and 1 place 3 loses 30 to 49 of its 100 points; in 2 and 5 it must stay
        // outside that range.
        EXPECT_EQ(KikakuPara[3] <= 70 && KikakuPara[3] >= 51, mode <= 1) << mode;
        EXPECT_EQ(KikakuPara[4], 100);
        EXPECT_EQ(EventActionMode, 6);
    }
}

} // namespace
} // namespace game
