/*
 * Runs a screen of three pages about the company. FormX holds the page, and both Key and Draw
 * branch on it. StatusY is the highlighted row and FormY the number of rows scrolled past, and
 * since the pages share them, Key clears both whenever the page turns. Selecting a row leaves its
 * position in StatusX and sets ModeForm to the screen that comes next.
 */
#include "game/menus/MarketResearch.h"

#include "framework/app/TouchOption.h"
#include "framework/text/TextLayout.h"
#include "game/menus/ConsoleDetails.h"
#include "game/menus/FanTable.h"
#include "game/menus/GenreChoice.h"
#include "game/menus/Ink.h"
#include "game/menus/PageArrows.h"
#include "game/menus/ScrollList.h"
#include "game/menus/Writing.h"
#include "game/sim/BestSeller.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/ExpoState.h"
#include "game/state/GenreState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void MarketResearch::Key() {
    if (StepX() != 0) {
        // Adding Pages before the remainder keeps the result from going negative: from page 0 a
        // step of -1 gives (0 - 1 + 3) % 3 = 2, the last page.
        FormX = (FormX + StepX() + Pages) % Pages;
        FormY = StatusY = 0;
    } else if (FormX == Company) {
        CompanyKey();
    } else if (FormX == Market) {
        MarketKey();
    }
}

void MarketResearch::CompanyKey() {
    if (StepY() != 0) {
        // With just two rows, up and down both mean the other row, so the direction of the step
        // doesn't matter.
        StatusY = 1 - StatusY;
    } else if (KeyFlag == GameKey::Select) {
        FormY = 0;
        StatusX = StatusY; // the best sellers or the accounts
        ModeForm = ScreenNumber::CompanyRecords;
    }
}

void MarketResearch::MarketKey() {
    if (StepY() != 0) {
        // The cursor can rest on a row without a console when the list is short, which is why
        // Select checks Chosen() against HardListMax as well.
        ScrollList::Move(StepY(), HardListMax);
    } else if (KeyFlag == GameKey::Select && ScrollList::Chosen() < HardListMax) {
        ShowConsole();
    }
}

void MarketResearch::ShowConsole() {
    // This is a position in HardList, not the number of a console.
    StatusX = ScrollList::Chosen();
    FormPageNow = ConsoleDetails::FromMarket;
    ModeForm = ScreenNumber::ConsoleDetails;
}

void MarketResearch::Draw(Graphics& g) {
    Paint::DrawWindow(g, 218, 170, 11, Text(Talk::Say(u"市場リサーチ "), FormX + 1, u"/", int32_t(Pages)));
    Paint::DrawBox(g, 18, 85, 219, 195);
    PageArrows::Draw(g, 30, 206, 50);
    switch (FormX) {
    case Company:
        return DrawCompany(g);
    case Fans:
        return DrawFans(g);
    case Market:
        return DrawMarket(g);
    }
}

void MarketResearch::DrawCompany(Graphics& g) {
    Writing::Centred(g, Ink::Text, Talk::Say(u"<0> 会社情報", KaishaName), 15, 70, 210, 12);
    DrawAchievements(g);
    DrawExpoRecord(g);
    DrawFinances(g);
}

// The table holds what is written and where. A label starts at Left, while its value ends at
// Right, so that numbers of different lengths line up.
void MarketResearch::DrawAchievements(Graphics& g) {
    // Counts the states above 1 among the first count entries, so 0 and 1 are both left out: the
    // states 0, 1, 2, 3 give 2.
    const auto known = [](const auto& enabled, int32_t count) {
        return Talk::Say(u"<0>個", int32_t(std::count_if(enabled.begin(), enabled.begin() + count,
                                                         [](int32_t state) { return state > 1; })));
    };
    // Only Japanese puts a counting word after the number.
    const auto games = [](int32_t count) { return Language::Japanese() ? Text(count, u"本") : Text(count); };
    const struct {
        StringView Label;
        String Value;
        int32_t Left, Right, Y;
    } entries[] = {
        {u"会社人気", Text(KaishaNinki), 30, 120, 108},
        {u"発売ｹﾞｰﾑ", games(GameMax), 30, 120, 127},
        {u"殿堂入り", games(KaishaDendou), 30, 120, 146},
        {u"ﾌｧﾝの数", Text(KaishaFanMax), 130, 208, 108},
        {u"ｼﾞｬﾝﾙ ", known(GenreState::ZyanruEnabled, GenreState::ZyanruMax), 148, 208, 127},
        {u"内容 ", known(GenreState::NaiyoEnabled, GenreState::NaiyoMax), 148, 208, 146},
    };
    for (const auto& entry : entries) {
        g.SetColor(Ink::Label);
        Paint::DrawString(g, entry.Label, entry.Left, entry.Y);
        g.SetColor(Ink::Text);
        Paint::DrawString(g, entry.Value, entry.Right, entry.Y, Paint::EndsAt);
    }
    GenreChoice::DrawGenreIcon(g, 130, 115);
    GenreChoice::DrawContentIcon(g, 130, 134);
}

void MarketResearch::DrawExpoRecord(Graphics& g) {
    g.SetColor(Ink::Label);
    Paint::DrawString(g, u"zorovoz記録", 32, 210);
    g.SetColor(Ink::Text);
    Paint::DrawString(g, Amounts::YEN(u"人", ExpoState::GameDexSaiko), 208, 210, Paint::EndsAt);
}

// Both rows lead to the record that they sum up.
void MarketResearch::DrawFinances(Graphics& g) {
    constexpr int32_t Left = 104;
    g.SetColor(Ink::Row);
    // The rows are 19 pixels apart, so the highlight starts at 152 for row 0 and at 171 for row 1.
    // It is filled before the texts, which it would otherwise cover.
    Paint::FillRect(g, Left, 152 + 19 * StatusY, 210 - Left, 14);
    g.SetColor(Ink::Label);
    Paint::DrawString(g, u"最高売上数", 30, 165);
    Paint::DrawString(g, u"今期の利益", 30, 184);

    int32_t profit = 0;
    // In each category the first value of list 1 is taken from the first value of list 0, so 200
    // against 500 adds 300. The sum can fall below zero, and it is then written in red.
    for (const auto& category : SyusiList) {
        profit += category[0][0] - category[1][0];
    }
    g.SetColor(Ink::Text);
    Paint::DrawString(g, Paint::JG_hon(BestSeller::Copies()), 208, 165, Paint::EndsAt);
    g.SetColor(profit < 0 ? Graphics::RED : Ink::Text);
    Paint::DrawString(g, Amounts::YEN(u"万", profit), 208, 184, Paint::EndsAt);
    // The hand swings by 0, 1 or 2 pixels and moves on with every second count of KeyAnimeT.
    Paint::DrawHand(g, 210 - KeyAnimeT / 2 % 3, 155 + 19 * StatusY);
    // Both rows can be touched, not just the highlighted one. The row is put into the value beside
    // VALUE_STATUSY.
    for (const int32_t row : {0, 1}) {
        GameView::AddTouch(g, GameView::ID_DLGSEL, Left, 152 + 19 * row, 210 - Left, 14,
                           GameView::VALUE_STATUSY | row, TouchOption::Create().Margin(8, 16, 2, 5));
    }
}

void MarketResearch::DrawFans(Graphics& g) {
    FanTable::DrawTotal(g, KaishaFanMax);
    Paint::DrawFan(g);
    FanTable::DrawGrowth(g, KaishaFanMax, Text(KaishaFanMax));
    // One line for each generation and one column for each sex. The number ends 3 pixels before
    // its bar begins, at 98 and 101 in the left column and 66 further on in the right one.
    for (int32_t generation = 0; generation < 5; ++generation) {
        for (const int32_t sex : {0, 1}) {
            const int32_t fans = GameZinko[generation][sex];
            g.SetColor(Ink::Text);
            Paint::DrawString(g, Text(fans), 98 + 66 * sex, 119 + 17 * generation, Paint::EndsAt);
            FanTable::DrawBar(g, fans, 101 + 66 * sex, 110 + 17 * generation);
        }
    }
}

void MarketResearch::DrawMarket(Graphics& g) {
    ScrollList::DrawBar(g, 219, 86, HardListMax);
    g.SetColor(Ink::Text);
    Paint::DrawString(g, u"発売中のゲーム機 市場シェア", 120, 82, Paint::CentredAt);
    g.SetColor(Ink::Row);
    // StatusY counts from the top of the visible part, so the highlight stays within the box
    // however far FormY has scrolled.
    Paint::FillRect(g, 25, 93 + 16 * StatusY, 187, 14);
    for (int32_t row = 0; row < ScrollList::Shown; ++row) {
        if (FormY + row < HardListMax) {
            DrawConsole(g, row);
        }
        // Rows past the end of the list are added too, although no console is drawn in them.
        ScrollList::AddRow(g, row, HardListMax, 93 + 16 * row, 185);
    }
    DrawExperience(g);
}

void MarketResearch::DrawConsole(Graphics& g, int32_t row) {
    const int32_t console = HardList[FormY + row], y = 93 + 16 * row;
    // The sums have 64 bits because of the products below: 30,000,000 sold, times 100, is already
    // more than 32 bits can hold.
    int64_t sold = HardSyukka[console], all = 0, most = 0;
    // The total and the maximum cover the whole list and not just the visible rows, so shares and
    // bars don't change while scrolling.
    for (int32_t i = 0; i < HardListMax; ++i) {
        all += HardSyukka[HardList[i]];
        most = std::max<int64_t>(most, HardSyukka[HardList[i]]);
    }
    const String copies = Amounts::UNI(u"万", sold / 10'000, false);
    g.SetColor(70, 50, 90);
    Paint::DrawString(g, copies, 143, y + 13, Paint::EndsAt);
    // The name gets the room that the number leaves. It starts at 26 and may reach 140 less the
    // number's width, which is 3 pixels before the number.
    g.DrawText(HardName[console], 26, float(y + 7), 114 - g.StringWidthF(copies), Graphics::ANCHOR_MIDDLE);
    g.SetColor(Ink::Text);
    // The division rounds down, so three equal consoles show 33% each. Without any sales the share
    // is 0 instead of a division by zero.
    Paint::DrawString(g, Text(all == 0 ? 0 : sold * 100 / all, u"%"), 211, y + 13, Paint::EndsAt);
    // The best console gets 38 pixels and the others a part of that: half its sales give 19. At
    // least 3 pixels are drawn, even for a console that sold nothing.
    FanTable::DrawBarOfLength(g, int32_t(std::max<int64_t>(most == 0 ? 0 : sold * 38 / most, 3)), 147, y + 3);
}

// How often the company has already made something for the console that is chosen.
void MarketResearch::DrawExperience(Graphics& g) {
    // The label below is placed by the width of this text, so it needs a value even when no
    // console is chosen and no number is drawn.
    String games = Talk::Say(u"<0>回", 0);
    if (ScrollList::Chosen() < HardListMax) {
        games = Talk::Say(u"<0>回", HardDevelop[HardList[ScrollList::Chosen()]]);
        g.SetColor(Ink::Text);
        Paint::DrawString(g, games, 210, 210, Paint::EndsAt);
    }
    g.SetColor(Ink::Label);
    g.DrawString(u"過去開発", 200 - g.StringWidthF(games), 210,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

} // namespace game
