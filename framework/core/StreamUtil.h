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
    static void WriteString(OutputStream& os, const std::convertible_to<StringView> auto& text) {
        WriteString(os, StringView(text));
    }
    static void WriteString(OutputStream& os, const XString& text) { WriteString(os, text.Get()); }
    template <class T> static void WriteString(OutputStream& os, const std::optional<T>& text) {
        text ? WriteString(os, *text) : WriteInt(os, -1);
    }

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

    // Exactly so many bytes; -1 stands for a missing block, other negative sizes are an error.
    static std::optional<Bytes> Read(InputStream& stream, int32_t size);
    // The same, to the beginning of a buffer. Answers whether there is a block.
    static bool Read(InputStream& stream, std::span<uint8_t> buffer, int32_t size);
    static Bytes ReadAll(InputStream& stream);
    static std::optional<Bytes> ReadBlock(InputStream& stream);
    // A block after its length, or all that is left.
    static std::optional<Bytes> Read(InputStream& stream, std::same_as<bool> auto size) {
        return size ? ReadBlock(stream) : ReadAll(stream);
    }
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
    // is one. What may be missing is a std::optional or a std::shared_ptr; read as anything else, it is
    // empty.
    template <class T> static void WriteObject(OutputStream& os, const T& value);
    template <class T> static T ReadObject(InputStream& stream);
    // Fills an object; where the data has ended, it stays as it was. False: the stored one is missing.
    template <class T> static bool ReadObject(InputStream& stream, T& object) {
        if (stream.Available() > 0) {
            if (!ReadBoolean(stream)) {
                return false;
            }
            object.Deserialize(stream);
        }
        return true;
    }

    // A list after its length in 1, 2, 4 or 8 bytes; -1 for a missing one. Lists in lists keep the width.
    // Where the data has ended already, the list is missing: older data lacks the last ones.
    template <class T>
    static void WriteArray(OutputStream& os, const std::optional<std::vector<T>>& list,
                           int32_t lengthBytes = 4);
    template <class T>
    static std::optional<std::vector<T>> ReadArray(InputStream& stream, int32_t lengthBytes = 4);
    // Fills a list, which keeps its length, as far as the data goes. False: the stored one is missing.
    template <class T>
    static bool ReadArray(InputStream& stream, std::vector<T>& list, int32_t lengthBytes = 4) {
        if (stream.Available() > 0) {
            std::optional<std::vector<T>> read = ReadList<T>(stream, lengthBytes);
            if (!read) {
                return false;
            }
            std::move(read->begin(), read->begin() + std::min(std::ssize(*read), std::ssize(list)),
                      list.begin());
        }
        return true;
    }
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

    // Texts of saved data in another language, by the packaged table "translate_table.txt". Whoever reads
    // texts does so while Config::SAVEDATA_LOCALIZE is on.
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

template <class T> struct IsMasked : std::false_type {};
template <class T> struct IsMasked<Masked<T>> : std::true_type { using Plain = T; };
template <class T> struct IsShared : std::false_type {};
template <class T> struct IsShared<std::shared_ptr<T>> : std::true_type { using Object = T; };
template <class T> struct IsOptional : std::false_type { using Value = T; };
template <class T> struct IsOptional<std::optional<T>> : std::true_type { using Value = T; };
// Texts and lists may be missing or not.
template <class T>
constexpr bool IsText = std::is_same_v<typename IsOptional<T>::Value, String> ||
                        std::is_same_v<typename IsOptional<T>::Value, XString>;
template <class T> struct IsList : std::false_type {};
template <class T> struct IsList<std::vector<T>> : std::true_type { using Element = T; };
template <class T> struct IsList<std::optional<std::vector<T>>> : IsList<std::vector<T>> {};

// What was read, as a type that may not know a missing one: then it is empty.
template <class T, class V> T OrEmpty(std::optional<V> value) {
    if constexpr (IsOptional<T>::value) {
        return value;
    } else {
        return std::move(value).value_or(V());
    }
}

template <class T> void StreamUtil::WriteObject(OutputStream& os, const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        WriteBoolean(os, value);
    } else if constexpr (std::is_arithmetic_v<T>) {
        WriteNumber(os, value);
    } else if constexpr (std::is_enum_v<T>) {
        WriteInt(os, int32_t(value));
    } else if constexpr (IsMasked<T>::value) {
        WriteNumber(os, value.Get());
    } else if constexpr (IsText<T>) {
        WriteString(os, value);
    } else if constexpr (IsList<T>::value) {
        const std::optional<std::vector<typename IsList<T>::Element>>& list = value;
        WriteBoolean(os, list.has_value());
        if (list) {
            WriteArray(os, list);
        }
    } else if constexpr (IsShared<T>::value || IsOptional<T>::value) {
        WriteBoolean(os, bool(value));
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
    } else if constexpr (IsText<T>) {
        return OrEmpty<T>(ReadString(stream));
    } else if constexpr (IsList<T>::value) {
        using Element = typename IsList<T>::Element;
        return OrEmpty<T>(ReadBoolean(stream) ? ReadList<Element>(stream, 4) : std::nullopt);
    } else if constexpr (IsOptional<T>::value) {
        T object;
        if (ReadBoolean(stream)) {
            object.emplace().Deserialize(stream);
        }
        return object;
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
        if constexpr (IsList<T>::value) {
            WriteArray<typename IsList<T>::Element>(os, element, lengthBytes);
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
        if constexpr (IsList<T>::value) {
            list.push_back(OrEmpty<T>(ReadList<typename IsList<T>::Element>(stream, lengthBytes)));
        } else {
            list.push_back(ReadObject<T>(stream));
        }
    }
    return list;
}

} // namespace pelta
