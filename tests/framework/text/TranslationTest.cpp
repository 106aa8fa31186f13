/*
 * Checks the way from a Japanese source text to what the player reads. Speak chooses the language
 * and can fill in the state of a language pack, and the Language calls then look a text up in the
 * pack's table, the built-in texts and the forced patterns. Other tests cover arguments, labels of
 * soft keys and how long a translation is remembered. The last one checks the built-in table
 * itself.
 */
#include <gtest/gtest.h>

#include "framework/text/BuiltInTexts.h"
#include "framework/text/ForcedTexts.h"
#include "framework/text/Language.h"
#include "tests/shared/Speak.h"

namespace pelta {
namespace {

TEST(Translation, FindsSourcesHoweverTheyAreWritten) {
    struct Case {
        StringView Source, Text, Asked, Answer;
    };
    // Source and Text go into the table, Asked is looked up. Colours are compared by value: 0070FF
    // and 0,112,255 are the same. Text between tabs is trimmed and translated part by part, so 一,
    // 二, 一 gives one, 二, one. A \b in front keeps a text from being looked up in the table, and a
    // backslash is shown as ¥.
    const Case Cases[] = {
        // Colours, in either digits and case.
        {u"<co=60,100,200>赤</co>", u"red", u"<co=3c64c8>赤</co>", u"red"},
        {u"<co=0070FF>青</co>", u"blue", u"<co=0,112,255>青</co>", u"blue"},
        {u"<co=0070FF>青</co>", u"blue", u"<co=0070FF>青</co>", u"blue"},
        {u"<co=0>黒", u"black", u"<co=0>黒", u"black"},
        {u"<co=1,2,999>?", u"odd", u"<co=1,2,999>?", u"odd"},
        // Tags that one side leaves open, in the order of their opening.
        {u"<co=0070FF><si=9>文", u"text", u"<co=0,112,255><si=9>文</co></si>", u"text"},
        {u"文", u"text", u"文</co></si>", u"text</co></si>"},
        // The position is the source's.
        {u"<po=c>文", u"<po=r><co=1,2,3>text", u"<po=lt>文", u"<po=lt><co=1,2,3>text</co>"},
        {u"文", u"text", u"<po=c", u"<po=c"},
        {u"3～5", u"3-5", u"3〜5", u"3-5"},
        {u"一<br>二", u"one<br>two", u"一\r\n二", u"one<br>two"},
        {u"一\\t二", u"one\\ttwo", u"一\t二", u"one\ttwo"},
        {u"\\100", u"\\1", u"\\100", u"¥1"},
        {u"一", u"one", u"一\t 二 \t一</co>", u"one\t二\tone</co>"},
        {u"Lite版", u"x", u"Lite版", u"Lite Version"},
        {u"空", u"", u"空", u""},
        // What isn't known comes back as it was looked up.
        {u"一", u"one", u"<co=FF0000>\\二", u"<co=ff0000>¥二"},
        {u"一", u"one", u"\b一", u"一"},
        {u"一", u"one", u"שלום!\b", u"\u2068שלום!\u2069"}, // a name begins where it does by itself
    };
    for (const Case& c : Cases) {
        Speak(u"en-US");
        // The source stands twice in the table, and the first entry has to win.
        Language::SetTextTable({{String(c.Source), String(c.Text)}, {String(c.Source), u"second"}});
        // Compared as UTF-8, so that a failure prints readable text.
        EXPECT_EQ(ToUtf8(Language::TranslateText(c.Asked, true)), ToUtf8(c.Answer)) << ToUtf8(c.Source);
    }
}

TEST(Translation, SkipsLinesWithoutATranslation) {
    const std::vector<String> Lines = {u"一\\n二\tone\\ntwo\tnote", u"三", u""};
    // The columns are source, translation and a note that is ignored. A written \n becomes a line
    // break in both texts; the line with no second column and the empty one give no pair.
    std::vector<TextPair> texts = ReadTextTable(Lines);
    ASSERT_EQ(texts.size(), 1);
    EXPECT_EQ(texts[0].Source, u"一\n二");
    EXPECT_EQ(texts[0].Text, u"one\ntwo");
}

TEST(Translation, FillsInTranslatedArguments) {
    Speak(u"en-US");
    Language::SetTextTable({{u"<0>と<1>", u"<1> and <0>"}, {u"犬", u"dog"}});
    // Arguments are separated by tabs and translated one by one: 犬 becomes dog, 猫 isn't known and
    // stays. The translated pattern may change their order, so <1> comes first here.
    EXPECT_EQ(Language::LT(u"<0>と<1>", u"犬\t猫"), u"猫 and dog");
    // Without arguments the placeholders stay in the text.
    EXPECT_EQ(Language::LT(u"<0>と<1>"), u"<1> and <0>");
    EXPECT_EQ(Language::LT(u"<0>年", 7), u"Year 7");
    EXPECT_EQ(Language::LT(u"", u"犬"), u"");
}

TEST(Translation, SpeaksEachLanguageAsFarAsItIsKnown) {
    struct Case {
        StringView Code, Source, Answer;
    };
    // Japanese comes back as it is. An empty translation, as for 設定します, is an answer too and
    // doesn't fall back to the source. Where Thai or French has no text of its own, English is
    // used.
    const Case Cases[] = {
        {u"ja-JP", u"決定", u"決定"}, {u"ja-JP", u"有償", u"有償"},   {u"en-US", u"決定", u"OK"},
        {u"en-US", u"円", u"¥"},      {u"en-US", u"設定します", u""}, {u"en-US", u"有償", u"Paid"},
        {u"zh-CN", u"無償", u"免費"}, {u"zh-HK", u"無償", u"免费"},   {u"th-TH", u"ﾊｲｽｺｱ", u"คะแนนสูงสุด"},
        {u"th-TH", u"無償", u"Free"}, {u"fr-FR", u"無償", u"Free"},
    };
    for (const Case& c : Cases) {
        Speak(c.Code);
        EXPECT_EQ(ToUtf8(Language::TranslateText(c.Source, true)), ToUtf8(c.Answer)) << ToUtf8(c.Code);
    }
}

TEST(Translation, LabelsSoftKeysInTheirOwnWords) {
    Speak(u"en-US");
    // The same word is OK as an ordinary text; the labels have texts of their own.
    EXPECT_EQ(Language::TranslateSoftLabel(u"決定"), u"Confirm");
    Language::SetSoftLabelTable({{u"決定", u"Go\\"}});
    EXPECT_EQ(Language::TranslateSoftLabel(u"決定"), u"Go¥");
    Speak(u"ja-JP");
    // Unlike ordinary texts, labels can be replaced in Japanese as well. One that isn't in the
    // table stays as it is.
    Language::SetSoftLabelTable({{u"決定", u"はい"}});
    EXPECT_EQ(Language::TranslateSoftLabel(u"決定"), u"はい");
    EXPECT_EQ(Language::TranslateSoftLabel(u"戻る"), u"戻る");
    Language::SetTranslateEnable(false);
    EXPECT_EQ(Language::TranslateSoftLabel(u"決定"), u"決定");
    EXPECT_EQ(Language::TranslateText(u"決定", true), u"決定");
}

// A pack's own words go first, then the multi-language texts, then English; nothing of an earlier pack shows
// through.
TEST(Translation, PutsTheWordsOfThePackFirst) {
    size_t row = 0;
    // PackTexts goes by the rows of the built-in table, so the row has to be found first. The loop
    // has no other end, so 了解 must stay in the table.
    while (BUILTIN_TRANSLATE_TABLE[row].Japanese != u"了解") {
        row++;
    }
    Speak(u"fr-FR", [&](LanguageState& state) {
        std::vector<TextPair> texts = {{u"無償", u"gratuit"}, {u"有償", u"payant"}};
        state.Texts = std::make_shared<const TranslationTable>(texts, false);
        // Only words listed here take the pack's text before the built-in ones: 無償 becomes
        // gratuit, while 有償 stays Paid although the pack has payant for it.
        state.PackDefines = {u"無償"};
        state.PackTexts.resize(row + 1);
        state.PackTexts[row] = u"Compris";
    });
    EXPECT_EQ(Language::TranslateText(u"無償", true), u"gratuit");
    EXPECT_EQ(Language::TranslateText(u"有償", true), u"Paid");
    EXPECT_EQ(Language::TranslateText(u"了解", true), u"Compris");
    EXPECT_EQ(Language::TranslateText(u"通信中", true), u"Connecting");
    Speak(u"en-US");
    EXPECT_EQ(Language::TranslateText(u"了解", true), u"Got it");
}

TEST(Translation, ForcesByPattern) {
    Speak(u"en-US", [](LanguageState& state) {
        // Empty lines, lines that begin with // and patterns that can't be read are skipped. With
        // three columns the last one is the replacement, and it is translated in turn: 犬 becomes
        // 了解 and then Got it.
        const std::vector<String> Lines = {u"// 犬\tcat", u"", u"([0-9]+)個\t$1 円", u"(\tbad",
                                           u"犬\tnote\t了解"};
        state.Forced = std::make_shared<const ForcedTexts>(Lines, false);
    });
    EXPECT_EQ(Language::TranslateText(u"12個", true), u"12 円");
    // The \b holds off the table, but not the forced patterns.
    EXPECT_EQ(Language::TranslateText(u"\b子犬", true), u"子Got it");
    const std::vector<String> Lines = {u"犬\tdog", u"dog\tcat"};
    // Returns its text unchanged, so that the results below show the patterns alone.
    auto same = [](StringView text) { return String(text); };
    EXPECT_EQ(ForcedTexts(Lines, true).Apply(u"犬dog", same), u"犬cat");

    // Both could run almost without end: the first pattern backtracks over 60 letters that never
    // match, and the 60 rules of the second each double the text. The first has to give the text
    // back unchanged, the second stops at 65536, which is 16 doublings of one letter.
    const std::vector<String> endless = {u"(a+)+b\tx"}, doubling(60, u".+\t$0$0");
    EXPECT_EQ(ForcedTexts(endless, false).Apply(String(60, u'a'), same), String(60, u'a'));
    EXPECT_EQ(ForcedTexts(doubling, false).Apply(u"a", same).size(), 65536u);
}

TEST(Translation, RemembersWhatIsShownForTwentyUpdates) {
    Speak(u"en-US");
    auto first = Language::SharedText(u"決定", true);
    for (int update = 0; update < 19; update++) {
        Language::RemoveExpiredTranslateCache();
    }
    // The words are the same either way, so this compares whether it is still the same object. It
    // survives 19 updates without being asked for, but not 20.
    EXPECT_EQ(Language::SharedText(u"決定", true), first);
    for (int update = 0; update < 20; update++) {
        Language::RemoveExpiredTranslateCache();
    }
    EXPECT_NE(Language::SharedText(u"決定", true), first);
}

TEST(BuiltInTexts, StandOnceAndKeepTheirPlaceholdersAndTags) {
    std::set<StringView> texts;
    for (const BuiltInText& row : BUILTIN_TRANSLATE_TABLE) {
        EXPECT_TRUE(texts.insert(row.Japanese).second) << "stands twice: " << ToUtf8(row.Japanese);
        for (StringView mark : {u"<0>", u"<1>", u"<2>", u"<btn="}) {
            // A placeholder must be in both texts or in neither, or an argument would be lost or
            // left unfilled. Only its presence is compared, not how often it occurs.
            EXPECT_EQ(row.Japanese.find(mark) == row.Japanese.npos,
                      row.English.find(mark) == row.English.npos)
                << ToUtf8(row.Japanese);
        }
        EXPECT_EQ(AdjustMacroScope(row.English), row.English);
    }
}

} // namespace
} // namespace pelta
