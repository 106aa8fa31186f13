#pragma once

#include <compare>

#include "framework/core/GeometryValue.h"

namespace pelta {

// The plain numbers that a FixedFloat can be reckoned with.
template <class N>
concept PlainNumber = std::signed_integral<N> || std::same_as<N, float>;

// Plain or masked. A float would be too short for a large one.
template <class N>
concept WholeNumber = std::integral<N> || requires(const N& masked) {
    { masked.Get() } -> std::integral;
};

// A number with two places after the point, held in hundredths. A whole divisor of 0 gives 0.
class FixedFloat {
public:
    constexpr FixedFloat() = default;
    constexpr FixedFloat(const WholeNumber auto& value) : value_(int64_t(value) * 100) {}
    // The nearest number that isn't larger, by a tenth of a hundredth.
    constexpr FixedFloat(float value) : value_(value < 0 ? -Hundredths(-value) : Hundredths(value)) {}
    constexpr FixedFloat(double value) : value_(value < 0 ? -Hundredths(-value) : Hundredths(value)) {}
    // The hundredths count without their sign; one negative part makes the number negative.
    constexpr FixedFloat(int32_t whole, int32_t hundredths)
        : value_((Size(whole) * 100 + Size(hundredths) % 100) * (whole < 0 || hundredths < 0 ? -1 : 1)) {}
    static constexpr FixedFloat FromValue(int64_t value) {
        FixedFloat number;
        number.value_ = value;
        return number;
    }

    constexpr int64_t Value() const { return value_; }
    constexpr int32_t Integer() const { return int32_t(value_ / 100); }
    constexpr int32_t Decimal() const { return int32_t(value_ % 100); }
    // The other part stays; the sign is that of what is set.
    constexpr void SetInteger(int32_t v) { value_ = (Size(v) * 100 + Size(value_) % 100) * (v < 0 ? -1 : 1); }
    constexpr void SetDecimal(int32_t v) { value_ = (Size(value_) / 100 * 100 + Size(v)) * (v < 0 ? -1 : 1); }
    constexpr explicit operator int32_t() const { return Integer(); }
    constexpr explicit operator float() const { return float(value_) / 100; }

    constexpr FixedFloat operator+(FixedFloat b) const { return FromValue(value_ + b.value_); }
    constexpr FixedFloat operator-(FixedFloat b) const { return FromValue(value_ - b.value_); }
    constexpr FixedFloat operator*(FixedFloat b) const { return FromValue(value_ * b.value_ / 100); }
    constexpr FixedFloat operator/(FixedFloat b) const { return FromValue(Quotient(value_ * 100, b.value_)); }
    // Two places are too few for a factor, such as a rate of a third.
    constexpr FixedFloat operator*(float b) const { return FromValue(ToLong(float(value_) * b)); }
    constexpr FixedFloat operator/(float b) const { return FromValue(ToLong(float(value_) / b)); }
    constexpr FixedFloat operator*(const WholeNumber auto& b) const { return FromValue(value_ * b); }
    constexpr FixedFloat operator/(const WholeNumber auto& b) const { return FromValue(Quotient(value_, b)); }
    constexpr FixedFloat& operator++() { return *this = *this + 1; }
    constexpr FixedFloat& operator--() { return *this = *this - 1; }
    constexpr auto operator<=>(const FixedFloat&) const = default;
    constexpr bool operator==(const FixedFloat&) const = default;
    // A float isn't rounded to hundredths to see which is larger.
    constexpr auto operator<=>(std::same_as<float> auto b) const { return float(value_) <=> b * 100; }
    constexpr bool operator==(std::same_as<float> auto b) const { return value_ == ToLong(b * 100); }

    // A number on the left stays of its type: 10 - FixedFloat(1.5f) is 9.
    template <PlainNumber N> friend constexpr N operator+(N a, FixedFloat b) { return N(a + b.As<N>()); }
    template <PlainNumber N> friend constexpr N operator-(N a, FixedFloat b) { return N(a - b.As<N>()); }
    template <PlainNumber N> friend constexpr N operator*(N a, FixedFloat b) {
        return N(a * Wide<N>(b.value_) / 100);
    }
    template <PlainNumber N> friend constexpr N operator/(N a, FixedFloat b) {
        return N(Quotient(Wide<N>(a) * 100, Wide<N>(b.value_)));
    }

    String ToString() const;
    // What follows the point is read as hundredths: "1.5" is 1.05.
    static FixedFloat Parse(StringView text);
    static bool TryParse(StringView text, FixedFloat& result);
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    template <class N> using Wide = std::conditional_t<std::integral<N>, int64_t, float>;
    template <class N> constexpr Wide<N> As() const { return Wide<N>(value_) / 100; }
    static constexpr int64_t Size(int64_t value) { return value < 0 ? -value : value; }
    template <class F> static constexpr int64_t Hundredths(F value) { return ToLong(value * 100 + F(0.1)); }

    int64_t value_ = 0;
};

} // namespace pelta
