#include "platform/engine/Characters.h"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

namespace platform {
namespace {

// Whether a unit is a character by itself, as long as its neighbours are, too. Most are: so the slow look at
// the whole text is seldom needed.
bool StandsAlone(char16_t unit) {
    return !U16_IS_SURROGATE(unit) &&
           u_getIntPropertyValue(unit, UCHAR_GRAPHEME_CLUSTER_BREAK) == U_GCB_OTHER;
}

bool IsPlainEnd(std::u16string_view text, size_t at) {
    return at == 0 || at >= text.size() || (StandsAlone(text[at - 1]) && StandsAlone(text[at]));
}

icu::BreakIterator& Breaks(std::u16string_view text) {
    UErrorCode status = U_ZERO_ERROR;
    static const std::unique_ptr<icu::BreakIterator> breaks( // costly to make
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), status));
    UText opened = UTEXT_INITIALIZER;
    utext_openUChars(&opened, text.data(), int64_t(text.size()), &status);
    breaks->setText(&opened, status);
    utext_close(&opened);
    return *breaks;
}

} // namespace

size_t Characters::After(std::u16string_view text, size_t at) {
    return IsPlainEnd(text, at + 1) ? std::min(at + 1, text.size())
                                    : size_t(Breaks(text).following(int32_t(at)));
}

size_t Characters::Before(std::u16string_view text, size_t at) {
    return at == 0 ? 0 : IsPlainEnd(text, at - 1) ? at - 1 : size_t(Breaks(text).preceding(int32_t(at)));
}

std::u16string_view Characters::Beginning(std::u16string_view text, size_t units) {
    if (IsPlainEnd(text, units)) {
        return text.substr(0, units);
    }
    icu::BreakIterator& breaks = Breaks(text);
    const bool isWhole =
        breaks.isBoundary(int32_t(units)); // if not, the iterator is behind the character now
    return text.substr(0, isWhole ? units : size_t(breaks.previous()));
}

size_t Characters::Length(std::u16string_view text, size_t (*width)(char16_t unit)) {
    constexpr std::u16string_view WideMarks = u"ﾞﾟ"; // take as much room as letters
    constexpr size_t LongestEmoji = 15;              // what is longer is a heap of marks, and counts whole
    size_t length = 0;
    for (size_t at = 0, end = 0; at < text.size(); at = end) {
        end = std::min(After(text, at), text.find_first_of(WideMarks, at + 1));
        size_t units = 0;
        for (const char16_t unit : text.substr(at, end - at)) {
            units += width(unit);
        }
        length += end - at > LongestEmoji ? units : std::min<size_t>(units, 2);
    }
    return length;
}

} // namespace platform
