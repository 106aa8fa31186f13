// Screens that ask for a controller's own buttons.
#include <SDL2/SDL.h>

#include "framework/app/UIComponent.h"
#include "framework/core/Config.h"
#include "framework/resources/Peltalib.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// A virtual SDL controller takes the place of a real one. Button and Axis set its state and then
// run a frame, so a check right after them sees the first frame of the change.
class JoystickTest : public ScreensTest {
protected:
    JoystickTest() {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window of a test has no focus
        device.Frames();
        // The counts give the pad a slot for each SDL_CONTROLLER axis and button and no hats, so
        // the tests can pass those constants as raw indexes.
        pad = SDL_JoystickOpen(SDL_JoystickAttachVirtual(
            SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0));
        Step();
    }
    ~JoystickTest() override { SDL_JoystickClose(pad); }

    // SDL takes over the values set on a virtual joystick when it updates its joysticks, which the
    // pump does. Without it the frames would still see the old state.
    void Step(int count = 1) {
        SDL_PumpEvents();
        device.Frames(count);
    }
    void Button(int button, bool down) {
        SDL_JoystickSetVirtualButton(pad, button, down);
        Step();
    }
    void Axis(int axis, int16_t value) {
        SDL_JoystickSetVirtualAxis(pad, axis, value);
        Step();
    }

    std::shared_ptr<Screen> screen = Push("screen");
    SDL_Joystick* pad = nullptr;
    Canvas& canvas = Canvas::GetInstance();
};

TEST_F(JoystickTest, ItsButtonsAndSticksAreKeys) {
    EXPECT_TRUE(Canvas::IsJoystickEnable());
    const std::pair<int, int32_t> Buttons[] = {{SDL_CONTROLLER_BUTTON_A, Canvas::KEY_A},
                                               {SDL_CONTROLLER_BUTTON_Y, Canvas::KEY_Y},
                                               {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, Canvas::KEY_R},
                                               {SDL_CONTROLLER_BUTTON_START, Canvas::KEY_PLUS},
                                               {SDL_CONTROLLER_BUTTON_BACK, Canvas::KEY_MINUS}};
    // A pulse is used up by the first CheckKeyPulse, so the second one in the same frame fails. A
    // frame later the key is still held, yet that gives no new pulse.
    for (auto [button, key] : Buttons) {
        Button(button, true);
        EXPECT_TRUE(canvas.CheckKeyPulse(key)) << button;
        EXPECT_FALSE(canvas.CheckKeyPulse(key)) << button;
        Step();
        EXPECT_FALSE(canvas.CheckKeyPulse(key)) << button;
        EXPECT_TRUE(canvas.CheckKeyState(key)) << button;
        Button(button, false);
        EXPECT_FALSE(canvas.CheckKeyState(key)) << button;
    }
    // Left and up are negative, right and down positive, and 30000 is close to the full 32767 of
    // an axis.
    const std::tuple<int, int16_t, int32_t> Axes[] = {
        {SDL_CONTROLLER_AXIS_LEFTX, -30000, Canvas::KEY_LSTICK_LEFT},
        {SDL_CONTROLLER_AXIS_LEFTY, 30000, Canvas::KEY_LSTICK_DOWN},
        {SDL_CONTROLLER_AXIS_RIGHTX, 30000, Canvas::KEY_RSTICK_RIGHT},
        {SDL_CONTROLLER_AXIS_RIGHTY, -30000, Canvas::KEY_RSTICK_UP},
        {SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 30000, Canvas::KEY_ZR}};
    for (auto [axis, value, key] : Axes) {
        Axis(axis, value);
        // A repeat answers on the first frame, is silent on steps 1 to 9 and answers again on
        // steps 10 and 11.
        for (int32_t step = 0; step < 12; step++) {
            EXPECT_EQ(canvas.CheckKeyRepeat(key), step == 0 || step >= 10) << axis << " " << step;
            EXPECT_TRUE(canvas.CheckKeyState(key)) << axis;
            Step();
        }
        Axis(axis, 0);
        EXPECT_FALSE(canvas.CheckKeyState(key)) << axis;
    }
    // What a keyboard's digits share with them.
    device.KeyDown('0');
    Step();
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_0));
    EXPECT_FALSE(canvas.GetKeyPulse(Canvas::KEY_A));
}

TEST_F(JoystickTest, WhatIsHeldDoesntActOnTheNextScreen) {
    constexpr int32_t A = Canvas::JOYSTICK_INDEX_A;
    Button(SDL_CONTROLLER_BUTTON_A, true);
    EXPECT_TRUE(canvas.GetJoystickDown(A));
    Step();
    // The count includes the frame of the press, so the second frame gives 2.
    EXPECT_EQ(canvas.GetJoystickPressCount(A), 2);
    // The button is still down, but after this it counts as released until it really goes up. The
    // next press is then a new one with its own down.
    canvas.ClearKeyBuffer();
    Step();
    EXPECT_FALSE(canvas.GetJoystickPress(A));
    Button(SDL_CONTROLLER_BUTTON_A, false);
    Button(SDL_CONTROLLER_BUTTON_A, true);
    EXPECT_TRUE(canvas.GetJoystickDown(A));

    // The guard hides the button at once and swallows its release too. A press in the next frame
    // is still hidden and shows from its second frame on.
    canvas.SetInputGuardJoystick();
    EXPECT_FALSE(canvas.GetJoystickPress(A));
    Button(SDL_CONTROLLER_BUTTON_A, false);
    EXPECT_FALSE(canvas.GetJoystickUp(A));
    Button(SDL_CONTROLLER_BUTTON_A, true);
    EXPECT_FALSE(canvas.GetJoystickPress(A)) << "one frame longer";
    Step();
    EXPECT_TRUE(canvas.GetJoystickPress(A));
    canvas.InvalidJoystick = true;
    EXPECT_FALSE(canvas.GetJoystickPress(A));
    canvas.InvalidJoystick = false;

    // A panel over the screen has the buttons alone.
    auto panel = std::make_shared<UIComponent>(u"panel");
    panel->Enable = true;
    panel->KeyInputMode = UIComponent::KeyInputModes::Modal;
    screen->AddComponent(panel);
    Button(SDL_CONTROLLER_BUTTON_X, true);
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_X));
    // The canvas answers from its current keypad. The screen's gets nothing while the modal panel
    // is above it, so the same held button shows once the panel's keypad is current.
    canvas.SetCurrentKeypad(*panel->Keypad()); // as while it is updated
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_X));
}

TEST_F(JoystickTest, AStickPoints) {
    // 1000 of 32768 is about 0.03, which counts as rest when true is passed and is still reported
    // with false.
    Axis(SDL_CONTROLLER_AXIS_LEFTX, 1000);
    EXPECT_FALSE(canvas.GetJoystickPointer(true));
    EXPECT_GT(canvas.GetJoystickPointer(false)->X, 0);
    EXPECT_FALSE(canvas.GetJoystickAnalogPress(Canvas::JOYSTICK_INDEX_StickLRight, true));
    Axis(SDL_CONTROLLER_AXIS_LEFTX, -16384);
    // -16384 / 32768 is exactly 0.5 in strength, so the floats can be compared directly.
    EXPECT_EQ(canvas.GetJoystickAnalog(Canvas::JOYSTICK_INDEX_StickLLeft, true), 0.5f);
    EXPECT_EQ(canvas.GetJoystickPointer(true)->Strength, 0.5f);
    // With the threshold raised to 0.6, the unchanged 0.5 of the stick no longer points.
    canvas.SetJoystickAsobi(0.6f);
    EXPECT_FALSE(canvas.GetJoystickPointer(true));
}

// OK and cancel are the other way round on some devices, on the screen as under the thumb.
TEST_F(JoystickTest, TheGlyphOfAnActionIsItsButton) {
    // The drawing function stays with the screen after this lambda returns, hence the copy of
    // button. The area around the glyph and its text is then read from the picture, and equal
    // pixels mean an equal glyph.
    auto glyph = [&](int32_t button) {
        screen->OnDraw = [=](Graphics& g) {
            g.FillRect(0, 0, 240, 280, Graphics::WHITE);
            Peltalib::DrawButtons(g, 60, 60, button, 0, true);
            g.DrawString(u"決定", 84, 56, 0, Graphics::BLACK);
        };
        Step(2);
        return Image(device.Picture()).GetARGBPixels(40, 40, 100, 40);
    };
    const auto a = glyph(Canvas::JOYSTICK_INDEX_A), b = glyph(Canvas::JOYSTICK_INDEX_B);
    EXPECT_NE(a, b);
    Canvas::SetJoystickKeyReverse(true);
    // The constants keep their action: after the reversal A is drawn as B was and the other way
    // round, and the B button selects.
    EXPECT_EQ(glyph(Canvas::JOYSTICK_INDEX_A), b);
    EXPECT_EQ(glyph(Canvas::JOYSTICK_INDEX_B), a);
    Button(SDL_CONTROLLER_BUTTON_B, true);
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_SELECT));
    Canvas::ChangeJoystickButtonType(); // another maker's
    const auto other = glyph(Canvas::JOYSTICK_INDEX_A);
    EXPECT_NE(other, a);
    EXPECT_NE(other, b);
}

TEST_F(JoystickTest, DevelopersGiveButtonsToKeys) {
    EditorPad keys;
    keys.Read(u"A = 3\r\n\nMode=\nno line\nL = x\nNum5 = 1\n");
    EXPECT_FALSE(keys.Has(u"Mode"));
    EXPECT_FALSE(keys.Has(u"L"));
    // The text counts buttons from 1 and SDL from 0. X has index 2, so "A = 3" finds it, while
    // "Num5 = 1" means index 0, which is up.
    Button(SDL_CONTROLLER_BUTTON_X, true); // the third
    EXPECT_TRUE(keys.GetKey(u"A"));
    EXPECT_FALSE(keys.GetKey(u"Num5"));
    EXPECT_FALSE(keys.GetKey(u"L"));
}

// A cursor on the screen has the arrows and the button that presses there.
TEST_F(JoystickTest, AsACursorItIsNoKeys) {
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    // ChangeControllerType at the end of a pass switches to the cursor and, after the second pass,
    // back to the plain joystick. The space key selects in both.
    for (bool cursor : {false, true}) {
        EXPECT_EQ(canvas.IsScreenCursor(), cursor);
        Button(SDL_CONTROLLER_BUTTON_DPAD_LEFT, true);
        EXPECT_EQ(canvas.CheckKeyState(Canvas::KEY_LEFT), !cursor);
        Button(SDL_CONTROLLER_BUTTON_DPAD_LEFT, false);
        device.KeyDown(platform::KeySpace);
        Step();
        EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_SELECT));
        device.KeyUp(platform::KeySpace);
        Step();
        canvas.ChangeControllerType();
    }
    EXPECT_TRUE(canvas.IsJoystick());
}

// The window has 240 x 280 pixels.
TEST_F(JoystickTest, ItsCursorKeepsOffTheEdges) {
    EXPECT_TRUE(canvas.GetScreenCursor().IsEmpty());
    canvas.ChangeControllerType();
    EXPECT_EQ(canvas.GetScreenCursor(), PointF(120, 140));
    canvas.SetScreenPointer(50.5f, 60);
    EXPECT_EQ(canvas.GetScreenCursor(), PointF(50.5f, 60));
    // The margin is 8 pixels: x 7 becomes 8 and y 273 becomes 280 - 8 = 272. A jump far outside is
    // held back in the same way, at 240 - 8 = 232.
    canvas.SetScreenCursor(7, 273);
    EXPECT_EQ(canvas.GetScreenCursor(), PointF(8, 272));
    canvas.JumpScreenCursor(1000, -1);
    EXPECT_EQ(canvas.GetScreenCursor(), PointF(232, 8));
}

} // namespace
} // namespace pelta
