/*
 * Draws the two page arrows as touch areas for the left and right keys, and turns a page number
 * when one of these keys is pressed.
 */
#include "game/menus/PageArrows.h"

#include "framework/app/TouchOption.h"
#include "game/state/KeyState.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void PageArrows::Draw(Graphics& g, int32_t left, int32_t right, int32_t y, bool single) {
    // The arrows swing apart by 0 to 2 pixels and back, one to each side.
    const int32_t swing = KeyState::KeyAnimeT / 2 % 3;
    const auto option = [single] {
        return TouchOption::Create(single ? TouchOption::FLAG_CANCEL_COMPONENT : 0).Margin(35, 35, 30, 30);
    };
    GameView::AddTouch(g, GameView::ID_ARROWPRESS, left - swing, y, 4, 8, GameView::KEYID_LEFT, option());
    GameView::AddTouch(g, GameView::ID_DLGPAGE, right + swing, y, 4, 8, GameView::KEYID_RIGHT, option());
}

// Goes around at both ends: of 3 pages, right leads from 2 to 0 and left from 0 to 2. With one
// page it stays at 0.
void PageArrows::Turn(int32_t& page, int32_t pages) {
    if (KeyState::KeyFlag == GameKey::Right) {
        page = page + 1 < pages ? page + 1 : 0;
    } else if (KeyState::KeyFlag == GameKey::Left) {
        page = page > 0 ? page - 1 : pages - 1;
    }
}

} // namespace game
