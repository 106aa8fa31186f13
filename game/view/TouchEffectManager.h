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
    pelta::Rect part;           // of the picture
    float vx_ = 0, vy_ = 0;     // pixels a second
    float ax_ = 0, ay_ = 0;     // by which that grows in a second; they slow it down to a stop at most
    int64_t time_ = 0;          // when it began
    int64_t lastFrameTime_ = 0; // when it moved last

    bool Frame(int64_t now); // moves it on; true: it has ended
    void Draw(pelta::Graphics& g) const;
};

// The ripples of all surfaces; they come on top.
class TouchEffectManager {
public:
    static TouchEffectManager& GetInstance();

    // The effect, to be given a speed; it stays there until the next one comes.
    TouchEffect& AddEffect(const pelta::SurfaceBase& surface, const pelta::RectF& place,
                           std::shared_ptr<pelta::Image> image, const pelta::Rect& part);
    void Draw(pelta::Graphics& g);
    void Frame();                                          // after each drawn frame
    void RemoveSurface(const pelta::SurfaceBase& surface); // its ripples, when its screen changes
    void Clear() { effects.clear(); }

private:
    std::vector<TouchEffect> effects;
};

} // namespace game
