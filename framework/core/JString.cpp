/*
 * Converts between bytes, numbers and 16-bit texts. Shift_JIS is decoded through a table that ICU
 * fills once, so GetSJIS only pairs up bytes and looks them up, while encoding opens a converter
 * for each call. UTF-8 is left to ToUtf16 and ToUtf8. Substrings and searches pass their positions
 * through CheckRange first, and letter case is mapped unit by unit, so that a text keeps its
 * length.
 */
#include "framework/core/JString.h"

#include <unicode/uchar.h>
#include <unicode/ucnv.h>

#include <charconv>
#include <numeric>

#include "framework/core/Types.h"

namespace pelta {
namespace {

using Converter = std::unique_ptr<UConverter, void (*)(UConverter*)>;

// The caller owns the converter, which closes itself. ICU calls do nothing once the error code
// holds a failure, so the one check at the end covers both opening and setting the substitute.
Converter OpenCodePage() {
    UErrorCode error = U_ZERO_ERROR;
    Converter converter(ucnv_open("ibm-943_P15A-2003", &error), ucnv_close);
    ucnv_setSubstChars(converter.get(), "?", 1, &error); // for what the code page lacks
    if (U_FAILURE(error)) {
        throw NotSupportedException(u"Shift_JIS isn't available.");
    }
    return converter;
}

bool IsLead(uint8_t byte) {
    return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xFC);
}

// The codes beyond ASCII that the code page defines: one byte of half-width katakana, or two without the area
// that users fill themselves.
bool IsDefined(uint16_t code) {
    uint8_t lead = uint8_t(code >> 8);
    if (lead == 0) {
        return code >= 0xA1 && code <= 0xDF;
    }
    // Codes from 0x0100 to 0x80FF fall out here too, because their high byte is no lead byte.
    return IsLead(lead) && !(lead >= 0xF0 && lead <= 0xF9);
}

// Builds one entry for each 16-bit code, so that any uint16_t is a valid index. Entries start as
// U+0000, and codes that are skipped or refused keep that value.
std::vector<char16_t> MakeSjisTable() {
    std::vector<char16_t> table(0x10000);
    std::iota(table.begin(), table.begin() + 0x80, u'\0'); // the converter swaps some control characters
    Converter converter = OpenCodePage();
    for (uint32_t code = 0x80; code < table.size(); code++) {
        if (!IsDefined(uint16_t(code))) {
            continue;
        }
        // High byte first, as in the text. A one-byte code such as 0xB1 is stored as 00 B1 and
        // converted from the second byte on.
        const char bytes[] = {char(code >> 8), char(code)};
        bool two = code > 0xFF;
        char16_t out[4];
        UErrorCode error = U_ZERO_ERROR;
        int32_t length = ucnv_toUChars(converter.get(), out, 4, two ? bytes : bytes + 1, two ? 2 : 1, &error);
        // Only a result of exactly one unit counts. U+FFFD is the converter's sign for an unmapped
        // code, and U+E000 to U+F8FF is Unicode's private use area; both become U+0000.
        table[code] =
            length == 1 && out[0] != 0xFFFD && (out[0] < 0xE000 || out[0] > 0xF8FF) ? out[0] : u'\0';
    }
    return table;
}

// False means UTF-8, as every other name throws. Callers therefore need no check of their own.
bool IsSjis(StringView encoding) {
    if (StringEx::EqualsIgnoreCase(encoding, u"Shift_JIS")) {
        return true;
    }
    if (!StringEx::EqualsIgnoreCase(encoding, u"UTF-8")) {
        throw ArgumentException(Text(u"unknown encoding: ", encoding));
    }
    return false;
}

template <class T> String FloatText(T value, int digits) {
    char text[64];
    // The general format drops trailing zeros and changes to an exponent for large or tiny values:
    // with 7 digits, 1.5 gives "1.5" and 12345678 gives "1.234568e+07".
    auto [end, error] = std::to_chars(text, std::end(text), value, std::chars_format::general, digits);
    return ToUtf16({text, size_t(end - text)});
}

// Maps each unit to a single one: letters whose other form is longer stay as they are.
template <class F> String Map(StringView text, F map) {
    String out(text);
    for (char16_t& unit : out) {
        unit = map(unit);
    }
    return out;
}

void CheckRange(bool inside, int32_t index, StringView text) {
    if (!inside) {
        ThrowIndexOutOfRange(index, int64_t(text.size()));
    }
}

} // namespace

String JString::New(std::span<const uint8_t> bytes) {
    constexpr uint8_t Mark[] = {0xEF, 0xBB, 0xBF};
    // The size is tested first, so that the comparison never reads past a short input.
    if (bytes.size() > 2 && std::equal(Mark, Mark + 3, bytes.begin())) {
        bytes = bytes.subspan(3);
    }
    return Decode(bytes, u"UTF-8");
}

String JString::New(std::span<const uint8_t> bytes, StringView encoding) {
    return IsSjis(encoding) ? GetSJIS(bytes) : New(bytes);
}

String JString::Decode(std::span<const uint8_t> bytes, StringView encoding) {
    return IsSjis(encoding) ? GetSJIS(bytes)
                            : ToUtf16({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

String JString::ValueOf(float value) {
    return FloatText(value, 7);
}
String JString::ValueOf(double value) {
    return FloatText(value, 15);
}

String JString::GetSJIS(std::span<const uint8_t> bytes) {
    String out;
    for (size_t i = 0; i < bytes.size(); i++) {
        uint16_t code = bytes[i];
        // A lead byte at the very end has nothing to pair with.
        if (IsLead(bytes[i])) {
            // The bytes 82 A0 make the code 0x82A0, and the increment skips the second one. An
            // unpaired lead byte becomes code 0, which gives U+0000.
            code = i + 1 < bytes.size() ? uint16_t(code << 8 | bytes[++i]) : 0;
        }
        out += GetUnicode(code);
    }
    return out;
}

char16_t JString::GetUnicode(uint16_t sjis) {
    // Built by the first call; C++ lets other threads wait until it is complete. If building
    // throws, the next call tries again.
    static const std::vector<char16_t> table = MakeSjisTable();
    return table[sjis];
}

char16_t StringEx::CharAt(StringView text, int32_t index) {
    return At(text, index);
}

String StringEx::SubstringJ(StringView text, int32_t beginIndex, int32_t endIndex) {
    // The two checks together also keep the beginning within the text. Equal positions are allowed
    // and give an empty text, even at the very end.
    CheckRange(beginIndex >= 0 && beginIndex <= endIndex, beginIndex, text);
    CheckRange(endIndex <= Length(text), endIndex, text);
    return String(text.substr(size_t(beginIndex), size_t(endIndex - beginIndex)));
}

int32_t StringEx::IndexOf(StringView text, char16_t unit, int32_t fromIndex) {
    // A start equal to the length is valid and finds nothing, so the answer is -1.
    CheckRange(fromIndex >= 0 && fromIndex <= Length(text), fromIndex, text);
    size_t found = text.find(unit, size_t(fromIndex));
    return found == text.npos ? -1 : int32_t(found);
}

int32_t StringEx::LastIndexOf(StringView text, char16_t unit) {
    // An empty text has no last position, and the search below would reject the index -1.
    return text.empty() ? -1 : LastIndexOf(text, unit, Length(text) - 1);
}

int32_t StringEx::LastIndexOf(StringView text, char16_t unit, int32_t fromIndex) {
    CheckRange(fromIndex >= 0 && fromIndex < Length(text), fromIndex, text);
    size_t found = text.rfind(unit, size_t(fromIndex));
    return found == text.npos ? -1 : int32_t(found);
}

bool StringEx::StartsWith(StringView text, StringView prefix, int32_t offset) {
    CheckRange(offset >= 0 || prefix.empty(), offset, text);
    // An offset at or past the end is no error but simply no match. An empty prefix matches at any
    // offset, so it is answered before the text is cut.
    return prefix.empty() || (offset < Length(text) && text.substr(size_t(offset)).starts_with(prefix));
}

bool StringEx::EqualsIgnoreCase(StringView a, StringView b) {
    // Texts of different lengths are never equal. Folding gives one character for one unit, so "ß"
    // doesn't match "ss".
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char16_t x, char16_t y) {
        return x == y || u_foldCase(x, U_FOLD_CASE_DEFAULT) == u_foldCase(y, U_FOLD_CASE_DEFAULT);
    });
}

String StringEx::ToLowerCase(StringView text) {
    return Map(text, JCharacter::ToLowerCase);
}
String StringEx::ToUpperCase(StringView text) {
    return Map(text, JCharacter::ToUpperCase);
}

Bytes StringEx::GetBytes(StringView text) {
    std::string utf8 = ToUtf8(text);
    return Bytes(utf8.begin(), utf8.end());
}

Bytes StringEx::GetBytes(StringView text, StringView encoding) {
    if (!IsSjis(encoding)) {
        return GetBytes(text);
    }
    Converter converter = OpenCodePage();
    Bytes out;
    for (char16_t unit : text) {
        char bytes[2] = {char(unit)};
        int32_t length = 1;
        if (unit >= 0x80) { // the converter swaps some control characters
            UErrorCode error = U_ZERO_ERROR;
            // Two bytes leave no room for a terminator, which ICU reports as a mere warning. The
            // error code is fresh for each unit, since a failure left in it would stop the later
            // conversions.
            length = ucnv_fromUChars(converter.get(), bytes, 2, &unit, 1, &error);
        }
        out.insert(out.end(), bytes, bytes + length);
    }
    return out;
}

bool JCharacter::IsDigit(char16_t unit) {
    return u_isdigit(unit);
}
bool JCharacter::IsLowerCase(char16_t unit) {
    return u_islower(unit);
}
bool JCharacter::IsUpperCase(char16_t unit) {
    return u_isupper(unit);
}

char16_t JCharacter::ToLowerCase(char16_t unit) {
    UChar32 mapped = u_tolower(unit);
    // A mapping beyond 16 bits wouldn't fit into one unit, so the letter then stays as it is.
    return mapped <= 0xFFFF ? char16_t(mapped) : unit;
}

char16_t JCharacter::ToUpperCase(char16_t unit) {
    UChar32 mapped = u_toupper(unit);
    return mapped <= 0xFFFF ? char16_t(mapped) : unit;
}

} // namespace pelta
