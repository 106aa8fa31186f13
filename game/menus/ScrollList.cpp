#include "game/menus/ScrollList.h"

#include <algorithm>

#include "framework/app/TouchOption.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void ScrollList::Move(int32_t step, int32_t entries, int32_t shown) {
    const int32_t last = entries - shown; // the first row when the list's end shows
    StatusY += step;
    if (StatusY < 0) {
        StatusY = 0;
        if (--FormY < 0) {
            StatusY = shown - 1;
            FormY = std::max(last, 0);
        }
    } else if (StatusY >= shown) {
        StatusY = shown - 1;
        if (++FormY > last) {
            StatusY = FormY = 0;
        }
    }
}

void ScrollList::DrawBar(Graphics& g, int32_t x, int32_t y, int32_t entries, int32_t shown) {
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, x, y, 3, RowHeight * shown + 11, GameView::VALUE_FORMY,
                       TouchOption::Create(std::vector{entries, shown}));
}

void ScrollList::AddRow(Graphics& g, int32_t row, int32_t entries, int32_t y, int32_t width) {
    const bool filled = FormY + row < entries;
    GameView::AddTouch(g, GameView::ID_SLIST, 27, y, width, 14, GameView::VALUE_STATUSY | row,
                       filled ? TouchOption::Create(TouchOption::FLAG_MARKER).Margin(27, 0, 3, 2)
                              : TouchOption());
}

} // namespace game
