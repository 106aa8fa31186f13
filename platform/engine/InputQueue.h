#pragma once

#include <cstdint>

namespace platform {

// What the window or a test puts in for the next frames. A finger, a button or a key changes at most once in
// a frame: a tap that is over before the frame comes is still seen, first down and then up.
class InputQueue {
public:
    static void KeyChanged(int keyCode, bool down);
    // Positions count from the upper left corner. A finger has any number until it goes up; -1 is the mouse.
    static void FingerDown(int64_t finger, float x, float y);
    static void FingerMoved(int64_t finger, float x, float y);
    static void FingerUp(int64_t finger);
    static void MouseMoved(float x, float y);
    static void MouseButton(int button, bool down);
    static void Wheel(float notches);

    // Takes over what one frame can show.
    static void NextFrame(float seconds);
    // Everything that is held is let go of, and what is still waiting is dropped: the device's own dialogs
    // take the input while they are open.
    static void LetGo();
    // Listens to the controllers that were plugged in since the last time. Each frame does so too.
    static void FindControllers();
};

} // namespace platform
