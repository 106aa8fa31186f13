/*
 * Drives an application through its frames and turns SDL's window events into entries of the input
 * queue. TakeInput fills the queue between frames, and Frame takes from it once, after Awake and
 * Start and before Update, so that all callbacks from Update on see the same input. A change of
 * application is only noted when asked for and made at the start of the next frame. Each callback
 * runs through Call, which decides whether an exception leaves the frame or is logged.
 */
#include "platform/engine/Loop.h"

#include <SDL2/SDL.h>

#include <cstdio>

#include "platform/engine/Camera.h"
#include "platform/engine/Display.h"
#include "platform/engine/Glyphs.h"
#include "platform/engine/Input.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Keyboard.h"

namespace platform {
namespace {

bool quit = false;
MakeApplication running, following; // by what the application was made, and the next one, if any

struct KeyPair {
    int sdl;
    int code;
};
constexpr KeyPair Keys[] = {
    {SDLK_DELETE, KeyDelete},
    {SDLK_KP_PERIOD, KeyPadPeriod},
    {SDLK_KP_DIVIDE, KeyPadDivide},
    {SDLK_KP_MULTIPLY, KeyPadMultiply},
    {SDLK_KP_MINUS, KeyPadMinus},
    {SDLK_KP_PLUS, KeyPadPlus},
    {SDLK_KP_ENTER, KeyPadEnter},
    {SDLK_KP_EQUALS, KeyPadEquals},
    {SDLK_UP, KeyUp},
    {SDLK_DOWN, KeyDown},
    {SDLK_RIGHT, KeyRight},
    {SDLK_LEFT, KeyLeft},
    {SDLK_INSERT, KeyInsert},
    {SDLK_HOME, KeyHome},
    {SDLK_END, KeyEnd},
    {SDLK_PAGEUP, KeyPageUp},
    {SDLK_PAGEDOWN, KeyPageDown},
    {SDLK_RSHIFT, KeyRightShift},
    {SDLK_LSHIFT, KeyLeftShift},
    {SDLK_RCTRL, KeyRightControl},
    {SDLK_LCTRL, KeyLeftControl},
    {SDLK_RALT, KeyRightAlt},
    {SDLK_LALT, KeyLeftAlt},
    {SDLK_KP_0, KeyPad0},
    {SDLK_AC_BACK, KeyEscape},
};

// The system's number of a key; -1 for one that it has none for.
int KeyCodeOf(int key) {
    // SDL numbers the keypad from 1 to 9 and puts 0 after them, so 0 is in the table. Keypad 3
    // becomes 256 + 1 + 2 = 259.
    if (key >= SDLK_KP_1 && key <= SDLK_KP_9) {
        return KeyPad0 + 1 + key - SDLK_KP_1;
    }
    if (key >= SDLK_F1 && key <= SDLK_F12) {
        return KeyF1 + key - SDLK_F1;
    }
    for (const KeyPair& pair : Keys) {
        if (pair.sdl == key) {
            return pair.code;
        }
    }
    // What is left is ASCII, where both count alike. Other keys get -1, which the input queue
    // drops.
    return key > 0 && key < 127 ? key : -1;
}

} // namespace

bool TakeInput(const SDL_Event& event) {
    float scale = Display::PixelsPerUnit(Display::Width());
    switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        // A key that is held sends its down event again and again; only the first is a change.
        if (!event.key.repeat) {
            InputQueue::KeyChanged(KeyCodeOf(LatinKey(event.key.keysym)), event.type == SDL_KEYDOWN);
        }
        return true;
    case SDL_MOUSEMOTION:
        InputQueue::MouseMoved(float(event.motion.x) * scale, float(event.motion.y) * scale);
        return true;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        bool down = event.type == SDL_MOUSEBUTTONDOWN;
        // Indexed by SDL's number: 1 left, 2 middle, 3 right become 0, 2, 1. Further buttons get
        // -1 and are ignored.
        constexpr int Numbers[] = {-1, 0, 2, 1};
        int button = event.button.button < std::size(Numbers) ? Numbers[event.button.button] : -1;
        // The move goes first, so that the position is up to date when the button changes.
        InputQueue::MouseMoved(float(event.button.x) * scale, float(event.button.y) * scale);
        InputQueue::MouseButton(button, down);
        if (button == 0 && down) {
            InputQueue::FingerDown(-1, float(event.button.x) * scale, float(event.button.y) * scale);
        } else if (button == 0) {
            InputQueue::FingerUp(-1);
        }
        return true;
    }
    case SDL_MOUSEWHEEL:
        InputQueue::Wheel(event.wheel.preciseY);
        return true;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        int64_t finger = event.tfinger.fingerId;
        // SDL gives fingers as fractions of the window from 0 to 1, so they're multiplied by its
        // size and not by the scale.
        float x = event.tfinger.x * float(Display::Width()), y = event.tfinger.y * float(Display::Height());
        event.type == SDL_FINGERDOWN     ? InputQueue::FingerDown(finger, x, y)
        : event.type == SDL_FINGERMOTION ? InputQueue::FingerMoved(finger, x, y)
                                         : InputQueue::FingerUp(finger);
        return true;
    }
    default:
        return false;
    }
}

void RequestQuit() {
    quit = true;
}
bool Loop::QuitRequested() {
    return quit;
}
void Loop::ClearQuitRequest() {
    quit = false;
}

MakeApplication ChangeApplication(MakeApplication make) {
    // The running application stays until the next frame, so it can ask for this from its own
    // callback. A second request before then replaces the first. The answer lets the caller change
    // back later.
    following = std::move(make);
    return running;
}

Loop::Loop(const MakeApplication& make, bool strict) : application_(make()), strict_(strict) {
    running = make;
    // Both variables outlive a Loop; a change still open from an earlier one must not reach this
    // one.
    following = nullptr;
}

Loop::~Loop() = default;

template <class F> void Loop::Call(const char* name, F callback) {
    // In strict mode the exception also skips the rest of the frame. Otherwise the next callbacks
    // still run.
    if (strict_) {
        callback();
        return;
    }
    try {
        callback();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", name, error.what());
    }
}

void Loop::Gui(GuiEvent::Type type, float x, float y) {
    Call("Gui", [&] { application_->Gui({type, x, y}); });
}

void Loop::Change() {
    // Emptied before make() runs: if that throws, the old application goes on and the attempt
    // isn't repeated every frame.
    const MakeApplication make = std::exchange(following, nullptr);
    application_ = make(); // the old one goes once there is a new one
    running = make;
    awake_ = started_ = false;
}

void Loop::Frame(double seconds) {
    Display::FitWindow();
    if (following) {
        Call("Change", [this] { Change(); });
    }
    if (!awake_) {
        // Set before the call, so that an Awake that throws isn't run again with the next frame.
        // Start does the same.
        awake_ = true;
        Call("Awake", [&] { application_->Awake(); });
    }
    if (!started_) {
        started_ = true;
        Call("Start", [&] { application_->Start(); });
    }
    InputQueue::NextFrame(float(seconds));
    Call("Update", [&] { application_->Update(); });
    Call("LateUpdate", [&] { application_->LateUpdate(); });
    Call("Camera", [] { Camera::RenderAll(); });
    Display::BeginFrame();
    Call("PreRender", [&] { application_->PreRender(); });
    Gui(GuiEvent::Type::Layout);
    // The GUI knows one pointer: the first touch with news gives the frame's only pointer event.
    // Its y is turned to run downward again, so at a height of 840, 800 becomes 40.
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != Touch::Phase::Stationary) {
            Gui(touch.phase == Touch::Phase::Began   ? GuiEvent::Type::PointerDown
                : touch.phase == Touch::Phase::Moved ? GuiEvent::Type::PointerDrag
                                                     : GuiEvent::Type::PointerUp,
                touch.x, float(Display::Height()) - touch.y);
            break;
        }
    }
    Gui(GuiEvent::Type::Repaint);
    Display::EndFrame();
    Glyphs::EndFrame();
}

void Loop::Idle(double seconds) {
    Call("Idle", [&] { application_->Idle(seconds); });
}

void Loop::Pause(bool paused) {
    Call("Pause", [&] { application_->Pause(paused); });
}

void Loop::Focus(bool focused) {
    Call("Focus", [&] { application_->Focus(focused); });
}

void Loop::End() {
    if (!std::exchange(ended_, true)) {
        Call("Quit", [&] { application_->Quit(); });
    }
}

} // namespace platform
