#pragma once

#include <concepts>
#include <limits>
#include <optional>

#include "framework/core/Exception.h"
#include "framework/core/JString.h"

namespace pelta {

// The number doesn't fit its type.
class OverflowException : public Exception {
public:
    using Exception::Exception;
};

// Numbers as texts. A text that is no number is a FormatException.

int64_t ParseDecimal(StringView text, int64_t lowest, int64_t highest);
// Digits of the type's bit pattern, so that FF is -1 in 8 bits; neither a sign nor blanks.
uint64_t ParseHexadecimal(StringView text, int bits);
// With "," between thousands and a sign before or after; no exponent.
double ParseFloating(StringView text);
String RadixText(uint64_t value, int radix);

// For texts that may hold anything: none where `parse` finds no number.
template <class F> std::optional<std::invoke_result_t<F, StringView>> TryParse(StringView text, F parse) {
    // A number that was left out is common, and mustn't cost an exception.
    if (text.empty()) {
        return std::nullopt;
    }
    try {
        return parse(text);
    } catch (const Exception&) {
        return std::nullopt;
    }
}

template <std::signed_integral T> struct JWhole {
    static constexpr T MAX_VALUE = std::numeric_limits<T>::max();
    static constexpr T MIN_VALUE = std::numeric_limits<T>::min();

    // Radix 10 or 16.
    static T Parse(StringView text, int radix = 10) {
        return radix == 16 ? T(ParseHexadecimal(text, sizeof(T) * 8))
                           : T(ParseDecimal(text, MIN_VALUE, MAX_VALUE));
    }
    static std::optional<T> TryParse(StringView text, int radix = 10) {
        return pelta::TryParse(text, [radix](StringView digits) { return Parse(digits, radix); });
    }
    static String ToString(T value, int radix = 10) {
        uint64_t size = value < 0 ? uint64_t(0) - uint64_t(int64_t(value)) : uint64_t(value);
        return value < 0 ? u"-" + RadixText(size, radix) : RadixText(size, radix);
    }
};

struct JByte : JWhole<int8_t> {
    static int8_t ParseByte(StringView text, int radix = 10) { return Parse(text, radix); }
};
struct JShort : JWhole<int16_t> {
    static int16_t ParseShort(StringView text, int radix = 10) { return Parse(text, radix); }
};
struct JInteger : JWhole<int32_t> {
    static int32_t ParseInt(StringView text, int radix = 10) { return Parse(text, radix); }
    // The bit pattern, without leading zeros.
    static String ToBinaryString(int32_t value) { return RadixText(uint32_t(value), 2); }
    static String ToOctalString(int32_t value) { return RadixText(uint32_t(value), 8); }
    static String ToHexString(int32_t value) { return RadixText(uint32_t(value), 16); }
};
struct JLong : JWhole<int64_t> {
    static int64_t ParseLong(StringView text, int radix = 10) { return Parse(text, radix); }
};

template <std::floating_point T> struct JFloating {
    static constexpr T MAX_VALUE = std::numeric_limits<T>::max();
    static constexpr T MIN_VALUE = std::numeric_limits<T>::lowest();
    static constexpr T NaN = std::numeric_limits<T>::quiet_NaN();
    static constexpr T POSITIVE_INFINITY = std::numeric_limits<T>::infinity();
    static constexpr T NEGATIVE_INFINITY = -std::numeric_limits<T>::infinity();

    static bool IsInfinite(T value) { return value == POSITIVE_INFINITY || value == NEGATIVE_INFINITY; }
    static bool IsNaN(T value) { return value != value; }
    static String ToString(T value) { return JString::ValueOf(value); }
};
struct JFloat : JFloating<float> {
    static float ParseFloat(StringView text) { return float(ParseFloating(text)); }
    static std::optional<float> TryParse(StringView text) { return pelta::TryParse(text, ParseFloat); }
};
struct JDouble : JFloating<double> {
    static double ParseDouble(StringView text) { return ParseFloating(text); }
};

} // namespace pelta
