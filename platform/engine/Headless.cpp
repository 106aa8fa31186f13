/*
 * Runs the engine one frame at a time under a held clock, with input that the caller supplies. The
 * constructor sets up clock and display, Open adds an application, and Frames steps it; input
 * calls mostly just queue events, which need a following Frames to be played out. Without an
 * application, Frames only renders the cameras.
 */
#include "platform/engine/Headless.h"

#include <SDL2/SDL.h>

#include "platform/engine/Camera.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Display.h"
#include "platform/engine/Error.h"
#include "platform/engine/InputQueue.h"
#include "platform/engine/Loop.h"
#include "platform/engine/Panel.h"
#include "platform/engine/Screen.h"
#include "platform/engine/TextField.h"
#include "platform/engine/Texture.h"

namespace platform {
namespace {

// Shared by all Headless objects and empty until Open, hence the checks before its use.
std::unique_ptr<Loop> loop;

} // namespace

Headless::Headless(int width, int height) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // nobody here looks for the events it makes of signals
    // An evening in December 2026.
    Clock::Hold(1797966000000);
    Display::Open("test", width, height, false);
    Display::SetPainting(true);
    Panels::SetHeadless(true);
    // The request is static and could remain from an earlier run; Frames would then stop before
    // its first frame.
    Loop::ClearQuitRequest();
}

Headless::~Headless() {
    // The application ends first, while the display and the held clock are still there for it.
    if (loop) {
        loop->End();
        loop.reset();
    }
    TextField::SetFocus(nullptr);
    Panels::Show(nullptr);
    Panels::SetHeadless(false);
    Display::Close();
    Clock::Release();
}

void Headless::Open(const MakeApplication& make) {
    loop = std::make_unique<Loop>(make, true);
}

bool Headless::Frames(int count, double secondsEach) {
    Display::SetPainting(Painted);
    // A quit requested in the second of five frames lets that frame finish and the clock advance;
    // the other three are skipped and the answer is false.
    for (int i = 0; i < count && !Loop::QuitRequested(); i++) {
        if (loop) {
            loop->Frame(secondsEach);
        } else {
            Camera::RenderAll();
        }
        // Time moves after the frame, so the first one still sees the starting time. Four frames
        // of 0.25 add one second.
        Clock::Advance(secondsEach);
    }
    if (Loop::QuitRequested() && loop) {
        loop->End();
    }
    return !Loop::QuitRequested();
}

void Headless::KeyDown(int keyCode) {
    InputQueue::KeyChanged(keyCode, true);
}
void Headless::KeyUp(int keyCode) {
    InputQueue::KeyChanged(keyCode, false);
}
void Headless::TouchDown(float x, float y, int finger) {
    InputQueue::FingerDown(finger, x, y);
}
void Headless::TouchMove(float x, float y, int finger) {
    InputQueue::FingerMoved(finger, x, y);
}
void Headless::TouchUp(int finger) {
    InputQueue::FingerUp(finger);
}
void Headless::Wheel(float notches) {
    InputQueue::Wheel(notches);
}
// Goes straight to the focused field, past the input queue, and does nothing without one. SDL's
// buffer has 32 bytes, so a call passes on at most 31, and the zeroed event supplies the end mark.
void Headless::Type(const std::string& text) {
    SDL_Event event{};
    event.type = SDL_TEXTINPUT;
    text.copy(event.text.text, sizeof event.text.text - 1);
    if (TextField* field = TextField::Focus()) {
        field->Take(event);
    }
}
// Plays six frames in all, two with the finger down and four after it lifts, so the clock moves by
// six times secondsEach.
void Headless::Tap(float x, float y, double secondsEach) {
    TouchDown(x, y);
    Frames(2, secondsEach);
    TouchUp();
    Frames(4, secondsEach);
}
void Headless::Press(int keyCode, double secondsEach) {
    KeyDown(keyCode);
    Frames(2, secondsEach);
    KeyUp(keyCode);
    Frames(2, secondsEach);
}
void Headless::Resize(int width, int height) {
    Display::Resize(width, height);
}

void Headless::Pause(bool paused) {
    if (loop) {
        loop->Pause(paused);
    }
}

void Headless::Focus(bool focused) {
    if (loop) {
        loop->Focus(focused);
    }
}

std::shared_ptr<Texture2D> Headless::Picture() const {
    if (!Painted) {
        throw Error("The frames weren't painted: set Painted before them.");
    }
    return Screen::Capture();
}

} // namespace platform
