/*
 * Drives the developers' window and its tools through the running game, with key presses, touches
 * and steps from the title on. Pages and rows are followed through the window's own cursor, while
 * the effects are read from the game's state, from the device's picture or from saved looks at the
 * screen. Config::DEBUG decides whether the window and the hurrying key work, so tests about that
 * try the key before they set it. The last two tests call the tools directly instead.
 */
#include "game/menus/DevelopersWindow.h"

#include "framework/core/Config.h"
#include "framework/resources/Image.h"
#include "game/media/Pictures.h"
#include "game/menus/DeveloperTools.h"
#include "game/menus/ScreensForm.h"
#include "game/screen/GameForm.h"
#include "game/screen/TimingPanel.h"
#include "game/sim/EventQueue.h"
#include "game/state/CompanyState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/ScreenNumber.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

class DevelopersWindowTest : public Driver, protected DevelopersWindow {
protected:
    DevelopersWindowTest() {
        OpenTitle();
        OpenOffice();
    }
    // Presses only Down until the cursor is on the row, so the row has to be one that Down reaches
    // on the open page; otherwise the loop never ends. The steps afterwards give the chosen tool
    // time to show its effect.
    void ChooseRow(int32_t row) {
        while (DebugStatusY != row) {
            Press(platform::KeyDown);
        }
        Press('z');
        Steps(3);
    }
};

TEST_F(DevelopersWindowTest, OpensForDevelopersOnly) {
    // Without DEBUG the key must do nothing. The same key is tried again below after DEBUG is set.
    Press('0');
    Steps(3);
    EXPECT_TRUE(IsOnTop<GameForm>());
    pelta::Config::DEBUG = true;
    // A screen other than the office, so that the last check can tell whether the window gives
    // back the one it covered.
    ModeForm = ScreenNumber::HowToPlay;
    Steps(12);
    Press('0');
    Steps(3);
    EXPECT_EQ(ModeForm, ScreenNumber::DevelopersWindow);
    Look("developers");
    // Row 9 doesn't exist on the second page. After the change of page the cursor has to be at the
    // top, which shows when one Down brings it to 1.
    DebugStatusY = 9;
    Tap(190, 18); // the second page is shorter
    EXPECT_EQ(DebugFormY, 1);
    Press(platform::KeyDown);
    EXPECT_EQ(DebugStatusY, 1);
    Tap(40, 18);
    CompanyState::Shikin = 0;
    ChooseRow(6); // more money
    EXPECT_EQ(CompanyState::Shikin, 100'000);
    EXPECT_EQ(ModeForm, ScreenNumber::HowToPlay) << "the screen below is back";
}

TEST_F(DevelopersWindowTest, ShowsHowLongTheMainScreenTakes) {
    // The test reads a pixel, so the device has to paint a real picture.
    device.Painted = true;
    const auto panel = [this] { // is its ground white?
        Steps(3);
        return pelta::Image(device.Picture()).GetARGBPixels(3 * 8, 3 * 100, 1, 1)[0] ==
               pelta::Graphics::WHITE;
    };
    EXPECT_FALSE(panel());
    pelta::Config::DEBUG = true;
    Press('0');
    Steps(12);
    Press(platform::KeyDown);
    Press(platform::KeyRight);
    Press('z');
    EXPECT_TRUE(panel());
    Look("timing");
    // All that takes time here are the steps; the one that ends a second isn't counted.
    EXPECT_EQ(TimingPanel::Figures(), (std::array<int64_t, 5>{0, 0, 50, 19, 20}));
}

// Some of these keys are arrows on other screens.
TEST_F(DevelopersWindowTest, NumberKeysMarkHowGenreAndContentGoTogether) {
    pelta::Config::DEBUG = true;
    Press('0');
    Steps(12);
    ChooseRow(4);
    // One step right and one down from the first pair lead to [1][1].
    Press(platform::KeyRight);
    Press(platform::KeyDown);
    // '0' opens the window elsewhere but is a mark here. mark - '0' turns the character into its
    // number, as '3' into 3.
    for (const char mark : {'3', '4', '0', '2'}) {
        Press(mark);
        EXPECT_EQ(GenreState::KumiZyanruNaiyo[1][1], mark - '0');
    }
    Look("pairings");
    // The first Escape leaves the table for the window, and only the second closes the window.
    Press(platform::KeyEscape);
    EXPECT_EQ(ModeForm, ScreenNumber::DevelopersWindow);
    Press(platform::KeyEscape);
    Steps(3);
    EXPECT_TRUE(IsOnTop<GameForm>());
}

TEST_F(DevelopersWindowTest, AHeldFourHurriesAScreen) {
    ModeForm = ScreenNumber::HowToPlay;
    Steps(12);
    // Holds '4' and a game key, runs a single update, and reads from KeyTime how many steps the
    // game took in it. Lifting '4' and two more steps let the next measurement begin alike. The
    // result is 1 as a rule and 8 for developers.
    const auto stepsOfAnUpdate = [this] {
        device.KeyDown('4');
        Steps(2);
        Keys::Press(GameKey::Right);
        KeyState::KeyPress = 1; // and it is held
        Steps();
        const int32_t steps = KeyState::KeyTime;
        device.KeyUp('4');
        Steps(2);
        return steps;
    };
    EXPECT_EQ(stepsOfAnUpdate(), 1);
    pelta::Config::DEBUG = true;
    EXPECT_EQ(stepsOfAnUpdate(), 8);
}

TEST_F(DevelopersWindowTest, ShowsEveryFaceOnEveryBody) {
    pelta::Config::DEBUG = true;
    Press('0');
    Steps(12);
    ChooseRow(5);
    EXPECT_EQ(ModeForm, ScreenNumber::CharacterViewer);
    Look("person");
    Press(platform::KeyLeftShift);
    constexpr int32_t Last = Pictures::imgFace.Length - 1;
    // The loop counts with the screen's own cursor, so changing it is what turns to other faces.
    // It moves 5 at a time, and the last face is set separately below.
    for (CursorState::StatusY = 0; CursorState::StatusY < Last; CursorState::StatusY += 5) {
        EXPECT_TRUE(Steps()) << CursorState::StatusY;
    }
    CursorState::StatusY = Last;
    // There is no picture after Last, so Down has to stay there.
    Press(platform::KeyDown);
    EXPECT_EQ(CursorState::StatusY, Last) << "the last face";
    CursorState::StatusY = 29;
    Steps();
    Look("people");
}

TEST_F(DevelopersWindowTest, AllToolsWork) {
    for (const auto tools : {DeveloperTools::Changes(), DeveloperTools::Events()}) {
        for (const DeveloperTools::Tool& tool : tools) {
            // A tool may only leave something for the queue, so an event is run after it, with
            // ModeForm at 0. An exception from either is reported with the tool's name, and the
            // other tools are still tried.
            const auto use = [&tool] {
                tool.Use();
                ModeForm = 0;
                EventQueue::DoEvent();
            };
            EXPECT_NO_THROW(use()) << pelta::ToUtf8(tool.Name);
        }
    }
}

TEST_F(DevelopersWindowTest, TestGamesSellUntilNoSlotIsFree) {
    // Ten games are asked for but there are eight slots; the last two calls must add nothing. The
    // title in slot 7 ends with 8, as titles count from 1.
    for (int32_t game = 0; game < 10; ++game) {
        DeveloperTools::ReleaseTestGame();
    }
    EXPECT_EQ(GameState::GameMax, 8);
    EXPECT_EQ(GameState::GameTitle[7], u"てすとう8");
}

} // namespace
} // namespace game
