/*
 * Shows the soft keys and turns clicks on them into key clicks of the canvas. Drawing a key also
 * registers its touch region with the key code as the value, which OnTouchEvent passes on. A key
 * without a caption gets neither picture nor region.
 */
#include "game/screen/GamePad.h"

#include "framework/app/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/text/Language.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t KeyWidth = 62, KeyHeight = 20;

} // namespace

void GamePad::Draw(Graphics& g) {
    const Canvas& canvas = Canvas::GetInstance();
    g.Scale(GetScaleRatio());
    DrawSoftKey(g, ID_SOFT1, 0, Canvas::KEY_SOFT1, canvas.GetSoftLabelL().value_or(String()));
    DrawSoftKey(g, ID_SOFT2, GetGameWidth() - KeyWidth, Canvas::KEY_SOFT2,
                canvas.GetSoftLabelR().value_or(String()));
}

void GamePad::DrawSoftKey(Graphics& g, int32_t id, int32_t x, int32_t key, StringView caption) {
    if (caption.empty()) {
        return;
    }
    // Counted up from the lower edge: in a view 320 high the key starts at 300.
    const int32_t y = GetGameHeight() - KeyHeight;
    const int32_t color =
        CheckTouch(id, key) ? Graphics::GetColorOfRGB(125, 145, 185) : Graphics::GetColorOfRGB(20, 60, 120);
    // One pixel stays free on each side, so the face is 60 by 18 inside a region of 62 by 20.
    g.FillRoundRect(float(x + 1), float(y + 1), KeyWidth - 2, KeyHeight - 2, 5, color);
    g.SetColor(Graphics::WHITE);
    g.DrawString(Language::TranslateSoftLabel(caption), float(x + KeyWidth / 2), float(y + KeyHeight / 2),
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    AddTouchComponent(id, x, y, KeyWidth, KeyHeight, key);
}

void GamePad::OnTouchEvent(const TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_CLICK) {
        Canvas::GetInstance().KeyClick(event.component.value);
    }
}

} // namespace game
