#pragma once

#include <atomic>
#include <tuple>

#include "framework/core/StreamUtil.h"

namespace pelta {

template <class T> const T& PlainField(const T& field) {
    return field;
}
template <class T> T PlainField(const std::atomic<T>& field) {
    return field;
}

// A record names its fields once, as std::tie in the order in which they are stored, and both directions walk
// that list. Each is stored as StreamUtil::WriteObject does it.
template <class... T> void WriteFields(OutputStream& os, const std::tuple<T&...>& fields) {
    std::apply([&os](const auto&... field) { (StreamUtil::WriteObject(os, PlainField(field)), ...); },
               fields);
}
template <class... T> void ReadFields(InputStream& stream, const std::tuple<T&...>& fields) {
    const auto read = [&stream](auto& field) {
        field = StreamUtil::ReadObject<std::remove_cvref_t<decltype(PlainField(field))>>(stream);
    };
    std::apply([&read](auto&... field) { (read(field), ...); }, fields);
}

} // namespace pelta
