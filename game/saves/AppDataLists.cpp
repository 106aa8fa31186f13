// Lists of the game as texts and as bytes.
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "game/saves/AppData.h"

namespace game {

using namespace pelta;

namespace {

// Counterpart of Read below: both name the same T, since the bytes of a list have to be read as
// the type they were written with.
template <class T> Bytes Write(const std::vector<T>& list) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteArray<T>(stream, list);
    return stream.ToByteArray();
}

template <class T> std::vector<T> Read(std::span<const uint8_t> src, int32_t size) {
    ByteArrayInputStream stream(src);
    std::vector<T> list = StreamUtil::ReadArray<T>(stream).value_or(std::vector<T>());
    // A given size wins over the stored length: 1, 2, 3 read with size 5 becomes 1, 2, 3, 0, 0,
    // and with size 2 it becomes 1, 2. A negative size keeps the list as stored.
    if (size >= 0) {
        list.resize(size_t(size));
    }
    return list;
}

} // namespace

std::vector<int32_t> AppData::GetIntArray(StringView src) {
    return StringUtil::SplitIntegers(src, u",");
}

std::vector<std::vector<int32_t>> AppData::GetInt2Array(StringView src) {
    std::vector<std::vector<int32_t>> lists;
    // The outer separator goes first: "1,2&3" is cut into "1,2" and "3", which give {1, 2} and
    // {3}.
    for (const String& part : StringUtil::Split(src, u"&")) {
        lists.push_back(GetIntArray(part));
    }
    return lists;
}

Bytes AppData::BooleanToByteArray(const std::vector<bool>& bools) {
    return Write(bools);
}

Bytes AppData::IntToByteArray(const std::vector<int32_t>& ints) {
    return Write(ints);
}

std::vector<bool> AppData::SbyteArrayToBoolean(std::span<const uint8_t> src, int32_t size) {
    return Read<bool>(src, size);
}

std::vector<int32_t> AppData::SbyteArrayToInt(std::span<const uint8_t> src, int32_t size) {
    return Read<int32_t>(src, size);
}

} // namespace game
