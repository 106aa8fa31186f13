#pragma once

#include <memory>

union SDL_Event;

namespace platform {

// Something of the device's own that lies over the application's picture and takes the input.
class Panel {
public:
    virtual ~Panel() = default;
    virtual void Draw() = 0;
    virtual void Take(const SDL_Event& event) = 0;
    // Without a screen, a test's answer takes the place of the user's.
    virtual void Answer() = 0;
    // A text is typed into it.
    virtual bool TakesText() const { return false; }
    bool IsDone() const { return done_; }

protected:
    bool done_ = false;
};

// The panels and notices that lie over the picture now.
class Panels {
public:
    // Shows the panel until it is done; nothing of the application runs meanwhile.
    static void Block(Panel& panel);
    // Shows the panel over the running frames instead; without a panel, takes the shown one away.
    static void Show(std::shared_ptr<Panel> panel);
    // Whether such a panel is open: the picture below it keeps its size, as it does below one that blocks.
    static bool IsOpen();

    // The frame loop's own steps. Take answers whether the event was the panel's.
    static bool Take(const SDL_Event& event);
    static bool Any();
    static void Draw();

    // Whether a test drives the frames.
    static void SetHeadless(bool headless);
};

} // namespace platform
