/*
 * Converts between screen pixels and the game's own units, and keeps the touch regions that a
 * surface registers while it is drawn. OnDraw() lends its Graphics to the surface for the length
 * of Draw(), so that sizes follow the scale in use. Regions go into components_ at once when
 * drawing to the screen; when a picture is being recorded, they are stored with it and registered
 * where it is shown. scaleRatio_ and the scales of Graphics are percentages, hence the many
 * factors of 100.
 */
#include "framework/app/SurfaceBase.h"

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/app/UIComponent.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Finally.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/RenderTasks.h"
#include "platform/engine/Input.h"

namespace pelta {
namespace {

// Surfaces can go before the pictures that were drawn for them.
bool IsShown(const SurfaceBase* surface) {
    const auto& surfaces = Canvas::GetInstance().GetSurfaceManager();
    // Only addresses are compared, so the pointer may belong to a surface that no longer exists.
    return surfaces && std::any_of(surfaces->GetSurfaceList().begin(), surfaces->GetSurfaceList().end(),
                                   [&](const auto& shown) { return shown.get() == surface; });
}

// The region, in pixels of the game, comes back on its surface wherever the picture is drawn. It can be
// changed until then.
TouchComponent* AddToPicture(RenderTasks& tasks, const Graphics& g, const TouchComponent& region) {
    // Shared with the recorded task, which keeps the returned pointer valid. The position is
    // worked out now, while size, id and value are read when the picture is shown, so only changes
    // to the latter still count.
    auto kept = std::make_shared<TouchComponent>(region);
    const float pixels = g.GetScale() / 100;
    tasks.Touches.push_back({float(region.x) * pixels, float(region.y) * pixels,
                             [kept, pixels](const Graphics& screen, float x, float y, float scale) {
                                 // The first test must come first, since the second one uses the
                                 // surface. If the picture is drawn several times, the first place
                                 // keeps the region and the others are skipped.
                                 if (!IsShown(kept->surface_) ||
                                     kept->surface_->GetComponent(kept->id, kept->value)) {
                                     return;
                                 }
                                 TouchComponent shown = *kept;
                                 shown.x = ToInt(x + screen.GetOriginFX());
                                 shown.y = ToInt(y + screen.GetOriginFY());
                                 // The 0.01 lifts products that float rounding has left just below
                                 // a whole number.
                                 shown.width = ToInt(float(kept->width) * pixels * scale + 0.01f);
                                 shown.height = ToInt(float(kept->height) * pixels * scale + 0.01f);
                                 kept->surface_->AddTouchComponent(shown);
                             }});
    return kept.get();
}

} // namespace

// Screen pixels to game units. At a ratio of 200, 300 pixels are 150 units; if the Graphics is now
// scaled to 100, twice as many fit, and the result is 300.
int32_t SurfaceBase::GameSize(int32_t size) const {
    int32_t game = ToInt(float(size * 100) / scaleRatio_ + 0.01f);
    bool zoomed = graphics_ && graphics_->GetScale() != scaleRatio_;
    return zoomed ? ToInt(float(game * 100) / (graphics_->GetScale() * 100 / scaleRatio_)) : game;
}

void SurfaceBase::BeginWindow(Graphics& g) {
    const IApplication::Viewport view = Deref(IApplication::GetCurrentApp()).GetViewport();
    BeginWindow(g, view.Width, view.Height);
}

// Shrinks the drawing until the view fits, and never enlarges it. A view of 500 by 300 in a game
// area of 400 by 300 gives 80 and 100 percent; the smaller counts, and a ratio of 200 becomes 160.
void SurfaceBase::BeginWindow(Graphics& g, int32_t viewWidth, int32_t viewHeight) {
    const int32_t percent =
        std::min(Div(GetGameWidth() * 100, viewWidth), Div(GetGameHeight() * 100, viewHeight));
    // Recorded even if nothing is shrunk, so that each EndWindow() finds the entry of its own
    // BeginWindow().
    windows_.push_back({&g, g.GetScale()});
    if (percent < 100) {
        g.Scale(scaleRatio_ * float(percent) / 100);
    }
}

void SurfaceBase::EndWindow() {
    if (!windows_.empty()) {
        windows_.back().graphics->Scale(windows_.back().scale);
        windows_.pop_back();
    }
}

Point SurfaceBase::GetMouseCursor() const {
    const Point& cursor = IApplication::GetMouseCursor();
    // Takes off the surface's corner before scaling: with x_ at 100 and a ratio of 200, a cursor
    // at 300 is at 100 in the game. An empty cursor is passed on as it is.
    return cursor.IsEmpty() ? cursor
                            : Point(ToInt(float(cursor.X - x_) * 100 / scaleRatio_),
                                    ToInt(float(cursor.Y - y_) * 100 / scaleRatio_));
}

// The place in a scrolled and zoomed view that the mouse points at. With viewX 100, zoom 200 and
// camX 50, a cursor at 300 gives 50 + 100 = 150. While the main button is held there is none, and
// without a mouse position the caller's own cursor is returned.
Point SurfaceBase::GetMouseCursor(int32_t viewX, int32_t viewY, int32_t cursorX, int32_t cursorY,
                                  int32_t camX, int32_t camY, int32_t zoom) {
    if (platform::Input::GetMouseButton(0)) {
        return Point::Null();
    }
    const Point& cursor = IApplication::GetMouseCursor();
    return cursor.IsEmpty() ? Point(cursorX, cursorY)
                            : Point(camX + Div((cursor.X - viewX) * 100, zoom),
                                    camY + Div((cursor.Y - viewY) * 100, zoom));
}

bool SurfaceBase::IsBezelless() const {
    // Only a surface that reaches down to the canvas's lower edge counts.
    return PeltaPlugin::IsBezelless() && y_ + height_ >= Canvas::GetInstance().GetHeight();
}

int32_t SurfaceBase::GetSensorHousing() const {
    return IsBezelless() ? PeltaPlugin::GetSensorHousing() : 0;
}

// Insets in game units, all 0 for a surface that IsBezelless() rules out. At the sides only the
// one with the notch gets any, less the usual margin: an inset of 44 leaves 30, and one of 10
// leaves 0, not -4. The lower inset counts only when the screen is wider than high.
Padding SurfaceBase::GetBezellessSafeArea() const {
    constexpr int32_t Left = 1, Right = 3; // sides of the notch
    constexpr int32_t Margin = 14;         // that every screen has
    const auto area = PeltaPlugin::GetSafeArea();
    if (!area || !IsBezelless()) {
        return {};
    }
    auto local = [this](int32_t inset) {
        return ToInt(float(std::max(inset, 0) * PeltaPlugin::SafeAreaUnit * 100) / scaleRatio_);
    };
    const int32_t notch = GetSensorHousing();
    const bool wide = PeltaPlugin::GetWidth() > PeltaPlugin::GetHeight();
    return {notch == Left ? local((*area)[PeltaPlugin::SAFEAREA_LEFT] - Margin) : 0, 0,
            notch == Right ? local((*area)[PeltaPlugin::SAFEAREA_RIGHT] - Margin) : 0,
            wide ? local((*area)[PeltaPlugin::SAFEAREA_BOTTOM]) : 0};
}

bool SurfaceBase::registTouch() const {
    const Graphics* current = Graphics::GetCurrent();
    return registTouch_ || (current && !current->IsGUI());
}

bool SurfaceBase::CanForceRegistTouch() const {
    FormManagerBase* forms = FormManagerBase::GetInstance();
    const std::shared_ptr<FormBase> form = forms ? forms->GetCurrentForm() : nullptr;
    return form && CanForceRegistTouch(*form);
}

TouchComponent* SurfaceBase::AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width,
                                               int32_t height, int32_t value, const TouchOption& option) {
    TouchComponent region{this, id, x, y, width, height, value, option};
    if (UIComponent* component = UIComponent::Current()) {
        // Held weakly, so a region doesn't keep its component alive.
        region.component = component->weak_from_this();
    }
    return id == scrollBgComponent_ && !LayScrollBg(region) ? nullptr : AddTouchComponent(region);
}

TouchComponent* SurfaceBase::AddTouchComponent(const TouchComponent& component) {
    // Must come before the test of registTouch(), which is also true while a picture is recorded
    // and would let the region through at once, with the picture's coordinates.
    if (Graphics* g = Graphics::GetCurrent(); g && !g->IsGUI()) {
        return AddToPicture(g->Recorded(), *g, component); // follows the picture onto the screen
    }
    if (!registTouch()) {
        return nullptr;
    }
    // The buffer only grows, and its slots are used again after each clearing: with n regions,
    // slot n is the next. Each region has its own allocation, so pointers given out stay valid
    // when the buffer grows, but after ClearTouchComponent() they point to a blank or reused
    // region.
    if (components_.size() == componentBuffer_.size()) {
        componentBuffer_.push_back(std::make_unique<TouchComponent>());
    }
    TouchComponent& region = *componentBuffer_[components_.size()];
    region = component;
    return components_.emplace_back(&region);
}

void SurfaceBase::ClearTouchComponent() {
    for (TouchComponent* region : components_) {
        *region = {}; // lets go of its option and component
    }
    components_.clear();
}

TouchComponent& SurfaceBase::GetComponent(int32_t index) {
    return *At(components_, index);
}

// If several regions share the id, the one that was added first is found.
TouchComponent* SurfaceBase::GetComponentId(int32_t id) {
    auto found = std::ranges::find(components_, id, &TouchComponent::id);
    return found == components_.end() ? nullptr : *found;
}

TouchComponent* SurfaceBase::GetComponent(int32_t id, int32_t value) {
    auto found = std::ranges::find_if(components_, [&](const TouchComponent* region) {
        return region->id == id && region->value == value;
    });
    return found == components_.end() ? nullptr : *found;
}

void SurfaceBase::OnDraw(Graphics& g) {
    graphics_ = &g;
    windows_.clear();
    // Runs however Draw() ends, so graphics_ never outlasts the drawing, and a window left open
    // isn't carried into the next frame.
    Finally end([this] {
        graphics_ = nullptr;
        windows_.clear();
    });
    Draw(g);
}

} // namespace pelta
