#pragma once

#include "framework/core/OutputStream.h"

namespace pelta {

// Writes typed values, the highest byte first.
class DataOutputStream : public OutputStream {
public:
    // The stream must outlive this one, and is closed with it.
    explicit DataOutputStream(OutputStream& stream) : OutputStream(stream.GetWrappedStream()) {}

    void WriteBoolean(bool value) { WriteNumber<uint8_t>(value); }
    void WriteByte(int32_t value) { WriteNumber(uint8_t(value)); }
    void WriteChar(int32_t value) { WriteNumber(uint16_t(value)); }
    void WriteShort(int32_t value) { WriteNumber(uint16_t(value)); }
    void WriteUnsignedShort(int32_t value) { WriteNumber(uint16_t(value)); }
    void WriteInt(int32_t value) { WriteNumber(uint32_t(value)); }
    void WriteLong(int64_t value) { WriteNumber(uint64_t(value)); }
    void WriteFloat(float value);
    void WriteDouble(double value);
    // The length in bytes in 16 bits, then UTF-8. A text that is longer is an argument error.
    void WriteUTF(StringView text);
    void Close() override;

private:
    template <class T> void WriteNumber(T value);
};

} // namespace pelta
