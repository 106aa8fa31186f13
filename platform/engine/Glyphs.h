#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/engine/Gui.h"

namespace platform {

// A glyph as it lies in the atlas, and where it stands in its text, from the beginning of the first baseline.
struct PlacedGlyph {
    uint32_t texture;
    float x, y, width, height;
    float u0, v0, u1, v1;
};

// A text that has been shaped and whose glyphs have been drawn.
struct TextPicture {
    float width = 0, height = 0;
    float ascent = 0; // from its top to the first baseline
    std::vector<PlacedGlyph> glyphs;
    uint64_t lastUse = 0;
};

// Shapes texts once, and keeps them with their glyphs for as long as they are drawn.
class Glyphs {
public:
    // Valid until the next call.
    static const TextPicture& Get(std::u16string_view text, const GuiStyle& style);
    // Where the caret stands before each unit of a line, and at its end.
    static std::vector<float> Carets(std::u16string_view text, const GuiStyle& style);
    static uint64_t Made();
    // The frame loop's own step: what wasn't drawn for a while goes.
    static void EndFrame();
    static void Close();
};

} // namespace platform
