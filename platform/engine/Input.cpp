/*
 * Turns queued input events into a state that holds still for one frame, and answers the
 * application's questions from it. The InputQueue methods append changes to one queue; NextFrame
 * clears what was new in the last frame, then applies changes in order until Apply refuses one,
 * which waits with everything behind it. Controllers aren't queued but polled in the same call.
 * While a led mouse is set, the getters for touches and mouse read that instead, and the real
 * state is still updated beneath it. The state is global and has no lock, so the calls belong on
 * one thread.
 */
#include "platform/engine/Input.h"

#include <SDL2/SDL.h>

#include <bitset>
#include <deque>

#include "platform/engine/Clock.h"
#include "platform/engine/Display.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Panel.h"

namespace platform {
namespace {

constexpr int64_t MouseFinger = -1;
constexpr int MouseButtons = 3;
constexpr int Axes = 4;

struct Change {
    enum class Kind { Key, Down, Move, Up, MouseMove, Button, Wheel } kind;
    int64_t number; // of the key, the button or, as the device counts them, the finger
    bool down;
    float x, y;
};

struct Buttons {
    // `held` lasts from press to release; `down` and `up` mark a change and stand until the next
    // frame clears them.
    std::bitset<KeyCodes> held, down, up;

    // An edge is set only where the state differs from before, so pressing a held key again gives
    // none. Such a repeat would also wipe an edge set earlier in the same frame, which is why
    // Apply asks ChangedNow first.
    void Set(int64_t number, bool isDown) {
        (isDown ? down : up)[size_t(number)] = held[size_t(number)] != isDown;
        held[size_t(number)] = isDown;
    }
    bool ChangedNow(int64_t number) const { return down[size_t(number)] || up[size_t(number)]; }
};

// What the application sees while the mouse is led.
struct Led {
    std::vector<Touch> touches;
    Buttons mouse;
    float x = 0, y = 0, wheel = 0;
};

std::deque<Change> waiting;
// Runs parallel to `fingers`: the same index is the same finger, so both must grow and shrink
// together.
std::vector<Touch> touches;
std::vector<int64_t> fingers; // the device's numbers of these touches
Buttons keys, mouse, pad;
std::array<float, Axes> sticks{};
// The pad's buttons and axes that pressed or moved something of a panel, until they're let go.
std::bitset<KeyCodes> answering;
std::bitset<Axes> steering;
float mouseX = 0, mouseY = 0, wheel = 0;
std::optional<Led> led;

// When the controllers begin to vibrate, for how long, and when they rest.
struct Shake {
    double at;
    int64_t milliseconds;
};
std::deque<Shake> shakes;

Touch* Find(int64_t finger) {
    auto found = std::find(fingers.begin(), fingers.end(), finger);
    return found == fingers.end() ? nullptr : &touches[size_t(found - fingers.begin())];
}

// Devices may count on with every touch; the application knows its fingers by the lowest free numbers.
int FreeFingerId() {
    // With the ids 0 and 2 in use, the next finger gets 1. A touch that ended keeps its id until
    // NextFrame erases it.
    int id = 0;
    while (std::any_of(touches.begin(), touches.end(), [&](const Touch& t) { return t.fingerId == id; })) {
        id++;
    }
    return id;
}

bool HasGone(const Touch& touch) {
    return touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Canceled;
}

// The system's positions run upward.
float Upward(float y) {
    return float(Display::Height()) - y;
}

void Move(Touch& touch, float x, float y) {
    // Deltas add up, since several moves can be applied in one frame: from x 10 to 15 and on to 18
    // gives 8. They must be taken before the old position is overwritten.
    touch.deltaX += x - touch.x;
    touch.deltaY += Upward(y) - touch.y;
    touch.x = x;
    touch.y = Upward(y);
}

// Answers false when the change has to wait for the next frame.
bool Apply(const Change& change, float seconds) {
    Touch* touch = Find(change.number);
    switch (change.kind) {
    case Change::Kind::Key:
        // Refusing also holds back whatever is queued behind, even for other keys and fingers, so
        // that the order of events is kept.
        if (keys.ChangedNow(change.number)) {
            return false;
        }
        keys.Set(change.number, change.down);
        return true;
    case Change::Kind::Button:
        if (mouse.ChangedNow(change.number)) {
            return false;
        }
        mouse.Set(change.number, change.down);
        return true;
    case Change::Kind::Down:
        // One after the other: in a single frame, nobody could tell which finger came or went first.
        if (std::any_of(touches.begin(), touches.end(),
                        [](const Touch& t) { return t.phase == Touch::Phase::Began || HasGone(t); })) {
            return false;
        }
        // The mouse becomes a finger only where no other is down. If it is turned away here, its
        // later moves and its release find no touch and are dropped without holding up the queue.
        if (!touch && (change.number != MouseFinger || touches.empty())) {
            touches.push_back(
                {FreeFingerId(), Touch::Phase::Began, change.x, Upward(change.y), 0, 0, seconds});
            fingers.push_back(change.number);
        }
        return true;
    case Change::Kind::Move:
        // Moving now would overwrite Began, and the application would never see the touch start.
        if (touch && touch->phase == Touch::Phase::Began) {
            return false;
        }
        if (touch && touch->phase != Touch::Phase::Ended) {
            touch->phase = Touch::Phase::Moved;
            Move(*touch, change.x, change.y);
        }
        return true;
    case Change::Kind::Up:
        // The end needs a frame in which the touch has neither begun nor moved, or that phase
        // would be lost. NextFrame rests every remaining touch before it applies changes, so the
        // wait is over by the next frame unless another move comes first.
        if (touch && touch->phase != Touch::Phase::Stationary) {
            return false;
        }
        if (touch) {
            touch->phase = Touch::Phase::Ended;
        }
        return true;
    case Change::Kind::MouseMove:
        mouseX = change.x;
        mouseY = Upward(change.y);
        return true;
    case Change::Kind::Wheel:
        wheel += change.x;
        return true;
    }
    return true;
}

void Rest(Touch& touch, float seconds) {
    touch.phase = Touch::Phase::Stationary;
    touch.deltaX = touch.deltaY = 0;
    touch.deltaTime = seconds;
}

void Rest(Led& led, float seconds) {
    // Has to come before the loop: resting a touch that ended would make it Stationary again, and
    // it would never go.
    std::erase_if(led.touches, HasGone);
    for (Touch& touch : led.touches) {
        Rest(touch, seconds);
    }
    led.mouse.down.reset();
    led.mouse.up.reset();
    led.wheel = 0;
}

// The finger that the left button is.
void LeadFinger(std::vector<Touch>& touches, const Mouse& to) {
    // Led touches come from `held` alone: the first call with the button held begins one, later
    // calls move it, and the first without the button ends it. A move in the frame of the press is
    // left for the next frame, whose delta then covers the whole way.
    if (touches.empty()) {
        if (to.held[0]) {
            touches.push_back({0, Touch::Phase::Began, to.x, to.y});
        }
        return;
    }
    Touch& touch = touches.front();
    if (!to.held[0]) {
        touch.phase = Touch::Phase::Ended;
    } else if (touch.phase != Touch::Phase::Began && (touch.x != to.x || touch.y != to.y)) {
        touch.phase = Touch::Phase::Moved;
        touch.deltaX += to.x - touch.x;
        touch.deltaY += to.y - touch.y;
        touch.x = to.x;
        touch.y = to.y;
    }
}

using Controller = std::unique_ptr<SDL_GameController, void (*)(SDL_GameController*)>;

std::map<SDL_JoystickID, Controller>& Controllers() {
    static std::map<SDL_JoystickID, Controller> open;
    return open;
}

bool IsHeld(SDL_GameController* controller, int button) {
    constexpr int Half = SDL_JOYSTICK_AXIS_MAX / 2;
    // Triggers are axes for SDL, so they have numbers of their own here, and count as held above
    // 16383 of 32767.
    if (button == ButtonTriggerL || button == ButtonTriggerR) {
        return SDL_GameControllerGetAxis(controller, button == ButtonTriggerL
                                                         ? SDL_CONTROLLER_AXIS_TRIGGERLEFT
                                                         : SDL_CONTROLLER_AXIS_TRIGGERRIGHT) > Half;
    }
    return button < SDL_CONTROLLER_BUTTON_MAX &&
           SDL_GameControllerGetButton(controller, SDL_GameControllerButton(button)) != 0;
}

// How far the axis is pushed, on the controller that pushes it furthest.
float Push(int axis) {
    // Compares by distance but keeps the sign: of -0.8 and 0.5 it answers -0.8. Without a
    // controller it's 0.
    float most = 0;
    for (const auto& [id, controller] : Controllers()) {
        const float value =
            float(SDL_GameControllerGetAxis(controller.get(), SDL_GameControllerAxis(axis))) / 32768;
        most = std::abs(value) > std::abs(most) ? value : most;
    }
    return most;
}

void PollPads() {
    const auto& open = Controllers();
    for (int axis = 0; axis < Axes; axis++) {
        constexpr float Far = 0.5f;
        const float push = Push(axis);
        // A push past half while a panel is open belongs to the panel and stays hidden from the
        // application until the stick comes back to half or less, even if the panel closes
        // meanwhile. At 0.9 when the panel closes, the axis still reads 0; once it's down to 0.4,
        // it reads 0.4.
        steering[size_t(axis)] = std::abs(push) > Far && (steering[size_t(axis)] || Panels::IsOpen());
        sticks[size_t(axis)] = steering[size_t(axis)] ? 0 : push;
    }
    for (int button = 0; button <= ButtonTriggerR; button++) {
        const bool held = std::any_of(open.begin(), open.end(),
                                      [&](const auto& entry) { return IsHeld(entry.second.get(), button); });
        // The same for buttons: the press that closes a panel doesn't reach the application as
        // well. A button already held when a panel opens is reported as released, because Set then
        // sees it go from held to not held.
        answering[size_t(button)] = held && (answering[size_t(button)] || Panels::IsOpen());
        pad.Set(button, held && !answering[size_t(button)]);
    }
}

void ShakePads() {
    // Catches up on all steps that are due. Each rumble call replaces the one before, so after a
    // long frame the latest step is what counts.
    for (; !shakes.empty() && shakes.front().at <= Clock::Seconds(); shakes.pop_front()) {
        const uint32_t length = uint32_t(std::min<int64_t>(shakes.front().milliseconds, UINT32_MAX));
        const uint16_t strength = length > 0 ? 0xFFFF : 0;
        for (const auto& [id, controller] : Controllers()) {
            SDL_GameControllerRumble(controller.get(), strength, strength, length);
        }
    }
}

const Buttons& ShownMouse() {
    return led ? led->mouse : mouse;
}

bool In(int number, int count) {
    return number >= 0 && number < count;
}

bool Has(const std::bitset<KeyCodes>& buttons, int number) {
    return In(number, KeyCodes) && buttons[size_t(number)];
}

} // namespace

void InputQueue::KeyChanged(int keyCode, bool down) {
    // Numbers outside the range, such as -1 for an unknown key, are dropped here because Apply
    // uses them as an index without checking.
    if (In(keyCode, KeyCodes)) {
        waiting.push_back({Change::Kind::Key, keyCode, down, 0, 0});
    }
}
void InputQueue::FingerDown(int64_t finger, float x, float y) {
    waiting.push_back({Change::Kind::Down, finger, true, x, y});
}
void InputQueue::FingerMoved(int64_t finger, float x, float y) {
    waiting.push_back({Change::Kind::Move, finger, true, x, y});
}
void InputQueue::FingerUp(int64_t finger) {
    waiting.push_back({Change::Kind::Up, finger, false, 0, 0});
}
void InputQueue::Wheel(float notches) {
    waiting.push_back({Change::Kind::Wheel, 0, false, notches, 0});
}

void InputQueue::MouseMoved(float x, float y) {
    // Queued twice: once for the position of the pointer, once for the touch that the mouse may
    // be. Without such a touch, the second has no effect.
    waiting.push_back({Change::Kind::MouseMove, 0, false, x, y});
    FingerMoved(MouseFinger, x, y);
}

void InputQueue::MouseButton(int button, bool down) {
    if (In(button, MouseButtons)) {
        waiting.push_back({Change::Kind::Button, button, down, 0, 0});
    }
}

void InputQueue::FindControllers() {
    auto& open = Controllers();
    // Erasing an entry closes its controller, through the deleter in the map's value.
    std::erase_if(open, [](const auto& entry) { return !SDL_GameControllerGetAttached(entry.second.get()); });
    for (int i = 0; i < SDL_NumJoysticks(); i++) {
        // Device indices shift as controllers come and go; the instance id stays with one
        // controller for as long as it's plugged in, so it is the key.
        if (SDL_IsGameController(i) && !open.contains(SDL_JoystickGetDeviceInstanceID(i))) {
            open.emplace(SDL_JoystickGetDeviceInstanceID(i),
                         Controller(SDL_GameControllerOpen(i), SDL_GameControllerClose));
        }
    }
}

void InputQueue::NextFrame(float seconds) {
    // Goes backward, so that erasing leaves the indices still to come as they are. Touches that
    // ended were visible for one full frame by now.
    for (size_t i = touches.size(); i-- > 0;) {
        if (HasGone(touches[i])) {
            touches.erase(touches.begin() + long(i));
            fingers.erase(fingers.begin() + long(i));
        }
    }
    for (Touch& touch : touches) {
        Rest(touch, seconds);
    }
    if (led) {
        Rest(*led, seconds);
    }
    for (Buttons* buttons : {&keys, &mouse, &pad}) {
        buttons->down.reset();
        buttons->up.reset();
    }
    wheel = 0;
    // A mouse click that is queued whole takes three frames: the first shows the button down and
    // the touch begun, the second the button up and the touch moved, the third the touch ended.
    // The release brings a move of its own, and the end of the touch waits behind it.
    while (!waiting.empty() && Apply(waiting.front(), seconds)) {
        waiting.pop_front();
    }
    FindControllers();
    PollPads();
    ShakePads();
}

void InputQueue::LetGo() {
    // Clears first, as the releases queued below must stay. They take effect with the next
    // NextFrame, where the application sees them as ordinary ups.
    waiting.clear();
    // Marks everything as used by a panel. The next poll takes the mark from what isn't pushed;
    // what is still held stays hidden until it's let go.
    answering.set();
    steering.set();
    for (int key = 0; key < KeyCodes; key++) {
        if (keys.held[size_t(key)]) {
            KeyChanged(key, false);
        }
    }
    for (int button = 0; button < MouseButtons; button++) {
        if (mouse.held[size_t(button)]) {
            MouseButton(button, false);
        }
    }
    std::for_each(fingers.begin(), fingers.end(), FingerUp);
}

std::span<const Touch> Input::Touches() {
    // The span looks into the vector itself, so it holds only until NextFrame or LeadMouse changes
    // the touches.
    return led ? led->touches : touches;
}
bool Input::MultiTouchEnabled() {
    return true;
}

bool Input::GetMouseButton(int button) {
    return Has(ShownMouse().held, button);
}
bool Input::GetMouseButtonDown(int button) {
    return Has(ShownMouse().down, button);
}
bool Input::GetMouseButtonUp(int button) {
    return Has(ShownMouse().up, button);
}
float Input::MouseX() {
    return led ? led->x : mouseX;
}
float Input::MouseY() {
    return led ? led->y : mouseY;
}
float Input::MouseWheel() {
    return led ? led->wheel : wheel;
}

Mouse Input::RealMouse() {
    Mouse real{mouseX, mouseY, wheel};
    for (size_t i = 0; i < real.held.size(); i++) {
        real.held[i] = mouse.held[i];
        real.down[i] = mouse.down[i];
        real.up[i] = mouse.up[i];
    }
    // The first finger takes over the position and the left button; the right button and the wheel
    // remain the mouse's. This reads the real state even while another mouse is led.
    if (!touches.empty()) {
        const Touch& finger = touches.front();
        real.x = finger.x;
        real.y = finger.y;
        real.held[0] = !HasGone(finger);
        real.down[0] = finger.phase == Touch::Phase::Began;
        real.up[0] = HasGone(finger);
    }
    return real;
}

void Input::LeadMouse(const std::optional<Mouse>& to) {
    if (!to) {
        led.reset();
        return;
    }
    if (!led) {
        led.emplace();
    }
    led->x = to->x;
    led->y = to->y;
    led->wheel = to->wheel;
    // Edges are worked out from `held` against the previous call; the `down` and `up` of the given
    // mouse aren't read.
    for (size_t i = 0; i < to->held.size(); i++) {
        led->mouse.Set(int64_t(i), to->held[i]);
    }
    LeadFinger(led->touches, *to);
}

bool Input::GetKey(int keyCode) {
    return Has(keys.held, keyCode);
}
bool Input::GetKeyDown(int keyCode) {
    return Has(keys.down, keyCode);
}
bool Input::GetKeyUp(int keyCode) {
    return Has(keys.up, keyCode);
}
bool Input::AnyKey() {
    return keys.held.any() || ShownMouse().held.any();
}

bool Input::HasController() {
    return !Controllers().empty();
}
void Input::Vibrate(std::span<const int64_t> pattern) {
    shakes.clear();
    double at = Clock::Seconds();
    // Even places are pauses, odd ones vibrate; negative lengths count as 0. {0, 200, 100, 300}
    // vibrates from 0 to 0.2 s and from 0.3 to 0.6 s.
    for (size_t i = 0; i < pattern.size(); i++) {
        const int64_t length = std::max<int64_t>(pattern[i], 0);
        shakes.push_back({at, i % 2 == 1 ? length : 0});
        at += double(length) / 1000;
    }
    // The closing rest ends the last vibration. For an empty pattern it is the only step, and so
    // stops the controllers.
    shakes.push_back({at, 0});
    ShakePads();
}
bool Input::GetButton(int button) {
    return Has(pad.held, button);
}
bool Input::GetButtonDown(int button) {
    return Has(pad.down, button);
}
bool Input::GetButtonUp(int button) {
    return Has(pad.up, button);
}
bool Input::AnyButton() {
    return pad.held.any();
}

float Input::GetAxis(int axis) {
    return In(axis, Axes) ? sticks[size_t(axis)] : 0;
}

} // namespace platform
