/*
 * Draws rounded boxes, buttons and a dimming layer through Gui, breaks text into lines and
 * converts it between UTF-8 and UTF-16. Button takes its corners, margin and font size from Scale,
 * which reads the window's size anew, so they grow together with the window. Nothing is kept
 * between calls but the disc texture and the font, each made at its first use.
 */
#include "platform/engine/Widgets.h"

#include <unicode/brkiter.h>
#include <unicode/unistr.h>

#include "platform/engine/Display.h"
#include "platform/engine/Texture.h"

namespace platform {
namespace {

constexpr int DiscSize = 128;

// A white disc with soft edges, of which each corner takes a quarter.
const Texture2D& Disc() {
    static const auto disc = [] {
        auto made = Texture2D::Create(DiscSize, DiscSize, TextureFormat::ARGB32);
        constexpr float radius = DiscSize / 2.0f;
        for (int y = 0; y < DiscSize; y++) {
            for (int x = 0; x < DiscSize; x++) {
                float distance = std::hypot(float(x) + 0.5f - radius, float(y) + 0.5f - radius);
                // Alpha rises from 0 at the rim to full 3 texels further in: at distance 62.5, (64
                // - 62.5) / 3 is a half.
                made->SetPixel(x, y, {255, 255, 255, ToByte((radius - distance) / 3)});
            }
        }
        made->Apply();
        made->SetFilter(TextureFilter::Bilinear);
        return made;
    }();
    return *disc;
}

} // namespace

float Widgets::Scale() {
    // The tighter side decides: 720 by 840 pixels give min(2, 2.1) = 2.
    return std::clamp(std::min(float(Display::Width()) / 360, float(Display::Height()) / 400), 1.0f, 4.0f);
}

GuiStyle Widgets::Style(float points, const Color& color, bool bold) {
    static const auto font = Font::Load("Fonts/device");
    return {font, int(points * Scale() + 0.5f), bold ? FontStyle::Bold : FontStyle::Normal, color};
}

void Widgets::Round(const Area& area, float radius, const Color& color) {
    // No more than half the shorter side, or the fills would get negative sizes: 100 by 20 with
    // radius 14 gets corners of 10.
    float r = std::min({radius, area.width / 2, area.height / 2});
    float left = area.x, top = area.y, right = area.x + area.width - r, bottom = area.y + area.height - r;
    Gui::DrawTexture({left, top, r, r}, Disc(), {0, 0.5f, 0.5f, 0.5f}, true, color);
    Gui::DrawTexture({right, top, r, r}, Disc(), {0.5f, 0.5f, 0.5f, 0.5f}, true, color);
    Gui::DrawTexture({left, bottom, r, r}, Disc(), {0, 0, 0.5f, 0.5f}, true, color);
    Gui::DrawTexture({right, bottom, r, r}, Disc(), {0.5f, 0, 0.5f, 0.5f}, true, color);
    // The fills meet the corners without covering them, so that a translucent colour isn't laid on
    // twice.
    Gui::Fill({left + r, top, area.width - 2 * r, area.height}, color);
    Gui::Fill({left, top + r, r, area.height - 2 * r}, color);
    Gui::Fill({right, top + r, r, area.height - 2 * r}, color);
}

void Widgets::Shade() {
    Gui::Fill({0, 0, float(Display::Width()), float(Display::Height())}, {0, 0, 0, 0.45f});
}

void Widgets::Button(const Area& area, std::u16string_view caption, bool focused, bool pressed) {
    float s = Scale();
    Color back = focused ? Accent : Color{0.91f, 0.92f, 0.94f, 1};
    if (pressed) {
        back = {back.r * 0.8f, back.g * 0.8f, back.b * 0.8f, 1};
    }
    Round(area, 7 * s, back);
    GuiStyle style = Style(14, focused ? Color{1, 1, 1, 1} : Ink);
    Gui::TextSize size = Gui::CalcSize(caption, style);
    Gui::BeginGroup(area);
    // A caption wider than the button starts 4 points from the left instead of at a negative
    // offset.
    Gui::Label({std::max(4 * s, (area.width - size.width) / 2), (area.height - size.height) / 2, area.width,
                area.height},
               caption, style);
    Gui::EndGroup();
}

std::vector<std::u16string> Widgets::Wrap(std::u16string_view text, const GuiStyle& style, float width) {
    std::vector<std::u16string> lines;
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> breaks(
        icu::BreakIterator::createLineInstance(icu::Locale::getRoot(), error));
    while (true) {
        size_t end = text.find(u'\n');
        std::u16string paragraph(text.substr(0, end));
        // The iterator reads this string itself, so it has to outlive the loop. Positions count
        // UTF-16 units and so index `paragraph` too.
        icu::UnicodeString unicode(paragraph.data(), int32_t(paragraph.size()));
        breaks->setText(unicode);
        size_t begin = 0, fits = 0;
        for (int32_t at = breaks->next(); at != icu::BreakIterator::DONE; at = breaks->next()) {
            // A line ends at the last break that still fitted. With room for ten equal characters,
            // "aaaa bbbb cccc" breaks at 10, as the piece up to 14 is too wide. A piece too wide
            // by itself stays whole on its own line.
            if (fits > begin &&
                Gui::CalcSize(std::u16string_view(paragraph).substr(begin, size_t(at) - begin), style).width >
                    width) {
                lines.push_back(paragraph.substr(begin, fits - begin));
                begin = fits;
            }
            fits = size_t(at);
        }
        // An empty paragraph has no breaks and gives an empty line, so an empty text makes one
        // line, not none.
        lines.push_back(paragraph.substr(begin));
        if (end == text.npos) {
            return lines;
        }
        text.remove_prefix(end + 1);
    }
}

std::u16string Widgets::FromUtf8(std::string_view text) {
    // Malformed bytes become U+FFFD rather than an error.
    icu::UnicodeString unicode =
        icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(text.size())));
    return {unicode.getBuffer(), size_t(unicode.length())};
}

std::string Widgets::ToUtf8(std::u16string_view text) {
    std::string out;
    return icu::UnicodeString(text.data(), int32_t(text.size())).toUTF8String(out);
}

} // namespace platform
