#pragma once

#include <atomic>
#include <cstdint>

namespace pelta {

// The physical facts of the screen, as they were at the last Update.
class DisplayMetrics {
public:
    // Dots of the screen for each of a screen with 160 dpi.
    static float Density() { return Current().density; }
    static int32_t DensityDPI() { return Current().dpi; }
    static float ScaledDensity() { return Density(); } // for texts: players can't have them larger
    // Dots for each inch, as the screen was measured. They are square.
    static float XDPI() { return Current().measuredDpi; }
    static float YDPI() { return XDPI(); }
    static int32_t WidthPixels() { return Current().width; }
    static int32_t HeightPixels() { return Current().height; }

    static void Update();

private:
    struct Metrics {
        std::atomic<float> density, measuredDpi;
        std::atomic<int32_t> dpi, width, height;
        std::atomic<bool> known;
    };
    static const Metrics& Current();

    static inline Metrics metrics_{};
};

} // namespace pelta
