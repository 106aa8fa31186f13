#pragma once

#include <atomic>
#include <cstdint>

namespace pelta {

// The physical facts of the screen, as they were at the last Update or were set since.
class DisplayMetrics {
public:
    // Dots of the screen for each of a screen with 160 dpi.
    static std::atomic<float>& Density() { return Current().density; }
    static std::atomic<int32_t>& DensityDPI() { return Current().dpi; }
    static std::atomic<float>& ScaledDensity() { return Current().scaledDensity; } // for texts
    // Dots for each inch, as the screen was measured.
    static std::atomic<float>& XDPI() { return Current().xdpi; }
    static std::atomic<float>& YDPI() { return Current().ydpi; }
    static std::atomic<int32_t>& WidthPixels() { return Current().width; }
    static std::atomic<int32_t>& HeightPixels() { return Current().height; }

    static void Update();

private:
    struct Metrics {
        std::atomic<float> density, scaledDensity, xdpi, ydpi;
        std::atomic<int32_t> dpi, width, height;
        std::atomic<bool> known;
    };
    static Metrics& Current();

    static inline Metrics metrics_{};
};

} // namespace pelta
