#pragma once

#include <array>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "framework/app/EditorPad.h"
#include "framework/app/JoystickInput.h"
#include "framework/app/MotionEvent.h"
#include "framework/core/Point.h"

namespace platform {
struct Touch;
}

namespace pelta {

class AdMobView;
class Graphics;
class SurfaceManagerBase;

// The screen and the keys of the phone: what is pressed and touched, the captions of the soft keys, and the
// bracket in which everything is painted. UI thread only, except where it is said.
class Canvas : public JoystickInput {
public:
    static constexpr int32_t KEY_0 = 1 << 0, KEY_1 = 1 << 1, KEY_2 = 1 << 2, KEY_3 = 1 << 3, KEY_4 = 1 << 4,
                             KEY_5 = 1 << 5, KEY_6 = 1 << 6, KEY_7 = 1 << 7, KEY_8 = 1 << 8, KEY_9 = 1 << 9,
                             KEY_ASTERISK = 1 << 10, KEY_POUND = 1 << 11, KEY_LEFT = 1 << 16,
                             KEY_UP = 1 << 17, KEY_RIGHT = 1 << 18, KEY_DOWN = 1 << 19, KEY_SELECT = 1 << 20,
                             KEY_SOFT1 = 1 << 21, KEY_SOFT2 = 1 << 22, KEY_SOFT3 = 1 << 23,
                             KEY_SOFT4 = 1 << 24, KEY_USER1 = 1 << 25, KEY_USER2 = 1 << 26,
                             KEY_USER3 = 1 << 27, KEY_USER4 = 1 << 28, KEY_USER5 = 1 << 29,
                             KEY_USER6 = 1 << 30, KEY_B_BACK = int32_t(1u << 31);
    static constexpr int32_t KEY_BACK = Keypad::BACK;
    // A controller's own keys, of which one can be asked at a time.
    static constexpr int32_t KEY_GAMEPAD1 = 1 << 12, KEY_GAMEPAD2 = 1 << 13,
                             KEY_GAMEPAD = KEY_GAMEPAD1 | KEY_GAMEPAD2;
    static constexpr int32_t KEY_A = KEY_GAMEPAD1 | 0x1, KEY_B = KEY_GAMEPAD1 | 0x2,
                             KEY_X = KEY_GAMEPAD1 | 0x4, KEY_Y = KEY_GAMEPAD1 | 0x8,
                             KEY_L = KEY_GAMEPAD1 | 0x10, KEY_R = KEY_GAMEPAD1 | 0x20,
                             KEY_ZL = KEY_GAMEPAD1 | 0x40, KEY_ZR = KEY_GAMEPAD1 | 0x80,
                             KEY_PLUS = KEY_GAMEPAD1 | 0x100, KEY_MINUS = KEY_GAMEPAD1 | 0x200;
    static constexpr int32_t KEY_LSTICK_LEFT = KEY_GAMEPAD2 | 0x1, KEY_LSTICK_RIGHT = KEY_GAMEPAD2 | 0x2,
                             KEY_LSTICK_UP = KEY_GAMEPAD2 | 0x4, KEY_LSTICK_DOWN = KEY_GAMEPAD2 | 0x8,
                             KEY_RSTICK_LEFT = KEY_GAMEPAD2 | 0x10, KEY_RSTICK_RIGHT = KEY_GAMEPAD2 | 0x20,
                             KEY_RSTICK_UP = KEY_GAMEPAD2 | 0x40, KEY_RSTICK_DOWN = KEY_GAMEPAD2 | 0x80;
    // The numbers of the keys' bits, by which touch regions name their keys.
    static constexpr int32_t KEYID_0 = 0, KEYID_1 = 1, KEYID_2 = 2, KEYID_3 = 3, KEYID_4 = 4, KEYID_5 = 5,
                             KEYID_6 = 6, KEYID_7 = 7, KEYID_8 = 8, KEYID_9 = 9, KEYID_ASTERISK = 10,
                             KEYID_POUND = 11, KEYID_GAMEPAD1 = 12, KEYID_GAMEPAD2 = 13, KEYID_LEFT = 16,
                             KEYID_UP = 17, KEYID_RIGHT = 18, KEYID_DOWN = 19, KEYID_SELECT = 20,
                             KEYID_SOFT1 = 21, KEYID_SOFT2 = 22, KEYID_SOFT3 = 23, KEYID_SOFT4 = 24,
                             KEYID_USER1 = 25, KEYID_USER2 = 26, KEYID_USER3 = 27, KEYID_USER4 = 28,
                             KEYID_USER5 = 29, KEYID_USER6 = 30, KEYID_B_BACK = 31;
    static constexpr int32_t SOFT_KEY_1 = 0, SOFT_KEY_2 = 1, SOFT_KEY_3 = 2,
                             SOFT_KEY_4 = 3; // left, right and two more

    static Canvas& GetInstance();
    // With `make` off, none before it is first used.
    static Canvas* GetInstance(bool make) { return make ? &GetInstance() : instance_; }

    void SetSurfaceManager(std::shared_ptr<SurfaceManagerBase> manager) {
        surfaceManager_ = std::move(manager);
    }
    const std::shared_ptr<SurfaceManagerBase>& GetSurfaceManager() const { return surfaceManager_; }

    // The keypad that is asked below: the screen's own, but that of a modal component while it is updated.
    Keypad& CurrentKeypad() { return *currentKeypad_; }
    void SetCurrentKeypad(Keypad& keypad) { currentKeypad_ = &keypad; }

    // The keys of this step; see Keypad. While input is guarded, nothing is pressed.
    void DecideKeyState();
    int32_t GetKeyState() const { return currentKeypad_->GetKeyState(); }
    int32_t GetKeypadState() const { return currentKeypad_->GetKeypadState(); }
    bool CheckPhysicalKey() const { return currentKeypad_->IsPhysical(); }
    bool CheckKeyState(int32_t key);
    bool CheckKeyPulse(int32_t key);
    bool GetKeyPulse(int32_t key);
    bool CheckKeyRepeat(int32_t key) { return CheckKeyRepeat(key, keyRepeatInterval_); }
    bool CheckKeyRepeat(int32_t key, int32_t interval);
    bool CheckKeyDouble(int32_t key) { return CheckKeyDouble(key, keyDoubleInterval_); }
    bool CheckKeyDouble(int32_t key, int32_t interval);
    void SetKeyRepeatInterval(int32_t steps) { keyRepeatInterval_ = steps; }
    int32_t GetKeyRepeatInterval() const { return keyRepeatInterval_; }
    void SetKeyDoubleInterval(int32_t steps) { keyDoubleInterval_ = steps; }
    int32_t GetKeyDoubleInterval() const { return keyDoubleInterval_; }

    // Takes a picture of the screen in the next step, which a recorded run notes.
    void CaptureStart() { captureStart_ = true; }

    // Real keys that the screen doesn't want to hear of, as bits.
    void SetDisableKeyBits(int32_t keyBits) { disableKeyBits_ = keyBits; }
    // Whether a key of a keyboard was ever pressed.
    bool HasKeyboard() const { return hasKeyboard_; }
    // Anything at all is pressed or touched.
    static bool IsAnyInput();

    // Presses keys for the player, as touch regions do; -1 is none. They go to the modal component on top, if
    // there is one.
    void KeyDown(int32_t key, bool pulse);
    void KeyUp(int32_t key);
    void KeyClick(int32_t key);
    void KeyClickImmediate(int32_t key);
    // Keys that are pressed between these two calls count as coming from real ones.
    void BeginPhysicalInput() { physicalInput_ = true; }
    void EndPhysicalInput() { physicalInput_ = false; }
    // Forgets all keys, and ignores the fingers until they have left the screen. Any thread.
    void ClearKeyBuffer();
    int32_t GetKeyClears() const { return keyClears_; } // how often that has happened
    // Guards the input for a while, of at most 10 seconds, or until no key is held.
    void SetInputGuard(int64_t milliseconds);
    void SetInputGuardKey() { inputGuardAnyKey_ = true; }

    // Reads the fingers and tells the surfaces.
    void OnInputUpdate();
    // Tells the surfaces, from the last one on.
    bool OnTouchEvent(const MotionEvent& event);
    void DrawTouchEffect(Graphics& g);

    // The place on the screen at which a controller points: its middle at first, and never close to its
    // edges. There is none while the controller is a joystick. Whichever operation moves it, it is there at
    // once.
    void SetScreenPointer(float x, float y) { SetScreenCursor(x, y); }
    void SetScreenCursor(float x, float y);
    void JumpScreenCursor(float x, float y) { SetScreenCursor(x, y); }
    PointF GetScreenCursor() const;

    // Captions of the soft keys. What is set shows at the next update; the last two can be missing.
    using Caption = std::optional<String>;
    void SetSoftLabel(Caption left, Caption right, Caption third, Caption fourth);
    void SetSoftLabel(int32_t type, Caption label); // shows at once
    void UpdateSoftLabel() { showSoftLabel_ = softLabel_; }
    const Caption& GetSoftLabelL() const { return showSoftLabel_[SOFT_KEY_1]; }
    const Caption& GetSoftLabelR() const { return showSoftLabel_[SOFT_KEY_2]; }
    const Caption& GetSoftLabel(int32_t id) const;
    // Captions that the device's back key presses, and the menu key.
    void RegistBackSoftLabel(StringView label);
    void RegistMenuSoftLabel(StringView label);
    void UnregistBackSoftLabel(StringView label);
    void UnregistMenuSoftLabel(StringView label);
    // The left or the right soft key, if it shows one of these; else -1.
    int32_t GetShowBackSoftKey() const { return ShownSoftKey(backSoftLabels_, 2); }
    int32_t GetShowMenuSoftKey() const { return ShownSoftKey(menuSoftLabels_, 2); }

    // Opens the screen for painting; the context is fresh each time, also when it is open already: then what
    // was drawn stays. An offscreen paints in one of its own; -1: with all of its mesh managers.
    Graphics& BeginPaint();
    void EndPaint();
    void BeginPaint(Graphics& g, int32_t meshId);
    void EndPaint(Graphics& g);
    void SetBackground(int32_t color) { background_ = color; }
    int32_t GetBackground() const { return background_; }

    // The screen, in pixels.
    int32_t GetWidth() const;
    int32_t GetHeight() const; // by the aspect ratio, if there is one
    void SetAspectRatio(int32_t width, int32_t height) { aspectRatio_ = float(height) * 100 / float(width); }
    void SetAspectRatio() { aspectRatio_.reset(); }
    int32_t GetStatusBarHeight() const;
    int32_t GetStatusBarPosition() const;
    bool IsFullscreen() const;
    void Fullscreen(bool enable); // not while the screen is captured

    // The banner of the ad network: Update makes or removes it as the configuration says, and makes it anew
    // for another height of the screen. Answers whether it did anything. UI thread only.
    bool UpdateAdMobView();
    const std::shared_ptr<AdMobView>& GetAdMobView() const { return admobView_; }
    void RemoveAdMobView();

    // Opens a web page, or a store's page by a "market:" link; nothing else. Answers whether it did. Any
    // thread.
    static bool OpenBrowser(StringView url);
    static int32_t LastOpenBrowserFrame() { return lastOpenBrowserFrame_; }
    static void Vibrator(int64_t milliseconds);
    static void Vibrator(std::span<const int64_t> pattern); // off, on, off ...
    // Vibrates the device shortly, if it is asked to.
    static void Vibrator(std::same_as<bool> auto flag) {
        if (flag) {
            Vibrator(int64_t(100));
        }
    }
    // Lets the player edit the text, and answers what came of it.
    static String ImeOnBlock(StringView text, int32_t displayMode, int32_t inputMode);

    // For developers of debug builds: the screen's size, and the forms with their soft keys.
    void DrawDebugInfo(Graphics& g) const;
    void DrawDebugForm(Graphics& g) const;
    // A line on a ground of its own, as high as the font.
    static void DrawStringBG(Graphics& g, StringView text, int32_t x, int32_t y, int32_t fontSize,
                             int32_t textColor, int32_t bgColor, int32_t anchor);

private:
    struct Finger {
        float x = 0, y = 0; // from the lower left corner
    };
    struct WheelPinch {
        std::array<MotionEvent::Pointer, 2> fingers;
        int64_t time = 0; // when the wheel moved last
    };
    struct Ripple {
        int32_t x, y, frame;
    };

    Canvas();

    void FollowReplay();
    bool CheckInputGuard() override;
    template <class F> bool Ask(int32_t key, F ask);
    template <class F> bool AskPress(int32_t key, F ask);
    std::shared_ptr<Keypad> GetFocusKeypad() const;
    std::shared_ptr<Keypad> MoveFocus();
    void PollKeys(int32_t wheelKey);
    void PressBackKey(const std::vector<String>& labels, bool canTerminate);
    int32_t ShownSoftKey(const std::vector<String>& labels, size_t softKeys) const;
    void TellSurfaces(int32_t key);

    bool PutPressingFirst(std::vector<MotionEvent::Pointer>& pointers) const;
    void SendReleases(std::vector<MotionEvent::Pointer> ended, bool resting);
    void SendCanceledFingers();
    void SmoothDelta(const platform::Touch& touch, MotionEvent::Pointer& pointer);
    void FollowMouse();
    void PollRightButton();
    bool WheelPinches() const;
    void PinchByWheel(float wheel);
    void DropWheelPinch();
    void AddTouchEffect(float x, float y);

    static inline Canvas* instance_ = nullptr;
    static inline int32_t lastOpenBrowserFrame_ = -1;

    std::shared_ptr<SurfaceManagerBase> surfaceManager_;

    const std::shared_ptr<Keypad> keypad_ = std::make_shared<Keypad>(); // the screen's
    Keypad* currentKeypad_ = keypad_.get();
    std::weak_ptr<Keypad> focusKeypad_; // as of the last decision
    std::vector<bool> onValidKeys_;     // the key groups that are held
    bool asksUpAndDown_ = false;        // the screen has, since the last decision
    EditorPad editorPad_;
    int32_t disableKeyBits_ = 0;
    int32_t keyClears_ = 0;
    bool hasKeyboard_ = false;
    bool physicalInput_ = false;
    int32_t keyRepeatInterval_ = 10, keyDoubleInterval_ = 4;
    bool captureStart_ = false;
    int64_t inputGuard_ = 0; // until when; 0: not
    bool inputGuardAnyKey_ = false;

    std::map<int32_t, Finger> onTouchPointer_;
    std::optional<int32_t> pressingFinger_;          // that went down last
    bool invalidTouch_ = false;                      // until no finger is on the screen
    bool touchCancel_ = false;                       // a developer's three fingers have cancelled it
    std::optional<MotionEvent::Pointer> rightClick_; // of the mouse, while it touches
    std::optional<WheelPinch> wheelPinch_;
    float lastMouseX_ = 0, lastMouseY_ = 0;
    std::vector<Ripple> touchEffects_;
    std::optional<PointF> screenCursor_; // none: it hasn't been moved

    std::array<Caption, 4> softLabel_{u"", u""}, showSoftLabel_{u"", u""};
    std::vector<String> backSoftLabels_, menuSoftLabels_; // in lower case

    std::shared_ptr<AdMobView> admobView_;
    int32_t admobScreenHeight_ = 0; // for which it was asked for; 0: it wasn't

    std::unique_ptr<Graphics> graphicsBuffer_;
    bool painting_ = false;
    int32_t background_ = 0;
    std::optional<float> aspectRatio_; // height in percent of the width
};

} // namespace pelta
