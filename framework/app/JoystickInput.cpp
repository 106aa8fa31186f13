/*
 * Turns the controller's buttons and stick directions into one bit each and answers queries about
 * them. DecideJoystick takes a snapshot of what is held, from which it derives releases, press
 * counts and the keypad's state; it has to run once per frame for the counts to mean frames. The
 * queries first ask GetJoystickKeypad, which gives null while input is blocked. Analog strengths
 * and the stick pointer are read directly from the device instead of the snapshot.
 */
#include "framework/app/JoystickInput.h"

#include "framework/core/UiThread.h"
#include "platform/engine/Input.h"

namespace pelta {
namespace {

using namespace platform;

constexpr int32_t ControllerTable[] = {JoystickInput::CONTROLLER_TYPE_JOYSTICK,
                                       JoystickInput::CONTROLLER_TYPE_SCREENCURSOR};

// The platform's buttons by their index; the directions of the sticks follow.
constexpr int32_t Buttons[] = {ButtonA,        ButtonB,        ButtonX,     ButtonY,
                               ButtonStickL,   ButtonStickR,   ButtonL,     ButtonR,
                               ButtonTriggerL, ButtonTriggerR, ButtonStart, ButtonBack,
                               ButtonLeft,     ButtonUp,       ButtonRight, ButtonDown};
struct Direction {
    int32_t Axis;
    float Sign;
};
// Follows the buttons in index order: index 16 is axis 0 towards -1, index 18 the same axis
// towards 1. With the axis at -0.7 they give 0.7 and 0.
constexpr Direction Directions[] = {{0, -1}, {1, -1}, {0, 1}, {1, 1}, {2, -1}, {3, -1}, {2, 1}, {3, 1}};
static_assert(std::size(Buttons) == JoystickInput::JOYSTICK_INDEX_StickLLeft);
static_assert(std::size(Buttons) + std::size(Directions) == JoystickInput::JOYSTICK_INDEX_MAX);

bool IsIndex(int32_t index) {
    return index >= 0 && index < JoystickInput::JOYSTICK_INDEX_MAX;
}

// How far a button or direction is pushed, up to 1; a button is all or nothing.
float Strength(int32_t index) {
    if (!IsIndex(index)) {
        return 0;
    }
    if (size_t(index) < std::size(Buttons)) {
        return Input::GetButton(Buttons[index]) ? 1 : 0;
    }
    const Direction& direction = Directions[size_t(index) - std::size(Buttons)];
    return std::clamp(Input::GetAxis(direction.Axis) * direction.Sign, 0.0f, 1.0f);
}

} // namespace

int32_t JoystickInput::ControllerType() const {
    return ControllerTable[controllerIndex_];
}

void JoystickInput::ChangeControllerType() {
    controllerIndex_ = (controllerIndex_ + 1) % std::size(ControllerTable);
}

bool JoystickInput::IsJoystickEnable() {
    return Input::HasController();
}

bool JoystickInput::IsJoystickHeld(int32_t index) {
    constexpr float Far = 0.5f;
    return Strength(index) > Far;
}

// An index out of range gives no bit; the 24 valid ones fit into the 32 bits.
int32_t JoystickInput::JoystickBit(int32_t index) {
    return IsIndex(index) ? 1 << index : 0;
}

void JoystickInput::DecideJoystick() {
    constexpr int32_t All = -1;
    int32_t held = 0;
    for (int32_t index = 0; index < JOYSTICK_INDEX_MAX; index++) {
        const bool typed = (index == JOYSTICK_INDEX_ZL && Input::GetKey(assignedKeyCodeZL_)) ||
                           (index == JOYSTICK_INDEX_ZR && Input::GetKey(assignedKeyCodeZR_));
        held |= typed || IsJoystickHeld(index) ? JoystickBit(index) : 0;
    }
    // A button stays ignored until it is let go; after that a new press counts. This has to come
    // before the mask below, which hides the ignored ones from everything that follows.
    ignored_ &= held;
    held &= ~ignored_;
    // Held before and not now: from 0b011 to 0b010 gives 0b001.
    released_ = std::exchange(held_, held) & ~held;
    for (int32_t index = 0; index < JOYSTICK_INDEX_MAX; index++) {
        int32_t& count = pressCount_[size_t(index)];
        // 1 in the first frame of a press, and 0 again once it ends.
        count = held & JoystickBit(index) ? count + 1 : 0;
    }
    joystickKeypad_.KeyUp(All, true);
    joystickKeypad_.KeyDown(held, true, true);
    joystickKeypad_.DecideKeyState();
}

void JoystickInput::ClearJoystick() {
    // What is held now must be let go before it counts again, so a press doesn't carry over.
    // Clearing released_ as well means that no release is reported for it.
    ignored_ |= held_;
    held_ = released_ = 0;
    pressCount_ = {};
    joystickKeypad_.ClearKeyBuffer();
}

bool JoystickInput::CheckJoystickGuard() {
    // The guard lasts until nothing is held, ignored buttons included. The query itself then lifts
    // it and notes the frame.
    if (inputGuardJoystick_) {
        if ((held_ | ignored_) != 0) {
            return true;
        }
        inputGuardJoystick_ = false;
        inputGuardJoystickAppFrame_ = UiThread::GetTotalFrames();
    }
    // Input stays blocked in the frame of the lifting and the next: lifted in frame 100, it is
    // free from 102 on.
    return UiThread::GetTotalFrames() - inputGuardJoystickAppFrame_ < 2;
}

Keypad* JoystickInput::GetJoystickKeypad() {
    // The order matters: while one of the first two blocks, CheckJoystickGuard isn't asked and so
    // can't lift its guard.
    return InvalidJoystick || CheckInputGuard() || CheckJoystickGuard() ? nullptr : &joystickKeypad_;
}

bool JoystickInput::GetJoystickPress(int32_t index) {
    const Keypad* keypad = GetJoystickKeypad();
    return keypad && keypad->CheckKeyState(JoystickBit(index));
}
bool JoystickInput::GetJoystickDown(int32_t index) {
    Keypad* keypad = GetJoystickKeypad();
    return keypad && keypad->GetKeyPulse(JoystickBit(index));
}
bool JoystickInput::GetJoystickUp(int32_t index) {
    return GetJoystickKeypad() && (released_ & JoystickBit(index)) != 0;
}
bool JoystickInput::GetJoystickHoldDown(int32_t index, int32_t frame) {
    const Keypad* keypad = GetJoystickKeypad();
    return keypad && keypad->CheckKeyRepeat(JoystickBit(index), frame);
}
int32_t JoystickInput::GetJoystickPressCount(int32_t index) {
    return GetJoystickKeypad() && IsIndex(index) ? pressCount_[size_t(index)] : 0;
}

float JoystickInput::GetJoystickAnalog(int32_t index, bool asobi) {
    const float strength = GetJoystickKeypad() ? Strength(index) : 0;
    // Below the threshold the strength counts as 0; from there on it is passed unscaled.
    return asobi && strength < joystickPointerAsobi_ ? 0 : strength;
}

std::optional<JoystickInput::StickPointer> JoystickInput::GetJoystickPointer(bool enableAsobi) {
    StickPointer pointer{0, 0, 0};
    if (GetJoystickKeypad()) {
        pointer = {Input::GetAxis(0), Input::GetAxis(1), 0};
        // A diagonal of (1, 1) has length 1.41 and is capped at 1, while X and Y stay as read.
        pointer.Strength = std::min(std::hypot(pointer.X, pointer.Y), 1.0f);
    }
    // Blocked input looks like a centred stick: none with a positive threshold applied, otherwise
    // a pointer of zeros.
    return enableAsobi && pointer.Strength < joystickPointerAsobi_ ? std::nullopt : std::optional(pointer);
}

} // namespace pelta
