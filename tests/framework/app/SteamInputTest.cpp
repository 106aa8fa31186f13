// Controllers as games of a desktop store use them.
#include <SDL2/SDL.h>

#include "framework/app/SteamInputManager.h"
#include "framework/core/Config.h"
#include "framework/resources/Peltalib.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/Controller.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using Buttons = SteamInputManager::Buttons;

class SteamInputTest : public ScreensTest {
protected:
    SteamInputTest() {
        device.Frames(); // such a build begins with a splash
        Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
        device.Frames(15); // the first touches don't count
    }
    // A square of 24 by 24 pixels with the point in its middle.
    std::vector<int32_t> Around(int x, int y) {
        return Image(device.Picture()).GetARGBPixels(x - 12, y - 12, 24, 24);
    }
    // Something other than the backdrop.
    bool IsDrawn(int x, int y) {
        Frames(3);
        const std::vector<int32_t> now = Around(x, y);
        // Without OnDraw the same square shows what lies behind, so a difference can only come
        // from the screen's own drawing.
        const auto draw = std::exchange(screen->OnDraw, {});
        Frames(3);
        screen->OnDraw = draw;
        const std::vector<int32_t> backdrop = Around(x, y);
        // Drawn once more with the handler back in place, so that the caller finds the picture and
        // its touch regions as they were.
        Frames(3);
        return now != backdrop;
    }
    // Given to the drawing methods as their callback: it puts the region of what they draw on the
    // current surface.
    static void Regist(Graphics&, int32_t id, int32_t x, int32_t y, int32_t width, int32_t height,
                       int32_t value, const TouchOption& option) {
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(id, x, y, width, height, value, option);
    }

    // This initializer runs before the constructor's body, so the screen is already there in the
    // first frames.
    std::shared_ptr<Screen> screen = Push("screen");
};

// A screen that shows which button opens the shop, where there is one to press.
TEST_F(SteamInputTest, TheButtonOfAnActionStandsBesideIt) {
    int opened = 0;
    screen->OnDraw = [](Graphics& g) { Peltalib::DrawButtons(g, 60, 60, 0, 0, false); };
    screen->OnUpdate = [&] {
        // Pulse is added as 0 or 1, so the sum is the number of steps in which it told a press.
        opened += Buttons::Select.Pulse();
        return true;
    };
    EXPECT_FALSE(IsDrawn(60, 60));
    EXPECT_FALSE(SteamInputManager::HasController());

    const platform::Controller controller;
    SDL_Joystick* pad = controller.pad;
    auto step = [this] {
        // SDL takes over what was set on a virtual joystick when its events are pumped, so this
        // goes before the frame that reads it.
        SDL_PumpEvents();
        Frames();
    };
    step();
    EXPECT_TRUE(SteamInputManager::HasController());
    EXPECT_TRUE(IsDrawn(60, 60));

    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
    step();
    // The button stays down for a second step, and opened must still be 1 after it.
    step();
    EXPECT_TRUE(Buttons::Select);
    EXPECT_EQ(opened, 1);
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 0);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_RIGHTX, -16384);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_TRIGGERLEFT, SDL_JOYSTICK_AXIS_MAX);
    step();
    step();
    EXPECT_FALSE(Buttons::Select);
    EXPECT_TRUE(Buttons::TriggerL);
    EXPECT_FALSE(Buttons::TriggerR);
    EXPECT_TRUE(Buttons::StickR);
    // The axis goes down to -32768, so -16384 is exactly a half and the floats can be compared
    // without a tolerance.
    EXPECT_EQ(Buttons::StickR.X, -0.5f);
    EXPECT_FALSE(Buttons::StickL);

    SteamInputManager::StartVibration();
    SteamInputManager::StopVibration();
    EXPECT_EQ(controller.strengths, (std::vector{0xFFFF, 0}));
}

TEST_F(SteamInputTest, ButtonsOnTheScreenAreTouched) {
    screen->OnDraw = [](Graphics& g) {
        SteamInputManager::DrawButton(g, 40, 40, 1, Regist);
        SteamInputManager::DrawKeyboardButton(g, 200, 40, 1, Regist);
    };
    EXPECT_TRUE(IsDrawn(40, 40));
    EXPECT_TRUE(IsDrawn(200, 40));
    // The same long touch, 70 * 50 ms = 3.5 seconds, opens the trophy form in debug mode and must
    // not do so without it.
    for (bool debug : {false, true}) {
        Config::DEBUG = debug;
        device.TouchDown(40, 40);
        Frames(70); // of 50 ms
        EXPECT_EQ(forms.GetTopForm()->GetId() == LibraryFormBase::FORMID_TROPHY_MANAGER, debug);
        device.TouchUp();
        Frames(5);
    }
    // The round in debug mode has left the trophy form on top. It has to go before IsDrawn can
    // look at the screen below.
    forms.Pop();
    Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
    EXPECT_FALSE(IsDrawn(40, 40));
    EXPECT_FALSE(IsDrawn(200, 40));
}

TEST_F(SteamInputTest, AsksForAReviewUntilItIsClicked) {
    screen->OnDraw = [](Graphics& g) {
        SteamInputManager::DrawReviewButton(g, 120, 100, 2, Graphics::ANCHOR_TOP, 1, Regist);
    };
    // The anchor hangs the button below y = 100. The squares compared are rows 109 to 132 and rows
    // 73 to 96, so neither touches that edge.
    EXPECT_TRUE(IsDrawn(120, 121));
    EXPECT_FALSE(IsDrawn(120, 85));
    device.Tap(120, 121);
    EXPECT_FALSE(IsDrawn(120, 121));
    // The click is kept in the preferences, and the button stays away until ResetReview is called.
    EXPECT_EQ(platform::Preferences::GetInt("@STEAM_THANKS"), 1);
    SteamInputManager::ResetReview();
    EXPECT_TRUE(IsDrawn(120, 121));
}

TEST_F(SteamInputTest, ALightPictureOfAButtonIsMadeDark) {
    using Pixels = std::vector<int32_t>;
    const int32_t clear = 0x00FFFFFF, white = int32_t(0xFFFFFFFF), grey = int32_t(0xFF808080);
    // In the first picture each visible pixel is light, so the colours are inverted: 0xF0 becomes
    // 255 - 240 = 15, or 0x0F. One grey pixel is enough to leave the second as it is. The clear
    // pixel is white too but has no alpha, and it stays unchanged in both.
    const std::pair<Pixels, Pixels> Cases[] = {
        {{clear, white, int32_t(0xFFF0F0F0)}, {clear, int32_t(0xFF000000), int32_t(0xFF0F0F0F)}},
        {{clear, white, grey}, {clear, white, grey}}};
    for (const auto& [before, after] : Cases) {
        auto image = Image::CreateImage(3, 1, Image::Format::ARGB32, Image::Filter::Point);
        std::vector<platform::Color32> pixels;
        for (int32_t pixel : before) {
            // The number has alpha in its top byte, while Color32 takes it last.
            pixels.push_back(
                {uint8_t(pixel >> 16), uint8_t(pixel >> 8), uint8_t(pixel), uint8_t(pixel >> 24)});
        }
        image->SetPixels(0, 0, 3, 1, pixels);
        Buttons::Select.SetImage(image);
        EXPECT_EQ(Buttons::Select.GetImage()->GetARGBPixels(0, 0, 3, 1), after);
    }
}

} // namespace
} // namespace pelta
