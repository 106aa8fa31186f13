#pragma once

#include <string_view>

namespace platform {

// What a reader takes for one character may be several units of a text: a letter with its marks, a flag, an
// emoji with the colour of its skin. For the UI thread.
class Characters {
public:
    // The other end of the character that begins, or ends, at a place in the text.
    static size_t After(std::u16string_view text, size_t at);
    static size_t Before(std::u16string_view text, size_t at);
    // As many whole characters from the beginning as fit into so many units.
    static std::u16string_view Beginning(std::u16string_view text, size_t units);
    // How long a text is where its length is limited. `width` answers how long a unit is, one or two; no
    // character is longer than two, whatever it is made of.
    static size_t Length(std::u16string_view text, size_t (*width)(char16_t unit));
};

} // namespace platform
