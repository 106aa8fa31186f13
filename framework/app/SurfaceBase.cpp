#include "framework/app/SurfaceBase.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/UIComponent.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Finally.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/RenderTasks.h"

namespace pelta {

int32_t SurfaceBase::GameSize(int32_t size) const {
    int32_t game = ToInt(float(size * 100) / scaleRatio_ + 0.01f);
    bool zoomed = graphics_ && graphics_->GetScale() != scaleRatio_;
    return zoomed ? ToInt(float(game * 100) / (graphics_->GetScale() * 100 / scaleRatio_)) : game;
}

void SurfaceBase::BeginWindow(Graphics& g) {
    const IApplication::Viewport view = Deref(IApplication::GetCurrentApp()).GetViewport();
    BeginWindow(g, view.Width, view.Height);
}

void SurfaceBase::BeginWindow(Graphics& g, int32_t viewWidth, int32_t viewHeight) {
    const int32_t percent =
        std::min(Div(GetGameWidth() * 100, viewWidth), Div(GetGameHeight() * 100, viewHeight));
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
    return cursor.IsEmpty() ? cursor
                            : Point(ToInt(float(cursor.X - x_) * 100 / scaleRatio_),
                                    ToInt(float(cursor.Y - y_) * 100 / scaleRatio_));
}

bool SurfaceBase::IsBezelless() const {
    return PeltaPlugin::IsBezelless() && y_ + height_ >= Canvas::GetInstance().GetHeight();
}

int32_t SurfaceBase::GetSensorHousing() const {
    return IsBezelless() ? PeltaPlugin::GetSensorHousing() : 0;
}

Padding SurfaceBase::GetBezellessSafeArea() const {
    constexpr int32_t Left = 1, Right = 3; // sides of the notch
    constexpr int32_t Margin = 14;         // that every screen has
    const auto area = PeltaPlugin::GetSafeArea(false);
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

TouchComponent* SurfaceBase::AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width,
                                               int32_t height, int32_t value, const TouchOption& option) {
    TouchComponent region{this, id, x, y, width, height, value, option};
    if (UIComponent* component = UIComponent::Current()) {
        region.component = component->weak_from_this();
    }
    return id == scrollBgComponent_ && !LayScrollBg(region) ? nullptr : AddTouchComponent(region);
}

TouchComponent* SurfaceBase::AddTouchComponent(const TouchComponent& component) {
    if (Graphics* g = Graphics::GetCurrent(); g && !g->IsGUI()) {
        return g->Recorded().AddTouch(*g, component); // follows the picture onto the screen
    }
    if (!registTouch()) {
        return nullptr;
    }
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
    Finally end([this] {
        graphics_ = nullptr;
        windows_.clear();
    });
    Draw(g);
}

} // namespace pelta
