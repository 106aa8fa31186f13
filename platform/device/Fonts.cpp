// Texts drawn into pictures with the device's own fonts.
#include <bit>

#include "platform/device/Classes.h"
#include "platform/engine/Gl.h"
#include "platform/engine/Gui.h"
#include "platform/engine/Texture.h"
#include "platform/engine/Widgets.h"

namespace platform {
namespace {

// Shifts of 24, 16, 8 and 0 put the highest byte first on any machine: 0x00000102 becomes 00 00 01
// 02.
void PutInt(std::vector<uint8_t>& out, uint32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) {
        out.push_back(uint8_t(value >> shift));
    }
}

// The colour is 0xAARRGGBB, so 0x80FF0000 gives red 1 and alpha 128/255. A size of zero or less
// becomes 1.
GuiStyle Style(uint32_t color, int32_t size) {
    auto channel = [&](int shift) { return float(color >> shift & 255) / 255; };
    return {Font::Load("Fonts/device"),
            std::clamp(size, 1, 256),
            FontStyle::Normal,
            {channel(16), channel(8), channel(0), channel(24)}};
}

// int32 width | int32 height | width x height colours 0xAARRGGBB, from the top row; all big-endian
std::vector<uint8_t> Encode(const RenderTexture& picture) {
    size_t width = size_t(picture.Width()), height = size_t(picture.Height());
    std::vector<Color32> pixels(width * height);
    picture.GetPixels(0, 0, picture.Width(), picture.Height(), pixels);
    std::vector<uint8_t> out;
    out.reserve(8 + pixels.size() * 4);
    PutInt(out, uint32_t(width));
    PutInt(out, uint32_t(height));
    // The pixels hold the bottom row first, so the rows are written from the last to the first.
    // The test comes before the decrement, which lets the unsigned row reach 0 without wrapping.
    for (size_t row = height; row-- > 0;) {
        for (const Color32& c : std::span(pixels).subspan(row * width, width)) {
            PutInt(out, uint32_t(c.a) << 24 | uint32_t(c.r) << 16 | uint32_t(c.g) << 8 | c.b);
        }
    }
    return out;
}

// The outline is the text itself, drawn in a ring of places around its own; a higher quality has more of
// them.
std::vector<uint8_t> MakeFontTextureBold(const std::string& text, int32_t color, int32_t size,
                                         int32_t outlineWidth, int32_t quality) {
    GuiStyle style = Style(uint32_t(color), size);
    std::u16string units = Widgets::FromUtf8(text);
    Gui::TextSize extent = Gui::CalcSize(units, style);
    float edge = float(std::clamp(outlineWidth, 0, 64));
    float below = float(style.fontSize) / 4; // for letters that reach under their line
    // An extent of 100 x 20 at size 20 with an outline of 3 makes a picture of 106 x 31. Even an
    // empty text gets at least one pixel each way.
    auto picture = RenderTexture::Create(std::max(1, int(std::ceil(extent.width + 2 * edge))),
                                         std::max(1, int(std::ceil(extent.height + below + 2 * edge))), 0,
                                         TextureFormat::ARGB32);
    Gl::TargetScope drawing(picture);
    // Transparent, but in the text's own colour, so that soft edges blend towards no other.
    Gl::Clear(false, true, {style.textColor.r, style.textColor.g, style.textColor.b, 0});
    // Quality 1 gives 8 places, 3 gives 12, and 8 gives the most, 32.
    int places = edge > 0 ? std::clamp(quality * 4, 8, 32) : 0;
    for (int i = 0; i < places; i++) {
        // The ring's centre lies one edge in from the left and top, so its outermost copies start
        // at 0 and aren't cut off.
        float angle = float(i) * 6.2831853f / float(places);
        Gui::Label({edge + edge * std::cos(angle), edge + edge * std::sin(angle), 0, 0}, units, style);
    }
    Gui::Label({edge, edge, 0, 0}, units, style);
    return Encode(*picture);
}

// Without a width there is neither ring nor margin, and the quality has no effect.
std::vector<uint8_t> MakeFontTexture(const std::string& text, int32_t color, int32_t size) {
    return MakeFontTextureBold(text, color, size, 0, 0);
}

// float width | float height, big-endian
std::vector<uint8_t> GetFontTextureSize(const std::string& text, int32_t size) {
    // This is the bare extent: a picture made from the same text is taller by a quarter of the
    // font size, before rounding up.
    Gui::TextSize extent = Gui::CalcSize(Widgets::FromUtf8(text), Style(0, size));
    std::vector<uint8_t> out;
    PutInt(out, std::bit_cast<uint32_t>(extent.width));
    PutInt(out, std::bit_cast<uint32_t>(extent.height));
    return out;
}

} // namespace

JavaMethods FontMethods() {
    return {Java("makeFontTexture", MakeFontTexture), Java("makeFontTextureBold", MakeFontTextureBold),
            Java("getFontTextureSize", GetFontTextureSize)};
}

} // namespace platform
