#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Moves or resizes a text that was placed for Japanese, where another language needs more room. Written as
// "font,x,y,anchor", each of them optional: "10,,+2" is font size 10, two pixels lower. "+", "-", "*" and "/"
// change the caller's coordinate, a plain number replaces it. What can't be read counts as not given.
//
// Whoever draws or measures with a format leaves it out while the language is Japanese.
class TextFormat {
public:
    TextFormat() = default;
    explicit TextFormat(StringView format);
    static TextFormat Create(StringView format) { return TextFormat(format); }

    // Whether nothing was given.
    bool IsEmpty() const { return *this == TextFormat(); }
    // The font size code; -1: the caller's.
    int32_t GetFont() const { return font_; }
    float GetX(float x) const { return x_.Apply(x); }
    float GetY(float y) const { return y_.Apply(y); }
    // The bits of a direction that the format gives replace the caller's.
    int32_t GetAnchor(int32_t anchor) const;

    bool operator==(const TextFormat&) const = default;

private:
    struct Change {
        char16_t mode = 0;  // 0: none, '=': replace, else the sign
        int32_t tenths = 0; // one decimal place is kept

        static Change Read(StringView piece);
        float Apply(float basis) const;
        bool operator==(const Change&) const = default;
    };

    int32_t font_ = -1;
    Change x_, y_;
    int32_t anchor_ = -1;
};

} // namespace pelta
