#include "framework/graphics/RenderTasks.h"

#include "framework/app/Canvas.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/graphics/Graphics.h"

namespace pelta {
namespace {

// Surfaces can go before the pictures that were drawn for them.
bool IsShown(const SurfaceBase* surface) {
    const auto& surfaces = Canvas::GetInstance().GetSurfaceManager();
    return surfaces && std::any_of(surfaces->GetSurfaceList().begin(), surfaces->GetSurfaceList().end(),
                                   [&](const auto& shown) { return shown.get() == surface; });
}

} // namespace

TouchComponent* RenderTasks::AddTouch(const Graphics& g, const TouchComponent& region) {
    auto kept = std::make_shared<TouchComponent>(region);
    const float pixels = g.GetScale() / 100;
    Touches.push_back({float(region.x) * pixels, float(region.y) * pixels,
                       [kept, pixels](const Graphics& screen, float x, float y, float scale) {
                           if (!IsShown(kept->surface_) ||
                               kept->surface_->GetComponent(kept->id, kept->value)) {
                               return;
                           }
                           TouchComponent shown = *kept;
                           shown.x = ToInt(x + screen.GetOriginFX());
                           shown.y = ToInt(y + screen.GetOriginFY());
                           shown.width = ToInt(float(kept->width) * pixels * scale + 0.01f);
                           shown.height = ToInt(float(kept->height) * pixels * scale + 0.01f);
                           kept->surface_->AddTouchComponent(shown);
                       }});
    return kept.get();
}

void RenderTasks::Append(const RenderTasks& content, const platform::Matrix4& transform) {
    for (auto list : {&RenderTasks::Texts, &RenderTasks::Balloons, &RenderTasks::Touches}) {
        for (Overlay overlay : content.*list) {
            // y runs downward on the picture and upward in the transform.
            platform::Vector3 place = transform.Apply({overlay.X, -overlay.Y, 0});
            overlay.X = place.x;
            overlay.Y = -place.y;
            overlay.Zoom *= transform.m[0];
            (this->*list).push_back(std::move(overlay));
        }
    }
}

} // namespace pelta
