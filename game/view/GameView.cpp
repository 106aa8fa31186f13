/*
 * Draws the screens at the view's scale and holds the pictures that touch controls are painted
 * with. Draw sets the scale and the render area, then has the form manager draw; rows queue their
 * markers in markers_, which DrawMarkers paints on top and empties. A control's picture goes from
 * its part number through GetImageRect and GetSource to DrawScaledImage. The marked row's key and
 * the frame of its glow belong together, so ClearMarker resets both.
 */
#include "game/view/GameView.h"

#include "framework/app/FormBase.h"
#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "framework/storage/JarInflater.h"
#include "game/view/FormManager.h"
#include "game/view/GamePad.h"
#include "game/view/SurfaceManager.h"

namespace game {

using namespace pelta;

namespace {

// A control's picture: where it lies from the point that the control is drawn at, and in the sheet. Both
// count in pixels of the sheet as it was designed, four of which are three of the game's.
struct Part {
    int32_t x, y;
    Rect source;
};
constexpr float SheetScale = 0.75f;
// The source rectangles count on a sheet of this width; GetSource converts them to the real one.
constexpr int32_t SheetWidth = 128;
// Indexed by the TEX_ numbers of the header, so the order here has to match them.
constexpr Part TEXTURES[] = {
    {-5, -8, {0, 57, 15, 20}},    // arrows to the left and right
    {-4, -8, {15, 57, 15, 20}},   //
    {-9, -12, {31, 57, 20, 26}},  // pressed arrows to the left and right
    {-6, -12, {52, 57, 20, 26}},  //
    {-11, -11, {1, 85, 22, 21}},  // minus and plus
    {-11, -11, {24, 85, 22, 21}}, //
    {-14, -14, {47, 85, 28, 28}}, // pressed minus and plus
    {-14, -14, {76, 85, 28, 28}}, //
    {0, 0, {70, 1, 7, 26}},       // the marker's left end, middle and right end
    {0, 0, {78, 1, 8, 26}},       //
    {0, 0, {87, 1, 7, 26}},       //
    {-2, -13, {73, 57, 9, 23}},   // the knob of a slider
};

} // namespace

GameView& GameView::GetInstance() {
    return Deref(SurfaceManager::view_);
}

void GameView::Load(const JarInflater& jar) {
    // Without the sheet, buttons_ stays as it was; while it is null, DrawScaledImage draws
    // nothing.
    if (std::optional<Bytes> sheet = jar.GetData(u"buttoneffect.png")) {
        buttons_ = Image::Load(*sheet);
    }
}

int32_t GameView::GetSideSoftWidth() const {
    const GamePad& pad = Deref(SurfaceManager::gpad_);
    // Dividing by the view's scale turns the pad's width into the view's units. The 0.01 makes up
    // for a float result that ends just under a whole number.
    return pad.GetMode() == GamePad::MODE_OVERLAP
               ? ToInt(pad.GetScaleRatio() * GamePad::SOFT_W * pad.GetSideViewRatio() / GetScaleRatio() +
                       0.01f)
               : 0;
}

RectF GameView::GetImageRect(int32_t part) {
    const Part& texture = At(TEXTURES, part);
    // The left arrow, {-5, -8} with 15 by 20, becomes {-3.75, -6} with 11.25 by 15.
    return RectF(float(texture.x), float(texture.y), float(texture.source.Width),
                 float(texture.source.Height)) *
           SheetScale;
}

void GameView::DrawImage(Graphics& g, float x, float y, int32_t part) const {
    const RectF place = GetImageRect(part);
    DrawScaledImage(g, x, y, place.Width, place.Height, part);
}

// The sheet can come in a higher resolution.
Rect GameView::GetSource(int32_t part) const {
    // On a sheet 256 wide, {0, 57, 15, 20} becomes {0, 114, 30, 40}. Multiplying comes first, so
    // that the division loses as little as possible.
    return At(TEXTURES, part).source * Deref(buttons_).GetWidth() / SheetWidth;
}

void GameView::DrawScaledImage(Graphics& g, float x, float y, float width, float height, int32_t part) const {
    if (buttons_) {
        const RectF place = GetImageRect(part);
        const Rect source = GetSource(part);
        // Width and height stretch only the part itself; its offset from the drawing point keeps
        // the designed size.
        g.DrawScaledImage(buttons_, x + place.X, y + place.Y, width, height, source.X, source.Y, source.Width,
                          source.Height);
    }
}

void GameView::Draw(Graphics& g) {
    // The scale is a percentage: at 200, a view 480 pixels wide spans 240 units.
    const float scale = GetScaleRatio(), game = 100 / scale;
    g.Scale(scale);
    g.SetRenderRect(float(GetX()) * game, float(GetY()) * game, float(GetWidth()) * game,
                    float(GetHeight()) * game);
    FormManager::GetInstance().Draw(g);
    if (!FormManager::GetInstance().IsPause() && !Deref(SurfaceManager::gpad_).hide_) {
        DrawDeveloperInfo(g);
    }
}

// The last touch, and how many frames a second there are.
void GameView::DrawDeveloperInfo(Graphics& g) const {
    if (Deref(SurfaceManager::gpad_).visibleTouchRange_) {
        g.SetColor(255, 0, 0);
        g.DrawLine(0, float(lastTouchY), float(GetGameWidth()), float(lastTouchY));
        g.DrawLine(float(lastTouchX), 0, float(lastTouchX), float(GetGameHeight()));
    }
    if (Config::SHOW_FPS) {
        constexpr int32_t FontSize = 10;
        const String fps = Text(FormManager::GetInstance().GetFps());
        g.PushFont(FontSize);
        // Measured after PushFont, since the width depends on the font.
        const float width = g.StringWidthF(fps) + 3;
        g.PushRenderMode(Graphics::OP_ADD, 128, 127);
        g.FillRect(0, 0, width, FontSize + 1, Graphics::BLACK);
        g.PopRenderMode();
        g.DrawString(fps, width / 2, 0, Graphics::ANCHOR_CENTER, Graphics::WHITE);
        g.PopFont();
    }
}

void GameView::ClearMarker() {
    if (GameView* view = SurfaceManager::view_) {
        view->markComponentKey_ = -1;
        view->markComponentFrame_ = 0;
    }
}

bool GameView::CheckMarker(int32_t id, int32_t value) {
    const GameView* view = SurfaceManager::view_;
    return view && view->markComponentKey_ == TouchComponent::GetKey(id, value);
}

// A glow that spreads from the row's frame, over and over.
void GameView::DrawMarker(Graphics& g, const Marker& marker) const {
    float x = float(marker.x), y = float(marker.y), width = float(marker.width),
          height = float(marker.height);
    // A large row has its frame drawn further in: 100 by 40 becomes 92 by 34.
    const bool large = marker.width >= 31 && marker.height >= 31;
    if (large) {
        x += 4, y += 3, width -= 8, height -= 6;
    }
    // The three pieces meet without a gap: the left one ends at x + 2 - grown, where the middle
    // starts, and the middle ends at x + width - 2 + grown, where the right one starts.
    auto frame = [&](float grown) {
        const float top = y - 3 - grown, high = height + 6 + 2 * grown;
        DrawScaledImage(g, x - 3 - grown, top, 5, high, TEX_MARKER_LEFT);
        DrawScaledImage(g, x + 2 - grown, top, width - 4 + 2 * grown, high, TEX_MARKER_CENTER);
        DrawScaledImage(g, x + width - 2 + grown, top, 5, high, TEX_MARKER_RIGHT);
    };
    constexpr int32_t Strength[] = {255, 224, 192, 160, 128, 96};
    // Six phases of three frames each for a large row, of two for a small one. Frame 7 gives a
    // large row phase 2 and strength 192, a small one phase 3 and 160.
    const int32_t phase = markComponentFrame_ / (large ? 3 : 2) % 6;
    g.PushRenderMode(Graphics::OP_ADD, Strength[phase], 255 - Strength[phase]);
    frame(0);
    if (phase > 0) {
        frame(float(phase));
    }
    g.PopRenderMode();
}

void GameView::DrawMarkers(Graphics& g) {
    if (markers_.empty()) {
        return;
    }
    // Kept to be restored below, as each marker sets the scale that its row was drawn at.
    const float scale = g.GetScale(), game = 100 / IApplication::GetScreenScale();
    g.PushOrigin(float(ToInt(float(GetX()) * game + 0.01f)), float(ToInt(float(GetY()) * game + 0.01f)),
                 false);
    for (const Marker& marker : markers_) {
        g.Scale(marker.scale);
        DrawMarker(g, marker);
    }
    // Rows queue their markers anew for each frame, so old ones must go. The glow then moves on by
    // one frame, however many markers there were.
    markers_.clear();
    FormBase::CountUp(markComponentFrame_);
    g.Scale(scale);
    g.PopOrigin();
}

} // namespace game
