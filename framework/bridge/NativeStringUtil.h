#pragma once

#include <optional>
#include <vector>

#include "framework/core/Text.h"

namespace pelta::native::util {

using TextList = std::vector<std::optional<String>>;

// Lists of texts as they cross the bridge in one text; platform/device/TextList.h shows the form. Of nested
// lists the outermost is divided by "," when written, then by "&" and "@"; when read it is the other way
// round, because each side reads what the other writes.
class StringUtil {
public:
    static String Escape(const std::optional<String>& text);
    static std::optional<String> Unescape(StringView piece);
    // A backslash takes the character after it along.
    static std::vector<StringView> Split(StringView text, char16_t separator);

    static String GetString(const TextList& list);
    static String GetString(const std::vector<TextList>& lists);
    static String GetString(const std::vector<std::vector<TextList>>& lists);
    static TextList GetStrArray(StringView text);
    static std::vector<TextList> GetStrArray2(StringView text);
    static std::vector<std::vector<TextList>> GetStrArray3(StringView text);
};

} // namespace pelta::native::util
