#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/ShopState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// In a hurry, with care, for the research ...: how a game is to be developed.
struct PolicyChoice : CursorState, FlowState, KeyState, ProjectState, ShopState {
    static void Open(); // from either sheet of the proposal
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static constexpr int32_t Number = ScreenNumber::PolicyChoice, Rows = 5;
    static int32_t Chosen() { return StatusY + Rows * FormX; } // may lie below the last entry
    static void DrawRow(pelta::Graphics& g, int32_t row);
    static void DrawDescription(pelta::Graphics& g, int32_t policy);
    static void Back();
};

} // namespace game
