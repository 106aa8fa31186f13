#pragma once

#include <functional>
#include <memory>

#include "framework/core/Rect.h"
#include "framework/core/Text.h"

namespace pelta {

class Graphics;
class Seb;

// Something to draw at a point: a frame of an animation, what a callback draws, or one over the other.
struct RenderContents {
    // Gets the rectangle moved to where it is drawn.
    using Method = std::function<void(Graphics& g, const RectF& area)>;

    std::shared_ptr<pelta::Seb> Seb;
    int32_t Frame = 0;
    Method RenderMethod;
    Rect Rectangle; // from the point
    int32_t BlendMode = 0;
    int32_t BlendColor = 0;

    RenderContents(std::shared_ptr<pelta::Seb> seb, int32_t frame = 0, int32_t blendMode = 0,
                   int32_t blendColor = 0);
    RenderContents(std::shared_ptr<pelta::Seb> seb, int32_t frame, Method method, int32_t blendMode = 0,
                   int32_t blendColor = 0);
    RenderContents(Method method, const Rect& rectangle, int32_t blendMode = 0, int32_t blendColor = 0);

    void Draw(Graphics& g, float x, float y) const;
    String ToString() const;
};

} // namespace pelta
