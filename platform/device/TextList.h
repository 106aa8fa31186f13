#pragma once

#include <optional>
#include <string>
#include <vector>

namespace platform {

// Lists of texts cross the bridge as one text. Each item stands in quotes, with a backslash before every
// character that can divide a list; a missing one is nothing at all:
//   "one","a\,b",,""        one | a,b | missing | empty
constexpr bool DividesTextList(char16_t unit) {
    return unit == ',' || unit == '&' || unit == '@' || unit == '\\';
}

template <class Text> Text EscapeListItem(const std::optional<Text>& item) {
    if (!item) {
        return {};
    }
    Text out(1, '"');
    for (auto unit : *item) {
        if (DividesTextList(char16_t(unit))) {
            out += '\\';
        }
        out += unit;
    }
    out += '"';
    return out;
}

template <class Items, class F> auto JoinTextList(const Items& items, char separator, F write) {
    decltype(write(*std::begin(items))) out;
    for (size_t i = 0; i < std::size(items); i++) {
        if (i > 0) {
            out += separator;
        }
        out += write(items[i]);
    }
    return out;
}

inline std::string WriteTextList(const std::vector<std::optional<std::string>>& items) {
    return JoinTextList(items, ',', EscapeListItem<std::string>);
}

} // namespace platform
