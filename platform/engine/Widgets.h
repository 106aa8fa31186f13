#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/engine/Gui.h"

namespace platform {

// What the device's own dialogs are drawn with. Lengths are in points; the window's size decides how many
// pixels a point has, so that a dialog fills a comfortable part of it.
class Widgets {
public:
    static constexpr Color Ink{0.13f, 0.14f, 0.17f, 1}, Accent{0.10f, 0.42f, 0.80f, 1},
        Paper{0.98f, 0.98f, 0.99f, 1}, Chosen{0.86f, 0.92f, 1, 1};

    // Pixels in a point, for the window as it is now.
    static float Scale();
    static GuiStyle Style(float points, const Color& color, bool bold = false);
    // A filled area with round corners, in pixels.
    static void Round(const Area& area, float radius, const Color& color);
    static void Shade();
    static void Button(const Area& area, std::u16string_view caption, bool focused, bool pressed);

    // The text's lines, broken where its language allows so that none is wider.
    static std::vector<std::u16string> Wrap(std::u16string_view text, const GuiStyle& style, float width);
    static std::u16string FromUtf8(std::string_view text);
    static std::string ToUtf8(std::u16string_view text);
};

inline bool Contains(const Area& area, float x, float y) {
    return x >= area.x && x < area.x + area.width && y >= area.y && y < area.y + area.height;
}

} // namespace platform
