#pragma once

#include <memory>

#include "platform/engine/Application.h"

union SDL_Event;

namespace platform {

// The application with its frames; Run and Headless drive it.
class Loop {
public:
    // With `strict`, an exception out of a callback is raised; else it is logged.
    Loop(const MakeApplication& make, bool strict);
    ~Loop();

    // One frame: the input that waits, the callbacks, the picture.
    void Frame(double seconds);
    void Idle(double seconds);
    void Pause(bool paused);
    void Focus(bool focused);
    // Tells the application that it ends; once.
    void End();

    static bool QuitRequested();
    static void ClearQuitRequest();

private:
    void Change();
    template <class F> void Call(const char* name, F callback);
    void Gui(GuiEvent::Type type, float x = 0, float y = 0);

    std::unique_ptr<Application> application_;
    bool strict_;
    bool awake_ = false;
    bool started_ = false;
    bool ended_ = false;
};

// Puts an event of the window into the input queue, or answers false for one that is no input.
bool TakeInput(const SDL_Event& event);

} // namespace platform
