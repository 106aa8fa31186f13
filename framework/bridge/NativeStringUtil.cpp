#include "framework/bridge/NativeStringUtil.h"

#include "platform/device/TextList.h"

namespace pelta::native::util {
namespace {

String Join(const TextList& list, char separator) {
    return platform::JoinTextList(list, separator, StringUtil::Escape);
}

String Join(const std::vector<TextList>& lists, char separator, char inner) {
    return platform::JoinTextList(lists, separator, [&](const TextList& list) { return Join(list, inner); });
}

template <class F> auto Read(StringView text, char16_t separator, F read) {
    std::vector<decltype(read(text))> out;
    for (StringView piece : StringUtil::Split(text, separator)) {
        out.push_back(read(piece));
    }
    return out;
}

} // namespace

String StringUtil::Escape(const std::optional<String>& text) {
    return platform::EscapeListItem(text);
}

std::optional<String> StringUtil::Unescape(StringView piece) {
    if (piece.empty()) {
        return std::nullopt;
    }
    String out;
    for (size_t i = 1; i + 1 < piece.size(); i++) {
        // What divides lists stands only behind a backslash.
        i += platform::DividesTextList(piece[i]) && i + 2 < piece.size();
        out += piece[i];
    }
    return out;
}

std::vector<StringView> StringUtil::Split(StringView text, char16_t separator) {
    std::vector<StringView> pieces;
    size_t from = 0;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == u'\\') {
            i++;
        } else if (text[i] == separator) {
            pieces.push_back(text.substr(from, i - from));
            from = i + 1;
        }
    }
    pieces.push_back(text.substr(from));
    return pieces;
}

String StringUtil::GetString(const TextList& list) {
    return Join(list, ',');
}
String StringUtil::GetString(const std::vector<TextList>& lists) {
    return Join(lists, ',', '&');
}
String StringUtil::GetString(const std::vector<std::vector<TextList>>& lists) {
    return platform::JoinTextList(lists, ',',
                                  [](const std::vector<TextList>& middle) { return Join(middle, '&', '@'); });
}

TextList StringUtil::GetStrArray(StringView text) {
    return Read(text, u',', Unescape);
}
std::vector<TextList> StringUtil::GetStrArray2(StringView text) {
    return Read(text, u'&', GetStrArray);
}
std::vector<std::vector<TextList>> StringUtil::GetStrArray3(StringView text) {
    return Read(text, u'@', GetStrArray2);
}

} // namespace pelta::native::util
