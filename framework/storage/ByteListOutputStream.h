#pragma once

#include "framework/core/OutputStream.h"

namespace pelta {

// Collects bytes to be taken out by ranges: a large upload is sent in parts.
class ByteListOutputStream : public ByteArrayOutputStream {
public:
    using ByteArrayOutputStream::ByteArrayOutputStream;
    using ByteArrayOutputStream::ToByteArray;
    // A range outside what was written is an error.
    Bytes ToByteArray(int32_t index, int32_t length) const;
    // Drops the bytes; to write more is an error then.
    void Close() override { Wrapped = std::make_shared<MemoryStream>(Bytes()); }
};

// Single bits, the lowest of each byte first. Taking the bytes fills up the last one.
class BitArrayOutputStream {
public:
    void Write(int32_t bit);
    Bytes ToByteArray() { return ToByteArray(0, (BitCount() + 7) / 8); }
    Bytes ToByteArray(int32_t index, int32_t length);
    int32_t Size() const { return int32_t(bytes_.size()); } // whole bytes
    int32_t BitCount() const { return Size() * 8 + len_; }
    void Reset() { *this = BitArrayOutputStream(); }

private:
    Bytes bytes_;
    uint8_t buf_ = 0;
    int32_t len_ = 0;
};

class BitArrayInputStream {
public:
    explicit BitArrayInputStream(std::span<const uint8_t> bytes) : bytes_(bytes) {}
    int32_t Read(); // -1 at the end
    int64_t Skip(int64_t count);

private:
    std::span<const uint8_t> bytes_;
    int64_t at_ = 0;
};

} // namespace pelta
