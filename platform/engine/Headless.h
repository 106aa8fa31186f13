#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/engine/Application.h"

namespace platform {

class Texture2D;

// The same loop as Run, without a screen, driven step by step by a test or a tool. Time goes on only with its
// frames. A dialog or panel that no answer was given for beforehand ends the frame with an Error that holds
// its text.
class Headless {
public:
    explicit Headless(int width = 720, int height = 840);
    ~Headless();
    Headless(const Headless&) = delete;
    Headless& operator=(const Headless&) = delete;

    // Makes the application; it wakes and starts with the first frame. Without one, frames still run the
    // cameras, so that drawing can be tested alone.
    void Open(const MakeApplication& make);
    // Answers false once the application has quit. An exception out of a callback is raised here.
    bool Frames(int count = 1, double secondsEach = 1.0 / 60);

    // Input for the next frame.
    void KeyDown(int keyCode);
    void KeyUp(int keyCode);
    void TouchDown(float x, float y, int finger = 0); // from the upper left corner
    void TouchMove(float x, float y, int finger = 0);
    void TouchUp(int finger = 0);
    void Wheel(float notches);
    void Type(const std::string& text); // into the application's own text field, if one has the focus
    // A whole touch or press: held for two frames, with time to act on it afterwards.
    void Tap(float x, float y, double secondsEach = 1.0 / 60);
    void Press(int keyCode, double secondsEach = 1.0 / 60);
    void Resize(int width, int height);
    void Pause(bool paused);
    void Focus(bool focused);

    // The picture of the last frame. Where nobody asks for it, most of the time is saved by not painting it.
    std::shared_ptr<Texture2D> Picture() const;
    bool Painted = true;

    // Answers for the dialogs, in the order they will come: a button's index, or a panel's text (none:
    // cancelled).
    static void AnswerDialog(int button);
    static void AnswerText(std::optional<std::string> text);
    // The dialogs and toasts that came up, oldest first: title, text and buttons as lines.
    static const std::vector<std::string>& Shown();
};

} // namespace platform
