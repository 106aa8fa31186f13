/*
 * Drives the main menu with keys, touches and the wheel, and checks which form is on top and which
 * screen opens. Most tests start the game, go through title and office and let frames pass, since
 * forms change only while the game runs. ModeMenu tells whether the menu is open and ModeForm
 * which screen lies over it, and going back closes them one at a time. The table of choices
 * instead calls the menu's key handlers directly, and the test of the back key needs no running
 * game at all.
 */
#include "game/menus/MainMenu.h"

#include "game/catalogue/NewGame.h"
#include "game/menus/BackKey.h"
#include "game/menus/Message.h"
#include "game/menus/ScreensForm.h"
#include "game/menus/StaffChoice.h"
#include "game/screen/GameForm.h"
#include "game/sim/Ability.h"
#include "game/state/ScreenNumber.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

class MainMenuTest : public Driver, protected MainMenu {};

TEST_F(MainMenuTest, OpensByKeysAndFingers) {
    OpenTitle();
    OpenOffice();
    Press(platform::KeyRightShift);
    Steps(5);
    EXPECT_TRUE(IsOnTop<ScreensForm>());
    Press(platform::KeyUp);
    // The cursor starts on the first entry, so going up wraps round to the last of the five.
    EXPECT_EQ(MenuSubY, 4);
    Press(platform::KeyRight);
    Steps(5);
    EXPECT_EQ(ModeForm, ScreenNumber::SystemMenu);
    Look("menu");
    // Back closes the submenu first and leaves the main menu open; only the second press returns
    // to the office.
    Press(platform::KeyEscape);
    EXPECT_EQ(ModeForm, 0);
    EXPECT_EQ(ModeMenu, 1);
    Press(platform::KeyEscape);
    Steps(5);
    EXPECT_TRUE(IsOnTop<GameForm>());
    EXPECT_EQ(KeyFlag, 0) << "the key would act in the office";

    Tap(120, 120);
    Steps(5);
    EXPECT_EQ(ModeMenu, 1);
    // The entries begin at 26 and are 25 high, so this is 76, where the second ends and the third
    // begins. Touches at 72 and 80 must therefore open different submenus, although they are only
    // 8 apart.
    constexpr int32_t Border = 26 + 2 * 25; // between two entries
    Tap(40, Border - 4);
    Steps(12);
    EXPECT_EQ(ModeForm, ScreenNumber::StaffMenu);
    Tap(40, Border + 4);
    Steps(5);
    EXPECT_EQ(ModeForm, ScreenNumber::ActionMenu) << "though the last touch began near it";
    Tap(200, 220); // beside the menu
    EXPECT_EQ(ModeForm, 0);
    EXPECT_EQ(ModeMenu, 1);
}

// With a soft key that says "back", and on a screen without one, which takes it for "no".
TEST_F(MainMenuTest, EscapeAndBackspaceGoBack) {
    OpenTitle();
    OpenOffice();
    for (const int key : {platform::KeyEscape, platform::KeyBackspace}) {
        Press(platform::KeyRightShift);
        Steps(5);
        ASSERT_EQ(ModeMenu, 1);
        Press(key);
        Steps(5);
        EXPECT_EQ(ModeMenu, 0) << key;
        // The screen after the question is the one for "no" and the 0 the one for "yes". Ending in
        // the office screen thus shows that the key has answered "no".
        Message::Ask(Message::GiveUpProject, ScreenNumber::Office, 0);
        Steps(5);
        Press(key);
        Steps(5);
        EXPECT_EQ(ModeForm, ScreenNumber::Office) << key;
    }
}

TEST_F(MainMenuTest, ADiagonalLeadsNowhere) {
    OpenTitle();
    OpenOffice();
    Press(platform::KeyRightShift);
    Steps(5);
    // Both keys stay down for 30 frames, long enough for a held key to act if either direction
    // were taken.
    device.KeyDown(platform::KeyDown);
    device.KeyDown(platform::KeyRight);
    Steps(30);
    EXPECT_EQ(MenuSubY, 0);
    EXPECT_EQ(ModeForm, 0);
    device.KeyUp(platform::KeyDown);
    device.KeyUp(platform::KeyRight);
    // After both keys are up, a single direction has to work again, so the diagonal leaves nothing
    // blocked.
    Steps(2);
    Press(platform::KeyDown);
    EXPECT_EQ(MenuSubY, 1);
}

TEST_F(MainMenuTest, TheWheelMovesTheCursorAndTurnsPages) {
    const auto turn = [this](float notches) {
        device.Wheel(notches);
        Steps(3);
    };
    OpenTitle();
    OpenOffice();
    Press(platform::KeyRightShift);
    Steps(5);
    // A negative turn moves down the list, a positive one up.
    turn(-1);
    EXPECT_EQ(MenuSubY, 1);
    EXPECT_EQ(ModeForm, 0) << "nothing is chosen";
    turn(1);
    EXPECT_EQ(MenuSubY, 0);
    EXPECT_EQ(ModeMenu, 1);

    ModeForm = ScreenNumber::HowToPlay;
    Steps(3);
    turn(-1);
    // On a screen with pages the same turn goes to the next page instead of moving a cursor.
    EXPECT_EQ(HelpX, 1);

    StaffChoice::ListSeats();
    StaffChoice::Open(StaffChoice::Dismiss);
    Steps(3);
    turn(-1);
    EXPECT_EQ(FormY, 1) << "the card is turned over";
    EXPECT_EQ(StatusX, 0) << "and still the same person's";
    turn(1);
    EXPECT_EQ(FormY, 0);
}

// A number that no screen has doesn't hold the game up.
TEST_F(MainMenuTest, UnknownScreensClose) {
    // The number is reported as an error, which is expected here; the game itself has to carry on
    // and return to the office.
    errors.Expect(u"no screen 999");
    OpenTitle();
    OpenOffice();
    ModeForm = 999;
    Steps(5);
    EXPECT_TRUE(IsOnTop<GameForm>());
}

TEST_F(MainMenuTest, EachChoiceLeadsToItsScreen) {
    using enum ScreenNumber::Number;
    // Entry is the row in the main menu, Row the one in its submenu, and Screen what should open.
    // Before changes the new game for cases where the state decides, and does nothing by default.
    struct Choice {
        int32_t Entry, Row;
        int32_t Screen;
        std::function<void()> Before = [] {};
    };
    const auto busy = [] { KikakuSigotoNow = 1; };
    // The employee is looked up when this runs, after the new game has been set up, and not when
    // the table is built.
    const auto engineer = [] { SyainJobType[ZisyaSyain[1]] = Job::Engineer; };
    // A choice may appear several times with different results. The very first one opens the new
    // game's screen only if the advice about proposals was given before; otherwise, or while work
    // is in progress, somebody talks instead.
    const Choice choices[] = {
        {0, 0, NewGame, [] { EventState::HelpTalk[Advice::Proposal] = 1; }},
        {0, 0, Conversation}, // the first time
        {0, 0, Conversation, busy},
        {0, 1, ContractList},
        {0, 2, Sequel},
        {0, 3, Conversation},
        {0, 3, OwnConsolePlan, engineer},
        {1, 0, StaffChoice},
        {1, 1, StaffChoice},
        {1, 2, PagedList},
        {1, 2, Conversation, [] { BosyuKetteiDay = 2; }},
        {1, 3, StaffChoice},
        {2, 0, PagedList},
        {2, 1, ItemList},
        {2, 2, SeatChange},
        {3, 0, Conversation}, // there are no games
        {3, 1, StaffList},
        {3, 2, MarketResearch},
        {3, 3, Trophies},
        {4, 0, Message},
        {4, 1, Settings},
        {4, 2, HowToPlay},
        {4, 3, HighScores},
        {4, 4, Message},
    };
    OpenTitle();
    for (const Choice& choice : choices) {
        // Each choice gets a fresh game, so what an earlier one has changed can't decide where
        // this one leads.
        NewGame::NewGamePara();
        choice.Before();
        ModeForm = 0;
        ModeMenu = 1;
        MenuSubY = choice.Entry;
        KeyFlag = GameKey::Select;
        Key();
        // The row is set between the two calls, once Key has opened the submenu and before ListKey
        // chooses from it. Entry 3 with row 2, for example, ends in market research.
        StatusY = choice.Row;
        ListKey();
        EXPECT_EQ(ModeMenu, 0);
        EXPECT_EQ(ModeForm, choice.Screen) << choice.Entry << ", " << choice.Row;
    }
}

// On a question the back key says "no", and the tap before it doesn't swallow it.
TEST(BackKeyTest, AnswersAndGoesOn) {
    struct Back {
        int32_t Screen, Page, Question;
        int32_t Key; // what it presses
        // A reference to the live state, so the comparison reads what the key press has left there
        // and not a copy from when the table was built.
        const int32_t& Answer;
        int32_t Wanted;
    };
    // Rows without an answer refer to this, and their wanted value of 0 then holds by itself.
    const int32_t none = 0;
    const Back screens[] = {{ScreenNumber::Message, 0, 0, GameKey::Select, CursorState::YesNoX, 1},
                            {ScreenNumber::Event, 0, 0, GameKey::Select, EventState::EventYesNo, -1},
                            {ScreenNumber::Event, 0, 2, GameKey::Select, EventState::EventYesNo, 1},
                            {ScreenNumber::SoloWork, 0, 0, GameKey::Select, CursorState::StatusX, 1},
                            {ScreenNumber::SoloWork, 1, 0, GameKey::None, none, 0},
                            {ScreenNumber::Training, 0, 0, GameKey::None, none, 0},
                            {0, 0, 0, GameKey::None, none, 0}};
    for (const Back& back : screens) {
        FlowState::ModeForm = back.Screen;
        CursorState::FormPageNow = back.Page;
        EventState::EventActionMode = back.Question;
        KeyState::KeyFlag = GameKey::None;
        // A marker that shows whether the time was touched: it becomes 0 when the back key presses
        // something and stays as it is when there is nothing to press.
        KeyState::KeyTime = -999;
        BackKey::Press();
        EXPECT_EQ(KeyState::KeyFlag, back.Key) << back.Screen;
        EXPECT_EQ(KeyState::KeyTime, back.Key == 0 ? -999 : 0);
        EXPECT_EQ(back.Answer, back.Wanted) << back.Screen;
    }
}

} // namespace
} // namespace game
