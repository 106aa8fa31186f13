/*
 * Converts sizes of a surface to the game's pixels and keeps its touch regions. OnDraw lends
 * graphics_ to Draw, and meanwhile GameSize allows for its scale. Regions added while a picture is
 * drawn go to that picture's record instead of components_.
 */
#include "framework/graphics/SurfaceBase.h"

#include "framework/core/Finally.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/RenderTasks.h"

namespace pelta {

int32_t SurfaceBase::GameSize(int32_t size) const {
    // The 0.01 makes up for a quotient that float rounding leaves just under a whole number.
    int32_t game = ToInt(float(size * 100) / scaleRatio_ + 0.01f);
    bool zoomed = graphics_ && graphics_->GetScale() != scaleRatio_;
    // 480 at a ratio of 200 is 240; on a Graphics with scale 300, 24000 / 150 makes it 160, which
    // is 480 at 300.
    return zoomed ? ToInt(float(game * 100) / (graphics_->GetScale() * 100 / scaleRatio_)) : game;
}

bool SurfaceBase::registTouch() const {
    const Graphics* current = Graphics::GetCurrent();
    return registTouch_ || (current && !current->IsGUI());
}

TouchComponent* SurfaceBase::AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width,
                                               int32_t height, int32_t value, const TouchOption& option) {
    return AddTouchComponent({this, id, x, y, width, height, value, option});
}

TouchComponent* SurfaceBase::AddTouchComponent(const TouchComponent& component) {
    if (Graphics* g = Graphics::GetCurrent(); g && !g->IsGUI()) {
        return g->Recorded().AddTouch(*g, component); // follows the picture onto the screen
    }
    // Null if no regions are being taken, so callers have to check.
    return registTouch() ? &components_.emplace_back(component) : nullptr;
}

TouchComponent& SurfaceBase::GetComponent(int32_t index) {
    return At(components_, index);
}

TouchComponent* SurfaceBase::GetComponentId(int32_t id) {
    // Of several regions with this id, the first one counts.
    auto found = std::find_if(components_.begin(), components_.end(),
                              [&](const auto& region) { return region.id == id; });
    return found == components_.end() ? nullptr : &*found;
}

TouchComponent* SurfaceBase::GetComponent(int32_t id, int32_t value) {
    auto found = std::find_if(components_.begin(), components_.end(),
                              [&](const auto& region) { return region.id == id && region.value == value; });
    return found == components_.end() ? nullptr : &*found;
}

void SurfaceBase::OnDraw(Graphics& g) {
    graphics_ = &g;
    // Cleared even if Draw throws, so that GameSize doesn't use a Graphics after its drawing has
    // ended.
    Finally end([this] { graphics_ = nullptr; });
    Draw(g);
}

} // namespace pelta
