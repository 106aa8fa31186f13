#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace platform {

// Key numbers as the application's key tables use them: characters under their ASCII code, the others below.
enum KeyCode : int {
    KeyBackspace = 8,
    KeyTab = 9,
    KeyReturn = 13,
    KeyEscape = 27,
    KeySpace = 32,
    KeyDelete = 127,
    KeyPad0 = 256,
    KeyPadPeriod = 266,
    KeyPadDivide = 267,
    KeyPadMultiply = 268,
    KeyPadMinus = 269,
    KeyPadPlus = 270,
    KeyPadEnter = 271,
    KeyPadEquals = 272,
    KeyUp = 273,
    KeyDown = 274,
    KeyRight = 275,
    KeyLeft = 276,
    KeyInsert = 277,
    KeyHome = 278,
    KeyEnd = 279,
    KeyPageUp = 280,
    KeyPageDown = 281,
    KeyF1 = 282,
    KeyF12 = 293,
    KeyRightShift = 303,
    KeyLeftShift = 304,
    KeyRightControl = 305,
    KeyLeftControl = 306,
    KeyRightAlt = 307,
    KeyLeftAlt = 308,
    KeyCodes = 512,
};

// A controller's buttons, named as on the one whose A is below its B.
enum ControllerButton : int {
    ButtonA = 0,
    ButtonB = 1,
    ButtonX = 2,
    ButtonY = 3,
    ButtonBack = 4,
    ButtonStart = 6,
    ButtonStickL = 7, // pressed
    ButtonStickR = 8,
    ButtonL = 9,
    ButtonR = 10,
    ButtonUp = 11,
    ButtonDown = 12,
    ButtonLeft = 13,
    ButtonRight = 14,
    ButtonTriggerL = 30, // pulled more than half
    ButtonTriggerR = 31,
};

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Canceled };
    int fingerId = 0;
    Phase phase = Phase::Began;
    // Screen pixels; y runs upward from the bottom.
    float x = 0, y = 0;
    float deltaX = 0, deltaY = 0, deltaTime = 0;
};

// The mouse as it can be recorded and played back. The position's y runs upward.
struct Mouse {
    float x = 0, y = 0, wheel = 0;
    std::array<bool, 2> held{}, down{}, up{}; // the left button and the right one
};

// The state of this frame. The mouse is a finger too: holding its left button is touch 0 where no finger is
// down.
class Input {
public:
    static std::span<const Touch> Touches();
    static bool MultiTouchEnabled();

    // Buttons: 0 left, 1 right, 2 middle. The position's y runs upward.
    static bool GetMouseButton(int button);
    static bool GetMouseButtonDown(int button);
    static bool GetMouseButtonUp(int button);
    static float MouseX();
    static float MouseY();
    static float MouseWheel();

    // The real mouse, of which a finger is the left button.
    static Mouse RealMouse();
    // From now on this mouse counts, in place of the real one and of all fingers; none gives them back.
    static void LeadMouse(const std::optional<Mouse>& mouse);

    static bool GetKey(int keyCode);
    static bool GetKeyDown(int keyCode);
    static bool GetKeyUp(int keyCode);
    // A key or a mouse button is held.
    static bool AnyKey();

    static bool HasController();
    // Has all controllers vibrate in place of what they were doing: off, on, off ... for so many milliseconds
    // each.
    static void Vibrate(std::span<const int64_t> pattern);
    // A button of any controller.
    static bool GetButton(int button);
    static bool GetButtonDown(int button);
    static bool GetButtonUp(int button);
    static bool AnyButton();
    // A stick's axis from -1 to 1: 0 and 1 the left one's x and y (downward), 2 and 3 the right one's.
    static float GetAxis(int axis);
};

} // namespace platform
