#include "game/screen/GameView.h"

#include <algorithm>

#include "framework/app/LibraryFormBase.h"
#include "framework/core/Types.h"
#include "framework/graphics/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "game/app/FormManager.h"
#include "game/app/MyFormBase.h"
#include "game/screen/SurfaceManager.h"

namespace game {

using namespace pelta;

namespace {

// It grows under the finger.
void DrawArrow(Graphics& g, int32_t x, int32_t y, bool left, bool pressed) {
    const auto triangle = [&](float size, int32_t color) {
        const float tip = left ? -size : size;
        g.FillTriangle(float(x) - tip / 2, float(y) - size, float(x) - tip / 2, float(y) + size,
                       float(x) + tip / 2, float(y), color);
    };
    const float size = pressed ? 9 : 7;
    triangle(size, Graphics::GetColorOfRGB(72, 76, 79));
    triangle(size - 2.5f, Graphics::GetColorOfRGB(239, 154, 22));
}

void PressArrow(const TouchEvent& event) {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t key = int32_t(1u << (event.component.value & 31));
    if (event.type == TouchEvent::TYPE_DOWN) {
        canvas.KeyDown(key, true);
    } else if (event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL) {
        canvas.KeyUp(key);
    }
}

} // namespace

TouchComponent* GameView::AddTouch(Graphics& g, int32_t id, int32_t x, int32_t y, int32_t width,
                                   int32_t height, int32_t value, const TouchOption& option) {
    GameView& view = Deref(SurfaceManager::view_);
    if (id == ID_DLGPAGE || id == ID_ARROWPRESS) {
        DrawArrow(g, x + width / 2, y + height / 2, value == Canvas::KEYID_LEFT, view.CheckTouch(id, value));
    }
    x += g.GetOriginX();
    y += g.GetOriginY();
    int32_t right = x + width, bottom = y + height;
    if (option && option->margin) {
        const auto [marginLeft, marginRight, marginTop, marginBottom] = *option->margin;
        x = std::max(0, x - marginLeft);
        y = std::max(0, y - marginTop);
        right = std::min(view.GetGameWidth(), right + marginRight);
        bottom = std::min(view.GetGameHeight(), bottom + marginBottom);
    }
    return view.AddTouchComponent(id, x, y, right - x, bottom - y, value, option);
}

TouchComponent* GameView::AddTouch(int32_t id, int32_t value, const TouchOption& option) {
    GameView& view = Deref(SurfaceManager::view_);
    return view.AddTouchComponent(id, 0, 0, view.GetGameWidth(), view.GetGameHeight(), value, option);
}

void GameView::Draw(Graphics& g) {
    const float scale = GetScaleRatio(), game = 100 / scale;
    g.Scale(scale);
    g.SetRenderRect(float(GetX()) * game, float(GetY()) * game, float(GetWidth()) * game,
                    float(GetHeight()) * game);
    FormManager::GetInstance().Draw(g);
}

void GameView::OnTouchEvent(const TouchEvent& event) {
    const std::shared_ptr<FormBase> top = FormManager::GetInstance().GetTopForm();
    auto* form = dynamic_cast<MyFormBase*>(top.get());
    if (!top || (form && !form->OnTouchEvent(event))) {
        return;
    }
    switch (event.component.id) {
    case ID_DLGPAGE:
    case ID_ARROWPRESS:
        PressArrow(event);
        break;
    case ID_DLGCMD: // selected as soon as the finger is on it, and pressed when it leaves the screen
        if (event.type == TouchEvent::TYPE_UP || event.type == TouchEvent::TYPE_ENTER) {
            LibraryFormBase::Set(*top, event.component);
        }
        if (event.type == TouchEvent::TYPE_UP) {
            Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
        }
        break;
    }
}

} // namespace game
