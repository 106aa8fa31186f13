// How conversations are cut into lines and pages, and what the bar below does with its messages.
#include "game/sim/Talk.h"

#include <set>

#include "framework/app/IApplication.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ScreenNumber.h"
#include "platform/engine/Headless.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/Speak.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

class TalkTest : public platform::HomeTest, public Talk {
protected:
    TalkTest() { OpenWith(device); }
    static std::vector<String> Lines() { return {KaiwaLine.begin(), KaiwaLine.begin() + KaiwaMax}; }
    platform::Headless device;
};

TEST_F(TalkTest, CutsTextsIntoLinesAndPages) {
    struct Case {
        const char16_t* Language;
        const char16_t* Text;
        int32_t Width, Height;
        std::vector<String> Lines;
    };
    const Case cases[] = {
        {u"ja-JP", u"一二三四五六七八九十一二三四五", 14, 4, {u"一二三四五六七八九十一二三四", u"五"}},
        {u"ja-JP", u"一二三四五六七八九十一二三四", 14, 4, {u"一二三四五六七八九十一二三四"}},
        {u"ja-JP", u"ｱ二三四五六", 3, 2, {u"ｱ二三", u"四五六"}}, // half a character too wide
        {u"ja-JP", u"一 二 三四", 3, 4, {u"一 二 ", u"三四"}},   // blanks are characters like others
        {u"ja-JP", u"一|二/三", 14, 3, {u"一", u"二", u"", u"三"}},
        {u"ja-JP", u"一/", 14, 4, {u"一", u"", u"", u"", u""}},
        {u"ja-JP", u"一|二|三|/四", 14, 3, {u"一", u"二", u"三", u"", u"", u"", u"四"}},
        {u"ja-JP", u"", 14, 4, {u""}},
        {u"ja-JP", u"一二三ｱ", 3, 4, {u"一二三", u"ｱ"}}, // the last one doesn't run over the edge
        // Only the marks whose right half is empty hang behind a line.
        {u"ja-JP", u"一二三。", 3, 4, {u"一二三。"}},
        {u"ja-JP", u"一二三、四", 3, 4, {u"一二三、", u"四"}},
        {u"ja-JP", u"一『三』四", 3, 4, {u"一『三』", u"四"}},
        {u"ja-JP", u"一二三。」四", 3, 4, {u"一二", u"三。」", u"四"}},
        // Others take along what stands before them.
        {u"ja-JP", u"一二三…", 3, 4, {u"一二", u"三…"}},
        {u"ja-JP", u"一二三!!", 3, 4, {u"一二", u"三!!"}},
        {u"ja-JP", u"一二ｱ!?", 3, 4, {u"一二", u"ｱ!?"}},
        {u"ja-JP", u"一二ゲーム", 3, 4, {u"一二", u"ゲーム"}},
        {u"ja-JP", u"ｱｲｳｴｵｶﾞ", 3, 4, {u"ｱｲｳｴｵ", u"ｶﾞ"}},
        {u"ja-JP", u"…………", 3, 4, {u"………", u"…"}}, // where nothing else is, it can't be helped
        {u"ja-JP", u"一二『三』", 3, 4, {u"一二", u"『三』"}},
        {u"ja-JP", u"一二三 四", 3, 4, {u"一二三 ", u"四"}},
        // A name from right to left that is broken goes on in its own direction.
        {u"en-US", u"\u2068שלוםשלום שלום\u2069 10", 5, 4, {u"\u2068שלוםשלום", u"\u2068שלום\u2069 10"}},
        // What is torn would be read as another number or word.
        {u"ja-JP", u"人は8,726人", 4, 4, {u"人は", u"8,726人"}},
        {u"ja-JP", u"台が100万台", 4, 4, {u"台が", u"100万台"}},
        {u"ja-JP", u"計１２３人", 3, 4, {u"計", u"１２３", u"人"}},
        {u"ja-JP", u"変化+20%の", 3, 4, {u"変化", u"+20%の"}},
        {u"ja-JP", u"前のzorovozで", 5, 4, {u"前の", u"zorovozで"}},
        {u"ja-JP", u"一12345678", 3, 4, {u"一", u"123456", u"78"}}, // longer than a line
        // The last sentence isn't torn where it fits into a line.
        {u"ja-JP", u"一!!二三四", 3, 4, {u"一!!", u"二三四"}},
        {u"ja-JP", u"一…二三四。", 3, 4, {u"一…", u"二三四。"}},
        {u"ja-JP", u"一。二三四五", 3, 2, {u"一。二", u"三四五"}},
        {u"ja-JP", u"『一。』二三四", 4, 4, {u"『一。』", u"二三四"}},
        // Lines end where a reader pauses, unless the text needed another page for it.
        {u"ja-JP", u"レビューをお願いしています!", 11, 4, {u"レビューを", u"お願いしています!"}},
        {u"ja-JP", u"会場に足を運んでみましょう。", 12, 4, {u"会場に足を", u"運んでみましょう。"}},
        {u"ja-JP", u"研究ﾃﾞｰﾀが必要", 3, 4, {u"研究", u"ﾃﾞｰﾀが", u"必要"}},
        {u"ja-JP", u"研究データが必要です", 5, 2, {u"研究データ", u"が必要です"}},
        {u"ja-JP", u"研究データが必要です", 5, 3, {u"研究", u"データが", u"必要です"}},
        {u"ja-JP",
         u"一/研究データが必要です|二",
         5,
         3,
         {u"一", u"", u"", u"研究データ", u"が必要です", u"二"}},
        {u"ja-JP", u"新しい企画書をまとめます。", 5, 4, {u"新しい", u"企画書を", u"まとめます。"}},
        {u"ja-JP",
         u"更に掘り下げていきたいと思います。",
         11,
         2,
         {u"更に掘り下げていきたい", u"と思います。"}},
        {u"ja-JP",
         u"発売が待ち遠しくてたまりませんでした。",
         13,
         3,
         {u"発売が待ち遠しくて", u"たまりませんでした。"}},
        {u"ja-JP", u"企画は誰にやってもらいましょう。", 14, 2, {u"企画は誰に", u"やってもらいましょう。"}},
        {u"ja-JP",
         u"力不足だったようです。ご迷惑をおかけしてごめんなさい…",
         14,
         4,
         {u"力不足だったようです。", u"ご迷惑をおかけして", u"ごめんなさい…"}},
        {u"ja-JP",
         u"独創性アップに挑戦したいのですが。",
         14,
         4,
         {u"独創性アップに", u"挑戦したいのですが。"}},
        {u"ja-JP",
         u"この仕事の完成も早くなりそうですね!!",
         14,
         4,
         {u"この仕事の完成も", u"早くなりそうですね!!"}},
        {u"ja-JP",
         u"各種テクノロジーは使うときに研究データが必要ですが何度でも使えますよ。",
         14,
         4,
         {u"各種テクノロジーは使うときに", u"研究データが必要ですが", u"何度でも使えますよ。"}},
        {u"ja-JP", u"テストも赤点になって", 6, 4, {u"テストも", u"赤点になって"}},
        {u"ja-JP", u"ゲームも楽しませてもらいました。", 13, 6, {u"ゲームも", u"楽しませてもらいました。"}},
        // Before such an ending, if a word were torn otherwise.
        {u"ja-JP",
         u"ということで心配していたのですが、すっかりハマってしまいました。",
         13,
         4,
         {u"ということで心配していたの", u"ですが、すっかりハマって", u"しまいました。"}},
        // A pair of units that makes one character stays together.
        {u"ja-JP", u"一二\U00020BB7三四", 3, 4, {u"一二\U00020BB7", u"三四"}},
        {u"ja-JP", u"一…\U00020BB7三四", 3, 4, {u"一…", u"\U00020BB7三四"}},
        {u"ja-JP", u"ｱﾞﾞﾞﾞﾞﾞﾞ二", 3, 4, {u"ｱﾞﾞﾞﾞﾞﾞﾞ", u"二"}}, // however wide it is
        {u"en-US",
         u"Our game is the talk of the town, today and tomorrow",
         8,
         4,
         {u"Our game is the talk", u"of the town, today", u"and tomorrow"}},
        {u"en-US", u"Incomprehensibilities", 5, 4, {u"Incomprehe", u"nsibilities"}},
    };
    for (const Case& c : cases) {
        Speak(c.Language);
        FillPages(c.Text, 0, c.Width, c.Height);
        EXPECT_EQ(Lines(), c.Lines) << ToUtf8(c.Text);
    }
}

TEST_F(TalkTest, LetsNothingHangWhereAWindowIsFull) {
    FillPages(u"一二三。四", 0, 3, 3, false);
    EXPECT_EQ(Lines(), (std::vector<String>{u"一二", u"三。四"}));
}

// What a page holds mustn't depend on the window, whose letters have whole pixels.
TEST_F(TalkTest, BreaksLinesAlikeInEveryWindow) {
    const struct {
        const char16_t *Language, *Text;
    } talks[] = {
        {u"ja-JP", u"ｱﾝｹｰﾄによると、Picoのｹﾞｰﾑは20代の男性に人気があるようですが…次はどうしましょう!?"},
        {u"en-US", u"Researchers say that we haven't released a game for 10 weeks, and that our fans are "
                   u"leaving... What shall we do about it, little willful illiterate fellows?"}};
    for (const auto& talk : talks) {
        Speak(talk.Language);
        std::set<std::vector<String>> ways;
        for (const int width : {240, 299, 333, 480, 719, 1080}) {
            device.Resize(width, width * 7 / 6);
            device.Frames();
            AddKaiwa(talk.Text, 0);
            ways.insert(Lines());
        }
        EXPECT_EQ(ways.size(), 1u) << ToUtf8(talk.Text);
    }
}

TEST_F(TalkTest, OpensTheConversationOfASpeaker) {
    Speak(u"ja-JP");
    KeyState::KeyPress = 1;
    FillPages(u"説明", 0, 15, 2);
    EXPECT_EQ(KeyState::KeyPress, 1) << "a held arrow stops where texts are only laid out";
    EXPECT_EQ(FlowState::ModeForm, 0);
    EXPECT_EQ(KaiwaName, u"");
    AddKaiwa(u"おはよう", 17);
    EXPECT_EQ(KeyState::KeyPress, 0);
    EXPECT_EQ(FlowState::ModeForm, ScreenNumber::Conversation);
    EXPECT_EQ(KaiwaMoforiForm, ScreenNumber::Project);
    EXPECT_EQ(KaiwaName, u"筆野ふで子");
    EXPECT_EQ(KaiwaFaceG, -2);
}

TEST_F(TalkTest, EndsATextThatIsTooLong) {
    String text;
    for (int page = 0; page < 50; ++page) {
        text += u"一|二/";
    }
    AddKaiwa(text, 0);
    EXPECT_EQ(KaiwaMax, 80);
    EXPECT_EQ(FlowState::ModeForm, ScreenNumber::Conversation);
}

// As the names in a save that somebody has forged can make it: each line only looks at what is near its end.
TEST_F(TalkTest, EndsSentencesWithoutEnd) {
    String text;
    for (int sentence = 0; sentence < 10'000; ++sentence) {
        text += u"とても良いですね。";
    }
    AddKaiwa(text, 0);
    EXPECT_EQ(KaiwaMax, 80);
    std::erase(text, u'。');
    AddKaiwa(text, 0);
    EXPECT_EQ(KaiwaMax, 80);
}

TEST_F(TalkTest, TellsPackagedConversations) {
    Speak(u"ja-JP");
    talks_ = {u"はじめ\t-3\tよく来た", u"荷物\t-4\t<0>が<br>届いたよ<po=m>\tまた来る"};
    AddKaiwaTalkData(u"荷物", u"机");
    EXPECT_EQ(Lines(), (std::vector<String>{u"机が", u"届いたよ", u"", u"", u"また来る"}));
    EXPECT_EQ(KaiwaName, u"ゾルベ工務店");
    EXPECT_EQ(KaiwaBodyG, -4);
    EXPECT_EQ(GetTalkIndex(u"荷"), -1);
    EXPECT_THROW(AddKaiwaTalkData(u"荷", u""), std::exception);
}

TEST_F(TalkTest, KeepsSixteenMessages) {
    for (int32_t i = 0; i < 17; ++i) {
        AddMessage(Text(i), i);
    }
    EXPECT_EQ(MessageText[15], u"15");
    MessageTime[3] = 0;
    AddMessage(u"新しい");
    EXPECT_EQ(MessageText[3], u"新しい");
    EXPECT_EQ(MessageTime[3], MessageMaxTime[3]);
    EXPECT_EQ(MessageGraph[3], -1);
}

} // namespace
} // namespace game
