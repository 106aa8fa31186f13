#pragma once

#include <array>
#include <string_view>

struct FT_FaceRec_;

namespace platform {

// The fonts that a language's texts are drawn with.
struct FontChain {
    std::string_view name;
    std::array<int8_t, 9> fonts; // by their numbers, in the order they are asked for a character
    // From a line's top to where its letters stand, in heights: the middle of the capitals or of the
    // full-width characters, and so what is read as the text's own, is the line's.
    float ascent = 0.88f;
    bool rightToLeft = false; // the language's lines begin at the right
};

// The fonts that come with the game and, for letters that none of those has, the system's own. They are known
// by numbers.
class Fonts {
public:
    static constexpr int Dosis = 1, NotoSans = 3, Symbola = 10;

    static int ChainOf(std::string_view name); // -1: no such chain
    static const FontChain& Chain(int number);

    static FT_FaceRec_* Face(int font); // null: it isn't installed
    // Whether the font draws the character, or leaves it blank as it should be.
    static bool Has(int font, char32_t character);
    // Joiners, selectors, marks of direction: they only tell how others are drawn.
    static bool IsInvisible(char32_t character);
    static int Number(const FT_FaceRec_* face);
    static int First(const FontChain& chain);
    // The first font that has a letter with all the marks behind it; none: -1.
    static int For(const FontChain& chain, std::u32string_view letter);
};

} // namespace platform
