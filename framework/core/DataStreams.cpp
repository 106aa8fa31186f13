#include <bit>

#include "framework/core/Config.h"
#include "framework/core/DataInputStream.h"
#include "framework/core/DataOutputStream.h"
#include "framework/core/EOFException.h"
#include "framework/core/EncodeUtil.h"
#include "framework/core/StreamUtil.h"

namespace pelta {

void DataInputStream::ReadFully(std::span<uint8_t> bytes) {
    if (!Wrapped) {
        throw IOException(u"The stream is closed.");
    }
    while (!bytes.empty()) {
        int32_t count = Read(bytes);
        if (count <= 0) {
            throw EOFException(u"The data ends inside a value.");
        }
        bytes = bytes.subspan(size_t(count));
    }
}

template <class T> T DataInputStream::ReadNumber() {
    std::array<uint8_t, sizeof(T)> bytes;
    ReadFully(bytes);
    return EncodeUtil::ByteAryTo<T>(bytes, true);
}
template int8_t DataInputStream::ReadNumber();
template uint8_t DataInputStream::ReadNumber();
template int16_t DataInputStream::ReadNumber();
template uint16_t DataInputStream::ReadNumber();
template int32_t DataInputStream::ReadNumber();
template int64_t DataInputStream::ReadNumber();

int32_t DataInputStream::ReadIntLE() {
    std::array<uint8_t, 4> bytes;
    ReadFully(bytes);
    return EncodeUtil::ByteAryTo<int32_t>(bytes, false);
}

float DataInputStream::ReadFloat() {
    return std::bit_cast<float>(ReadInt());
}
double DataInputStream::ReadDouble() {
    return std::bit_cast<double>(ReadLong());
}

String DataInputStream::ReadUTF() {
    std::string utf8(size_t(ReadUnsignedShort()), '\0');
    ReadFully({reinterpret_cast<uint8_t*>(utf8.data()), utf8.size()});
    String text = ToUtf16(utf8);
    return Config::SAVEDATA_LOCALIZE ? StreamUtil::ReadTranslate(std::move(text)) : text;
}

void DataInputStream::Close() {
    if (Wrapped) {
        std::exchange(Wrapped, nullptr)->Close();
    }
}

template <class T> void DataOutputStream::WriteNumber(T value) {
    Write(std::span<const uint8_t>(EncodeUtil::ToByteAry(value, true)));
}
template void DataOutputStream::WriteNumber(uint8_t);
template void DataOutputStream::WriteNumber(uint16_t);
template void DataOutputStream::WriteNumber(uint32_t);
template void DataOutputStream::WriteNumber(uint64_t);

void DataOutputStream::WriteFloat(float value) {
    WriteNumber(std::bit_cast<uint32_t>(value));
}
void DataOutputStream::WriteDouble(double value) {
    WriteNumber(std::bit_cast<uint64_t>(value));
}

void DataOutputStream::WriteUTF(StringView text) {
    std::string utf8 = ToUtf8(text);
    if (utf8.size() > UINT16_MAX) {
        throw ArgumentException(Text(u"A text of ", utf8.size(), u" bytes doesn't fit."));
    }
    WriteUnsignedShort(int32_t(utf8.size()));
    Write({reinterpret_cast<const uint8_t*>(utf8.data()), utf8.size()});
}

void DataOutputStream::Close() {
    if (Wrapped) {
        Flush();
        std::exchange(Wrapped, nullptr)->Close();
    }
}

} // namespace pelta
