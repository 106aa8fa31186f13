// What the player can do with the company's project, and with its own console.
#include "framework/resources/ResourceManager.h"
#include "game/media/Resources.h"
#include "game/sim/Ability.h"
#include "game/state/ConsoleState.h"
#include "game/state/SalesState.h"
#include "tests/game/menus/Company.h"

namespace game {
namespace {

using namespace pelta;

class ProjectInfoTest : public CompanyTest, public ConsoleState {
protected:
    static constexpr int32_t Info = ScreenNumber::Project, Plan = ScreenNumber::OwnConsolePlan,
                             Parts = ScreenNumber::PagedList;
    // These values go into KikakuMode as they are, so the gap before Contract matters.
    enum Mode { InWork, BugRemoval, Finished, Contract = 5 };

    static void Open(int32_t mode, int32_t button) {
        // Work above 0 means that there is a project; shipping sets it back to 0.
        KikakuSigotoNow = 100;
        KikakuSeries = -1;
        KikakuMode = mode;
        StatusX = button;
        ModeForm = Info;
    }
};

TEST_F(ProjectInfoTest, AsksBeforeAGameIsGivenUpOrShippedEarly) {
    Open(InWork, 1);
    Press(Select);
    ExpectTalk(Info, u"まだ完成してない");
    Press(Left);
    Press(Select);
    ExpectMessage(MessageNumber::GiveUpProject, Info);
    // Answer 0 is yes and 1 is no. Giving up starts on no, while shipping with bugs starts on yes,
    // so a second Select would go ahead with the shipping but keep the project here.
    EXPECT_EQ(YesNoX, 1);
    Open(BugRemoval, 1);
    Press(Select);
    ExpectMessage(MessageNumber::ShipWithBugs, Info);
    EXPECT_EQ(YesNoX, 0);
    Open(Contract, 0);
    Press(Select);
    EXPECT_EQ(ModeForm, Info);
    Press(Back);
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(ProjectInfoTest, ShipsAFinishedGameWhenTheShopsHaveRoom) {
    // Two places are taken, so the shipped game has to become number 2.
    GameState::GameEnabled[0] = GameState::GameEnabled[1] = MarketStage::OnSale;
    GameState::GameIndex = 0; // other screens use it, too
    // Game 1 stands in every shop place, which leaves no room for another.
    SalesState::HanbaiGame.Fill(1);
    Resources::resGame_ = std::make_shared<ResourceManager>(); // no pictures
    Open(Finished, 1);
    Press(Back);
    EXPECT_EQ(ModeForm, Info) << "the title and the shipping are still to come";
    Press(Select);
    ExpectTalk(0, u"お店の棚");
    // A refused shipping must not use up the finished game, as the player has to be able to try
    // again.
    EXPECT_EQ(KikakuMode, Finished);

    // Minus one marks a free place, and the new game's number has to land in this very one.
    SalesState::HanbaiGame[3] = -1;
    Open(Finished, 1);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::MagazineReview);
    EXPECT_EQ(SalesState::HanbaiGame[3], 2);
    EXPECT_EQ(GameState::GameEnabled[2], MarketStage::Announced);
    EXPECT_EQ(KikakuSigotoNow, 0);
}

TEST_F(ProjectInfoTest, OffersTheBestPartsToManyEngineers) {
    struct Case {
        int32_t Engineers, Row, Offered;
    };
    KaishaZisyaMax = 9;
    // Row 0 goes from three parts to four with the fourth engineer, row 1 from four to five with
    // the sixth. Row 2 offers two parts even to a single engineer. It comes last because the
    // presses after the loop go on from its list.
    for (const Case& c : {Case{3, 0, 3}, {4, 0, 4}, {5, 1, 4}, {6, 1, 5}, {1, 2, 2}}) {
        // Clears the seats, so that the engineers of the case before aren't counted again.
        ZisyaSyain.Fill(-1);
        for (int32_t seat = 1; seat <= c.Engineers; ++seat) {
            ZisyaSyain[seat] = seat + 10;
            SyainJobType[seat + 10] = Job::Engineer;
        }
        ModeForm = Plan;
        StatusY = c.Row;
        Press(Select);
        EXPECT_EQ(ModeForm, Parts);
        EXPECT_EQ(ListMax, c.Offered) << c.Engineers;
    }
    // The second of the two parts is number 1. The plan then opens on row 2, from which the list
    // was opened.
    Press(Down);
    Press(Select);
    EXPECT_EQ(KikakuKeitai, 1);
    EXPECT_EQ(ModeForm, Plan);
    EXPECT_EQ(StatusY, 2);
}

TEST_F(ProjectInfoTest, PaysForAnOwnConsole) {
    KikakuCPU = KikakuMedia = KikakuKeitai = 0;
    const int32_t price = CPUHiyou[0] + MediaHiyou[0] + KeitaiHiyou[0];
    ModeForm = Plan;
    // Row 3 comes after the three rows of parts and pays for them together.
    StatusY = 3;
    Shikin = price - 1;
    Press(Select);
    ExpectMessage(MessageNumber::NoMoney, Plan);
    ++Shikin;
    // With an own console at this stage, Select first announces the end of its sales. The price is
    // not taken yet, which is why the money is checked again after the talk.
    MyHardEnabled = 2;
    HardName[HardPointIndex[MyHardPoint]] = u"ポコ";
    Press(Select);
    ExpectTalk(0, u"ポコの販売は終了");
    EXPECT_EQ(KaiwaNextAction, 29);
    EXPECT_EQ(Shikin, price);

    // Without an own console the same button takes the price at once and starts the development.
    MyHardEnabled = 0;
    ModeForm = Plan;
    Press(Select);
    EXPECT_EQ(Shikin, 0);
    EXPECT_EQ(KikakuMode, Project::ConsoleFirstHalf);
}

} // namespace
} // namespace game
