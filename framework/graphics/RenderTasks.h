#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/engine/Values.h"

namespace pelta {

class Balloon;
class Graphics;

// What was drawn into a picture but isn't part of its pixels: it follows whenever the picture is drawn on the
// screen. Positions are pixels of the picture.
struct RenderTasks {
    struct Overlay {
        float X, Y;
        // Draws the overlay, with the picture's scale on the screen.
        std::function<void(Graphics& g, float x, float y, float scale)> Draw;
        float Zoom = 1;                                    // beyond the picture's own
        std::shared_ptr<pelta::Balloon> Balloon = nullptr; // none: a text
    };
    std::vector<Overlay> Texts;
    std::vector<Overlay> Balloons; // over the texts
    std::vector<Overlay> Touches;  // regions that can be touched

    // Takes over what was recorded on content that is shown moved and scaled.
    void Append(const RenderTasks& content, const platform::Matrix4& transform);
};

} // namespace pelta
