/*
 * Keeps texts and byte arrays XOR-ed in memory with one mask for the whole value, drawn anew from
 * NextMask in each Set. Get unmasks a copy, while CharAt and the index operator unmask one element
 * and leave the rest masked.
 */
#include "framework/storage/Masked.h"

#include <random>

#include "framework/core/Types.h"

namespace pelta {

uint64_t NextMask() {
    constexpr uint64_t ForcedBits = 0x5A;
    // One for each thread: a mask costs a few instructions and no lock.
    static thread_local std::mt19937_64 random(std::random_device{}());
    // Low bits of 0x01 become 0x5B, so even a mask cut to 8 bits changes what it covers.
    return random() | ForcedBits;
}

String XString::Get() const {
    String text = value_;
    for (char16_t& unit : text) {
        unit ^= mask_;
    }
    return text;
}

void XString::Set(StringView text) {
    // Copied before mask_ changes: if the copy fails, the old value can still be read.
    String masked(text);
    mask_ = char16_t(NextMask());
    for (char16_t& unit : masked) {
        unit ^= mask_;
    }
    value_ = std::move(masked);
}

char16_t XString::CharAt(int32_t index) const { return At(value_, index) ^ mask_; }

Bytes SecureByteArray::Get() const {
    Bytes bytes = value_;
    for (uint8_t& byte : bytes) {
        byte ^= mask_;
    }
    return bytes;
}

void SecureByteArray::Set(std::span<const uint8_t> bytes) {
    Bytes masked(bytes.begin(), bytes.end());
    mask_ = uint8_t(NextMask());
    for (uint8_t& byte : masked) {
        byte ^= mask_;
    }
    value_ = std::move(masked);
}

uint8_t SecureByteArray::operator[](int32_t index) const { return At(value_, index) ^ mask_; }

} // namespace pelta
