#pragma once

#include <functional>
#include <optional>
#include <type_traits>

#include "framework/core/Text.h"

namespace pelta {

// The application object that the platform drives.
class IApplication {
public:
    // The running application; none before it is made and in tools that have none.
    static IApplication* GetCurrentApp();

    // Runs the method on the UI thread, waits for it, and returns its result or raises its exception. On the UI
    // thread itself, and while no application runs, it runs at once.
    template <class F>
    static std::invoke_result_t<F&> RunOnUiThread(F method) {
        if constexpr (std::is_void_v<std::invoke_result_t<F&>>) {
            RunOnUiThread(std::function<void()>(std::move(method)), true);
        } else {
            std::optional<std::invoke_result_t<F&>> result;
            RunOnUiThread([&] { result.emplace(method()); }, true);
            return std::move(*result);
        }
    }
    // Without waiting, the action's exception is logged and dropped.
    static void RunOnUiThread(std::function<void()> action, bool wait);

    // Where the application's data lies.
    static String GetDataPath();

    // Percent at which the game's screen of 240 x 240 fits the window.
    static float GetScreenScale();

    int32_t GetTotalFrames() const { return totalFrames_; }
    // Percent of the screen's own resolution at which the game draws.
    float GetResolutionScaleRatio() const { return resolutionScaleRatio_; }
    // Whether a desktop's window may only be so much wider than high.
    static void SetScreenLimit(bool limit) { screenLimit_ = limit; }
    static bool IsScreenLimit() { return screenLimit_; }
    // The time until the next frame isn't caught up with.
    void Deactivate() {}

private:
    static inline bool screenLimit_ = false;
    int32_t totalFrames_ = 0;
    float resolutionScaleRatio_ = 100;
};

} // namespace pelta
