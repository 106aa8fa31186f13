/*
 * Turns text into numbers and back for whole, hexadecimal and floating values. The parsers check
 * each character themselves and report failure only by exception: FormatException for text that is
 * no number, OverflowException for a whole or hexadecimal one beyond its range. Both messages
 * carry the text as it was given, before trimming.
 */
#include "framework/core/JNumber.h"

#include <charconv>

#include "framework/core/StringUtil.h"

namespace pelta {
namespace {

[[noreturn]] void NoNumber(StringView text) {
    throw FormatException(Text(u"no number: \"", text, u"\""));
}
[[noreturn]] void TooLarge(StringView text) {
    throw OverflowException(Text(u"too large: ", text));
}

bool IsBlank(char16_t unit) {
    return unit == u' ' || (unit >= 9 && unit <= 13);
}

bool IsSign(char16_t unit) {
    return unit == u'-' || unit == u'+';
}

} // namespace

// Accepts blanks around the number and one sign before it. The bounds are inclusive.
int64_t ParseDecimal(StringView text, int64_t lowest, int64_t highest) {
    StringView digits = StringUtil::Trim(text, IsBlank);
    bool negative = digits.starts_with(u'-');
    if (!digits.empty() && IsSign(digits.front())) {
        digits.remove_prefix(1);
    }
    // A lone sign, a second sign or a blank between digits ends here.
    if (digits.empty() || digits.find_first_not_of(u"0123456789") != digits.npos) {
        NoNumber(text);
    }
    // The value is counted downward, where there is one number more.
    int64_t value = 0;
    for (char16_t digit : digits) {
        if (__builtin_mul_overflow(value, int64_t(10), &value) ||
            __builtin_sub_overflow(value, int64_t(digit - u'0'), &value)) {
            TooLarge(text);
        }
    }
    // The value is still negative here. With bounds -128 and 127, "128" has become -128 and fails
    // against -127, while "-128" passes.
    if (negative ? value < lowest : value < -highest) {
        TooLarge(text);
    }
    return negative ? value : -value;
}

// Takes bare digits in either case: no blanks, sign or prefix. The shift below needs bits to be
// from 4 to 64.
uint64_t ParseHexadecimal(StringView text, int bits) {
    uint64_t value = 0;
    if (text.empty()) {
        NoNumber(text);
    }
    for (char16_t unit : text) {
        int digit = unit >= u'0' && unit <= u'9'                     ? unit - u'0'
                    : (unit | 0x20) >= u'a' && (unit | 0x20) <= u'f' ? (unit | 0x20) - u'a' + 10
                                                                     : -1;
        if (digit < 0) {
            NoNumber(text);
        }
        // Another digit fits only while the top four bits are free, so leading zeros do no harm.
        // With 8 bits, "0FF" passes and "1FF" fails at its last digit.
        if (value >> (bits - 4) != 0) {
            TooLarge(text);
        }
        value = value << 4 | uint64_t(digit);
    }
    return value;
}

double ParseFloating(StringView text) {
    StringView rest = StringUtil::Trim(text, IsBlank);
    // The sign may also follow the number, so "5-" is -5. A leading one rules that out, and "-5-"
    // fails in the loop.
    bool before = !rest.empty() && IsSign(rest.front()),
         after = !before && rest.size() > 1 && IsSign(rest.back());
    bool negative = before ? rest.front() == u'-' : after && rest.back() == u'-';
    rest = rest.substr(before, rest.size() - before - after);
    std::string digits;
    bool fraction = false;
    for (char16_t unit : rest) {
        bool digit = unit >= u'0' && unit <= u'9';
        // Commas between the first digit and the point are skipped without regard to grouping:
        // "1,234.5" is 1234.5 and "1,2" is 12.
        if (unit == u',' && !fraction && !digits.empty()) {
            continue;
        }
        if (!digit && (unit != u'.' || fraction)) {
            NoNumber(text);
        }
        fraction |= !digit;
        digits += char(unit);
    }
    double value = 0;
    // A value out of double's range also counts as no number.
    if (digits.empty() || digits == "." ||
        std::from_chars(digits.data(), digits.data() + digits.size(), value).ec != std::errc()) {
        NoNumber(text);
    }
    return negative ? -value : value;
}

String RadixText(uint64_t value, int radix) {
    // Room for the longest case, 64 digits in base 2. to_chars writes no terminator, so the length
    // comes from its end pointer.
    char text[65];
    return ToUtf16({text, size_t(std::to_chars(text, std::end(text), value, radix).ptr - text)});
}

} // namespace pelta
