#pragma once

#include <cstdint>
#include <optional>

namespace pelta {

// The maker's sign, with which the build for a desktop store begins: three seconds, before any screen runs.
class SplashScreen {
public:
    SplashScreen(); // until it goes, frames come smoothly
    ~SplashScreen();
    SplashScreen(const SplashScreen&) = delete;

    void Draw();
    bool IsDisposed() const { return disposed_; } // it is over

private:
    const bool bkVSync_;
    const int32_t bkTargetFrameRate_;
    std::optional<int64_t> beginTime_; // of the first picture
    bool disposed_ = false;
};

} // namespace pelta
