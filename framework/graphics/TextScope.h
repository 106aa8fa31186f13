#pragma once

#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"

namespace pelta {

// While it lives, texts are drawn in the format's size, or smaller in other languages than Japanese, and
// those within them aren't made smaller again. Moves the position and the anchor as the format says.
class TextScope {
public:
    TextScope(Graphics& g, const TextFormat& format, float& x, float& y, int32_t& anchor) : g_(g) {
        if (!Language::Japanese()) {
            x = format.GetX(x);
            y = format.GetY(y);
            anchor = format.GetAnchor(anchor);
        }
        int32_t height = g.GetFont().GetHeight();
        g.PushFont(g.GetFont().Fitting(format));
        Font::PushLocalizeSetting(false);
        if (format.GetFont() == -1 && Graphics::IsAtTop(anchor)) {
            // The text stands in the middle of the line that the font would fill at its own size.
            y += float(height - g.GetFont().GetHeight()) * 0.5f;
        }
    }
    ~TextScope() {
        Font::PopLocalizeSetting();
        g_.PopFont();
    }
    TextScope(const TextScope&) = delete;

private:
    Graphics& g_;
};

} // namespace pelta
