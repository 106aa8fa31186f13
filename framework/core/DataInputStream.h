#pragma once

#include "framework/core/InputStream.h"

namespace pelta {

// Reads typed values, the highest byte first. A value that the data ends in raises EOFException.
class DataInputStream : public InputStream {
public:
    // The stream must outlive this one, and is closed with it.
    explicit DataInputStream(InputStream& stream) : InputStream(stream.GetWrappedStream()) {}

    bool ReadBoolean() { return ReadUnsignedByte() != 0; }
    int8_t ReadByte() { return ReadNumber<int8_t>(); }
    uint8_t ReadUnsignedByte() { return ReadNumber<uint8_t>(); }
    char16_t ReadChar() { return ReadNumber<uint16_t>(); }
    int16_t ReadShort() { return ReadNumber<int16_t>(); }
    int32_t ReadUnsignedShort() { return ReadNumber<uint16_t>(); }
    int32_t ReadInt() { return ReadNumber<int32_t>(); }
    int32_t ReadIntLE(); // the lowest byte first
    int64_t ReadLong() { return ReadNumber<int64_t>(); }
    float ReadFloat();
    double ReadDouble();
    String ReadUTF();
    void ReadFully(std::span<uint8_t> bytes);
    int32_t SkipBytes(int32_t count) { return int32_t(Skip(count)); }
    void Close() override;

private:
    template <class T> T ReadNumber();
};

} // namespace pelta
