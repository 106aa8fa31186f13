#pragma once

#include <cstdint>
#include <span>

namespace pelta {

// The checksum of stored records: a 32-bit CRC of its own kind, kept in 64 bits. Its table is the usual one of the
// polynomial 0xEDB88320 read backwards, so the values differ from those of other programs.
class CRC64 {
public:
    static constexpr int32_t SIZE = 8; // bytes of a stored checksum

    static int64_t GetValue(std::span<const uint8_t> bytes);
    // Carries the register on, without the inversion at either end.
    static uint32_t Update(uint32_t crc, std::span<const uint8_t> bytes);
};

} // namespace pelta
