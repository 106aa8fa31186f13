#include "framework/text/LineEnd.h"

#include <unicode/brkiter.h>

#include "framework/core/Types.h"

namespace pelta {
namespace {

// What the rules for line ends are to take a character for: to them, wide letters and digits stand alone like
// kanji, "～" is one, and a number ends before its "万".
char16_t Known(char16_t c) {
    constexpr char16_t WideToNarrow = u'！' - u'!';
    switch (c) {
    case u'万':
    case u'億':
        return u'%';
    case u'～':
        return u'〜';
    default:
        return c >= u'！' && c <= u'｝' ? char16_t(c - WideToNarrow) : c;
    }
}

icu::BreakIterator& Ends() {
    UErrorCode status = U_ZERO_ERROR;
    static const std::unique_ptr<icu::BreakIterator> ends( // costly to make
        icu::BreakIterator::createLineInstance("ja@lb=strict", status));
    return Deref(ends);
}

} // namespace

size_t LineEnd(StringView text, size_t room, bool hanging) {
    constexpr StringView Empty = u" 　", HalfEmpty = u"、。」』";
    icu::UnicodeString known;
    for (const char16_t c : text) {
        known.append(Known(c));
    }
    icu::BreakIterator& ends = Ends();
    ends.setText(known);
    const int32_t behind = int32_t(room) + 1;
    const bool hangs =
        Empty.find(text[room]) != Empty.npos || (hanging && HalfEmpty.find(text[room]) != HalfEmpty.npos);
    return size_t(hangs && ends.isBoundary(behind) ? behind : std::max(ends.preceding(behind), 0));
}

} // namespace pelta
