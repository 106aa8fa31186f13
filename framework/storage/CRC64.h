#pragma once

#include <cstdint>
#include <span>

namespace pelta {

// The checksum of stored records: a 32-bit CRC of its own kind, kept in 64 bits. Its values differ from the
// usual ones.
class CRC64 {
public:
    static constexpr int32_t SIZE = 8; // bytes of a stored checksum

    static int64_t GetValue(std::span<const uint8_t> bytes);
    // The register after the first `length` bytes. GetValue begins with all 32 bits set and turns them over
    // in the end.
    static int64_t Update(int64_t crc, std::span<const uint8_t> bytes, int32_t length);
};

} // namespace pelta
