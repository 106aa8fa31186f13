/*
 * Passes work from any thread to the one that calls Execute, which runs it in the order it was
 * queued. Post and PostDelayed return at once, while Run waits for its action to finish and throws
 * the action's error again in the caller. lock_ guards both queues and each task's outcome, but is
 * released while an action runs, so actions can post more work.
 */
#include "framework/core/UiQueue.h"

#include "framework/core/Exception.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"

namespace pelta {

void UiQueue::Post(std::function<void()> action) {
    std::lock_guard guard(lock_);
    Add(std::make_shared<Task>(std::move(action)));
}

void UiQueue::PostDelayed(std::function<void()> action, int64_t millis) {
    // Far enough for any game, and near enough to be reckoned with.
    constexpr int64_t Year = 365ll * 24 * 60 * 60 * 1000;
    const auto due = Clock::now() + std::chrono::milliseconds(std::clamp<int64_t>(millis, 0, Year));
    std::lock_guard guard(lock_);
    delayed_.emplace(due, std::make_shared<Task>(std::move(action)));
    // Wakes ExecuteUntil, which may be waiting for a later time than this task's.
    added_.notify_one();
}

// The caller must hold lock_.
void UiQueue::Add(std::shared_ptr<Task> task) {
    tasks_.push_back(std::move(task));
    added_.notify_one();
}

void UiQueue::TakeDue() {
    // Needs lock_ held. The bound is the first task later than now, so one due at this very moment
    // is taken too.
    const auto due = delayed_.upper_bound(Clock::now());
    for (auto task = delayed_.begin(); task != due; task = delayed_.erase(task)) {
        tasks_.push_back(std::move(task->second));
    }
}

void UiQueue::Run(std::function<void()> action) {
    if (JThread::IsAborted()) {
        JThread::Sleep(0); // ends a worker, which might ask for ever otherwise
    }
    auto task = std::make_shared<Task>(std::move(action));
    std::unique_lock guard(lock_);
    Add(task);
    while (!task->finished) {
        // An abort doesn't signal `wake`, so the wait is short and the abort is asked about every
        // few milliseconds.
        task->wake.wait_for(guard, std::chrono::milliseconds(5));
        // Only a task still in the queue can be withdrawn. Once Execute has taken it, this thread
        // waits for its end. If the sleep returns after all, the task is queued again at the back.
        if (!task->finished && JThread::IsAborted() && std::erase(tasks_, task) > 0) {
            guard.unlock();
            JThread::Sleep(0); // ends a worker
            guard.lock();
            Add(task);
        }
    }
    if (task->error) {
        std::rethrow_exception(task->error);
    }
}

int32_t UiQueue::Execute() {
    // Threads that ask again and again leave the frame its time.
    const auto end = Clock::now() + std::chrono::milliseconds(50);
    int32_t count = 0;
    std::unique_lock guard(lock_);
    TakeDue();
    // The first task runs however late it is. After a success no new task starts beyond the 50 ms,
    // but a running one isn't cut short.
    while (!tasks_.empty() && (count == 0 || Clock::now() < end)) {
        std::shared_ptr<Task> task = std::move(tasks_.front());
        tasks_.pop_front();
        guard.unlock();
        std::exception_ptr error;
        try {
            task->action();
            count++;
        } catch (const std::exception& e) {
            Log::Info(u"ExecuteUIMethods", e);
            error = std::current_exception();
        }
        // Done without the lock, which a destructor that posts would wait for endlessly, and
        // before `finished`, so that Run doesn't return while captured objects still exist.
        task->action = nullptr; // what it held goes here too, and may ask for more
        guard.lock();
        // Set under the lock together with `finished`, so Run sees both. For a posted task nobody
        // reads the error, and the log entry is its only trace.
        task->error = error;
        task->finished = true;
        task->wake.notify_one();
    }
    return count;
}

void UiQueue::ExecuteUntil(Clock::time_point end) {
    while (Clock::now() < end) {
        Execute();
        std::unique_lock guard(lock_);
        // Checked under the lock, so a task added since Execute returned isn't missed. Otherwise
        // the thread sleeps until the next delayed task, a notification or the end.
        if (tasks_.empty()) {
            added_.wait_until(guard, delayed_.empty() ? end : std::min(end, delayed_.begin()->first));
        }
    }
}

} // namespace pelta
