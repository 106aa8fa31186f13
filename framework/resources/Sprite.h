#pragma once

#include <cstdint>

namespace pelta {

// What one layer of an animation shows at a frame: a piece of a picture, or a shape.
struct Sprite {
    // Texture ids from 0 on are pictures of the animation's resource set.
    static constexpr int32_t TEXID_NONE = -1;
    static constexpr int32_t TEXID_FRECT = -2; // filled rectangle
    static constexpr int32_t TEXID_RECT = -3;  // its outline
    static constexpr int32_t TEXID_LINE = -4;
    // Invisible sprites, which part the layers by depth, see Seb::GetDepthInfo.
    static constexpr int32_t TEXID_HIDELINE = -8;
    static constexpr int32_t TEXID_HIDERECT = -9;

    int32_t TexId = TEXID_NONE;
    int32_t U = 0, V = 0; // in the picture
    int32_t W = 0, H = 0;
    int32_t X = 0, Y = 0; // from the animation's origin
    bool ReverseU = false, ReverseV = false;
    // 0: none, 1: translucent, 2: added, 3: subtracted, each as strong as the colour's alpha.
    int32_t Blend = 0;
    int32_t Color = 0; // of shapes and of sprites with a blend mode

    bool IsVisible() const { return TexId >= 0 || (TexId <= TEXID_FRECT && TexId >= TEXID_LINE); }
    bool operator==(const Sprite&) const = default;
};

} // namespace pelta
