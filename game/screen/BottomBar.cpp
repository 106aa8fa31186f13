/*
 * Draws the bar at the lower edge with its touch area and scroll bar, and chooses the page to
 * show. A locked project page comes before the one chosen by InfoIndex. When the page changes,
 * InfoTime sets how far the new and the previous page are from their places.
 */
#include "game/screen/BottomBar.h"

#include <algorithm>

#include "game/screen/MainView.h"
#include "game/state/KeyState.h"
#include "game/view/FormManager.h"
#include "game/view/Paint.h"
#include "game/view/Square.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t Height = Square::BottomBar, Top = 240 - Height;

// A finger that moves up or down on the bar turns its pages.
bool IsDragged() {
    const auto form = FormManager::GetInstance().GetTopForm();
    return form && form->GetTouchValue(GameView::VALUE_BTMBARSCRL, 0) == 1;
}

} // namespace

void BottomBar::Draw(Graphics& g) {
    const Square square = Square::Get();
    square.OriginBottom(g);
    MainView::DrawBarSides(g, square, Top, Height, 128);
    GameView::AddTouch(g, GameView::ID_BOTTOMBAR, 0, Top, 240, Height, 0,
                       TouchOption::Drag(0, 10, TouchOption::FLAG_MAX_PRIORITY));

    const bool touched = SurfaceManager::view_->CheckFirstTouch(GameView::ID_BOTTOMBAR) && InfoMax > 0;
    const bool dragged = touched && IsDragged();
    Paint::DrawImage(g, Pictures::imgInterface, 0, Top, 0, touched && !dragged ? 63 : 22, 240, Height);
    if (InfoMax <= 0) {
        // The empty bar is drawn by now; the page arithmetic further down divides by InfoMax and
        // needs at least one page.
        return;
    }
    const int32_t shown = ShownPage();
    Paint::DrawScrollBarY(g, 232, 207, 26, 1, shown, InfoMax, dragged);
    g.DrawImage(Pictures::imgMain, 231.5f, 203, 54, 0, 6, 3);
    g.DrawImage(Pictures::imgMain, 231.5f, 234, 60, 0, 6, 3);

    // Sliding pages are cut off at the bar's edges and left of the scroll bar.
    g.SetClip(0, 202, 231, 36);
    DrawPages(g, shown);
    g.ClearClip();
}

// While a version of the game is being finished, the project stays in sight.
int32_t BottomBar::ShownPage() {
    if (InfoLock == 1 && KikakuSigotoNow <= 0) {
        InfoLock = 0;
    }
    if (InfoIndex >= InfoMax) {
        InfoIndex = 0;
    }
    return InfoLock == 1 && ProjectIndex < InfoMax ? ProjectIndex : InfoIndex;
}

void BottomBar::DrawPages(Graphics& g, int32_t shown) {
    constexpr int32_t Rests = 205, Step = 36;
    static constexpr Ints<7> Distances{0, 1, 3, 8, 18, 24, 32};
    if (InfoLock == 1 || InfoTime < 1) {
        DrawPage(g, shown, Rests);
        return;
    }
    // An InfoTime of 3 gives 8 pixels; 6 and more give 32.
    const int32_t distance = Distances[std::min(InfoTime, Distances.Length - 1)];
    const int32_t side = InfoKeyFlag == GameKey::Up ? -1 : 1; // where the new page comes from
    DrawPage(g, shown, Rests + side * distance);
    // The previous page keeps 36 pixels from the new one: at distance 8 and side 1 they stand at
    // 177 and 213. Adding InfoMax avoids a negative index: from page 0 of 4 it gives 3.
    DrawPage(g, (shown + InfoMax - side) % InfoMax, Rests + side * (distance - Step));
}

} // namespace game
