#pragma once

#include <cstdint>

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The arrows in the title of a screen with several pages, which press the left and the right key.
struct PageArrows {
    // With a single page the arrows are only shown.
    static void Draw(pelta::Graphics& g, int32_t left, int32_t right, int32_t y, bool single = false);
    // What those keys do: the next page or the one before, and around.
    static void Turn(int32_t& page, int32_t pages);
};

} // namespace game
