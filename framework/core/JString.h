#pragma once

#include <span>

#include "framework/core/Text.h"

namespace pelta {

// Makes texts of bytes and of values. Encodings are named "UTF-8" and "Shift_JIS"; that is code page 932, in
// which old saves are written.
class JString {
public:
    // UTF-8, less a leading byte-order mark.
    static String New(std::span<const uint8_t> bytes);
    static String New(std::span<const uint8_t> bytes, StringView encoding);
    // As with New, but a byte-order mark stays.
    static String Decode(std::span<const uint8_t> bytes, StringView encoding);

    static String ValueOf(bool value) { return value ? u"True" : u"False"; }
    // A whole number's digits, or a character.
    static String ValueOf(std::integral auto value) { return Text(value); }
    // A float has up to 7 significant digits, a double 15, with a point.
    static String ValueOf(float value);
    static String ValueOf(double value);

    // Each code gives one unit; one that the code page doesn't define gives U+0000.
    static String GetSJIS(std::span<const uint8_t> bytes);
    static char16_t GetUnicode(uint16_t sjis);
};

// Operations on texts. Positions and lengths count 16-bit units; a position outside the text is a range
// error.
class StringEx {
public:
    static int32_t Length(StringView text) { return int32_t(text.size()); }
    static char16_t CharAt(StringView text, int32_t index);
    static String SubstringJ(StringView text, int32_t beginIndex, int32_t endIndex);
    static String SubstringJ(StringView text, int32_t beginIndex) {
        return SubstringJ(text, beginIndex, Length(text));
    }
    static int32_t IndexOf(StringView text, char16_t unit, int32_t fromIndex = 0);
    static int32_t LastIndexOf(StringView text, char16_t unit);
    static int32_t LastIndexOf(StringView text, char16_t unit, int32_t fromIndex);
    static bool StartsWith(StringView text, StringView prefix, int32_t offset = 0);
    static bool EqualsIgnoreCase(StringView a, StringView b);
    static String ToLowerCase(StringView text);
    static String ToUpperCase(StringView text);
    static Bytes GetBytes(StringView text);
    static Bytes GetBytes(StringView text, StringView encoding);
};

class JCharacter {
public:
    static constexpr char16_t MAX_VALUE = 0xFFFF;
    static constexpr char16_t MIN_VALUE = 0;

    static bool IsDigit(char16_t unit);
    static bool IsLowerCase(char16_t unit);
    static bool IsUpperCase(char16_t unit);
    static char16_t ToLowerCase(char16_t unit);
    static char16_t ToUpperCase(char16_t unit);
};

} // namespace pelta
