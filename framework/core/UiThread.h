#pragma once

#include <atomic>
#include <functional>
#include <optional>
#include <thread>
#include <type_traits>

#include "framework/core/UiQueue.h"
#include "framework/core/Upcall.h"

namespace pelta {

// The way to the thread that runs the frame loop. Textures, sounds and the device may be used there alone.
class UiThread {
public:
    // Runs the method on the UI thread, waits for it, and returns its result or raises its exception. On the
    // UI thread itself, and while no application runs, it runs at once.
    template <class F> static std::invoke_result_t<F&> Run(F method) {
        if constexpr (std::is_void_v<std::invoke_result_t<F&>>) {
            Run(std::function<void()>(std::move(method)), true);
        } else {
            std::optional<std::invoke_result_t<F&>> result;
            Run([&] { result.emplace(method()); }, true);
            return std::move(*result);
        }
    }
    // Without waiting, the action's exception is logged and dropped.
    static void Run(std::function<void()> action, bool wait);
    // Whether the caller runs on the UI thread. While no application runs, every thread is that.
    static bool IsCurrent();
    // Does what other threads are waiting for.
    static int32_t Execute() { return Queue.Execute(); }
    // On the UI thread, Wait and Sleep meanwhile do what others are waiting for. A time-out of 0 is none.
    static bool Wait(const std::function<bool()>& condition, int64_t interval, int64_t timeout);
    static void Sleep(int32_t ms);
    static bool IsWaiting() { return isWaiting_; }

    // The frames of the running application; 0 while there is none.
    static int32_t GetTotalFrames() { return totalFrames_; }

    // The application's part: the thread that begins is the UI thread, until it ends.
    static void Begin();
    static void End();
    static bool HasBegun() { return thread_.load() != std::thread::id(); }
    static void NextFrame() { totalFrames_++; }
    static inline UiQueue Queue; // outlives the application for workers that do
    // Keeps the screen in order while the UI thread waits.
    static inline Upcall<void()> Waiting{[] {}};

private:
    static inline std::atomic<std::thread::id> thread_;
    static inline std::atomic<int32_t> totalFrames_ = 0;
    static inline std::atomic<bool> isWaiting_ = false;
};

} // namespace pelta
