/*
 * Drives a headless device and checks what the canvas makes of it. Keys, the wheel, a controller
 * and fingers go in at the device, a frame hands them to the canvas, and DecideKeyState settles
 * the keys that the tests then read. Touches go on to a view that writes them down. The last tests
 * call OpenBrowser and compare the address with the one that a substitute browser was given. The
 * canvas is one shared instance, which the fixture connects to its own device and surfaces.
 */
#include "framework/app/Canvas.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <fstream>

#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Config.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/Storage.h"
#include "framework/text/LanguageState.h"
#include "platform/engine/Dialogs.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Empty.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

struct View : EmptyView {
    void OnReceiveTouchEvent(const MotionEvent& event) override {
        // The low byte is the action as in Android's MotionEvent: 0 is down, 1 up, 2 move, and 5
        // and 6 are a further finger going down and up. The bits above it can hold the pointer's
        // index and would spoil the comparison.
        std::string text = std::to_string(event.action & 0xFF);
        for (const MotionEvent::Pointer& pointer : event.pointers) {
            text += "(" + std::to_string(int(pointer.x)) + "," + std::to_string(int(pointer.y)) + ")";
        }
        Log += (Log.empty() ? "" : " ") + text;
    }
    std::string Log;
};

// The phone, with its keys and fingers.
class CanvasTest : public platform::HomeTest {
protected:
    struct Application : platform::Application {
        void Gui(const platform::GuiEvent& event) override {
            // Layout and repaint events bring no input, so the canvas isn't told of them.
            if (event.type != platform::GuiEvent::Type::Layout &&
                event.type != platform::GuiEvent::Type::Repaint) {
                Canvas::GetInstance().OnInputUpdate();
            }
        }
    };

    CanvasTest() {
        device.Open([] { return std::make_unique<Application>(); });
        auto manager = std::make_shared<EmptyManager>();
        // The view is the one surface in the list, so what the canvas sends on ends up in its Log.
        manager->GetSurfaceList().push_back(view);
        canvas.SetSurfaceManager(manager);
    }
    // The frame delivers what the device has collected, and DecideKeyState makes it the current
    // state. A step without new input shows what is left of the last one, such as a wheel's notch
    // that must be gone.
    int32_t Step() {
        device.Frames();
        canvas.DecideKeyState();
        return canvas.GetKeyState();
    }

    // Declared first, so it is made before the canvas is asked for and goes after the other
    // members.
    platform::Headless device{720, 840};
    Canvas& canvas = Canvas::GetInstance();
    std::shared_ptr<View> view = std::make_shared<View>();
};

TEST_F(CanvasTest, AKeyboardHasThePhonesKeys) {
    const std::pair<int32_t, int32_t> Cases[] = {{'7', Canvas::KEY_7},
                                                 {platform::KeyPad0 + 7, Canvas::KEY_7},
                                                 {platform::KeyUp, Canvas::KEY_UP},
                                                 {'a', Canvas::KEY_LEFT},
                                                 {platform::KeyReturn, Canvas::KEY_SELECT},
                                                 {platform::KeyLeftShift, Canvas::KEY_SOFT1},
                                                 {'e', 0}};
    for (auto [code, key] : Cases) {
        device.KeyDown(code);
        EXPECT_EQ(Step(), key) << code;
        // For 'e' the key is 0, and a question about no key must be answered with false.
        EXPECT_EQ(canvas.CheckKeyPulse(key), key != 0);
        device.KeyUp(code);
        EXPECT_EQ(Step(), 0) << code;
    }
    // Shift alone was KEY_SOFT1 in the table above, but together with Control it must give
    // nothing.
    device.KeyDown(platform::KeyLeftControl);
    device.KeyDown(platform::KeyLeftShift);
    EXPECT_EQ(Step(), 0);
}

TEST_F(CanvasTest, TheBackKeyPressesTheSoftKeyThatMeansIt) {
    // Returns the keys seen while the key was down, without the bit KEY_B_BACK, so that just the
    // soft key is compared. The second Step lets the release through, and the next press starts
    // from an empty state.
    auto back = [this](int32_t code) {
        device.KeyDown(code);
        int32_t keys = Step();
        device.KeyUp(code);
        Step();
        return keys & ~Canvas::KEY_B_BACK;
    };
    canvas.SetSoftLabel(u"決定", u"戻る", std::nullopt, std::nullopt);
    EXPECT_EQ(back(platform::KeyEscape), 0); // not shown yet
    // Labels that are set all at once count for the back key from this call on. The single label
    // set further down works without it.
    canvas.UpdateSoftLabel();
    EXPECT_EQ(back(platform::KeyEscape), Canvas::KEY_SOFT2);
    EXPECT_EQ(back(platform::KeyBackspace), Canvas::KEY_SOFT2);
    EXPECT_EQ(back('m'), 0);
    // 'm' gave nothing a moment ago, as no label meant a menu. Now it presses the key that has
    // one.
    canvas.SetSoftLabel(Canvas::SOFT_KEY_3, u"MENU");
    EXPECT_EQ(back('m'), Canvas::KEY_SOFT3);
    EXPECT_EQ(canvas.GetKeyState(), 0);
    // Small letters match as well: once 戻る is out of the way below, this label is the one that
    // Escape finds.
    canvas.SetSoftLabel(Canvas::SOFT_KEY_1, u"cancel");
    EXPECT_EQ(back(platform::KeyEscape), Canvas::KEY_SOFT2); // 戻る comes before Cancel
    canvas.UnregistBackSoftLabel(u"戻る");
    EXPECT_EQ(back(platform::KeyEscape), Canvas::KEY_SOFT1);
    EXPECT_EQ(canvas.GetShowBackSoftKey(), Canvas::KEY_SOFT1);
    EXPECT_EQ(canvas.GetShowMenuSoftKey(), -1); // it isn't one of the two
}

TEST_F(CanvasTest, TheWheelIsTheArrowKeysThatTheScreenAsksFor) {
    auto turn = [this](float notches) {
        device.Wheel(notches);
        return Step();
    };
    // As long as the screen has asked for no arrow key, a notch down is right and a notch up is
    // left.
    EXPECT_EQ(turn(-1), Canvas::KEY_RIGHT);
    EXPECT_EQ(turn(1), Canvas::KEY_LEFT);
    // A notch lasts for one step and needs no release.
    EXPECT_EQ(Step(), 0);
    // The question itself tells the canvas that the screen moves up and down, so the same notch
    // that was left is now up.
    canvas.CheckKeyRepeat(Canvas::KEY_UP);
    EXPECT_EQ(turn(1), Canvas::KEY_UP);
    // The state is KEY_DOWN in three steps running, yet each notch has to count as a repeat of its
    // own, or a fast turn of the wheel would lose some.
    for (int notch = 0; notch < 3; notch++) {
        canvas.CheckKeyRepeat(Canvas::KEY_DOWN);
        EXPECT_EQ(turn(-1), Canvas::KEY_DOWN);
        EXPECT_TRUE(canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) << notch;
    }
    // With both held, the wheel is left again although the screen has just asked for KEY_DOWN. The
    // two keys add nothing to the state themselves.
    device.KeyDown(platform::KeyLeftShift);
    device.KeyDown(platform::KeyLeftControl);
    EXPECT_EQ(turn(1), Canvas::KEY_LEFT);
}

TEST_F(CanvasTest, AKeyIsIgnoredWhileItIsDisabledButNeverStaysHeld) {
    device.KeyDown('1');
    Step();
    // Key 1 is already held when its bit is disabled and stays in the state, while the later press
    // of 2 is ignored.
    canvas.SetDisableKeyBits(Canvas::KEY_1 | Canvas::KEY_2);
    device.KeyDown('2');
    EXPECT_EQ(Step(), Canvas::KEY_1);
    // The release must get through in spite of the disabled bit, or nothing would ever clear
    // KEY_1.
    device.KeyUp('1');
    EXPECT_EQ(Step(), 0);
}

TEST_F(CanvasTest, TellsRealKeysFromThoseThatAreTouched) {
    canvas.SetSoftLabel(Canvas::SOFT_KEY_1, u"Back");
    EXPECT_FALSE(canvas.HasKeyboard());
    device.KeyDown(platform::KeyEscape);
    EXPECT_EQ(Step(), Canvas::KEY_SOFT1);
    EXPECT_TRUE(canvas.CheckPhysicalKey());
    EXPECT_TRUE(canvas.HasKeyboard());
    // This gives the same KEY_SOFT1 as Escape did, so CheckPhysicalKey can't go by the key and has
    // to know where it came from.
    canvas.KeyClick(Canvas::KEY_SOFT1);
    Step();
    EXPECT_FALSE(canvas.CheckPhysicalKey());
    // -1 has all bits set. Taken for a mask, it would press every key at once.
    canvas.KeyClick(-1); // no key
    EXPECT_EQ(Step(), 0);
}

TEST_F(CanvasTest, AControllerHasTheKeysForPlaying) {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // the window of a test has no focus
    device.Frames();
    // With the controller type and the full number of axes and buttons, SDL treats the virtual
    // joystick as a game controller, and the SDL_CONTROLLER constants serve as its indexes.
    int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                          SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(index, 0) << SDL_GetError();
    SDL_Joystick* pad = SDL_JoystickOpen(index);
    // A virtual button takes effect when SDL updates its joysticks, which SDL_PumpEvents does, so
    // it comes before the frame.
    auto keys = [this] {
        SDL_PumpEvents();
        return Step();
    };
    const std::pair<int, int32_t> Cases[] = {{SDL_CONTROLLER_BUTTON_A, Canvas::KEY_SELECT},
                                             {SDL_CONTROLLER_BUTTON_B, Canvas::KEY_B_BACK},
                                             {SDL_CONTROLLER_BUTTON_DPAD_UP, Canvas::KEY_UP},
                                             {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, Canvas::KEY_RIGHT},
                                             {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, Canvas::KEY_SOFT1}};
    for (auto [button, key] : Cases) {
        SDL_JoystickSetVirtualButton(pad, button, 1);
        EXPECT_EQ(keys(), key) << button;
        SDL_JoystickSetVirtualButton(pad, button, 0);
        EXPECT_EQ(keys(), 0) << button;
    }
    // What answers a panel doesn't act in the game as well.
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
    // The answer is laid ready before the panel starts. Button A is down at that moment, and
    // neither holding it nor letting it go may reach the game.
    platform::Headless::AnswerText("x");
    platform::TextPanel::Start({});
    EXPECT_EQ(keys(), 0);
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 0);
    EXPECT_EQ(keys(), 0);
    // An axis runs from -32768 to 32767 and grows downwards, so this is the stick pushed almost
    // fully down.
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, 30000);
    EXPECT_EQ(keys(), Canvas::KEY_DOWN);
    SDL_JoystickClose(pad);
}

TEST_F(CanvasTest, GuardsTheInput) {
    device.KeyDown('1');
    // The guard holds back the answers of CheckKeyState, while GetKeyState goes on reporting the
    // key, as the next two lines show.
    canvas.SetInputGuard(5000);
    EXPECT_EQ(Step(), Canvas::KEY_1);
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_1));
    // It replaces the guard of 5000 instead of adding to it, and as it isn't accepted, the key
    // counts again at once.
    canvas.SetInputGuard(15000); // longer than any guard
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_1));
    // This guard is given no time. It outlasts the change from 1 to 2 and also a step in which no
    // key is down, because passing through that state doesn't lift it.
    canvas.SetInputGuardKey();
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_1));
    device.KeyUp('1');
    device.KeyDown('2');
    Step();
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_2));
    device.KeyUp('2');
    Step();
    device.KeyDown('2');
    Step();
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_2)); // nobody asked while no key was held
}

TEST_F(CanvasTest, SendsTheFingersToTheSurfaces) {
    // Takes the log and empties it, so that each comparison sees the events of one frame.
    auto frame = [this] {
        device.Frames();
        return std::exchange(view->Log, "");
    };
    device.TouchDown(10, 20);
    EXPECT_EQ(frame(), "0(10,20)");
    device.TouchMove(30, 40);
    EXPECT_EQ(frame(), "2(30,40)");
    // Both happen within one frame. The new finger is reported first and alone, the move of the
    // old one follows, and from the next frame on a move lists both.
    device.TouchMove(31, 41);
    device.TouchDown(100, 100, 1);
    EXPECT_EQ(frame(), "5(100,100) 2(31,41)");
    device.TouchMove(120, 100, 1);
    EXPECT_EQ(frame(), "2(31,41)(120,100)");
    // Finger 0 is lifted first, but the second one is reported before it as 6. The finger that
    // remains ends the touch with 1.
    device.TouchUp(0);
    device.TouchUp(1);
    EXPECT_EQ(frame(), "6(120,100) 1(31,41)");

    device.TouchDown(10, 20);
    frame();
    // Drops the touch that is under way: the finger is still down, but its moves are no longer
    // sent.
    canvas.ClearKeyBuffer();
    device.TouchMove(30, 40);
    EXPECT_EQ(frame(), "");
    device.TouchUp();
    frame();
    Step();
    Step();
    // By now the old finger is gone, and a new one has to be reported from its beginning.
    device.TouchDown(10, 20);
    EXPECT_EQ(frame(), "0(10,20)");
}

// Its store has numbers for the packages, which the maker's list knows.
TEST_F(CanvasTest, AnIPhoneOpensItsOwnStore) {
    Language::Publish(LanguageState());
    Config::APPLI_TYPE = Config::APPLITYPE_IPHONE;
    Config::URL_STORE = u"https://store.example";
    ByteArrayOutputStream list;
    StreamUtil::WriteInt(list, 1);
    // For org.a two rows fit if case is ignored, and the ja row wins, which gives id22 under /jp.
    // The name org.b stands in the last column of an en row and gives id33 without /jp. A package
    // whose row has no number, org.c, leaves a bare id.
    constexpr StringView Table =
        u"0,1,10,20,23\n1,en,org.a,11,\n2,ja,org.A,22,\n3,en,x,33,org.b\n4,ja,org.c,,";
    StreamUtil::WriteString(list, Table);
    Bytes data = list.ToByteArray();
    // Encodes the data in place, so it must come after the whole list is written and before it is
    // stored.
    Encrypter::Encode(data);
    Storage::Write(Storage::MEDIA_DATAFOLDER, u"app/list.bin", data);
    platform::Browser browser(home);
    // What follows "&" in the first link is a further parameter and must not count as part of the
    // package's name.
    for (auto [package, page] : {std::pair(u"org.a&x=y", "/jp/app/id22"), std::pair(u"org.b", "/app/id33"),
                                 std::pair(u"org.c", "/app/id")}) {
        ASSERT_TRUE(Canvas::OpenBrowser(Text(u"market://details?id=", package)));
        EXPECT_EQ(browser.Opened(), std::string("https://store.example") + page + "?mt=8&_lh=ja-JP");
    }
}

TEST_F(CanvasTest, OpensWebPagesAndStorePagesAlone) {
    Language::Publish(LanguageState());
    Config::PID = 8;
    Config::URL_STORE = u"https://store.example";
    platform::Browser browser(home);
    // The language goes before the fragment and is joined by "&" or "?", depending on whether
    // there is a query already. "$(id)" has to arrive as it stands, so no shell may expand it on
    // the way. Of the market link the id alone is kept, x=y is dropped, and the 8 in qj8 is the
    // PID set above.
    const std::pair<StringView, std::string> Cases[] = {
        {u"https://a.example/x?y=1#z;$(id)", "https://a.example/x?y=1&_lh=ja-JP#z;$(id)"},
        {u"http://a.example", "http://a.example?_lh=ja-JP"},
        {u"market://details?id=org.example.game_1&x=y",
         "https://store.example/store/apps/details?id=org.example.game_1"
         "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Dqj8"},
    };
    for (const auto& [url, address] : Cases) {
        ASSERT_TRUE(Canvas::OpenBrowser(url));
        EXPECT_EQ(browser.Opened(), address);
    }
    // A local file, a script, something that a command would read as an option, another scheme and
    // an empty text are all refused.
    for (StringView url : {u"file:///etc/passwd", u"javascript:alert(1)", u"--help", u"intent://x", u""}) {
        EXPECT_FALSE(Canvas::OpenBrowser(url));
    }
    // Without a store's address a market link leads nowhere and is refused too.
    Config::URL_STORE.clear();
    EXPECT_FALSE(Canvas::OpenBrowser(u"market://details?id=org.example.game_1"));
}

} // namespace
} // namespace pelta
