#include "game/sim/Talk.h"

#include <algorithm>
#include <ranges>

#include "framework/core/Direction.h"
#include "framework/core/JNumber.h"
#include "framework/core/JRandom.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Font.h"
#include "framework/text/LineEnd.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"
#include "platform/engine/Characters.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t FullWidth = 12; // pixels of a kana or kanji

// Where the first line of a paragraph ends, and where the next one begins.
struct LineBreak {
    size_t End, Next;
    bool IsTorn = false; // within a phrase
};

// A paragraph's lines, and how many of them end within a phrase.
struct Lines {
    std::vector<StringView> Texts;
    int32_t Torn = 0;
};

// A text is measured for one window, so that lines break alike in all of them.
float Width(StringView text) {
    constexpr float ScreenScale = 200;
    return Font().Fitting().PlainWidth(text, ScreenScale);
}

// How much of a text finds room in a line. What lies far behind the line isn't measured.
size_t Room(StringView text, int32_t limit) {
    const auto fits = [&](size_t length) {
        return Width(platform::Characters::Beginning(text, length)) < float(limit) + 0.01f;
    };
    size_t most = 16;
    while (most < text.size() && fits(most)) {
        most *= 2;
    }
    const auto lengths = std::views::iota(size_t(1), std::min(most, text.size()) + 1);
    return size_t(std::ranges::partition_point(lengths, fits) - lengths.begin());
}

bool IsOneLine(StringView text, int32_t limit, bool hanging) {
    const size_t room = Room(text, limit);
    return room == text.size() || (room + 1 == text.size() && LineEnd(text, room, hanging) == text.size());
}

LineBreak FirstBreak(StringView paragraph, int32_t limit, bool hanging) {
    const size_t room = Room(paragraph, limit);
    if (room == paragraph.size()) {
        return {room, room};
    }
    if (!Language::Japanese()) {
        const size_t space = paragraph.rfind(u' ', room);
        if (space != paragraph.npos && space > 0) {
            return {space, space + 1};
        }
    }
    const size_t end = LineEnd(paragraph, room, hanging);
    const size_t sentence = paragraph.substr(0, end).find_last_of(u"。…!?！？") + 1;
    if (sentence > 0 && sentence < end && IsOneLine(paragraph.substr(sentence), limit, hanging) &&
        LineEnd(paragraph, sentence, false) == sentence) {
        return {sentence, sentence}; // the last sentence stays whole
    }
    if (end > 0) {
        return {end, end};
    }
    // A word that is too long for any line is cut between its characters.
    using platform::Characters;
    const size_t cut =
        std::max(Characters::Beginning(paragraph, room).size(), Characters::After(paragraph, 0));
    return {cut, cut};
}

// Whether a paragraph that goes on at `earlier` needs no more lines than one that goes on at `later`. Only
// the next lines are looked at: forged names can make a paragraph of any length.
bool FitsAsWell(StringView paragraph, size_t earlier, size_t later, int32_t limit, bool hanging) {
    constexpr int32_t Ahead = 12;
    const auto next = [&](size_t begin) {
        return begin + FirstBreak(paragraph.substr(begin), limit, hanging).Next;
    };
    for (int32_t line = 0; line < Ahead && earlier < later && later < paragraph.size(); ++line) {
        earlier = next(earlier);
        later = next(later);
    }
    return earlier >= later;
}

// How much is done to keep words whole. See PhraseEnds for weak ends.
enum class Care { Usual, WeakEnds, MoreLines };

// Japanese lines end where a reader pauses, if the paragraph gets no more lines by it, or may get some.
LineBreak ReadableBreak(StringView paragraph, int32_t limit, bool hanging, Care care) {
    const LineBreak line = FirstBreak(paragraph, limit, hanging);
    if (!Language::Japanese() || line.Next == paragraph.size()) {
        return line;
    }
    constexpr size_t Ahead = 16; // what lies further on doesn't change the phrases
    const std::vector<size_t> ends = PhraseEnds(paragraph.substr(0, line.End + Ahead), care != Care::Usual);
    const auto behind = std::ranges::upper_bound(ends, line.End);
    if (behind == ends.begin() ||
        (care != Care::MoreLines && !FitsAsWell(paragraph, behind[-1], line.Next, limit, hanging))) {
        return {line.End, line.Next, true};
    }
    return {behind[-1], behind[-1]};
}

Lines Break(StringView paragraph, int32_t limit, bool hanging, size_t most, Care care) {
    Lines lines;
    for (bool more = true; more && lines.Texts.size() < most; more = !paragraph.empty()) {
        const LineBreak line = ReadableBreak(paragraph, limit, hanging, care);
        lines.Texts.push_back(paragraph.substr(0, line.End));
        lines.Torn += line.IsTorn;
        paragraph.remove_prefix(line.Next);
    }
    return lines;
}

// So many lines as the pages have on which these stand.
template <class Number> Number LinesOfPages(Number lines, Number linesOfPage) {
    return (lines + linesOfPage - 1) / linesOfPage * linesOfPage;
}

// What is said up to the end of a page. Where words would be torn, a paragraph takes some of the lines that
// stay free on the last page. Lines that find no room in the longest of conversations aren't said.
std::vector<Lines> Paragraphs(StringView text, int32_t limit, bool hanging, size_t linesOfPage, size_t most) {
    std::vector<StringView> texts;
    std::vector<Lines> paragraphs;
    size_t count = 0;
    for (size_t begin = 0, end = 0; end != text.npos && count < most; begin = end + 1) {
        end = text.find(u'|', begin);
        texts.push_back(text.substr(begin, end - begin));
        paragraphs.push_back(Break(texts.back(), limit, hanging, most - count, Care::Usual));
        count += paragraphs.back().Texts.size();
    }
    const size_t room = std::min(LinesOfPages(count, linesOfPage), most);
    for (size_t i = 0; i < texts.size(); ++i) {
        Lines& lines = paragraphs[i];
        for (const Care care : {Care::WeakEnds, Care::MoreLines}) {
            if (lines.Torn == 0) {
                break;
            }
            const size_t mine = room - (count - lines.Texts.size());
            Lines better = Break(texts[i], limit, hanging, mine + 1, care);
            if (better.Torn < lines.Torn && better.Texts.size() <= mine) {
                count += better.Texts.size() - lines.Texts.size();
                lines = std::move(better);
            }
        }
    }
    return paragraphs;
}

String Pages(const std::vector<String>& talk) {
    String text;
    for (size_t page = 2; page < talk.size(); ++page) {
        text += (page > 2 ? u"/" : u"") + talk[page];
    }
    return StringUtil::Replace(StringUtil::Replace(text, u"<br>", u"|"), u"<po=m>", u"");
}

std::vector<String> Fields(StringView talk) {
    return StringUtil::Split(talk, u"\t", false, false, false);
}

// What some of the packaged conversations add to their pages.
String Addition(StringView tag) {
    if (tag == u"設備変更_ｵﾌｨｽ以外") {
        static JRandom random; // no rule depends on it
        const Languages language = Language::GetLanguage();
        const bool apart = language == Languages::German || language == Languages::Portuguese ||
                           language == Languages::Spanish;
        return (apart ? u" " : u"") + Talk::GetTalkTexts(Text(u"設備変更_ｵﾌｨｽ以外_0", random.NextInt(4)));
    }
    if (tag == u"ﾊﾞﾅﾅ到着_0" || tag == u"ﾊﾞﾅﾅ到着_1" || tag == u"ﾊﾞﾅﾅ到着_2") {
        return u"/" + Talk::GetTalkTexts(u"ﾊﾞﾅﾅ到着_back");
    }
    if (tag == u"依頼達成") {
        const String offer =
            Language::LT(u"通知を'許可'していただくと<br>ゲーム内のお知らせが届いたり<br>ﾊﾞﾅﾅGETのチャン"
                         u"スが増えるかもしれません");
        return u"/" + StringUtil::Replace(offer, u"<br>", u"|");
    }
    return {};
}

} // namespace

void Talk::AddKaiwa(StringView text, int32_t back) {
    AddKaiwa(text, back, Language::LT(u"筆野ふで子"), -2, -2);
}

void Talk::Answer(int32_t syain, StringView text, int32_t back) {
    using S = StaffState;
    AddKaiwa(text, back, S::SyainName[syain], S::SyainFaceG[syain], S::SyainBodyG[syain]);
}

void Talk::AddKaiwa(StringView text, int32_t back, StringView name, int32_t face, int32_t body) {
    FillPages(text, back, 14, 4);
    KaiwaName = name;
    KaiwaFaceG = face;
    KaiwaBodyG = body;
    KeyState::KeyPress = 0;
    FlowState::ModeForm = ScreenNumber::Conversation;
}

void Talk::FillPages(StringView text, int32_t back, int32_t width, int32_t linesOfPage, bool hanging) {
    KaiwaName.clear();
    KaiwaFaceG = KaiwaBodyG = -1;
    KaiwaMoforiForm = back;
    KaiwaPage = KaiwaMax = 0;
    for (String& line : KaiwaLine) {
        line.clear();
    }
    for (size_t begin = 0, end = 0; end != text.npos; begin = end + 1) {
        end = text.find(u'/', begin);
        const size_t most = size_t(KaiwaLine.size() - KaiwaMax);
        for (const Lines& lines : Paragraphs(text.substr(begin, end - begin), FullWidth * width, hanging,
                                             size_t(linesOfPage), most)) {
            AddLines(lines.Texts);
        }
        if (end != text.npos) {
            KaiwaMax = std::min(LinesOfPages(KaiwaMax, linesOfPage), KaiwaLine.size());
        }
    }
}

void Talk::AddLines(std::span<const StringView> paragraph) {
    bool insideName = false; // whose direction goes on in the next line
    for (const StringView line : paragraph) {
        String& text = KaiwaLine[KaiwaMax++];
        text = Text(insideName ? StringView(&IsolateBegin, 1) : StringView(), line);
        const size_t mark = text.find_last_of(Text(IsolateBegin, IsolateEnd));
        insideName = mark != text.npos && text[mark] == IsolateBegin;
    }
}

void Talk::AddKaiwaTalkData(StringView tag, StringView arguments) {
    const std::vector<String> talk = Fields(FindTalk(tag, arguments));
    const int32_t speaker = JInteger::Parse(At(talk, 1));
    AddKaiwa(Pages(talk) + Addition(tag), ScreenNumber::Office, GetHumanTalkName(speaker), speaker, speaker);
}

String Talk::GetTalkTexts(StringView tag, StringView arguments) {
    return Pages(Fields(FindTalk(tag, arguments)));
}

String Talk::FindTalk(StringView tag, StringView arguments) {
    const String& talk = At(talks_, GetTalkIndex(tag));
    return arguments.empty() ? talk : StringUtil::Replace(talk, arguments);
}

int32_t Talk::GetTalkIndex(StringView tag) {
    const auto talk = std::ranges::find_if(
        talks_, [&](StringView each) { return each.substr(0, each.find(u'\t')) == tag; });
    return talk == talks_.end() ? -1 : int32_t(talk - talks_.begin());
}

String Talk::GetHumanTalkName(int32_t speaker) {
    switch (speaker) {
    case -5:
    case -3:
        return Language::LT(u"ポコタン博士");
    case -4:
        return Language::LT(u"ゾルベ工務店");
    case -2:
        return Language::LT(u"筆野ふで子");
    default:
        return KaiwaHumanSetName[speaker];
    }
}

void Talk::AddMessage(StringView text, int32_t icon) {
    constexpr int32_t Shown = 96;
    const auto free = std::ranges::find(MessageTime, 0);
    if (free == MessageTime.end()) {
        return;
    }
    const int32_t slot = int32_t(free - MessageTime.begin());
    MessageText[slot] = text;
    MessageTime[slot] = MessageMaxTime[slot] = Shown;
    MessageGraph[slot] = icon;
}

} // namespace game
