#include "framework/storage/CRC64.h"

#include <zlib.h>

#include <algorithm>
#include <array>

namespace pelta {

// The checksum's table is the usual one read backwards: the same as turning over every bit of the data.
int64_t CRC64::GetValue(std::span<const uint8_t> bytes) {
    std::array<uint8_t, 4096> piece;
    uLong crc = 0;
    while (!bytes.empty()) {
        size_t count = std::min(bytes.size(), piece.size());
        std::transform(bytes.begin(), bytes.begin() + ptrdiff_t(count), piece.begin(),
                       [](uint8_t byte) { return uint8_t(~byte); });
        crc = crc32(crc, piece.data(), uInt(count));
        bytes = bytes.subspan(count);
    }
    return int64_t(crc);
}

} // namespace pelta
