/*
 * Runs an action at once when the caller is the UI thread or none has begun, and hands it to Queue
 * otherwise. Begin stores the thread's id and End clears it, which is all that this choice rests
 * on. While the UI thread waits, it goes on emptying the queue, so a worker blocked in Run can
 * still get its answer.
 */
#include "framework/core/UiThread.h"

#include "framework/core/Finally.h"
#include "framework/core/JThread.h"
#include "framework/core/Log.h"

namespace pelta {
namespace {

using Steady = std::chrono::steady_clock; // the player can set the other one

// The condition is asked before the clock, so one that holds by now wins even when the time is up.
template <class F>
bool WaitFor(const std::function<bool()>& condition, int64_t interval, int64_t timeout, F meanwhile) {
    const auto begin = Steady::now();
    while (!condition()) {
        if (timeout > 0 && Steady::now() - begin > std::chrono::milliseconds(timeout)) {
            return false;
        }
        meanwhile();
        JThread::Sleep(interval);
    }
    return true;
}

} // namespace

void UiThread::Begin() {
    totalFrames_ = 0;
    thread_ = std::this_thread::get_id();
}

void UiThread::End() {
    thread_ = std::thread::id();
    totalFrames_ = 0;
}

bool UiThread::IsCurrent() {
    // Read once: between two reads, End could clear the id.
    std::thread::id thread = thread_;
    return thread == std::thread::id() || thread == std::this_thread::get_id();
}

void UiThread::Run(std::function<void()> action, bool wait) {
    if (!IsCurrent()) {
        wait ? Queue.Run(std::move(action)) : Queue.Post(std::move(action));
        return;
    }
    if (!HasBegun() && JThread::IsAborted()) {
        JThread::Sleep(0); // ends a worker that has outlived the application
    }
    try {
        action();
    } catch (const std::exception& error) {
        if (wait) {
            throw;
        }
        Log::Info(u"RunOnUiThread", error);
    }
}

bool UiThread::Wait(const std::function<bool()>& condition, int64_t interval, int64_t timeout) {
    if (!IsCurrent()) {
        return WaitFor(condition, interval, timeout, [] {});
    }
    // The former value is put back, so a Wait inside another one's action leaves the outer one
    // marked as waiting.
    Finally waited([before = isWaiting_.exchange(true)] { isWaiting_ = before; });
    return WaitFor(condition, interval, timeout, [] {
        Execute();
        Waiting();
    });
}

void UiThread::Sleep(int32_t ms) {
    if (IsCurrent()) {
        Wait([end = Steady::now() + std::chrono::milliseconds(ms)] { return Steady::now() >= end; },
             std::min(ms, 10), 0);
    } else {
        JThread::Sleep(ms);
    }
}

} // namespace pelta
