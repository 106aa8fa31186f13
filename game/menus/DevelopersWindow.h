#pragma once

#include <span>

#include "game/state/DebugState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// In debug builds the key 0 opens it over any screen, and closes it again: cheats, events and sounds to try.
struct DevelopersWindow : DebugState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    struct Row;
    enum Page : int32_t { First, Second }; // DebugFormY, and GridPage

    static std::span<const Row> RowsOf(int32_t page);
    static void Move(int32_t step);
    static void Choose(const Row& row);
    static void PlaySound(int32_t type, int32_t number);

    static void DrawRows(pelta::Graphics& g);
    static void AddTouches(pelta::Graphics& g);
};

} // namespace game
