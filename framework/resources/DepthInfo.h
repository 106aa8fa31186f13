#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "framework/core/Rect.h"

namespace pelta {

// Consecutive layers of an animation's frame that are drawn at one depth. A group begins with the first layer
// or after an invisible sprite, which tells the depth and where on the screen the group stands.
struct DepthInfo {
    int32_t Start = 0;
    int32_t Length = 0;
    std::optional<int32_t> Depth; // none: the default
    int32_t X = 0, Y = 0;         // from the animation's origin
    // The invisible sprite itself, where it was a line: one or two that begin at the same place.
    struct Line {
        int32_t X1, Y1, X2, Y2;
        bool operator==(const Line&) const = default;
    };
    std::vector<Line> DepthLines;
    Rect Bound; // what the layers cover, and a pixel more to the right and below

    int32_t GetLast() const { return Start + Length - 1; }
    // What the layers cover, with the animation's origin at the point.
    Rect GetBoundingRect(int32_t x, int32_t y) const {
        return {Bound.X + x, Bound.Y + y, Bound.Width, Bound.Height};
    }
};

} // namespace pelta
