#pragma once

#include <optional>

#include "framework/core/Text.h"

namespace pelta {

class Graphics;

// A text together with how it looks. What isn't given has its usual value.
struct TextContents {
    enum class Styles { Plain, Bold, Shadow };

    String Text;
    std::optional<int32_t> Color;    // black
    std::optional<int32_t> FontSize; // 12
    std::optional<Styles> Style;     // plain
    std::optional<int32_t> Color2;   // of the outline (black) or the shadow (a light black)
    int32_t WidthMax = 0;            // a wider text gets a smaller font; 0: never

    // The text in the font size and the colour of a drawing context.
    static TextContents Of(const Graphics& g, StringView text);

    void Draw(Graphics& g, float x, float y, int32_t anchor) const;
};

} // namespace pelta
