/*
 * Hands actions from other threads to the UI thread through one locked queue. Post leaves an
 * action there and returns, while Run sleeps until Execute has marked its task finished. Run must
 * not be called on the thread that calls Execute, which would then wait for itself.
 */
#include "framework/app/UiQueue.h"

#include "framework/core/Exception.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"

namespace pelta {

void UiQueue::Post(std::function<void()> action) {
    std::lock_guard guard(lock_);
    tasks_.push_back(std::make_shared<Task>(std::move(action)));
}

void UiQueue::Run(std::function<void()> action) {
    if (JThread::IsAborted()) {
        JThread::Sleep(0); // ends a worker, which might ask for ever otherwise
    }
    auto task = std::make_shared<Task>(std::move(action));
    std::unique_lock guard(lock_);
    tasks_.push_back(task);
    while (!task->finished) {
        task->wake.wait_for(guard, std::chrono::milliseconds(5));
        // Only a task that is still queued can be taken back. Execute removes it before running
        // it, so erase then finds nothing and the worker waits on, keeping alive what the action
        // refers to.
        if (!task->finished && JThread::IsAborted() && std::erase(tasks_, task) > 0) {
            guard.unlock();
            JThread::Sleep(0); // ends a worker
            guard.lock();
            tasks_.push_back(task);
        }
    }
    if (task->error) {
        std::rethrow_exception(task->error);
    }
}

int32_t UiQueue::Execute() {
    // Threads that ask again and again leave the frame its time.
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(50);
    int32_t count = 0;
    std::unique_lock guard(lock_);
    // The time is checked between actions, and only once one went well: a first action of 80 ms
    // runs to its end and is the last.
    while (!tasks_.empty() && (count == 0 || std::chrono::steady_clock::now() < end)) {
        std::shared_ptr<Task> task = std::move(tasks_.front());
        tasks_.pop_front();
        // Without the lock, the action may itself post more.
        guard.unlock();
        std::exception_ptr error;
        try {
            task->action();
            count++;
        } catch (const std::exception& e) {
            Log::Info(u"ExecuteUIMethods", e);
            error = std::current_exception();
        }
        guard.lock();
        task->error = error;
        task->finished = true;
        task->wake.notify_one();
    }
    return count;
}

} // namespace pelta
