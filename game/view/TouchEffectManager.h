#pragma once

#include <memory>
#include <vector>

#include "framework/app/TouchComponent.h"
#include "framework/core/Rect.h"

namespace pelta {
class Graphics;
class Image;
class SurfaceBase;
} // namespace pelta

namespace game {

// A button that was pressed leaves a ripple: its picture grows and fades.
struct TouchEffect {
    // What was pressed. Only buttons are drawn.
    static constexpr int32_t ID_BUTTON = 0, ID_BUILDTAB = 1, ID_HUMAN = 2, ID_MAPCHIP = 3;

    const pelta::SurfaceBase* surface_;
    pelta::RectF place; // in the surface's own pixels
    std::shared_ptr<pelta::Image> image;
    pelta::Rect part;           // of the picture
    float vx_ = 0, vy_ = 0;     // pixels a second
    float ax_ = 0, ay_ = 0;     // by which that grows in a second; they slow it down to a stop at most
    int64_t time_ = 0;          // when it began
    int64_t lastFrameTime_ = 0; // when it moved last
    int32_t id_ = ID_BUTTON;
    int64_t key_ = 0; // of the region that was touched, see TouchComponent

    bool Frame(int64_t now); // moves it on; true: it has ended
    void Draw(pelta::Graphics& g) const;
};

// The ripples of all surfaces; they come on top.
class TouchEffectManager {
public:
    static TouchEffectManager& GetInstance();

    // The effect, to be given a speed; it stays there until the next one comes.
    TouchEffect& AddEffect(const pelta::SurfaceBase& surface, const pelta::TouchComponent& region,
                           const pelta::RectF& place, std::shared_ptr<pelta::Image> image,
                           const pelta::Rect& part);
    void Draw(pelta::Graphics& g);
    void Frame(); // after each drawn frame
    void RemoveEffect(int32_t index);
    void RemoveEffect(const TouchEffect& effect);
    void RemoveId(int32_t id);
    void RemoveSurface(const pelta::SurfaceBase& surface); // its ripples, when its screen changes
    // The effects of a surface's regions of one kind, or of a single region.
    void RemoveComponentId(const pelta::SurfaceBase& surface, int32_t componentId);
    void RemoveComponentKey(const pelta::SurfaceBase& surface, int64_t componentKey);
    void Clear() { effects.clear(); }

    std::vector<TouchEffect> effects; // the oldest first
};

} // namespace game
