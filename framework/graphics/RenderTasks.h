#pragma once

#include <functional>
#include <vector>

namespace pelta {

class Graphics;

// What was drawn into a picture but isn't part of its pixels: it follows whenever the picture is drawn on the
// screen. Positions are pixels of the picture.
struct RenderTasks {
    struct Overlay {
        float X, Y;
        // With the picture's scale on the screen.
        std::function<void(Graphics& g, float x, float y, float scale)> Draw;
        float Zoom = 1; // beyond the picture's own
    };
    std::vector<Overlay> Texts;
    std::vector<Overlay> Balloons; // over the texts
    // Regions that can be touched, told how far the picture lies from its own origin.
    std::vector<std::function<void(int32_t dx, int32_t dy)>> Touches;
};

} // namespace pelta
