/*
 * Shows the guide one page at a time, with a page about the game at the end. HelpX is the page,
 * counted from 0; Key turns it in a circle, and Draw picks the text or the animated last page by
 * it.
 */
#include "game/menus/HowToPlay.h"

#include "game/menus/GuidePages.h"
#include "game/menus/PageArrows.h"
#include "game/menus/Writing.h"
#include "game/sim/Talk.h"
#include "game/view/GameView.h"
#include "game/view/Paint.h"

namespace game {

using namespace pelta;

namespace {

// GUIDE has 28 pages, 0 to 27, so About is 28, one past its last index.
constexpr int32_t Pages = GUIDE.Length + 1, About = GUIDE.Length;
static_assert(Pages == 29, "the window's title names another number, here and in the English texts");
constexpr int32_t TextColor = int32_t(0xFF00003C);

} // namespace

void HowToPlay::Key() {
    if (KeyFlag == GameKey::Right || KeyFlag == GameKey::Select) {
        HelpX = (HelpX + 1) % Pages;
    } else if (KeyFlag == GameKey::Left) {
        // Pages is added first because % keeps the sign in C++: -1 % 29 would be -1, while (0 +
        // 28) % 29 gives the last page.
        HelpX = (HelpX + Pages - 1) % Pages;
    }
}

void HowToPlay::Draw(Graphics& g) {
    Paint::DrawWindow(g, 180, 180, 0, Talk::Say(u"遊び方 <0>/29", HelpX + 1));
    Paint::DrawBox(g, 37, 55, 203, 202);
    PageArrows::Draw(g, 40, 196, 35);
    // This must be asked before DrawText, which would read beyond the end of GUIDE on this page.
    if (HelpX == About) {
        DrawAbout(g);
    } else {
        DrawText(g);
    }
    GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 55, 240, 147);
}

void HowToPlay::DrawText(Graphics& g) {
    int32_t y = 65;
    for (const StringView line : GUIDE[HelpX]) {
        Writing::Box(g, TextColor, line, 48, y, 150, 14);
        y += 18;
    }
}

void HowToPlay::DrawAbout(Graphics& g) {
    static constexpr struct {
        int32_t X, Y, Face, Body, Pose;
    } staff[] = {{60, 110, 41, 4, 4},
                 {80, 106, 33, 24, 4},
                 {111, 106, 32, 20, 4},
                 {142, 106, 40, 23, 8},
                 {162, 110, 10, 15, 8}};
    Writing::Line(g, TextColor, u"このゲームについて", 120, 79, Paint::CentredAt);
    for (const auto& person : staff) {
        // The pose changes every 3 ticks: 4 for ticks 0 to 2, 5 for ticks 3 to 5, then 4 again.
        Paint::DrawHuman(g, person.X, person.Y, person.Face, person.Body, person.Pose + KeyAnimeT / 3 % 2);
    }
    // The star that stands for fun hops between these people: up and down in 13 steps.
    const int32_t step = KeyAnimeT % 13, height = step * (13 - step) / 5;
    Paint::DrawImage(g, Pictures::imgMain, 110, 90 - height, 132, 111, 18, 18);
    Writing::Line(g, TextColor, u"ゲーム躍進国++", 120, 169, Paint::CentredAt);
}

} // namespace game
