#pragma once

#include <memory>
#include <vector>

#include "framework/core/Rect.h"

namespace pelta {
class Graphics;
class Image;
class SurfaceBase;
} // namespace pelta

namespace game {

// A button that was pressed leaves a ripple: its picture grows and fades.
struct TouchEffect {
    const pelta::SurfaceBase* surface_;
    pelta::RectF place; // in the surface's own pixels
    std::shared_ptr<pelta::Image> image;
    pelta::Rect part;  // of the picture
    float vx_ = 0;     // pixels that it moves in a second
    int64_t time_ = 0; // when it began

    void Draw(pelta::Graphics& g) const;
};

// The ripples of all surfaces; they come on top.
class TouchEffectManager {
public:
    static TouchEffectManager& GetInstance();

    void AddEffect(TouchEffect effect);
    void Draw(pelta::Graphics& g);
    void RemoveSurface(const pelta::SurfaceBase& surface); // its ripples, when its screen changes

private:
    std::vector<TouchEffect> effects;
};

} // namespace game
