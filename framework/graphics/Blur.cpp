/*
 * Smooths a picture by drawing it twice through an averaging material between temporary textures
 * of a quarter of its width and height, and then copying the result into the target.
 */
#include "framework/graphics/Blur.h"

#include <array>

#include "platform/engine/Gl.h"
#include "platform/engine/Shader.h"
#include "platform/engine/Texture.h"

namespace pelta {

void DrawBlurred(const platform::RenderTexture& source,
                 const std::shared_ptr<platform::RenderTexture>& target) {
    // Built at the first call and kept for the later ones.
    static const platform::Material averageTaps(platform::Shader::Find("Hidden/BlurEffectConeTap"));
    auto corners = [](float offset) {
        return std::array<platform::Vector3, 4>{
            {{-offset, -offset, 0}, {-offset, offset, 0}, {offset, offset, 0}, {offset, -offset, 0}}};
    };
    // The max keeps a side under 4 pixels from becoming 0: 3 / 4 is 0 and gives 1.
    int width = std::max(1, source.Width() / 4), height = std::max(1, source.Height() / 4);
    auto small = platform::RenderTexture::Temporary(width, height),
         smooth = platform::RenderTexture::Temporary(width, height);
    platform::Gl::Blit(source, small, averageTaps, corners(1));
    platform::Gl::Blit(*small, smooth, averageTaps, corners(0.1f));
    platform::Gl::Blit(*smooth, target);
}

} // namespace pelta
