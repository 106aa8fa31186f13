#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace pelta {

// Text is held in UTF-16 units, as the stored forms and the text rules count it. It becomes UTF-8 only at the
// edges: files, the wire and the platform.
using String = std::u16string;
using StringView = std::u16string_view;
using Bytes = std::vector<uint8_t>;

// What isn't valid becomes U+FFFD, one for each unit that can't be read.
std::string ToUtf8(StringView text);
String ToUtf16(std::string_view utf8);
bool IsValidUtf8(std::string_view bytes);

// The decimal digits of a number.
String NumberText(int64_t value);
String NumberText(uint64_t value);

inline void AppendText(String& out, StringView text) {
    out += text;
}
// Exactly these types: a fraction or a flag would otherwise pass as a character.
template <std::integral T>
requires(!std::same_as<T, char> && !std::same_as<T, bool>) void AppendText(String& out, T value) {
    if constexpr (std::same_as<T, char16_t>) {
        out += value;
    } else {
        out += std::is_signed_v<T> ? NumberText(int64_t(value)) : NumberText(uint64_t(value));
    }
}

// Joins texts, characters and whole numbers: Text(u"第", week, u"週").
template <class... Parts> String Text(const Parts&... parts) {
    String out;
    (AppendText(out, parts), ...);
    return out;
}

} // namespace pelta
