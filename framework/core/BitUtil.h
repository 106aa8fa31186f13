#pragma once

#include <array>
#include <cstdint>

namespace pelta {

// Masks, and numbers that carry two halves. A bit is a mask, not a number.
class BitUtil {
public:
    // Of two types, the wider one counts.
    static constexpr bool Check(auto value, auto bit) { return (value & bit) != 0; }
    static constexpr auto On(auto value, auto bit) { return value | bit; }
    static constexpr auto Off(auto value, auto bit) { return value & ~decltype(value | bit)(bit); }

    // The high half comes first; Split gives back what was joined, as signed numbers.
    static constexpr int16_t Join(int8_t high, int8_t low) { return int16_t(high << 8 | uint8_t(low)); }
    static constexpr int16_t Join(uint8_t high, uint8_t low) { return Join(int8_t(high), int8_t(low)); }
    static constexpr int32_t Join(int16_t high, int16_t low) {
        return int32_t(uint32_t(high) << 16 | uint16_t(low));
    }
    static constexpr int32_t Join(uint16_t high, uint16_t low) { return Join(int16_t(high), int16_t(low)); }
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
