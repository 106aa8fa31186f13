#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace pelta {

// Work for a thread of its own.
class JRunnable {
public:
    virtual ~JRunnable() = default;
    virtual void Run() = 0;
};

// A thread, or none. Copies mean the same thread.
//
// When the application ends it raises the abort flag: workers then end at their next Sleep, at once, with the
// clean-up on their way out. The UI thread and others that aren't workers go on.
class JThread {
public:
    static constexpr int32_t NORM_PRIORITY = 0;
    static constexpr int32_t MAX_PRIORITY = 1;
    static constexpr int32_t MIN_PRIORITY = 2;

    JThread() = default;
    explicit JThread(std::function<void()> start);
    explicit JThread(std::shared_ptr<JRunnable> target);

    // What escapes the thread's work is logged and ends that thread alone.
    void Start();
    // Ends the thread's sleep, or its next one, with an InterruptedException.
    void Interrupt();
    int32_t GetPriority() const;
    void SetPriority(int32_t priority);
    bool IsRunning() const;

    static void Sleep(int64_t millis);
    static void Yield();
    static JThread CurrentThread();
    static bool IsCurrentThread(const JThread& thread) { return thread && thread == CurrentThread(); }
    static bool IsAborted();
    // While a shelter lives, the abort flag doesn't end its thread: nothing can leave a destructor.
    class Shelter {
    public:
        Shelter() { count_++; }
        ~Shelter() { count_--; }
        Shelter(const Shelter&) = delete;

    private:
        friend class JThread;
        static inline thread_local int32_t count_ = 0;
    };

    // Raises the abort flag for good, wakes all sleepers, and waits for the workers to end, at most so long.
    // What a worker may be waiting for is done by `meanwhile`. Answers whether all have ended.
    static bool AbortAll(int64_t millis, const std::function<void()>& meanwhile);

    explicit operator bool() const { return state_ != nullptr; }
    bool operator==(const JThread& other) const { return state_ == other.state_; }

private:
    struct State;
    static thread_local std::shared_ptr<State> current_;
    static const std::shared_ptr<State>& Current();

    std::shared_ptr<State> state_;
    int32_t priority_ = NORM_PRIORITY; // where there is no thread that could have one
};

} // namespace pelta
