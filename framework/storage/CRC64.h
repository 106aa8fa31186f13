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
};

} // namespace pelta
