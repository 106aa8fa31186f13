#pragma once

#include <array>
#include <bit>
#include <span>

#include "framework/core/Types.h"

namespace pelta {

// Numbers as bytes, the highest byte first (`endian` true) or last.
class EncodeUtil {
public:
    template <class T> static constexpr std::array<uint8_t, sizeof(T)> ToByteAry(T value, bool endian) {
        auto bytes = std::bit_cast<std::array<uint8_t, sizeof(T)>>(value);
        return endian ? Reversed(bytes) : bytes;
    }
    // Into the first bytes of a buffer, which is answered.
    template <class T>
    static constexpr std::span<uint8_t> ToByteAry(T value, std::span<uint8_t> buffer, bool endian) {
        if (buffer.size() < sizeof(T)) {
            throw ArgumentException(u"too little room for the number");
        }
        std::ranges::copy(ToByteAry(value, endian), buffer.begin());
        return buffer;
    }
    // A number from the first bytes; the others don't count, and too few are an error.
    template <class T> static constexpr T ByteAryTo(std::span<const uint8_t> data, bool endian) {
        if (data.size() < sizeof(T)) {
            throw ArgumentException(u"too few bytes for the number");
        }
        std::array<uint8_t, sizeof(T)> bytes;
        std::copy_n(data.begin(), sizeof(T), bytes.begin());
        return std::bit_cast<T>(endian ? Reversed(bytes) : bytes);
    }

private:
    static_assert(std::endian::native == std::endian::little);
    template <size_t N> static constexpr std::array<uint8_t, N> Reversed(std::array<uint8_t, N> bytes) {
        std::reverse(bytes.begin(), bytes.end());
        return bytes;
    }
};

} // namespace pelta
