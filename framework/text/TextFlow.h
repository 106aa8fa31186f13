#pragma once

#include "framework/text/TextBlock.h"

namespace pelta {

// How a text is laid out.
struct TextBox {
    pelta::Font Font;
    int32_t Color = 0;
    int32_t Anchor = 0;
    float Width = -1, Height = -1; // -1: without limit
    int32_t LineSpace = 0;
    bool MultiLine = true; // wraps at the width
    bool Hanging = false;  // 、 and 。 may hang over the right edge
};

struct TextFlow {
    std::vector<TextBlock> Blocks;
    float Width = 0; // of the widest line
};

// Breaks a translated text with tags into lines and places them.
TextFlow FlowText(StringView text, const TextBox& box);

} // namespace pelta
