/*
 * Converts between UTF-16 and UTF-8, one code point at a time, and writes integers as decimal
 * digits. Malformed input isn't an error for the conversions: a lone surrogate or an unreadable
 * byte becomes U+FFFD, and the work goes on with the next unit. Next holds the rules of UTF-8 for
 * both ToUtf16 and IsValidUtf8, which differ in that the first ignores the flag and the second
 * stops at it.
 */
#include "framework/core/Text.h"

namespace pelta {
namespace {

constexpr char32_t Unreadable = 0xFFFD;

bool IsHigh(char32_t unit) {
    return unit >= 0xD800 && unit < 0xDC00;
}
bool IsLow(char32_t unit) {
    return unit >= 0xDC00 && unit < 0xE000;
}

// Reads the character at `at` and moves past it; a byte that begins none is skipped alone.
char32_t Next(std::string_view bytes, size_t& at, bool& valid) {
    // Past the end this gives 0, which is no continuation byte, so a sequence cut short fails the
    // check below instead of being read beyond the text.
    auto byte = [&](size_t i) { return i < bytes.size() ? uint8_t(bytes[i]) : uint8_t(0); };
    uint8_t first = byte(at);
    if (first < 0x80) {
        at++;
        return first;
    }
    int more = first >= 0xF0 && first < 0xF5   ? 3
               : first >= 0xE0 && first < 0xF0 ? 2
               : first >= 0xC2 && first < 0xE0 ? 1
                                               : 0;
    // The mask keeps the payload of the first byte: 5, 4 or 3 bits for 1, 2 or 3 more bytes. E3 81
    // 82 gives 3, then 0xC1, then 0x3042.
    char32_t character = first & (0x3F >> more);
    for (int i = 1; i <= more; i++) {
        if ((byte(at + i) & 0xC0) != 0x80) {
            more = 0;
            break;
        }
        character = character << 6 | (byte(at + i) & 0x3F);
    }
    // The least value that needs so many further bytes. E0 80 80 decodes to 0, below 0x800, and is
    // refused as an overlong form.
    static constexpr char32_t Smallest[] = {0, 0x80, 0x800, 0x10000};
    if (more == 0 || character < Smallest[more] || character > 0x10FFFF ||
        (character >= 0xD800 && character < 0xE000)) {
        valid = false;
        at++;
        return Unreadable;
    }
    at += size_t(more) + 1;
    return character;
}

} // namespace

std::string ToUtf8(StringView text) {
    std::string out;
    // One unit makes at most 3 bytes, and a surrogate pair makes 4 from two units, so the text
    // doesn't outgrow this.
    out.reserve(text.size() * 3);
    for (size_t i = 0; i < text.size(); i++) {
        char32_t c = text[i];
        if (IsHigh(c) && i + 1 < text.size() && IsLow(text[i + 1])) {
            // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. The increment also consumes the
            // low half.
            c = 0x10000 + ((c - 0xD800) << 10) + (text[++i] - 0xDC00);
        } else if (IsHigh(c) || IsLow(c)) {
            c = Unreadable;
        }
        if (c < 0x80) {
            out += char(c);
        } else if (c < 0x800) {
            out += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
        } else if (c < 0x10000) {
            out += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
        } else {
            out += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
                    char(0x80 | (c & 0x3F))};
        }
    }
    return out;
}

String ToUtf16(std::string_view utf8) {
    String out;
    out.reserve(utf8.size());
    bool valid = true;
    for (size_t at = 0; at < utf8.size();) {
        char32_t c = Next(utf8, at, valid);
        if (c < 0x10000) {
            out += char16_t(c);
        } else {
            out += {char16_t(0xD800 + ((c - 0x10000) >> 10)), char16_t(0xDC00 + ((c - 0x10000) & 0x3FF))};
        }
    }
    return out;
}

bool IsValidUtf8(std::string_view bytes) {
    bool valid = true;
    for (size_t at = 0; at < bytes.size() && valid;) {
        Next(bytes, at, valid);
    }
    return valid;
}

String NumberText(uint64_t value) {
    // The largest 64-bit number has 20 digits. They are filled from the back, and the loop runs
    // once even for 0, which gives "0".
    char16_t digits[20];
    char16_t* first = std::end(digits);
    do {
        *--first = char16_t(u'0' + value % 10);
        value /= 10;
    } while (value != 0);
    return String(first, std::end(digits));
}

String NumberText(int64_t value) {
    // Negated as an unsigned number, since the smallest int64_t has no positive counterpart.
    return value < 0 ? u"-" + NumberText(uint64_t(0) - uint64_t(value)) : NumberText(uint64_t(value));
}

} // namespace pelta
