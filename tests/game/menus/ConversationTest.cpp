#include "game/menus/Conversation.h"

#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "tests/game/menus/ScreenTest.h"

using namespace pelta;

namespace game {
namespace {

class ConversationTest : public ScreenTest, protected Conversation {};

TEST_F(ConversationTest, SelectCompletesAPageAndThenTurnsIt) {
    Talk::AddKaiwa(u"いち/に", 21);
    Press(Back); // there is no way around what is said
    Press(Select);
    EXPECT_EQ(KaiwaPage, 0);
    Press(Select);
    EXPECT_EQ(KaiwaPage, 1);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::Conversation);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::ConsoleDetails);
}

// The money comes once, and before what follows, which may lead elsewhere.
TEST_F(ConversationTest, EndsWithItsMoneyAndItsConsequence) {
    CompanyState::Shikin = 1000;
    Talk::AddKaiwa(u"はい", 21);
    KaiwaNextShikin = 1500;
    KaiwaNextAction = FollowUp::PaySalaries;
    Listen();
    EXPECT_EQ(CompanyState::Shikin, 2500);
    EXPECT_EQ(ModeForm, 0);
    Talk::AddKaiwa(u"はい", 21);
    Listen();
    EXPECT_EQ(CompanyState::Shikin, 2500);
    EXPECT_EQ(ModeForm, ScreenNumber::ConsoleDetails);
}

} // namespace
} // namespace game
