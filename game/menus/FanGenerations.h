#pragma once

#include "game/state/CursorState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// A year has passed, and every generation of fans moves on by a row of the table.
struct FanGenerations : FanState, FlowState, CursorState, KeyState {
    static void Open();
    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    static void DrawRows(pelta::Graphics& g);
};

} // namespace game
