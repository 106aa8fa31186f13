/*
 * Splits one text into names and values and looks values up by name. The constructor takes tokens
 * in turn, a name and then its value, and TakeToken shortens the view each time until nothing is
 * left. Values are kept as text; the number getters parse them at each call.
 */
#include "framework/bridge/Bundle.h"

#include <optional>

#include "framework/core/Exception.h"
#include "framework/core/JNumber.h"

namespace pelta {
namespace {

constexpr StringView Separators = u" ,=\u3000";

// Takes the next name or value from the text; none where only separators are left.
std::optional<String> TakeToken(StringView& text) {
    auto skipSeparators = [&] {
        // Where only separators are left, the search gives npos, and the minimum turns that into
        // the whole rest.
        text.remove_prefix(std::min(text.find_first_not_of(Separators), text.size()));
    };
    skipSeparators();
    if (text.empty()) {
        return std::nullopt;
    }
    const bool quoted = text.front() == u'"';
    if (quoted) {
        text.remove_prefix(1);
        // Separators right after the opening quote are dropped too: " a b" in quotes gives "a b".
        skipSeparators();
    }
    String token;
    while (!text.empty()) {
        const char16_t unit = text.front();
        text.remove_prefix(1);
        // The ending quote or separator is already taken from the text here. A quote that is never
        // closed reaches to the end of the text.
        if (quoted ? unit == u'"' : Separators.find(unit) != Separators.npos) {
            break;
        }
        // A backslash counts as an escape only before a quote or another backslash; in C:\dir it
        // stays.
        const bool escapes = unit == u'\\' && (text.starts_with(u'"') || text.starts_with(u'\\'));
        token += escapes ? text.front() : unit;
        text.remove_prefix(escapes);
    }
    return token;
}

template <class T> T Need(std::optional<T> number) {
    return number ? *number : throw Exception();
}

} // namespace

Bundle::Bundle(StringView data) {
    while (auto key = TakeToken(data)) {
        // A name at the end without a value gets an empty text: "a=1,b" gives "1" for a and "" for
        // b.
        data_.insert_or_assign(std::move(*key), TakeToken(data).value_or(u""));
    }
}

std::vector<String> Bundle::Keys() const {
    std::vector<String> keys;
    for (const auto& [key, value] : data_) {
        keys.push_back(key);
    }
    return keys;
}

const String& Bundle::GetString(StringView key) const {
    auto found = data_.find(key);
    return found != data_.end() ? found->second : throw Exception();
}
String Bundle::GetString(StringView key, StringView defaultValue) const {
    return ContainsKey(key) ? GetString(key) : String(defaultValue);
}

int32_t Bundle::GetInt(StringView key) const {
    return Need(JInteger::TryParse(GetString(key)));
}
int32_t Bundle::GetInt(StringView key, int32_t defaultValue) const {
    return JInteger::TryParse(GetString(key)).value_or(defaultValue);
}
int64_t Bundle::GetLong(StringView key) const {
    return Need(JLong::TryParse(GetString(key)));
}
int64_t Bundle::GetLong(StringView key, int64_t defaultValue) const {
    return JLong::TryParse(GetString(key)).value_or(defaultValue);
}
float Bundle::GetFloat(StringView key) const {
    return Need(JFloat::TryParse(GetString(key)));
}
float Bundle::GetFloat(StringView key, float defaultValue) const {
    return JFloat::TryParse(GetString(key)).value_or(defaultValue);
}

} // namespace pelta
