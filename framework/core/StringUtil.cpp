/*
 * Takes texts apart and puts them together, without keeping anything between calls. Split is the
 * centre: filling numbered places, reading integers and loading lines all go through it, and
 * differ in whether parts are trimmed and empty ones dropped. Only Split itself can be told to
 * heed backslashes, which it then resolves with Escape.
 */
#include "framework/core/StringUtil.h"

#include "framework/core/Direction.h"
#include "framework/core/Exception.h"
#include "framework/core/JNumber.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/StreamUtil.h"

namespace pelta {
namespace {

void NeedText(StringView text) {
    // An empty text is found at once with length 0, so the loops of Replace and Split would stay
    // at one place forever.
    if (text.empty()) {
        throw ArgumentException(u"An empty text can't be looked for.");
    }
}

int32_t Utf8Width(StringView text) {
    return int32_t(ToUtf8(text).size());
}

// Whether the separator at `at` is kept by an odd number of backslashes before it.
bool IsEscaped(StringView text, size_t from, size_t at) {
    // Backslashes pair up from the left, so two before a separator are one literal backslash and
    // the separator still divides; one or three keep it. Counting stops at `from`, the start of
    // the current stretch.
    size_t slashes = 0;
    while (at - slashes > from && text[at - slashes - 1] == u'\\') {
        slashes++;
    }
    return slashes % 2 == 1;
}

} // namespace

// All places are filled in one pass: an argument that has one itself, as a name may, is shown as it is. Where
// names from right to left meet others, each keeps its own direction.
String StringUtil::Replace(StringView value, StringView arguments) {
    const bool turned = TurnsOthers(value);
    std::vector<std::pair<String, String>> fillings;
    // Empty arguments are kept because their place gives the number: with the second of three
    // empty, the third is still "<2>".
    for (const String& argument : Split(arguments, u"\t", false, false, false)) {
        const String text = PlayerLanguage::TranslateText(argument, false);
        // The key includes the closing bracket, so "<1>" doesn't match the beginning of "<10>".
        fillings.emplace_back(Text(u"<", fillings.size(), u">"),
                              turned || TurnsOthers(text) ? Isolated(text) : text);
    }
    String out;
    for (size_t at; (at = value.find(u'<')) != value.npos;) {
        out += value.substr(0, at);
        value.remove_prefix(at);
        const auto filling =
            std::ranges::find_if(fillings, [&](const auto& each) { return value.starts_with(each.first); });
        const bool known = filling != fillings.end();
        // A bracket that opens no known place is copied alone and the search goes on right after
        // it: "<<0>" still has its "<0>" filled.
        out += known ? filling->second : u"<";
        value.remove_prefix(known ? filling->first.size() : 1);
    }
    return out.append(value);
}

String StringUtil::Replace(StringView value, StringView oldText, StringView newText) {
    NeedText(oldText);
    String out;
    size_t from = 0;
    // Matches don't overlap: "aa" replaced by "b" in "aaa" gives "ba".
    for (size_t at; (at = value.find(oldText, from)) != value.npos; from = at + oldText.size()) {
        out.append(value, from, at - from).append(newText);
    }
    return out.append(value, from);
}

std::vector<String> StringUtil::Split(StringView text, StringView separator, bool trim,
                                      bool excludeZeroLength, bool escape) {
    NeedText(separator);
    std::vector<String> parts;
    String carried;
    // An empty text has no parts at all, whereas a separator at the end is followed by an empty
    // one: "a," gives "a" and "".
    for (size_t from = 0; !text.empty();) {
        size_t at = text.find(separator, from);
        bool last = at == text.npos;
        if (!last && escape && IsEscaped(text, from, at)) {
            // The stretch is carried over without its last backslash, and the part goes on:
            // "a\,b,c" split at commas gives "a,b" and "c".
            carried.append(text, from, at - from - 1).append(separator);
            from = at + separator.size();
            continue;
        }
        String part = carried.append(text, from, last ? text.npos : at - from);
        carried.clear();
        // Escapes are resolved before trimming, so a tab or line break written as an escape at
        // either end is trimmed too. A part left blank then counts as empty.
        part = escape ? Escape(part) : part;
        part = trim ? String(Trim(part)) : part;
        if (!part.empty() || !excludeZeroLength) {
            parts.push_back(std::move(part));
        }
        if (last) {
            break;
        }
        from = at + separator.size();
    }
    return parts;
}

std::vector<int32_t> StringUtil::SplitIntegers(StringView text, StringView separator) {
    std::vector<int32_t> numbers;
    // Empty parts are dropped, so "1,,3" gives two numbers and 3 moves up to the second place.
    for (const String& part : Split(text, separator, true)) {
        numbers.push_back(JInteger::ParseInt(part));
    }
    return numbers;
}

String StringUtil::Escape(StringView text) {
    String out;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] != u'\\') {
            // The character after a backslash is consumed with it; thus two backslashes and an "n"
            // give a backslash and an "n", not a line break. A backslash at the very end vanishes.
            out += text[i];
        } else if (++i < text.size() && (text[i] == u't' || text[i] == u'n' || text[i] == u'\\')) {
            out += text[i] == u't' ? u'\t' : text[i] == u'n' ? u'\n' : u'\\';
        }
    }
    return out;
}

StringView StringUtil::Trim(StringView text) {
    return Trim(text, [](char16_t unit) { return unit <= u' '; });
}

StringView StringUtil::Trim(StringView text, bool (*isBlank)(char16_t unit)) {
    while (!text.empty() && isBlank(text.front())) {
        text.remove_prefix(1);
    }
    while (!text.empty() && isBlank(text.back())) {
        text.remove_suffix(1);
    }
    return text;
}

String StringUtil::FormatString(StringView value, int32_t width, char16_t padding, bool left) {
    int32_t missing = std::max(0, width - Utf8Width(value)), each = Utf8Width({&padding, 1});
    // Rounded up, so wide padding can exceed the width: 5 missing bytes take 2 characters of 3
    // bytes. A value that is already wide enough isn't cut.
    String pad(size_t((missing + each - 1) / each), padding);
    return left ? String(value) + pad : pad + String(value);
}

String StringUtil::ToWideString(StringView text) {
    String out(text);
    for (char16_t& unit : out) {
        // The full-width forms stand in the same order as ASCII: "A", 0x41, becomes 0xFF21. The
        // space lies outside the range and stays.
        unit = unit >= 0x21 && unit <= 0x7E ? char16_t(unit - 0x21 + 0xFF01) : unit;
    }
    return out;
}

StringView StringUtil::GetCode(std::span<const uint8_t> bytes) {
    // UTF-8 is tested first because its rules are the stricter ones; many UTF-8 texts would also
    // pass as Shift_JIS.
    return IsValidUtf8({reinterpret_cast<const char*>(bytes.data()), bytes.size()}) ? u"UTF-8" : u"Shift_JIS";
}

String StringUtil::GetString(std::span<const uint8_t> bytes) {
    return JString::New(bytes, GetCode(bytes));
}

std::vector<String> StringUtil::LoadStringArray(InputStream& stream, bool zeroSkip) {
    // Lines aren't trimmed, so with zeroSkip a line of just a carriage return still counts.
    return Split(JString::New(StreamUtil::ReadAll(stream)), u"\n", false, zeroSkip, false);
}

} // namespace pelta
