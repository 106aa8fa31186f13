#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "framework/app/Keypad.h"
#include "framework/core/Text.h"
#include "framework/resources/Peltalib.h"

namespace pelta {

// A controller's own buttons and sticks, for screens that ask for more than the phone's keys. The canvas
// decides them once in each step, and answers its controller keys by them. UI thread only.
class JoystickInput {
public:
    // Buttons, and the directions of the sticks.
    static constexpr int32_t JOYSTICK_INDEX_A = 0, JOYSTICK_INDEX_B = 1, JOYSTICK_INDEX_X = 2,
                             JOYSTICK_INDEX_Y = 3, JOYSTICK_INDEX_StickL = 4, JOYSTICK_INDEX_StickR = 5,
                             JOYSTICK_INDEX_L = 6, JOYSTICK_INDEX_R = 7, JOYSTICK_INDEX_ZL = 8,
                             JOYSTICK_INDEX_ZR = 9, JOYSTICK_INDEX_Plus = 10, JOYSTICK_INDEX_Minus = 11,
                             JOYSTICK_INDEX_Left = 12, JOYSTICK_INDEX_Up = 13, JOYSTICK_INDEX_Right = 14,
                             JOYSTICK_INDEX_Down = 15, JOYSTICK_INDEX_StickLLeft = 16,
                             JOYSTICK_INDEX_StickLUp = 17, JOYSTICK_INDEX_StickLRight = 18,
                             JOYSTICK_INDEX_StickLDown = 19, JOYSTICK_INDEX_StickRLeft = 20,
                             JOYSTICK_INDEX_StickRUp = 21, JOYSTICK_INDEX_StickRRight = 22,
                             JOYSTICK_INDEX_StickRDown = 23, JOYSTICK_INDEX_MAX = 24;
    // Buttons that have a glyph, but can't be asked for; see Peltalib::DrawButtons.
    static constexpr int32_t JOYSTICK_INDEX_LeftSL = 24, JOYSTICK_INDEX_LeftSR = 25,
                             JOYSTICK_INDEX_RightSL = 26, JOYSTICK_INDEX_RightSR = 27,
                             JOYSTICK_INDEX_Dpad = 28, JOYSTICK_INDEX_Lanalog = 29,
                             JOYSTICK_INDEX_Ranalog = 30, JOYSTICK_INDEX_Home = 31, JOYSTICK_INDEX_DpadN = 32,
                             JOYSTICK_INDEX_DpadALL = 33, JOYSTICK_INDEX_DpadUD = 34,
                             JOYSTICK_INDEX_DpadLR = 35, JOYSTICK_INDEX_LanalogN = 36,
                             JOYSTICK_INDEX_LanalogALL = 37, JOYSTICK_INDEX_LanalogUD = 38,
                             JOYSTICK_INDEX_LanalogLR = 39, JOYSTICK_INDEX_RanalogN = 40,
                             JOYSTICK_INDEX_RanalogALL = 41, JOYSTICK_INDEX_RanalogUD = 42,
                             JOYSTICK_INDEX_RanalogLR = 43;

    // What a controller is used as. The player goes from buttons to a cursor on the screen and back.
    static constexpr int32_t CONTROLLER_TYPE_JOYSTICK = 0, CONTROLLER_TYPE_REMOTECONTROLLER = 1,
                             CONTROLLER_TYPE_SCREENCURSOR = 2, CONTROLLER_TYPE_MAX = 3;
    static constexpr std::array<StringView, CONTROLLER_TYPE_MAX> CONTROLLER_TYPE_NAMES = {
        u"JoyStick", u"RemoteController", u"ScreenCusror"};
    int32_t ControllerType() const;
    void ChangeControllerType();
    bool IsJoystick() const { return ControllerType() == CONTROLLER_TYPE_JOYSTICK; }
    bool IsRemocon() const { return ControllerType() == CONTROLLER_TYPE_REMOTECONTROLLER; }
    bool IsScreenCursor() const { return ControllerType() == CONTROLLER_TYPE_SCREENCURSOR; }
    bool IsPointingMode() const { return !IsJoystick(); }

    static bool IsJoystickEnable(); // there is a controller
    bool InvalidJoystick = false;   // while set, nothing is pressed
    // While this guard is set, nothing is pressed until all buttons were let go, and in the frame after that:
    // what is held now was meant for another screen.
    void SetInputGuardJoystick() { inputGuardJoystick_ = true; }

    bool GetJoystickPress(int32_t index);                   // held
    bool GetJoystickDown(int32_t index);                    // since this step, or ...
    bool GetJoystickUp(int32_t index);                      // ... not any more
    bool GetJoystickHoldDown(int32_t index, int32_t frame); // down, or held for longer than so many steps
    int32_t GetJoystickPressCount(int32_t index);           // the steps for which it has been held
    // How far a stick is pushed that way, up to 1. `asobi`: small movements don't count.
    float GetJoystickAnalog(int32_t index, bool asobi);
    bool GetJoystickAnalogPress(int32_t index, bool asobi) { return GetJoystickAnalog(index, asobi) > 0; }
    void SetJoystickAsobi(float asobi) { joystickPointerAsobi_ = asobi; }
    struct StickPointer {
        float X, Y, Strength; // from -1 to 1, y downward
    };
    // The left stick; none while it rests.
    std::optional<StickPointer> GetJoystickPointer(bool enableAsobi);
    // Keys of a keyboard that stand for the two triggers.
    void SetJoystickKeyCode(int32_t ZL, int32_t ZR) { assignedKeyCodeZL_ = ZL, assignedKeyCodeZR_ = ZR; }
    // Whether a button is held on any controller at this very moment, whatever the step is about.
    static bool IsJoystickHeld(int32_t index);

    // Which maker's glyphs are shown, and which buttons mean OK and cancel; see Peltalib.
    static int32_t GetJoystickButtonType() { return Peltalib::GetJoystickButtonType(); }
    static void ChangeJoystickButtonType() { Peltalib::ChangeJoystickButtonType(); }
    static int32_t GetJoystickKeyOK() { return Peltalib::GetJoystickKeyOK(); }
    static int32_t GetJoystickKeyCancel() { return Peltalib::GetJoystickKeyCancel(); }
    static void SetJoystickKeyReverse(bool reverse) { Peltalib::SetJoystickKeyReverse(reverse); }

protected:
    virtual ~JoystickInput() = default;
    virtual bool CheckInputGuard() = 0;

    void DecideJoystick();
    void ClearJoystick(); // what is held now doesn't count as pressed any more
    // The buttons as keys; none while nothing counts as pressed.
    Keypad* GetJoystickKeypad();
    static int32_t JoystickBit(int32_t index);

private:
    bool CheckJoystickGuard();

    size_t controllerIndex_ = 0;
    Keypad joystickKeypad_;
    int32_t held_ = 0;     // in this step
    int32_t released_ = 0; // since the last one
    int32_t ignored_ = 0;  // until they are let go
    std::array<int32_t, JOYSTICK_INDEX_MAX> pressCount_ = {};
    float joystickPointerAsobi_ = 0.1f;
    int32_t assignedKeyCodeZL_ = 256, assignedKeyCodeZR_ = 260; // on the number pad
    bool inputGuardJoystick_ = false;
    int32_t inputGuardJoystickAppFrame_ = 0; // in which they were let go
};

} // namespace pelta
