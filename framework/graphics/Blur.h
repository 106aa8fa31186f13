#pragma once

#include <memory>

namespace platform {
class RenderTexture;
}

namespace pelta {

// Draws the picture into the target at a quarter of its size, smoothed.
void DrawBlurred(const platform::RenderTexture& source,
                 const std::shared_ptr<platform::RenderTexture>& target);

} // namespace pelta
