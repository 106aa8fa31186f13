/*
 * Draws the top screens through the form manager and turns touches back into input for them. While
 * a form draws, it calls AddTouch, which finds the view through SurfaceManager, moves the place
 * into view coordinates and registers a region, with a picture if the kind is an arrow. A later
 * touch comes to OnTouchEvent, where the top form may stop it before arrows become key presses and
 * dialog buttons go to the library. The pictures come from Load; until it has found them, arrows
 * work but are not seen.
 */
#include "game/screen/GameView.h"

#include <algorithm>

#include "framework/app/Canvas.h"
#include "framework/app/LibraryFormBase.h"
#include "framework/core/Rect.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "framework/resources/Seb.h"
#include "framework/storage/JarInflater.h"
#include "game/app/FormManager.h"
#include "game/app/MyFormBase.h"
#include "game/screen/SurfaceManager.h"
#include "game/screen/TouchEffectManager.h"

namespace game {

using namespace pelta;

namespace {

// A button's picture: where it lies from the point that the button is drawn at, and in the sheet. Both count
// in pixels of the sheet as it was designed, four of which are three of the game's.
struct Picture {
    int32_t X, Y;
    Rect Part;
};
// An arrow of 15 by 20 in the sheet is thus 11.25 by 15 in the game.
constexpr float SheetScale = 0.75f;
constexpr int32_t SheetWidth = 128;
const Picture LeftArrow{-5, -8, {0, 57, 15, 20}}, RightArrow{-4, -8, {15, 57, 15, 20}},
    LeftArrowPressed{-9, -12, {31, 57, 20, 26}}, RightArrowPressed{-6, -12, {52, 57, 20, 26}};

const Picture& Arrow(int32_t value, bool pressed) {
    if (value == Canvas::KEYID_LEFT) {
        return pressed ? LeftArrowPressed : LeftArrow;
    }
    return pressed ? RightArrowPressed : RightArrow;
}

// For example, the left arrow drawn at x 100 begins at 100 - 5 * 0.75 = 96.25.
RectF Place(const Picture& picture, int32_t x, int32_t y) {
    return RectF(float(x) + float(picture.X) * SheetScale, float(y) + float(picture.Y) * SheetScale,
                 float(picture.Part.Width) * SheetScale, float(picture.Part.Height) * SheetScale);
}

// The sheet can come in a higher resolution.
Rect Part(const Picture& picture, const Image& sheet) {
    // A sheet 256 wide is twice the design, so the part 15, 57, 15, 20 becomes 30, 114, 30, 40.
    // Place doesn't depend on the sheet's width, so the arrow keeps its size in the game.
    return picture.Part * sheet.GetWidth() / SheetWidth;
}

} // namespace

void GameView::Load(const JarInflater& jar) {
    if (std::optional<Bytes> sheet = jar.GetData(u"buttoneffect.png")) {
        buttons_ = Image::Load(*sheet);
    }
}

void GameView::DrawArrow(Graphics& g, int32_t x, int32_t y, int32_t value, bool pressed) const {
    if (buttons_) {
        const Picture& arrow = Arrow(value, pressed);
        const RectF place = Place(arrow, x, y);
        const Rect part = Part(arrow, *buttons_);
        g.DrawScaledImage(buttons_, place.X, place.Y, place.Width, place.Height, part.X, part.Y, part.Width,
                          part.Height);
    }
}

TouchComponent* GameView::AddTouch(Graphics& g, int32_t id, int32_t x, int32_t y, int32_t width,
                                   int32_t height, int32_t value, const TouchOption& option) {
    GameView& view = Deref(SurfaceManager::view_);
    // Where the arrow itself is drawn, in view coordinates and before the margin is added.
    // PressArrow puts its effect there, so the 3 must be the same as in the DrawArrow call below.
    const int32_t paintX = x + g.GetOriginX(), paintY = y + 3 + g.GetOriginY();
    if (id == ID_DLGPAGE || id == ID_ARROWPRESS) {
        view.DrawArrow(g, x, y + 3, value, view.CheckTouch(id, value));
    }
    // The context adds its origin by itself when it draws, but a region needs it added here. Doing
    // this before DrawArrow would count the origin twice.
    x += g.GetOriginX();
    y += g.GetOriginY();
    // The far edges are taken before the margin moves x and y, so it widens both sides: x 10,
    // width 20 and margins of 16 reach from 0 to 46, cut off at the view's edges.
    int32_t right = x + width, bottom = y + height;
    if (option && option->margin) {
        const auto [marginLeft, marginRight, marginTop, marginBottom] = *option->margin;
        x = std::max(0, x - marginLeft);
        y = std::max(0, y - marginTop);
        right = std::min(view.GetGameWidth(), right + marginRight);
        bottom = std::min(view.GetGameHeight(), bottom + marginBottom);
    }
    TouchComponent* region = view.AddTouchComponent(id, x, y, right - x, bottom - y, value, option);
    if (region) {
        region->SetPaint(paintX, paintY);
    }
    return region;
}

TouchComponent* GameView::AddTouch(Graphics& g, int32_t id, const std::shared_ptr<Image>& image, int32_t x,
                                   int32_t y, int32_t sourceX, int32_t sourceY, int32_t width, int32_t height,
                                   int32_t value, const TouchOption& option) {
    g.DrawImage(image, float(x), float(y), sourceX, sourceY, width, height);
    return AddTouch(g, id, x, y, width, height, value, option);
}

TouchComponent* GameView::AddTouch(Graphics& g, int32_t id, int32_t x, int32_t y, const Seb& seb,
                                   int32_t frame, int32_t value, const TouchOption& option) {
    // The frame's bounds count from the point where it is drawn and may begin left of it or above,
    // so they are added to x and y.
    const Rect area = seb.GetBRect(frame);
    return AddTouch(g, id, x + area.X, y + area.Y, area.Width, area.Height, value, option);
}

TouchComponent* GameView::AddTouch(int32_t id, int32_t value, const TouchOption& option) {
    GameView& view = Deref(SurfaceManager::view_);
    return view.AddTouchComponent(id, 0, 0, view.GetGameWidth(), view.GetGameHeight(), value, option);
}

void GameView::Draw(Graphics& g) {
    // The view's rectangle is divided by the scale and given in hundredths: at a scale of 2, a
    // width of 960 becomes 48000, or 480 units.
    const float scale = GetScaleRatio(), game = 100 / scale;
    g.Scale(scale);
    g.SetRenderRect(float(GetX()) * game, float(GetY()) * game, float(GetWidth()) * game,
                    float(GetHeight()) * game);
    FormManager::GetInstance().Draw(g);
}

void GameView::PressArrow(const TouchEvent& event) {
    Canvas& canvas = Canvas::GetInstance();
    const TouchComponent& region = event.component;
    // The region's value is a key's number, while the canvas takes its bit: 16 becomes 0x10000.
    // The mask keeps the shift below the 32 bits of the type.
    const int32_t key = int32_t(1u << (region.value & 31));
    if (event.type == TouchEvent::TYPE_DOWN) {
        canvas.KeyDown(key, true);
        if (buttons_) {
            const Picture& arrow = Arrow(region.value, true);
            TouchEffectManager::GetInstance().AddEffect(
                {this, Place(arrow, region.paintX, region.paintY), buttons_, Part(arrow, *buttons_),
                 region.value == Canvas::KEYID_LEFT ? -10.0f : 10.0f});
        }
    } else if (event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL) {
        // The same bit that went down has to come up again, or the canvas would go on holding the
        // key.
        canvas.KeyUp(key);
    }
}

void GameView::OnTouchEvent(const TouchEvent& event) {
    // The pointer is kept for the whole call, so the form stays alive even if handling the event
    // closes it.
    const std::shared_ptr<FormBase> top = FormManager::GetInstance().GetTopForm();
    auto* form = dynamic_cast<MyFormBase*>(top.get());
    // A MyFormBase ends the handling by returning false. Forms of other types have no say and go
    // straight on to the kinds.
    if (!top || (form && !form->OnTouchEvent(event))) {
        return;
    }
    switch (event.component.id) {
    case ID_DLGPAGE:
    case ID_ARROWPRESS:
        PressArrow(event);
        break;
    case ID_DLGCMD:
        LibraryFormBase::OnTouchDlgCmd(*top, event);
        break;
    }
}

} // namespace game
