/*
 * Checks what choosing a console leads to, depending on the page it was opened from, the licence,
 * the games released and the funds. One test body runs once for each Choice in the table at the
 * end. It sets the shared state, moves to a console, selects it, and compares the next screen, the
 * message and the console noted for the project.
 */
#include "game/menus/ConsoleDetails.h"

#include "game/menus/Message.h"
#include "game/state/CompanyState.h"
#include "game/state/GameState.h"
#include "game/state/ProjectState.h"
#include "tests/game/menus/ScreenTest.h"

namespace game {
namespace {

// The values are used as FormPageNow, so their order has to stay that of the screen's pages.
enum From { Proposal, Market, Sequel };

struct Choice {
    From Opened;
    int32_t License, Games, Funds;
    int32_t Screen;       // that comes next
    int32_t Caption = -1; // of the message that it shows
};

class ConsoleChoiceTest : public ScreenTest,
                          protected ConsoleDetails,
                          public testing::WithParamInterface<Choice> {};

TEST_P(ConsoleChoiceTest, AsksForALicenseWhereItIsNeeded) {
    const Choice& choice = GetParam();
    // From the first place, Left goes round to the last one, console 8. Its number differs from
    // its place in the list, 1, so mixing up the two would show.
    HardList = {3, 8};
    HardListMax = 2;
    HardLicenseHave[8] = choice.License;
    HardLicenseNedan[8] = 500;
    CompanyState::Shikin = choice.Funds;
    GameState::GameMax = choice.Games;
    // No message has -1, so a choice that shows none must leave it standing.
    ModeCaption = -1;
    FormPageNow = choice.Opened;
    StatusX = 0;
    ModeForm = ScreenNumber::ConsoleDetails;
    Press(Left);
    Press(Select);
    EXPECT_EQ(ModeForm, choice.Screen);
    EXPECT_EQ(ModeCaption, choice.Caption);
    // Only a licensed console is taken for a project, and none is when the page is Market.
    EXPECT_EQ(ProjectState::KikakuHard, choice.License == 1 && choice.Opened != Market ? 8 : 0);
}

// The licence costs 500, so 499 and 500 lie on either side of being able to pay. A proposal before
// the first game gets a talk even with 900, while a sequel is asked about the licence without
// games or funds.
INSTANTIATE_TEST_SUITE_P(
    Consoles, ConsoleChoiceTest,
    testing::Values(Choice{Proposal, 1, 0, 0, ScreenNumber::NewGame},
                    Choice{Sequel, 1, 0, 0, ScreenNumber::Sequel},
                    Choice{Market, 1, 1, 900, ScreenNumber::ConsoleDetails},
                    Choice{Proposal, 0, 0, 900, ScreenNumber::Conversation},
                    Choice{Proposal, 0, 1, 499, ScreenNumber::Message, Message::NoMoney},
                    Choice{Proposal, 0, 1, 500, ScreenNumber::Message, Message::AskForLicense},
                    Choice{Sequel, 0, 0, 0, ScreenNumber::Message, Message::AskForLicense}));

} // namespace
} // namespace game
