// What the pages of the bottom bar tell, and which screens they open.
#include <algorithm>

#include "framework/core/StringUtil.h"
#include "framework/text/TextLayout.h"
#include "game/menus/ConsoleDetails.h"
#include "game/menus/Writing.h"
#include "game/screen/BottomBar.h"
#include "game/screen/Counters.h"
#include "game/sim/Lists.h"
#include "game/state/Amounts.h"
#include "game/state/ScreenNumber.h"
#include "game/view/KeptText.h"
#include "game/view/MyFormBase.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

// The colours are ARGB. With an alpha of FF the literals don't fit a signed 32-bit number, hence
// the casts.
constexpr int32_t TextColor = int32_t(0xFF1E1E1E), LabelColor = int32_t(0xFF3C64C8),
                  WarningColor = int32_t(0xFFFF1E1E);
constexpr int32_t SecondLine = 17;                                  // below a page's top
constexpr int32_t GameParameters = 4;                               // fun, originality, graphics, sound
// LatestWeek is the x of the newest bar, and older ones go left from there. At the widest step the
// twelfth week stands at 221 - 9 * 11 = 122, still right of the divider at 116.
constexpr int32_t MostWeeks = 12, LatestWeek = 221, WidestStep = 9; // of a sale, and where its weeks stand

// A text that becomes smaller where it needs more room than it has.
void Label(Graphics& g, StringView text, int32_t x, int32_t y, int32_t width, int32_t color = LabelColor,
           int32_t anchor = Graphics::ANCHOR_MIDDLE) {
    TextLayout::Draw(g, text, float(x), float(y), float(width), 12, color, 0, anchor);
}

void Value(Graphics& g, StringView text, int32_t right, int32_t y, int32_t color = TextColor) {
    g.DrawString(text, float(right), float(y), Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP, color);
}

void Divider(Graphics& g, int32_t x, int32_t top) {
    g.FillRect(float(x), float(top), 1, 31, int32_t(0xFFBFCBDA));
}

// Rounds towards zero and isn't capped, so 3 of 2 is 150. The product is made in 64 bits because
// part * 100 would overflow from about 21 million on. A whole of 0 gives 0 instead of a division
// by zero.
int32_t Percent(int32_t part, int32_t whole) {
    return whole == 0 ? 0 : int32_t(int64_t(part) * 100 / whole);
}

const String& PercentText(int32_t percent) {
    static KeptText text;
    return text.Get({percent}, [percent] { return Text(percent, u'%'); });
}

// How much of all that is asked for has been reached.
template <class Targets> int32_t Reached(const Targets& targets) {
    // Parameters without a target are left out of both sums, so points there don't count. With
    // targets of 40, 0, 60, 0 and values of 20, 90, 30, 5 this is 50 of 100, so 50 percent. The
    // sums are compared, not the single parameters: too much of one that is asked for makes up for
    // too little of another.
    int32_t reached = 0, asked = 0;
    for (int32_t i = 0; i < GameParameters; ++i) {
        if (targets[i] > 0) {
            reached += ProjectState::KikakuPara[i];
            asked += targets[i];
        }
    }
    return Percent(reached, asked);
}

} // namespace

// What a page shows, and where select leads from there.
struct BottomBar::Page {
    // Both get the slot that InfoList holds for the page. Pages that tell of one thing only, such
    // as the year or the project, ignore it.
    void (*Draw)(Graphics& g, int32_t top, int32_t slot);
    void (*Open)(int32_t slot);
};

// The pages by their BarPage.
const BottomBar::Page& BottomBar::PageOf(int32_t index) {
    // The rows are found by number, so their order must be that of BarPage. The assertion below
    // checks only how many there are, not their order.
    static constexpr Page pages[] = {
        {DrawProject, OpenProject},
        {DrawGameOnSale, OpenGameOnSale},
        {DrawYear, [](int32_t) { Lists::OpenMarket(); }},
        {DrawConsole, OpenConsole},
    };
    static_assert(std::size(pages) == BarPage::Count, "each BarPage needs a row here, in its order");
    // The index counts the pages that the bar holds now. InfoMode turns it into a BarPage, while
    // InfoList has the slot under the same index.
    return At(pages, InfoMode[index]);
}

void BottomBar::DrawPage(Graphics& g, int32_t page, int32_t top) {
    PageOf(page).Draw(g, top, InfoList[page]);
}

void BottomBar::OpenPage() {
    PageOf(InfoIndex).Open(InfoList[InfoIndex]);
}

// The company's year

void BottomBar::DrawYear(Graphics& g, int32_t top, int32_t) {
    constexpr int32_t Left = 8, ValuesEnd = 134, Gap = 4;
    static constexpr StringView labels[] = {u"年間販売", u"年間利益"};
    int32_t profit = 0;
    for (const auto& category : SyusiList) {
        // Of each category the first entry of row 0 counts for the profit and that of row 1
        // against it. The sum can fall below zero, which turns the figure red further down.
        profit += category[0][0] - category[1][0];
    }
    static KeptText keptCopies, keptMoney;
    const String &copies = keptCopies.Get({SyukkaList[0]}, [] { return Amounts::UNI(u"本", SyukkaList[0]); }),
                 &money = keptMoney.Get({profit}, [profit] { return Amounts::YEN(u"万", profit); });
    Value(g, copies, ValuesEnd, top);
    Value(g, money, ValuesEnd, top + SecondLine, profit < 0 ? WarningColor : TextColor);
    {
        // The labels get what the longer of the two values leaves free. A value 60 wide leaves 134
        // - 60 - 4 - 8 = 62, one of 80 only 42. The font is chosen for both labels together so
        // that they have the same size, and for 56 at most even where there is more room. The
        // braces end its life before the right half is drawn.
        const int32_t room = ValuesEnd - std::max(g.StringWidth(copies), g.StringWidth(money)) - Gap - Left;
        const auto font = Writing::PushCommonFont(g, labels, 12, std::min(room, 56));
        Label(g, labels[0], Left, top, room);
        Label(g, labels[1], Left, top + SecondLine, room);
    }
    Divider(g, 140, top);
    // With no work counted the right half says that nothing is in development. Otherwise
    // KikakuMode decides what stands there.
    if (KikakuSigotoNow == 0) {
        Label(g, u"新規開発なし", 152, top + 8, 71, TextColor,
              Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    } else {
        DrawProgress(g, top);
    }
}

// The project's progress, beside the company's figures.
void BottomBar::DrawProgress(Graphics& g, int32_t top) {
    // Games place their own figures and return from inside the switch. Contracts and consoles only
    // set percent and break, and share the number and the bar drawn at the end. A mode without a
    // case returns before that, so the right half stays empty.
    constexpr int32_t Left = 146, Right = 229;
    int32_t percent = 0;
    switch (KikakuMode) {
    case Project::Game:
        // A KikakuSeries of -1 marks a new title, all other values a sequel.
        Label(g, KikakuSeries == -1 ? u"新作開発中" : u"続編開発中", Left, top, 60);
        percent = Percent(KikakuSigotoNow, KikakuSigotoMax);
        Value(g, PercentText(percent), Right, top);
        Paint::DrawProgress(g, percent, 149, top + 20);
        return;
    case Project::BugRemoval:
    case Project::FinishedGame: {
        static KeptText bugs;
        const int32_t left = KikakuPara[Project::Bugs];
        Label(g, KikakuSeries == -1 ? u"新作開発中" : u"続編開発中", Left, top, 84);
        Label(g, u"残ﾊﾞｸﾞ", 173, top + SecondLine, 30, WarningColor);
        Value(g, bugs.Get({left}, [left] { return Text(left); }), 227, top + SecondLine);
        return;
    }
    case Project::Contract: {
        static KeptText weeks;
        const int32_t left = ZyuchuSimekiri[KikakuZyuchu];
        Label(g, u"受注", Left, top, 26);
        Label(g, weeks.Get({left}, [left] { return Language::LT(u"納期 <0>週", left); }), 173, top, 57,
              TextColor, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
        // Contracts and consoles are measured by how much of their targets is reached, not by the
        // work done as an own game is.
        percent = Reached(ZyuchuPara[KikakuZyuchu]);
        break;
    }
    case Project::ConsoleFirstHalf:
    case Project::ConsoleSecondHalf:
        Label(g, KikakuMode == Project::ConsoleFirstHalf ? u"ﾊｰﾄﾞ 前半工程" : u"ﾊｰﾄﾞ 後半工程", Left, top,
              84);
        percent = Reached(KikakuNewHardPara);
        break;
    default:
        return;
    }
    g.DrawString(PercentText(percent), 158, float(top + SecondLine),
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, TextColor);
    Paint::DrawProgress(g, percent, 178, top + 19);
}

// A game on sale

void BottomBar::OpenGameOnSale(int32_t slot) {
    // The list has to be made before the search, as StatusX is the place of the game in List and
    // not its number. If the game isn't found, the first entry stays selected.
    Lists::Games();
    StatusX = 0;
    for (int32_t i = 0; i < ListMax; ++i) {
        if (List[i] == HanbaiGame[slot]) {
            StatusX = i;
        }
    }
    StatusY = FormX = FormY = FormPageNow = ModeFormBack = 0;
    ModeForm = ScreenNumber::ProductDetails;
}

void BottomBar::DrawGameOnSale(Graphics& g, int32_t top, int32_t slot) {
    const int32_t game = HanbaiGame[slot];
    if (game < 0) {
        return; // gone from the shops since the pages were listed
    }
    static KeptText copies;
    const int32_t sold = GameSyukka[game];
    Paint::DrawImage(g, Pictures::imgMain, 6, top - 1, 0, 69, 14, 14);
    DrawTitle(g, top, GameTitle[game]);
    // Japanese writes the number with its counter for copies. In other languages JG_hon makes the
    // whole text.
    Value(
        g,
        copies.Get({sold},
                   [sold] { return Language::Japanese() ? Amounts::UNI(u"本", sold) : Paint::JG_hon(sold); }),
        110, top + SecondLine);
    Divider(g, 116, top);
    // This relies on the order of the MarketStage values: only stages before Gone have bars and a
    // place in the charts. From Gone on, title and copies stand alone.
    if (GameEnabled[game] < MarketStage::Gone) {
        // The bars of a long sale stand side by side, and leave the place in the charts its room.
        const int32_t weeks = Weeks(slot), step = weeks > 6 ? 5 : WidestStep;
        DrawSales(g, top, slot, 0, step);
        DrawChart(g, top, slot, step);
        // The x of the oldest week shown is where the label has to end.
        DrawChartPlace(g, top, slot, LatestWeek - step * (weeks - 1));
    }
}

// A long title becomes smaller, but only as far as it can be read; then it is cut.
void BottomBar::DrawTitle(Graphics& g, int32_t top, const String& title) {
    constexpr int32_t Left = 26, Width = 87, SmallestFont = 8;
    // The smallest font is set first, to learn whether the title fits at all. If it doesn't, it is
    // drawn in that font and clipped at 87. If it does, the normal size is set on top and Label
    // makes the text only as small as it needs to be.
    const auto small = MyFormBase::PushFontSize(g, SmallestFont);
    if (g.StringWidth(title) > Width) {
        g.ClipRect(Left, float(top), Width, 12, true);
        g.DrawString(title, Left, float(top + 6), Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE, TextColor);
        g.PopClip();
    } else {
        const auto normal = MyFormBase::PushFontSize(g, 12);
        Label(g, title, Left, top, Width, TextColor);
    }
}

// The weeks since the game came out, as far as they are shown.
int32_t BottomBar::Weeks(int32_t slot) {
    int32_t weeks = MostWeeks;
    // Index 0 is the latest week. Weeks are dropped from the oldest end while they have neither
    // sales nor a place, so an empty week between others still counts: with sales in weeks 0, 1
    // and 4 only, the answer is 5. It is at least 1, which keeps the caller's weeks - 1 from going
    // below zero.
    while (weeks > 1 && HanbaiWeekly[slot][weeks - 1] == 0 && HanbaiChart[slot][weeks - 1] == 0) {
        --weeks;
    }
    return weeks;
}

// Twelve weeks, the latest one at the right, in the scale that holds the best of them.
void BottomBar::DrawSales(Graphics& g, int32_t top, int32_t slot, int32_t least, int32_t step) {
    constexpr int32_t Height = 31;
    static constexpr int32_t Scales[] = {1000, 5000, 10000, 50000, 100000, 300000, 500000, 750000};
    const auto& sales = HanbaiWeekly[slot];
    const int32_t best = *std::max_element(sales.begin(), sales.begin() + MostWeeks);
    // Takes the first scale that is larger than the best week, not equal to it: a best of 1000 is
    // drawn in the scale of 5000. From 750000 on the whole is a million, or the best week itself
    // if that is more, so no bar becomes higher than 31.
    const int32_t* scale = std::upper_bound(std::begin(Scales), std::end(Scales), best);
    const int64_t whole = scale != std::end(Scales) ? *scale : std::max(best, 1'000'000);
    for (int32_t week = 0; week < MostWeeks; ++week) {
        if (sales[week] > 0) {
            // In the scale of 5000, 3000 copies make 3000 * 31 / 5000 = 18 pixels. The product
            // needs 64 bits. Few sales can round down to no height, and `least` then decides
            // whether a bar is seen: games pass 0, the console 1. Subtracting the height from the
            // bottom line lets the bars grow upwards.
            const int32_t height = std::max(int32_t(sales[week] * int64_t(Height) / whole), least);
            Paint::DrawImage(g, Pictures::imgMain, LatestWeek - step * week, top + Height - height, 84, 183,
                             6, height);
        }
    }
}

// The places in the charts, the first one on top.
void BottomBar::DrawChart(Graphics& g, int32_t top, int32_t slot, int32_t step) {
    const auto& places = HanbaiChart[slot];
    for (int32_t week = 1; week < MostWeeks; ++week) {
        // A place of 0 means that the game wasn't in the charts that week. A line needs both its
        // ends, so such a week leaves a gap.
        if (places[week] > 0 && places[week - 1] > 0) {
            // This is the middle of the older week's marker, and x + step that of the newer one's.
            const int32_t x = LatestWeek + 3 - step * week;
            g.DrawLine(float(x), float(top - 1 + places[week]), float(x + step),
                       float(top - 1 + places[week - 1]), 1, int32_t(0xFF05FF05));
        }
    }
    // The markers have a loop of their own so that they lie on top of all the lines. Each is 3
    // high and begins one pixel above its line, so the line meets its middle row.
    for (int32_t week = 0; week < MostWeeks; ++week) {
        if (places[week] > 0) {
            const float x = float(LatestWeek + 1 - step * week), y = float(top - 2 + places[week]);
            g.FillRect(x, y, 4, 3, int32_t(0xFF28B928));
            g.FillRect(x + 1, y + 1, 2, 1, Graphics::WHITE);
        }
    }
}

void BottomBar::DrawChartPlace(Graphics& g, int32_t top, int32_t slot, int32_t right) {
    constexpr int32_t LastPlace = 30, Left = 120, Gap = 2;
    // The place told is that of index 1, the week before the latest, although the chart itself
    // begins at index 0.
    const int32_t game = HanbaiGame[slot], place = HanbaiChart[slot][1];
    const bool listed = place != 0 && (EventCall[Past::FirstWeekSeen] != 0 || TimeDay - GameDay[game] > 1);
    static KeptText text;
    // The first case that fits wins, so the end of the sale hides the place. Otherwise 12 is told
    // as a number, 31 as outside the charts, and a game that isn't listed gets dashes. The view
    // can point into the kept text, which is static and so outlives the drawing.
    const StringView label =
        GameEnabled[game] == MarketStage::Ended ? u"販売終了"
        : !listed                               ? u"ﾁｬｰﾄ --位"
        : place > LastPlace
            ? u"ﾁｬｰﾄ 圏外"
            : StringView(text.Get({place}, [place] { return Language::LT(u"ﾁｬｰﾄ <0>位", place); }));
    Label(g, label, Left, top, right - Gap - Left);
}

// The own console

void BottomBar::OpenConsole(int32_t) {
    // As with the games, the list is made first and StatusX is a place in it. The entries are
    // compared by their HardPoint, because MyHardPoint isn't the number of a console.
    Lists::Consoles();
    StatusX = 0;
    for (int32_t i = 0; i < HardListMax; ++i) {
        if (HardPoint[HardList[i]] == MyHardPoint) {
            StatusX = i;
        }
    }
    FormPageNow = ConsoleDetails::FromOffice;
    ModeForm = ScreenNumber::ConsoleDetails;
}

void BottomBar::DrawConsole(Graphics& g, int32_t top, int32_t) {
    // HardPointIndex leads from the own HardPoint to the number under which name and sales are
    // kept.
    const int32_t console = HardPointIndex[MyHardPoint], sold = HardSyukka[console];
    static KeptText units;
    Paint::DrawImage(g, Pictures::imgMain, 6, top - 1, 98, 69, 14, 14);
    DrawTitle(g, top, HardName[console]);
    Value(g,
          units.Get({sold},
                    [sold] {
                        // The text is translated with its <0> still in it, and the formatted
                        // number is put there afterwards.
                        return StringUtil::Replace(Language::LT(u"<0>台"), u"<0>", Amounts::UNI(u"", sold));
                    }),
          110, top + SecondLine);
    Divider(g, 116, top);
    // The weekly sales of the own console have a row of their own in the table that also holds
    // those of the games. No label shares this side, so twelve weeks fit at the widest step.
    DrawSales(g, top, MyHardHanbai, 1, WidestStep);
}

// The project

void BottomBar::OpenProject(int32_t) {
    // A console in work has no project screen to open from here; a message says so instead.
    if (MakesConsole()) {
        ModeFormBack = 0;
        ModeCaption = MessageNumber::ConsoleInWork;
        ModeForm = ScreenNumber::Message;
    } else {
        StatusX = 1;
        ModeForm = ScreenNumber::Project;
    }
}

void BottomBar::DrawProject(Graphics& g, int32_t top, int32_t) {
    switch (KikakuMode) {
    case Project::Game:
    case Project::BugRemoval:
    case Project::FinishedGame:
        DrawOwnGame(g, top);
        break;
    case Project::Contract:
        DrawContract(g, top);
        break;
    case Project::ConsoleFirstHalf:
    case Project::ConsoleSecondHalf:
        DrawOwnConsole(g, top);
        break;
    }
}

void BottomBar::DrawOwnGame(Graphics& g, int32_t top) {
    const Pictures::Picture& sheet = Pictures::imgMain;
    const int32_t percent = Percent(KikakuSigotoNow, KikakuSigotoMax), line = top + 18;
    // Bug removal shows a picture instead of the percentage. A finished game goes on to the other
    // branch.
    if (KikakuMode == Project::BugRemoval) {
        Paint::DrawImage(g, sheet, 4, line, 40, 180, 41, 11);
    } else {
        // From 100 on one picture 20 wide takes the place of the digits. Below that the ones stand
        // at 18 and the tens at 9, so the picture at 28 follows directly in both cases.
        if (percent > 99) {
            Paint::DrawImage(g, sheet, 8, line, 112, 139, 20, 11);
        } else {
            Counters::Draw(g, percent, 18, line);
        }
        Paint::DrawImage(g, sheet, 28, line, 101, 139, 11, 11);
    }
    Label(g, KikakuSeries == -1 ? u"新作" : u"続編", 8, top + 1, 36);

    static KeptText expectation, recognition;
    const int32_t hopes = KikakuPara[Project::Expectation], fame = KikakuPara[Project::Recognition];
    Label(g, u"期待度", 52, top + SecondLine, 37);
    Value(g, expectation.Get({hopes}, [hopes] { return Text(hopes); }), 106, top + SecondLine);
    Label(g, u"知名度", 118, top + SecondLine, 38);
    Value(g, recognition.Get({fame}, [fame] { return Text(fame); }), 172, top + SecondLine);

    // Each number begins beside its icon, which isn't as wide as every other one. A hundred and more almost
    // reaches to the next icon.
    const auto draw = [&g](int32_t value, int32_t x, int32_t y, int32_t row) {
        static constexpr Ints<5> Widths{18, 16, 18, 17, 18};
        // Counters::Draw shows three digits at most, so a longer number must not move the ones
        // further right.
        const int32_t number = KikakuPara[value], length = std::min(Counters::Length(number), 3);
        Paint::DrawParameter(g, value, x, y - 5 + Counters::Shake(value));
        // Draw wants the x of the ones, so the start beside the icon is moved by 9 for each
        // further digit. For value 0 at 46, two digits give 46 + 18 + 9 + 2 = 75, with the tens at
        // 66. Three digits go without the gap of 2: the ones stand at 82 and, 10 wide, end at 92,
        // where the next icon begins.
        Counters::Draw(g, number, x + Widths[value] + 9 * (length - 1) + (length < 3 ? 2 : 0), y, value, row);
    };
    for (int32_t i = 0; i < GameParameters; ++i) {
        draw(i, 46 + 46 * i, top + 3, Counters::Black);
    }
    draw(Project::Bugs, 184, top + 19, Counters::Red);
}

void BottomBar::DrawContract(Graphics& g, int32_t top) {
    static KeptText weeks;
    const int32_t left = ZyuchuSimekiri[KikakuZyuchu];
    Label(g, u"受注開発 ", 8, top, 56);
    Label(g, u"納期", 8, top + SecondLine, 26);
    Label(g, weeks.Get({left}, [left] { return Language::LT(u"<0>週", left); }), 34, top + SecondLine, 27,
          TextColor, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    for (int32_t i = 0, y = top + 2; i < GameParameters; ++i) {
        // Only parameters with a target get a row. As y moves on only then, the rows close up: the
        // first stands at top + 2, the second at top + 19, whichever parameters they are.
        if (const int32_t target = ZyuchuPara[KikakuZyuchu][i]; target > 0) {
            DrawTarget(g, i, y, KikakuPara[i], target);
            y += SecondLine;
        }
    }
}

void BottomBar::DrawOwnConsole(Graphics& g, int32_t top) {
    Label(g, u"ﾊｰﾄﾞ開発", 8, top, 56);
    Label(g, KikakuMode == Project::ConsoleFirstHalf ? u"前半工程" : u"後半工程", 8, top + SecondLine, 56);
    for (int32_t i = 0, y = top + 2; i < GameParameters; ++i) {
        // The same closing up as for a contract, with the targets of the new console.
        if (const int32_t target = KikakuNewHardPara[i]; target > 0) {
            DrawTarget(g, i, y, KikakuPara[i], target);
            y += SecondLine;
        }
    }
}

// What a value is, and what it has to be.
void BottomBar::DrawTarget(Graphics& g, int32_t parameter, int32_t y, int32_t value, int32_t target) {
    Paint::DrawParameter(g, parameter, 67, y - 5 + Counters::Shake(parameter));
    Counters::Draw(g, value, 106, y, parameter);
    Paint::DrawImage(g, Pictures::imgMain, 116, y, 109, 116, 11, 11);
    // The ones move right with the length, so the first digit begins at 127 for one, two or three
    // digits, right where the picture before it ends. No value is passed along, so the target
    // doesn't hop with the number on its left.
    Counters::Draw(g, target, 118 + 9 * Counters::Length(target), y);
    Paint::DrawProgress(g, Percent(value, target), 166, y + 1);
}

} // namespace game
