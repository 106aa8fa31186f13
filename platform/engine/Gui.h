#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/engine/Values.h"

namespace platform {

class Texture;

// A font of the application package. Characters that it lacks come from the others that stand in.
class Font {
public:
    // By resource name, such as "Fonts/default-ja"; none when there is no such font.
    static std::shared_ptr<const Font> Load(std::string_view name);
    static std::shared_ptr<const Font> Default();

    const std::string& Name() const { return name_; }
    // The order in which font files are asked for a character; see Glyphs.
    int Chain() const { return chain_; }

    Font(std::string name, int chain) : name_(std::move(name)), chain_(chain) {}

private:
    std::string name_;
    int chain_;
};

enum class FontStyle { Normal, Bold, Italic, BoldItalic };

struct GuiStyle {
    std::shared_ptr<const Font> font; // none: the default font
    int fontSize = 12;                // pixels
    FontStyle fontStyle = FontStyle::Normal;
    Color textColor{0, 0, 0, 1};
};

// Labels and pictures over the target, in drawing order, without depth. x runs to the right and y downward
// from the upper left corner of the target or of the open group. Texts come in the game's own units, because
// they are drawn by the thousand and converting each would cost more than drawing it.
class Gui {
public:
    static void Label(const Area& area, std::u16string_view text, const GuiStyle& style);
    // The texture's part from (u, v), upward from its bottom left.
    static void DrawTexture(const Area& area, const Texture& texture, const Area& uv, bool alphaBlend,
                            const Color& tint = {});
    static void Fill(const Area& area, const Color& color);

    // Until the group ends, positions count from the area's corner and nothing shows outside it. Groups nest.
    static void BeginGroup(const Area& area);
    // Throws Error when no group is open.
    static void EndGroup();

    struct TextSize {
        float width, height;
    };
    static TextSize CalcSize(std::u16string_view text, const GuiStyle& style);

    // Glyphs that were drawn into the atlas since the process began.
    static uint64_t GlyphsMade();
};

} // namespace platform
