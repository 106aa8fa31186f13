#pragma once

#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>

namespace pelta {

// What other threads want done on the UI thread, in the order in which they came.
class UiQueue {
public:
    using Clock = std::chrono::steady_clock; // the player can set the other one

    void Post(std::function<void()> action);
    void PostDelayed(std::function<void()> action, int64_t millis);
    // Waits until the action has run, and raises its exception. A worker that ends while the action still
    // waits takes it back; while it runs, the worker stays.
    void Run(std::function<void()> action);
    // On the UI thread: runs what waits and what comes up meanwhile, for 50 ms at most. Answers how many went
    // well.
    int32_t Execute();
    // Runs what waits and what comes up until the given time, and sleeps while there is nothing to do.
    void ExecuteUntil(Clock::time_point end);

private:
    struct Task {
        std::function<void()> action;
        std::exception_ptr error;
        bool finished = false;
        std::condition_variable wake; // of the thread that waits for the task
    };
    void Add(std::shared_ptr<Task> task);
    void TakeDue();

    std::mutex lock_;
    std::deque<std::shared_ptr<Task>> tasks_;
    std::multimap<Clock::time_point, std::shared_ptr<Task>> delayed_; // by when they are due
    std::condition_variable added_;
};

} // namespace pelta
