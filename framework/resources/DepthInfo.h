#pragma once

#include <cstdint>
#include <optional>

namespace pelta {

// Consecutive layers of an animation's frame that are drawn at one depth. A group begins with the first layer
// or after an invisible sprite, which tells the depth and where on the screen the group stands.
struct DepthInfo {
    int32_t Start = 0;
    int32_t Length = 0;
    std::optional<int32_t> Depth; // none: the default
    int32_t X = 0, Y = 0;         // from the animation's origin

    int32_t GetLast() const { return Start + Length - 1; }
};

} // namespace pelta
