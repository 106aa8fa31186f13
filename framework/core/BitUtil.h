#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <type_traits>

namespace pelta {

// Masks, and numbers that carry two halves. A bit is a mask, not a number.
class BitUtil {
public:
    // Of two types, the wider one counts.
    static constexpr bool Check(std::integral auto value, std::integral auto bit) {
        return (value & bit) != 0;
    }
    template <std::integral A, std::integral B> static constexpr auto On(A value, B bit) {
        return std::common_type_t<A, B>(value | bit);
    }
    template <std::integral A, std::integral B> static constexpr auto Off(A value, B bit) {
        return std::common_type_t<A, B>(value & ~std::common_type_t<A, B>(bit));
    }

    // The high half comes first; Split gives back what was joined, as signed numbers.
    template <std::integral H>
    requires(sizeof(H) < 8) static constexpr auto Join(H high, H low) {
        using Joined =
            std::conditional_t<sizeof(H) == 1, int16_t, std::conditional_t<sizeof(H) == 2, int32_t, int64_t>>;
        return Joined(int64_t(high) << (sizeof(H) * 8) | std::make_unsigned_t<H>(low));
    }
    static constexpr std::array<int8_t, 2> Split(int16_t value) {
        return {int8_t(value >> 8), int8_t(value)};
    }
    static constexpr std::array<int16_t, 2> Split(int32_t value) {
        return {int16_t(value >> 16), int16_t(value)};
    }
    static constexpr std::array<int32_t, 2> Split(int64_t value) {
        return {int32_t(value >> 32), int32_t(value)};
    }
};

} // namespace pelta
