#pragma once

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <typeinfo>

#include "framework/core/EncodeUtil.h"
#include "framework/core/FixedFloat.h"
#include "framework/core/InputStream.h"
#include "framework/core/Masked.h"
#include "framework/core/OutputStream.h"
#include "framework/core/Upcall.h"

namespace pelta {

class Vector3D;

// The framework's binary encoding: numbers with the highest byte first, blocks and texts after their length
// in 32 bits (-1 for a missing one). Nothing is padded. Reading past the end raises EOFException; no part of
// a value is returned.
class StreamUtil {
public:
    static void WriteByte(OutputStream& os, int32_t value) { os.Write(value); }
    static void WriteBoolean(OutputStream& os, bool value) { os.Write(value ? 1 : 0); }
    static void WriteShort(OutputStream& os, int16_t value) { WriteNumber(os, value); }
    static void WriteInt(OutputStream& os, int32_t value) { WriteNumber(os, value); }
    static void WriteLong(OutputStream& os, int64_t value) { WriteNumber(os, value); }
    static void WriteFloat(OutputStream& os, float value) { WriteNumber(os, value); }
    static void WriteDouble(OutputStream& os, double value) { WriteNumber(os, value); }
    // A block with its length.
    static void WriteBlock(OutputStream& os, std::span<const uint8_t> data);
    static void WriteBlock(OutputStream& os, const Bytes& data) { WriteBlock(os, std::span(data)); }
    static void WriteBlock(OutputStream& os, const std::optional<Bytes>& data);
    static void WriteString(OutputStream& os, StringView text);
    static void WriteString(OutputStream& os, const String& text) { WriteString(os, StringView(text)); }
    static void WriteString(OutputStream& os, const std::optional<String>& text);

    static int8_t ReadByte(InputStream& stream) { return ReadNumber<int8_t>(stream); }
    static uint8_t ReadUnsignedByte(InputStream& stream) { return ReadNumber<uint8_t>(stream); }
    static bool ReadBoolean(InputStream& stream) { return ReadUnsignedByte(stream) == 1; }
    static int16_t ReadShort(InputStream& stream) { return ReadNumber<int16_t>(stream); }
    static uint16_t ReadUnsignedShort(InputStream& stream) { return ReadNumber<uint16_t>(stream); }
    static int32_t ReadInt(InputStream& stream) { return ReadNumber<int32_t>(stream); }
    static int64_t ReadLong(InputStream& stream) { return ReadNumber<int64_t>(stream); }
    static float ReadFloat(InputStream& stream) { return ReadNumber<float>(stream); }
    static double ReadDouble(InputStream& stream) { return ReadNumber<double>(stream); }
    // The lowest byte first.
    template <class T> static T ReadLE(InputStream& stream) { return ReadNumber<T>(stream, false); }
    // A number of ten-thousandths, as older versions wrote it.
    static float ReadFloat_iOS_OLD(InputStream& stream) { return float(ReadInt(stream)) / 10000; }
    static Vector3D ReadVector3D_iOS_OLD(InputStream& stream);

    static Bytes Read(InputStream& stream, int32_t size);
    static Bytes ReadAll(InputStream& stream);
    static std::optional<Bytes> ReadBlock(InputStream& stream);
    // UTF-8, or Shift_JIS where it isn't valid.
    static std::optional<String> ReadString(InputStream& stream);

    // Names the data version of what follows, for InputStream::Version, until the returned object goes. Data
    // without the mark is version 0.
    class VersionObject {
    public:
        explicit VersionObject(InputStream& stream) : stream_(&stream) {}
        VersionObject(VersionObject&& other) : stream_(std::exchange(other.stream_, nullptr)) {}
        ~VersionObject() {
            if (stream_) {
                stream_->PopVersion();
            }
        }

    private:
        InputStream* stream_;
    };
    static void WriteVersion(OutputStream& os, int32_t code); // 0 to 1000
    [[nodiscard]] static VersionObject ReadVersion(InputStream& stream);

    // An object by its number, which the application's CommonControl knows; none where it doesn't.
    template <class T> static void WriteId(OutputStream& os, const std::shared_ptr<T>& object) {
        WriteInt(os, object ? ToId(object) : -1);
    }
    template <class T> static std::shared_ptr<T> ReadId(InputStream& stream) {
        const int32_t id = ReadInt(stream);
        const std::any object = id == -1 ? std::any() : FromId(id, typeid(T));
        return object.has_value() ? std::any_cast<std::shared_ptr<T>>(object) : nullptr;
    }
    static inline Upcall<int32_t(const std::any& object)> ToId;
    static inline Upcall<std::any(int32_t id, const std::type_info& type)> FromId;

    // Any value by its type: numbers, texts, masked values, enumerations (as 32 bits), lists of them, and
    // whatever has Serialize and Deserialize. Lists and such objects follow a byte that tells whether there
    // is one; a missing std::shared_ptr is none.
    template <class T> static void WriteObject(OutputStream& os, const T& value);
    template <class T> static T ReadObject(InputStream& stream);

    // A list after its length in 1, 2, 4 or 8 bytes; -1 for a missing one. Lists in lists keep the width.
    // Where the data has ended already, the list is missing: older data lacks the last ones.
    template <class T>
    static void WriteArray(OutputStream& os, const std::optional<std::vector<T>>& list,
                           int32_t lengthBytes = 4);
    template <class T>
    static std::optional<std::vector<T>> ReadArray(InputStream& stream, int32_t lengthBytes = 4);
    // Rows after a byte that tells whether they are missing: the other way round than with objects.
    using IntRows = std::vector<std::vector<int32_t>>;
    static void WriteDoubleIntArray(OutputStream& os, const std::optional<IntRows>& data);

    // What a record has to do once all others are read. A pass inside a pass keeps its own list.
    using FinalDeserialize = std::function<void()>;
    static void AddFinalDeserialize(FinalDeserialize method);
    static void ExecuteFinalDeserialize();
    static void ClearFinalDeserialize();
    static void PushFinalDeserialize();
    static void PopFinalDeserialize();

    // Texts of saved data in another language, by the packaged table "translate_table.txt"; used while
    // Config::SAVEDATA_LOCALIZE is on.
    static inline std::atomic<bool> TranslateEnable = true;
    static String ReadTranslate(String text);
    static inline Upcall<std::optional<Bytes>(StringView file)> ReadResource; // a packaged file

private:
    template <class T> static void WriteNumber(OutputStream& os, T value) {
        os.Write(std::span<const uint8_t>(EncodeUtil::ToByteAry(value, true)));
    }
    template <class T> static T ReadNumber(InputStream& stream, bool endian = true) {
        std::array<uint8_t, sizeof(T)> bytes;
        ReadExactly(stream, bytes);
        return EncodeUtil::ByteAryTo<T>(bytes, endian);
    }
    static void ReadExactly(InputStream& stream, std::span<uint8_t> bytes);
    template <class T>
    static std::optional<std::vector<T>> ReadList(InputStream& stream, int32_t lengthBytes);
    static void WriteLength(OutputStream& os, int64_t length, int32_t lengthBytes);
    static int64_t ReadLength(InputStream& stream, int32_t lengthBytes);
};

template <class T> struct IsVector : std::false_type {};
template <class T> struct IsVector<std::vector<T>> : std::true_type { using Element = T; };
template <class T> struct IsMasked : std::false_type {};
template <class T> struct IsMasked<Masked<T>> : std::true_type { using Plain = T; };
template <class T> struct IsShared : std::false_type {};
template <class T> struct IsShared<std::shared_ptr<T>> : std::true_type { using Object = T; };

template <class T> void StreamUtil::WriteObject(OutputStream& os, const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        WriteBoolean(os, value);
    } else if constexpr (std::is_arithmetic_v<T>) {
        WriteNumber(os, value);
    } else if constexpr (std::is_enum_v<T>) {
        WriteInt(os, int32_t(value));
    } else if constexpr (IsMasked<T>::value) {
        WriteNumber(os, value.Get());
    } else if constexpr (std::is_same_v<T, XString>) {
        WriteString(os, value.Get());
    } else if constexpr (std::is_same_v<T, String> || std::is_same_v<T, std::optional<String>>) {
        WriteString(os, value);
    } else if constexpr (IsVector<T>::value) {
        WriteBoolean(os, true);
        WriteArray<typename IsVector<T>::Element>(os, value);
    } else if constexpr (IsShared<T>::value) {
        WriteBoolean(os, value != nullptr);
        if (value) {
            value->Serialize(os);
        }
    } else if constexpr (std::is_same_v<T, FixedFloat>) {
        value.Serialize(os);
    } else {
        WriteBoolean(os, true);
        value.Serialize(os);
    }
}

template <class T> T StreamUtil::ReadObject(InputStream& stream) {
    if constexpr (std::is_same_v<T, bool>) {
        return ReadBoolean(stream);
    } else if constexpr (std::is_arithmetic_v<T>) {
        return ReadNumber<T>(stream);
    } else if constexpr (std::is_enum_v<T>) {
        return T(ReadInt(stream));
    } else if constexpr (IsMasked<T>::value) {
        return ReadNumber<typename IsMasked<T>::Plain>(stream);
    } else if constexpr (std::is_same_v<T, String> || std::is_same_v<T, XString>) {
        return ReadString(stream).value_or(u"");
    } else if constexpr (std::is_same_v<T, std::optional<String>>) {
        return ReadString(stream);
    } else if constexpr (IsVector<T>::value) {
        return ReadBoolean(stream) ? ReadList<typename IsVector<T>::Element>(stream, 4).value_or(T()) : T();
    } else if constexpr (IsShared<T>::value) {
        if (!ReadBoolean(stream)) {
            return nullptr;
        }
        auto object = std::make_shared<typename IsShared<T>::Object>();
        object->Deserialize(stream);
        return object;
    } else {
        T value;
        if (std::is_same_v<T, FixedFloat> || ReadBoolean(stream)) {
            value.Deserialize(stream);
        }
        return value;
    }
}

template <class T>
void StreamUtil::WriteArray(OutputStream& os, const std::optional<std::vector<T>>& list,
                            int32_t lengthBytes) {
    WriteLength(os, list ? int64_t(list->size()) : -1, lengthBytes);
    if (!list) {
        return;
    }
    for (const T& element : *list) {
        if constexpr (IsVector<T>::value) {
            WriteArray<typename IsVector<T>::Element>(os, element, lengthBytes);
        } else {
            WriteObject(os, element);
        }
    }
}

inline void StreamUtil::WriteDoubleIntArray(OutputStream& os, const std::optional<IntRows>& data) {
    WriteBoolean(os, !data);
    if (data) {
        WriteArray(os, data);
    }
}

template <class T>
std::optional<std::vector<T>> StreamUtil::ReadArray(InputStream& stream, int32_t lengthBytes) {
    return stream.Available() > 0 ? ReadList<T>(stream, lengthBytes) : std::nullopt;
}

template <class T>
std::optional<std::vector<T>> StreamUtil::ReadList(InputStream& stream, int32_t lengthBytes) {
    int64_t length = ReadLength(stream, lengthBytes);
    if (length < 0) {
        return std::nullopt;
    }
    // The list grows as its elements arrive: a damaged length runs into the end of the data, not out of
    // memory.
    std::vector<T> list;
    for (int64_t i = 0; i < length; i++) {
        if constexpr (IsVector<T>::value) {
            list.push_back(ReadList<typename IsVector<T>::Element>(stream, lengthBytes).value_or(T()));
        } else {
            list.push_back(ReadObject<T>(stream));
        }
    }
    return list;
}

} // namespace pelta
