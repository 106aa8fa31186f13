#include "framework/text/LineEnd.h"

#include <unicode/brkiter.h>
#include <unicode/normalizer2.h>

#include "framework/core/Types.h"
#include "framework/text/TextTag.h"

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

using Breaks = std::unique_ptr<icu::BreakIterator>; // costly to make

Breaks Make(const char* locale) {
    UErrorCode status = U_ZERO_ERROR;
    return Breaks(icu::BreakIterator::createLineInstance(locale, status));
}

icu::BreakIterator& Ends() {
    static const Breaks ends = Make("ja@lb=strict");
    return Deref(ends);
}

// Older versions of ICU know no phrases: with them, these are the same as Ends.
icu::BreakIterator& Pauses() {
    static const Breaks pauses = Make("ja@lb=strict;lw=phrase");
    return Deref(pauses);
}

bool GoesOnWith(const icu::UnicodeString& words, int32_t at, std::span<const StringView> any) {
    return std::ranges::any_of(any, [&](StringView each) {
        const int32_t length = int32_t(each.size());
        return words.compare(at, length, each.data(), 0, length) == 0;
    });
}

// The dictionary takes some words' ends for words. No word ends with "っ", "〆" or "逃".
bool IsTorn(const icu::UnicodeString& words, int32_t at) {
    constexpr StringView Ends[] = {u"しょう", u"さい",   u"いまし", u"がり", u"まりませ", u"きたい",
                                   u"いと思", u"張って", u"しく",   u"しめ", u"者数",     u"てい",
                                   u"てくれ", u"ものだ", u"遠し",   u"下げ", u"なので",   u"いるような"},
                         Open = u"っ〆逃", Suffixes = u"中的難書法分達機者数性層目力費";
    constexpr StringView Whole[] = {u"達しまし", u"ご迷惑",   u"大ファン",
                                    u"赤点",     u"楽しませ", u"何度で"}; // torn behind their first letter
    const char16_t before = words[at - 1], behind = words[at + 1];
    // As in "開発中の" and "ゲーム機が", where "中" and "機" are no words.
    const bool isSuffix =
        Suffixes.find(words[at]) != Suffixes.npos && before >= u'ァ' && behind >= u'ぁ' && behind <= u'ん';
    return isSuffix || Open.find(before) != Open.npos || GoesOnWith(words, at, Ends) ||
           GoesOnWith(words, at - 1, Whole);
}

// Whether the next word leans on the one before it.
bool IsWeak(const icu::UnicodeString& words, int32_t at) {
    constexpr StringView Leaning[] = {u"ですが", u"そうです"};
    return GoesOnWith(words, at, Leaning);
}

} // namespace

size_t LineEnd(StringView text, size_t room, bool hanging) {
    constexpr StringView Empty = u" 　", HalfEmpty = u"、。」』";
    constexpr size_t Ahead = 16; // what lies further on doesn't change where the line ends
    icu::UnicodeString known;
    for (const char16_t c : text.substr(0, room + Ahead)) {
        known.append(Known(c));
    }
    icu::BreakIterator& ends = Ends();
    ends.setText(known);
    const int32_t behind = int32_t(room) + 1;
    const bool hangs =
        Empty.find(text[room]) != Empty.npos || (hanging && HalfEmpty.find(text[room]) != HalfEmpty.npos);
    const bool isEnd = ends.isBoundary(behind); // if not, the iterator is at the next end now
    return size_t(hangs && isEnd ? behind : std::max(ends.previous(), 0));
}

// The dictionary knows words in full-width kana, of which a voiced one is a single unit.
std::vector<size_t> PhraseEnds(StringView text, bool weak) {
    UErrorCode status = U_ZERO_ERROR;
    const icu::Normalizer2& forms = Deref(icu::Normalizer2::getNFKCInstance(status));
    icu::UnicodeString words;
    std::vector<size_t> behind; // where each unit of the words ends in the text
    for (size_t at = 0; at < text.size(); ++at) {
        if (const std::optional<TextTag> tag = ReadTag(text.substr(at))) {
            at += tag->Length - 1;
            continue;
        }
        const bool kana = text[at] >= u'ｦ' && text[at] <= u'ﾟ';
        const icu::UnicodeString word = kana ? forms.normalize(text[at], status) : Known(text[at]);
        const int32_t last = words.length() - 1;
        if (const UChar32 voiced = kana && last >= 0 ? forms.composePair(words[last], word[0]) : U_SENTINEL;
            voiced >= 0) {
            words.setCharAt(last, char16_t(voiced));
            behind.back() = at + 1;
        } else {
            words += word;
            behind.push_back(at + 1);
        }
    }
    std::vector<size_t> ends;
    icu::BreakIterator& pauses = Pauses();
    pauses.setText(words);
    for (int32_t at = pauses.next(); at != icu::BreakIterator::DONE && at < words.length();
         at = pauses.next()) {
        if (!IsTorn(words, at) && (weak || !IsWeak(words, at))) {
            ends.push_back(behind[size_t(at) - 1]);
        }
    }
    // The dictionary sees no word's end in the middle of "楽しくてたまりません" and "誰にやって".
    for (const char16_t* phrases : {u"てたまりませ", u"にやってもら"}) {
        if (const int32_t at = words.indexOf(phrases) + 1; at > 0) {
            ends.insert(std::ranges::upper_bound(ends, behind[size_t(at) - 1]), behind[size_t(at) - 1]);
        }
    }
    return ends;
}

} // namespace pelta
