#pragma once

#include <array>
#include <optional>

#include "framework/core/Text.h"

namespace pelta {

// A tag of a text; TextLayout lists them.
struct TextTag {
    enum class Kinds {
        Color,
        ColorEnd,
        Size,
        SizeEnd,
        Style,
        StyleEnd,
        Blink,
        BlinkEnd,
        Border,
        BorderEnd,
        Position,
        Picture,
        Button,
        Stray, // a "<" whose ">" is too far away for a tag; it isn't drawn
    };
    Kinds Kind;
    StringView Value;
    size_t Length; // of the whole tag in the text
};

// The tag that the text begins with, or none where it begins with text.
std::optional<TextTag> ReadTag(StringView text);

// Whether the text needs a layout to be drawn.
inline bool HasTags(StringView text) {
    return text.find(u'<') != text.npos;
}

// What can't be read is 0.
int32_t TagNumber(StringView value);
int32_t TagColor(StringView value);

// The value of a picture's or a button's tag: a name, and numbers that can be left out.
struct TagParameters {
    String Name;
    std::array<std::optional<int32_t>, 4> Numbers;

    explicit TagParameters(StringView value = {});
};

} // namespace pelta
