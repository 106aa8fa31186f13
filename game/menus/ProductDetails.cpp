/*
 * Shows a sheet about one game of List and turns from game to game, with StatusX as the place in
 * the list. The screen before it has to fill List with at least one game and set FormPageNow, as
 * Game() reads the list without a check. The parts of the sheet all ask Game(), so they change
 * together when StatusX does. On the Details page Back and Select both just leave; on the Sequel
 * page Select also takes the game into the proposal.
 */
#include "game/menus/ProductDetails.h"

#include "framework/text/TextLayout.h"
#include "game/menus/Ink.h"
#include "game/menus/MagazineReview.h"
#include "game/menus/PageArrows.h"
#include "game/menus/PagedList.h"
#include "game/menus/Proposal.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/ClockState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void ProductDetails::Key() {
    PageArrows::Turn(StatusX, ListMax);
    if (KeyFlag == GameKey::Back || KeyFlag == GameKey::Select) {
        FormPageNow == Sequel ? ChooseForSequel() : Leave();
    }
}

void ProductDetails::Leave() {
    ModeForm = ModeFormBack;
    // FormPageNow means a page here but a kind in PagedList, so the list has to get its kind back,
    // or it would open as another one.
    if (ModeForm == PagedList::Number) {
        FormPageNow = PagedList::PastGames;
    }
}

// Both keys lead back to the sequel's sheet, but Back leaves the earlier choice as it was. A
// sequel takes over the genre and content of its predecessor.
void ProductDetails::ChooseForSequel() {
    if (KeyFlag == GameKey::Select) {
        ProjectState::KikakuSeries = Game();
        ProjectState::KikakuZyanru = GameZyanru[Game()];
        ProjectState::KikakuNaiyo = GameNaiyo[Game()];
    }
    Proposal::Return(Proposal::Sequel, Proposal::Predecessor);
}

void ProductDetails::Draw(Graphics& g) {
    // GameIndex follows the game on show with each drawing.
    GameIndex = Game();
    const String title = Talk::Say(FormPageNow == Details ? u"製品詳細 " : u"どの続編か選択 ");
    // Places are counted from 1 for the player: StatusX 2 among 9 games reads 3/9.
    Paint::DrawWindow(g, 218, 170, 11, Text(title, StatusX + 1, u"/", ListMax));
    Paint::DrawBox(g, 18, 85, 220, 195);
    PageArrows::Draw(g, 30, 206, 49, ListMax == 1);
    GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 85, 240, 110);
    DrawTitle(g);
    DrawConsole(g);
    DrawKind(g);
    DrawFigures(g);
    DrawRelease(g);
}

void ProductDetails::DrawTitle(Graphics& g) {
    const String copies = Paint::JG_hon(GameSyukka[Game()]);
    g.SetColor(Ink::Text);
    g.DrawString(copies, 222, 76, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    // From 20 to the end of the copies at 222 there are 202 pixels; 197 leaves a gap of 5.
    g.DrawText(GameTitle[Game()], 20, 76, 197 - g.StringWidthF(copies), Graphics::ANCHOR_MIDDLE);
}

void ProductDetails::DrawConsole(Graphics& g) {
    g.DrawImage(Paint::Hardware(GameHardGraph[Game()]), 28, 106);
    MagazineReview::DrawHonour(g, Game(), 41, 100); // below the title
    TextLayout::Draw(g, GameHardName[Game()], 22, 174, 92, 12, Ink::Text, 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void ProductDetails::DrawKind(Graphics& g) {
    const auto draw = [&g](int32_t icon, StringView name, int32_t y) {
        Paint::DrawImage(g, Pictures::imgMain, 120, y, icon, 69, 14, 14);
        TextLayout::Draw(g, name, 140, float(y), 70, 12, Ink::Text, 0, Graphics::ANCHOR_MIDDLE);
    };
    draw(70, GenreState::ZyanruName[GameZyanru[Game()]], 95);
    draw(84, GenreState::NaiyoName[GameNaiyo[Game()]], 114);
}

void ProductDetails::DrawFigures(Graphics& g) {
    const int32_t revenue = GameUriage[Game()];
    const auto draw = [&g](StringView label, StringView value, int32_t y) {
        g.SetColor(Ink::Label);
        Paint::DrawString(g, label, 120, y);
        // The value gets what the label leaves up to 210: a label 50 wide puts the left edge at
        // 172 and leaves 38.
        const float left = 122 + g.StringWidthF(Talk::Say(label));
        TextLayout::Draw(g, value, left, float(y - 12), 210 - left, 12, Ink::Text, 0,
                         Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    };
    draw(u"雑誌ﾚﾋﾞｭｰ", Talk::Say(u"<0>点", GameCrossTen[Game()]), 145);
    draw(u"製作費", Amounts::YEN(u"万", GameSeisaku[Game()]), 164);
    // From seven digits on, the shorter label leaves more room for the amount.
    draw(revenue > 999'999 ? u"売上" : u"売上額", Amounts::YEN(u"万", revenue), 183);
}

void ProductDetails::DrawRelease(Graphics& g) {
    constexpr int32_t BelowThirty = 31;
    const int32_t day = GameDay[Game()], place = GameTopChart[Game()];
    g.SetColor(Ink::Label);
    Paint::DrawString(g,
                      Talk::Say(u"発売 <0>年 <1>月 <2>週", ClockState::Year(day), ClockState::Month(day),
                                ClockState::Week(day)),
                      30, 210);
    Paint::DrawString(g, u"最高", 174, 210, Paint::EndsAt);
    // A place of 0 shows dashes and 31 stands for all below the first thirty; others are shown as
    // they are.
    const String best = place == 0             ? Talk::Say(u"--位")
                        : place == BelowThirty ? Talk::Say(u"圏外")
                                               : Talk::Say(u"<0>位", place);
    TextLayout::Draw(g, best, 186, 198, 24, 12, Ink::Text, 0,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

} // namespace game
