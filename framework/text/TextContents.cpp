/*
 * Draws a text in its own size, colour and style, with usual values for what wasn't given; a text
 * wider than WidthMax first gets a smaller font.
 */
#include "framework/text/TextContents.h"

#include "framework/core/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/FittingSize.h"

namespace pelta {
namespace {

constexpr int32_t DefaultSize = 12;
// Smaller numbers stand for the preset sizes.
constexpr int32_t SmallestSize = 3;

} // namespace

TextContents TextContents::Of(const Graphics& g, StringView text) {
    return {.Text = String(text), .Color = g.GetColor(), .FontSize = g.GetFont().GetSize()};
}

void TextContents::Draw(Graphics& g, float x, float y, int32_t anchor) const {
    const int32_t wanted = FontSize.value_or(DefaultSize);
    int32_t size = wanted;
    if (WidthMax > 0) {
        auto widthOf = [](const Font& font, StringView text) { return font.StringWidth(text); };
        size = FittingSize(g.GetFont(), Text, wanted, SmallestSize, float(WidthMax), widthOf);
        // A smaller text that hangs from its top moves down by half of what it lost: from size 12
        // to 8, by 2 pixels.
        y += Graphics::IsAtTop(anchor) ? float(wanted - size) * 0.5f : 0;
    }
    g.PushFont(size);
    // The font goes back when Draw ends; the colour set below stays in the context.
    Finally restore([&] { g.PopFont(); });
    if (Style == Styles::Shadow) {
        g.SetColor(Color2.value_or(Graphics::GetColorOfRGB(0, 0, 0, 64)));
        // Drawn before the text, so that the text lies on top.
        for (auto [right, down] : {std::pair(1, 0), std::pair(1, 1), std::pair(0, 1)}) {
            g.DrawString(Text, x + float(right), y + float(down), anchor);
        }
    }
    g.SetColor(Color.value_or(Graphics::BLACK));
    if (Style == Styles::Bold) {
        g.DrawStringBold(Text, x, y, Color2.value_or(Graphics::BLACK), anchor);
    } else {
        g.DrawString(Text, x, y, anchor);
    }
}

} // namespace pelta
