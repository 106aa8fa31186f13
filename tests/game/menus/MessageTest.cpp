/*
 * Checks what notices and questions lead to, and what saying "yes" changes in the company. Tell
 * shows a notice with the screen to return to, while Ask takes the screen for "no" and then the
 * one for "yes". The tests prepare the shared state, ask, press Select and look at what has
 * changed. Where the answer starts a conversation, Listen hears it out before the next step is
 * checked.
 */
#include "game/menus/Message.h"

#include "game/catalogue/NewGame.h"
#include "game/menus/FollowUps.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/HiringState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"
#include "tests/game/menus/ScreenTest.h"

using namespace pelta;

namespace game {
namespace {

class MessageTest : public ScreenTest, protected Message, protected CompanyState {};

TEST_F(MessageTest, ANoticeLeadsBackAndAQuestionWantsAnAnswer) {
    Tell(NoMoney, ScreenNumber::ItemList);
    Press(Back);
    EXPECT_EQ(ModeForm, ScreenNumber::ItemList);
    Ask(EndHiring, ScreenNumber::ItemList, 0);
    // A notice closes on this key, but a question stays until it is answered.
    Press(Back);
    EXPECT_EQ(ModeForm, ScreenNumber::Message);
    // "Yes" is chosen at first, so the cursor has to move before Select means "no". The second
    // question shows the other case, without moving.
    Press(Left);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::ItemList) << "no";
    Ask(EndHiring, ScreenNumber::ItemList, 0);
    Press(Select);
    EXPECT_EQ(ModeForm, 0) << "yes";
}

TEST_F(MessageTest, GivingAGameUpCostsEverybodysSpirit) {
    KaishaZisyaMax = 5;
    // Only two of the five seats are taken, and -1 marks an empty one. The employee numbered 7 is
    // person 2, whose spirit has to fall from 80 to 0.
    ZisyaSyain = {0, 7, -1, -1, -1};
    SyainHuman[7] = 2;
    PeopleState::HumanTairyoku[2] = 80;
    ProjectState::KikakuSigotoNow = 60;
    ProjectState::KikakuEventTime[0] = 5;
    Ask(GiveUpProject, ScreenNumber::Project, 0);
    Press(Select);
    EXPECT_EQ(ProjectState::KikakuSigotoNow, 0);
    EXPECT_EQ(PeopleState::HumanTairyoku[2], 0);
    Listen();
    EXPECT_EQ(ModeForm, ScreenNumber::Event);
    EXPECT_EQ(EventState::NewsTalk[46], 1) << "the magazine writes about those who queued";
}

TEST_F(MessageTest, SomebodyNewTakesTheSeatOfWhoeverIsDismissed) {
    NewGame::NewGamePara();
    const int32_t leaves = ZisyaSyain[1];
    int32_t comes = 1;
    // Looks for the first person who fits both conditions. It relies on a new game having one, as
    // the loop has no other end.
    while (SyainEnabled[comes] != 1 || SyainSyurui[comes] != 0) {
        ++comes;
    }
    HiringState::KaikoMode = 1;
    HiringState::KoyoSyainIndex = comes;
    // The newcomer's contract is paid from the company's funds: 1000 less 300 leaves the 700
    // checked at the end.
    SyainKeiyaku[comes] = 300;
    Shikin = 1000;
    SyainIndex = leaves;
    Ask(Dismiss, 0, 0);
    Press(Select);
    // Whoever leaves speaks first, and the successor only after that conversation has been heard.
    EXPECT_EQ(TalkState::KaiwaName, SyainName[leaves]);
    Listen();
    EXPECT_EQ(TalkState::KaiwaName, SyainName[comes]);
    EXPECT_EQ(ZisyaSyain[1], comes);
    EXPECT_EQ(Shikin, 700);
}

TEST_F(MessageTest, AsksForALicenceWithTheMoneyForIt) {
    struct Case {
        int32_t Funds, Screen, FollowUp;
    };
    HardIndex = 4;
    // The price is 500, but the maker also wants to see funds of 2000. With 499 the player can't
    // even ask, with 1999 the licence is refused, and with 2000 it is granted.
    HardLicenseNedan[4] = 500;
    HardLiceShikin[4] = 2000;
    for (const Case& each : {Case{499, ScreenNumber::Message, 0},
                             {1999, ScreenNumber::Conversation, FollowUps::RefuseLicense},
                             {2000, ScreenNumber::Conversation, FollowUps::GrantLicense}}) {
        Shikin = each.Funds;
        // Cleared for each case, so a follow-up from the case before can't pass for this one's.
        TalkState::KaiwaNextAction = 0;
        Ask(AskForLicense, ScreenNumber::ConsoleDetails, 0);
        Press(Select);
        EXPECT_EQ(ModeForm, each.Screen) << each.Funds;
        EXPECT_EQ(TalkState::KaiwaNextAction, each.FollowUp) << each.Funds;
    }
    // Goes through the first case again and further: the notice about money closes and leads back
    // to the console.
    Shikin = 499;
    Ask(AskForLicense, ScreenNumber::ConsoleDetails, 0);
    Press(Select);
    EXPECT_EQ(ModeCaption, NoMoney);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::ConsoleDetails);
}

} // namespace
} // namespace game
