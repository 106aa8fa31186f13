/*
 * Runs work on detached threads whose shared State outlives any single JThread handle. One lock
 * guards the states, the abort flag and the count of running workers, and one condition variable
 * wakes sleepers as well as AbortAll. Start hands the work over and counts the worker, which
 * counts itself off when it ends. Sleep is where interrupts and the abort flag take effect, as
 * exceptions that unwind the work.
 */
#include "framework/core/JThread.h"

#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <thread>

#include "framework/core/InterruptedException.h"
#include "framework/core/Log.h"

namespace pelta {
namespace {

// Guards everything that threads wait for here; a sleep is rare, so one lock serves all.
std::mutex lock;
// Never destroyed: that would wait for the workers that still sleep when the process ends.
std::condition_variable& wake = *std::make_unique<std::condition_variable>().release();
bool aborted = false;
// Workers that were started and haven't ended yet; AbortAll waits for it to reach 0.
int32_t running = 0;

} // namespace

struct JThread::State {
    std::function<void()> work; // none: the thread isn't one of ours
    bool worker = false;
    bool interrupted = false;
    bool running = false;
    pid_t id = 0;
    int32_t priority = NORM_PRIORITY;

    // Call it with the lock held. The priority is the index: normal gives nice 0, the highest -5,
    // the lowest 10. Before the thread has its id nothing is set, as id 0 would mean the calling
    // thread; Start's thread applies it later.
    void ApplyPriority() const {
        constexpr int Nice[] = {0, -5, 10};
        if (id != 0 && priority >= 0 && priority <= 2) {
            setpriority(PRIO_PROCESS, id_t(id), Nice[priority]);
        }
    }
};

thread_local std::shared_ptr<JThread::State> JThread::current_;

// A thread that wasn't started here gets a state on its first call. It isn't a worker, so the
// abort flag never ends its sleep.
const std::shared_ptr<JThread::State>& JThread::Current() {
    if (!current_) {
        current_ = std::make_shared<State>();
    }
    return current_;
}

JThread::JThread(std::function<void()> start) : state_(std::make_shared<State>()) {
    state_->work = std::move(start);
    state_->worker = true;
}

JThread::JThread(std::shared_ptr<JRunnable> target) : JThread([target] { Deref(target).Run(); }) {}

void JThread::Start() {
    if (!state_) {
        return;
    }
    std::lock_guard guard(lock);
    if (!state_->work) {
        throw InvalidOperationException(u"The thread was started already.");
    }
    // Taking the work out of the state is what makes a second Start throw.
    std::thread([state = state_, work = std::exchange(state_->work, nullptr)]() mutable {
        current_ = state;
        {
            std::lock_guard guard(lock);
            state->id = pid_t(syscall(SYS_gettid));
            state->ApplyPriority();
        }
        try {
            work();
        } catch (const ThreadAbort&) {
        } catch (const std::exception& error) {
            Log::Error(u"thread", error);
        }
        // What the work holds goes before anybody is told that it has ended.
        work = nullptr;
        std::lock_guard guard(lock);
        state->running = false;
        running--;
        wake.notify_all();
    }).detach();
    // The lock is still held, and the new thread needs it before it works, so it can't count
    // itself off before it is counted.
    state_->running = true;
    running++;
}

void JThread::Interrupt() {
    if (state_) {
        std::lock_guard guard(lock);
        state_->interrupted = true;
        wake.notify_all();
    }
}

int32_t JThread::GetPriority() const {
    std::lock_guard guard(lock);
    return state_ ? state_->priority : priority_;
}

void JThread::SetPriority(int32_t priority) {
    priority_ = priority;
    if (state_) {
        std::lock_guard guard(lock);
        state_->priority = priority;
        state_->ApplyPriority();
    }
}

bool JThread::IsRunning() const {
    std::lock_guard guard(lock);
    return state_ && state_->running;
}

void JThread::Sleep(int64_t millis) {
    const std::shared_ptr<State>& self = Current();
    std::unique_lock guard(lock);
    // Also tested before the first wait, so an earlier Interrupt ends this sleep at once.
    auto woken = [&] { return self->interrupted || (self->worker && aborted); };
    wake.wait_for(guard, std::chrono::milliseconds(std::clamp<int64_t>(millis, 0, INT32_MAX)), woken);
    // A worker that is already on its way out goes on with its clean-up.
    if (self->worker && aborted && std::uncaught_exceptions() == 0 && Shelter::count_ == 0) {
        throw ThreadAbort();
    }
    // Clearing the flag makes one Interrupt end one sleep only.
    if (std::exchange(self->interrupted, false)) {
        throw InterruptedException();
    }
}

void JThread::Yield() {
    std::this_thread::yield();
}

JThread JThread::CurrentThread() {
    JThread thread;
    thread.state_ = Current();
    return thread;
}

bool JThread::IsAborted() {
    std::lock_guard guard(lock);
    return aborted;
}

bool JThread::AbortAll(int64_t millis, const std::function<void()>& meanwhile) {
    auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(millis);
    std::unique_lock guard(lock);
    aborted = true;
    wake.notify_all();
    while (running > 0 && std::chrono::steady_clock::now() < end) {
        // Workers need the lock to finish, so it is free while `meanwhile` runs. The deadline is
        // looked at only between rounds, so a slow `meanwhile` can overrun it.
        guard.unlock();
        meanwhile();
        guard.lock();
        wake.wait_for(guard, std::chrono::milliseconds(1), [] { return running == 0; });
    }
    return running == 0;
}

} // namespace pelta
