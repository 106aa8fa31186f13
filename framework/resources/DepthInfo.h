#pragma once

#include <optional>
#include <vector>

#include "framework/core/Rect.h"

namespace pelta {

// Consecutive layers of an animation's frame that are drawn at one depth. A group begins with the first layer
// or after an invisible sprite, which gives the depth.
struct DepthInfo {
    struct Line {
        int32_t X1, Y1, X2, Y2;
    };

    int32_t Start = 0;
    int32_t Length = 0;
    std::optional<int32_t> OwnDepth;
    int32_t X = 0, Y = 0; // where the group stands, from the animation's origin
    Rect Bound;           // of what is seen of it
    std::vector<Line> DepthLines;

    int32_t GetLast() const { return Start + Length - 1; }
    int32_t GetDepth(int32_t defaultDepth) const { return OwnDepth.value_or(defaultDepth); }
};

} // namespace pelta
