#include "framework/storage/CRC64.h"

#include <zlib.h>

#include <algorithm>
#include <array>

#include "framework/core/Exception.h"

namespace pelta {
namespace {

// The checksum's table is the usual one read backwards: the same as turning over every bit of the data.
int64_t ValueAfter(uLong crc, std::span<const uint8_t> bytes) {
    std::array<uint8_t, 4096> piece;
    while (!bytes.empty()) {
        size_t count = std::min(bytes.size(), piece.size());
        std::transform(bytes.begin(), bytes.begin() + ptrdiff_t(count), piece.begin(),
                       [](uint8_t byte) { return uint8_t(~byte); });
        crc = crc32(crc, piece.data(), uInt(count));
        bytes = bytes.subspan(count);
    }
    return int64_t(crc);
}

} // namespace

int64_t CRC64::GetValue(std::span<const uint8_t> bytes) {
    return ValueAfter(0, bytes);
}

int64_t CRC64::Update(int64_t crc, std::span<const uint8_t> bytes, int32_t length) {
    if (length > std::ssize(bytes)) {
        ThrowIndexOutOfRange(length, std::ssize(bytes));
    }
    return uint32_t(~ValueAfter(uint32_t(~crc), bytes.first(size_t(std::max(length, 0)))));
}

} // namespace pelta
