#pragma once

#include <array>
#include <cstdint>
#include <type_traits>

namespace pelta {

// Masks, and numbers that carry two halves. A bit is a mask, not a number.
class BitUtil {
public:
    template <class T> static constexpr bool Check(T value, std::type_identity_t<T> bit) {
        return (value & bit) != 0;
    }
    template <class T> static constexpr T On(T value, std::type_identity_t<T> bit) { return T(value | bit); }
    template <class T> static constexpr T Off(T value, std::type_identity_t<T> bit) {
        return T(value & ~bit);
    }

    // The high half comes first; Split gives back what was joined, as signed numbers.
    static constexpr int16_t Join(int8_t high, int8_t low) { return int16_t(high << 8 | uint8_t(low)); }
    static constexpr int32_t Join(int16_t high, int16_t low) {
        return int32_t(uint32_t(high) << 16 | uint16_t(low));
    }
    static constexpr int64_t Join(int32_t high, int32_t low) {
        return int64_t(uint64_t(high) << 32 | uint32_t(low));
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
