/*
 * Draws a picture as a button and registers its touch region in the same call. Value ties the two
 * together: it tells Draw whether this button is pressed and Owns whether an event belongs to it,
 * so buttons on one screen need different values.
 */
#include "game/online/PageButton.h"

#include "framework/app/TouchEvent.h"
#include "framework/core/Rect.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Seb.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

void PageButton::Draw(Graphics& g, const Seb& picture, int32_t x, int32_t y,
                      bool (*onTouchEvent)(const TouchEvent& event)) const {
    const bool pressed = GameView::GetInstance().CheckTouch(GameView::ID_DLGSEL, Value);
    const float scale = pressed ? 0.55f : 0.5f;
    g.PushOrigin(0, 0, false);
    g.PushBlendMode(pressed ? Graphics::BLEND_COLOR : Graphics::BLEND_NONE,
                    Graphics::GetColorOfRGB(255, 255, 255, 128));
    g.PushMatrix(Matrix::Scale(scale, scale));
    picture.Draw(g, float(x), float(y), 0);
    g.PopMatrix();
    g.PopBlendMode();
    const Rect area = picture.GetBRect(0);
    // The region has half the picture's size, 100 for a width of 200, plus margins, and doesn't
    // grow with the pressed picture. It is added before PopOrigin, so that both are placed from
    // the same origin.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + area.X / 2, y + area.Y / 2, area.Width / 2,
                       area.Height / 2, Value,
                       TouchOption::Create().Margin(16, 16, 8, 8).OnTouchEvent(onTouchEvent));
    g.PopOrigin();
}

bool PageButton::Owns(const TouchEvent& event) const {
    return event.component.id == GameView::ID_DLGSEL && event.component.value == Value;
}

} // namespace game
