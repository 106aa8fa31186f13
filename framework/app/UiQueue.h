#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>

namespace pelta {

// What other threads want done on the UI thread, in the order in which they came.
class UiQueue {
public:
    void Post(std::function<void()> action);
    // Waits until the action has run, and raises its exception. A worker that ends while the action still
    // waits takes it back; while it runs, the worker stays.
    void Run(std::function<void()> action);
    // On the UI thread: runs what waits and what comes up meanwhile, for 50 ms at most. Answers how many went
    // well.
    int32_t Execute();

private:
    struct Task {
        std::function<void()> action;
        std::exception_ptr error;
        bool finished = false;
        std::condition_variable wake; // of who waits for it
    };

    std::mutex lock_;
    std::deque<std::shared_ptr<Task>> tasks_;
};

} // namespace pelta
