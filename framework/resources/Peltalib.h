#pragma once

#include <memory>

#include "framework/core/Text.h"

namespace pelta {

class Graphics;
class Image;
class ResourceManager;
class Seb;

// The framework's own pictures and animations, and the marks that its screens share. When the set couldn't be
// loaded, its animations are empty and draw nothing.
class Peltalib {
public:
    static constexpr int32_t BUTTON_LANGUAGE = 0;
    static constexpr int32_t CONNECTING_BG = 1;
    static constexpr int32_t CONNECTING_ANIM = 2;
    static constexpr int32_t BALLOON = 3;
    static constexpr int32_t BUTTON_CANCEL = 4;
    static constexpr int32_t RANKING = 5;
    static constexpr int32_t LINKED = 6;
    static constexpr int32_t UNLINKED = 7;
    static constexpr int32_t SAFEAREA_BG = 8;
    static constexpr int32_t IPHONEX = 9;
    static constexpr int32_t SCREEN_CURSOR = 10;
    static constexpr int32_t BUTTON_MIGRATION = 11;
    static constexpr int32_t DATA_TRANSFER = 12;
    static constexpr int32_t BUTTONS_SWITCH = 13;
    static constexpr int32_t WINDOW = 14;
    static constexpr int32_t PRIVACY_POLICY = 15;
    static constexpr int32_t CURRENCY_POLICY = 16;
    static constexpr int32_t AUTO_SAVE = 17;
    static constexpr int32_t PELTAKUN = 18;
    static constexpr int32_t BUTTONS_PS4 = 19;
    static constexpr int32_t EMOJI = 20;
    static constexpr int32_t NEW = 21;
    static constexpr int32_t STEAM_BG = 22;
    static constexpr int32_t BUTTON_GAMEPAD = 23;
    static constexpr int32_t SPLASH = 24;
    static constexpr int32_t BUTTON_KEYBOARD = 25;
    static constexpr int32_t BUTTON_REVIEW = 26;
    static constexpr int32_t RIGHT_CLICK = 27;

    // Layers of SCREEN_CURSOR.
    static constexpr int32_t SCREEN_CURSOR_WINDOW = 0;
    static constexpr int32_t SCREEN_CURSOR_FINGER = 1;
    static constexpr int32_t SCREEN_CURSOR_PELTAKUN = 2;
    static constexpr int32_t SCREEN_CURSOR_PELTAKUN_PS4 = 3;

    static constexpr int32_t IMG_TOUCH_EFFECT = 25;

    static inline std::shared_ptr<ResourceManager> resource;
    // Loads the set, once, when the application wakes.
    static void Load();

    // The animation of an index; never none.
    static const std::shared_ptr<Seb>& seb(int32_t index);
    // The picture of an index, or none.
    static const std::shared_ptr<Image>& img(int32_t index);

    static const std::shared_ptr<Seb>& ButtonLanguage() { return seb(BUTTON_LANGUAGE); }
    static const std::shared_ptr<Seb>& ConnectingBg() { return seb(CONNECTING_BG); }
    static const std::shared_ptr<Seb>& ConnectingAnim() { return seb(CONNECTING_ANIM); }
    static const std::shared_ptr<Seb>& Balloon() { return seb(BALLOON); }
    static const std::shared_ptr<Seb>& ButtonCancel() { return seb(BUTTON_CANCEL); }
    static const std::shared_ptr<Seb>& Ranking() { return seb(RANKING); }
    static const std::shared_ptr<Seb>& Linked() { return seb(LINKED); }
    static const std::shared_ptr<Seb>& Unlinked() { return seb(UNLINKED); }
    static const std::shared_ptr<Seb>& SafeareaBg() { return seb(SAFEAREA_BG); }
    static const std::shared_ptr<Seb>& IPhoneX() { return seb(IPHONEX); }
    static const std::shared_ptr<Seb>& ScreenCursor() { return seb(SCREEN_CURSOR); }
    static const std::shared_ptr<Seb>& ButtonMigration() { return seb(BUTTON_MIGRATION); }
    static const std::shared_ptr<Seb>& DataTransfer() { return seb(DATA_TRANSFER); }
    static const std::shared_ptr<Seb>& ButtonsSwitch() { return seb(BUTTONS_SWITCH); }
    static const std::shared_ptr<Seb>& Window() { return seb(WINDOW); }
    static const std::shared_ptr<Seb>& PrivacyPolicy() { return seb(PRIVACY_POLICY); }
    static const std::shared_ptr<Seb>& CurrencyPolicy() { return seb(CURRENCY_POLICY); }
    static const std::shared_ptr<Seb>& AutoSave() { return seb(AUTO_SAVE); }
    static const std::shared_ptr<Seb>& Peltakun() { return seb(PELTAKUN); }
    static const std::shared_ptr<Seb>& ButtonsPs4() { return seb(BUTTONS_PS4); }
    static const std::shared_ptr<Seb>& Emoji() { return seb(EMOJI); }
    static const std::shared_ptr<Seb>& NewText() { return seb(NEW); }
    static const std::shared_ptr<Seb>& SteamBg() { return seb(STEAM_BG); }
    static const std::shared_ptr<Seb>& ButtonGamePad() { return seb(BUTTON_GAMEPAD); }
    static const std::shared_ptr<Seb>& Splash() { return seb(SPLASH); }
    static const std::shared_ptr<Seb>& ButtonKeyboard() { return seb(BUTTON_KEYBOARD); }
    static const std::shared_ptr<Seb>& ButtonReview() { return seb(BUTTON_REVIEW); }
    static const std::shared_ptr<Seb>& RightClick() { return seb(RIGHT_CLICK); }

    // The turning sign of a connection: in the middle of the current surface, or centred at a point.
    static void DrawConnectingAnim(Graphics& g, bool bg);
    static void DrawConnectingAnim(Graphics& g, float x, float y, bool bg);
    // Links that open a page in the browser.
    static void DrawPrivacyPolicy(Graphics& g, int32_t x, int32_t y, int32_t anchor);
    static void DrawPrivacyPolicy(Graphics& g, int32_t x, int32_t y, int32_t touchId, int32_t anchor);
    static void DrawCurrencyPolicy(Graphics& g, int32_t x, int32_t y, int32_t style, int32_t anchor);
    static void DrawCurrencyPolicy(Graphics& g, int32_t x, int32_t y, int32_t style, int32_t touchId,
                                   int32_t anchor);
    static void SetAutoSavePosition(int32_t x, int32_t y);
    static void DrawAutoSaveAnim(Graphics& g, bool bg, bool scaling);
    // Whose glyphs are shown for a controller's buttons, and which of them mean OK and cancel.
    static constexpr int32_t JOYSTICK_BUTTON_OFF = 0, JOYSTICK_BUTTON_SWITCH = 1, JOYSTICK_BUTTON_PS4 = 2,
                             JOYSTICK_BUTTON_MAX = 3;
    static int32_t GetJoystickButtonType() { return joystickButtonType_; }
    static void ChangeJoystickButtonType() { // to the next one
        joystickButtonType_ = (joystickButtonType_ + 1) % JOYSTICK_BUTTON_MAX;
    }
    static int32_t GetJoystickKeyOK() { return joystickKeyReverse_ ? 1 : 0; }
    static int32_t GetJoystickKeyCancel() { return joystickKeyReverse_ ? 0 : 1; }
    static void SetJoystickKeyReverse(bool reverse) { joystickKeyReverse_ = reverse; }
    // A controller's button, in the style of the controller at hand. The player's device may have OK and
    // cancel the other way round, which autoKeyReverse follows.
    static void DrawButtons(Graphics& g, float x, float y, int32_t buttonFrame, int32_t layer,
                            bool autoKeyReverse, bool force = false);
    static void DrawNewText(Graphics& g, float x, float y, int32_t frame, float scale);
    // One frame of the ring that a touch leaves.
    static void DrawTouchEffect(Graphics& g, float x, float y, int32_t frame, int32_t maxFrame);

private:
    static inline int32_t joystickButtonType_ = JOYSTICK_BUTTON_SWITCH;
    static inline bool joystickKeyReverse_ = false;
};

} // namespace pelta
