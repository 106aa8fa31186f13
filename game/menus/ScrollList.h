#pragma once

#include <cstdint>

#include "game/state/CursorState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// A list that shows a few rows at a time, mostly six: FormY is the first of them, StatusY the chosen one.
struct ScrollList : CursorState {
    static constexpr int32_t Shown = 6, RowHeight = 16;

    static int32_t Chosen() { return FormY + StatusY; } // may lie below the last entry
    // Moves the cursor up (-1) or down (1), and around.
    static void Move(int32_t step, int32_t entries, int32_t shown = Shown);
    // The bar to the right of the list, and a row that can be touched.
    static void DrawBar(pelta::Graphics& g, int32_t x, int32_t y, int32_t entries, int32_t shown = Shown);
    static void AddRow(pelta::Graphics& g, int32_t row, int32_t entries, int32_t y, int32_t width);
};

} // namespace game
