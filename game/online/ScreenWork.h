#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>

#include "framework/core/Text.h"

namespace game {

// What a screen has done on a thread of its own, one thing at a time: mostly requests to a server. What is
// left to be done on the UI thread comes back from there. The player can always go back, and work whose
// screen no longer waits ends for nothing; so the work itself stores what would otherwise be lost.
class ScreenWork {
public:
    ScreenWork() = default;
    ~ScreenWork() { Leave(); }
    ScreenWork(const ScreenWork&) = delete;

    using Rest = std::function<void()>;
    void Start(std::function<Rest()> work);
    bool IsRunning() const { return current_ && !current_->Ended; }
    bool HasEnded() const { return current_ && current_->Ended; } // and waits for Finish

    void Leave();            // the screen no longer waits
    static bool IsAwaited(); // asked by the work: whether its screen still waits

    // In the screen's update, once the work has ended: does the rest. Answers what to tell the player if
    // either has failed.
    std::optional<pelta::String> Finish();

private:
    struct Work {
        Rest Left;
        std::optional<pelta::String> Error;
        std::atomic<bool> Awaited = true;
        std::atomic<bool> Ended = false; // comes last
    };
    static void Run(Work& work, const std::function<Rest()>& steps);

    static inline thread_local const Work* own_ = nullptr; // the worker's
    std::shared_ptr<Work> current_;
};

} // namespace game
