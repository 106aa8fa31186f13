#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/view/Setting.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The screen of the settings, which Setting.cpp lists. A change is kept when the player leaves.
struct Settings : CursorState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static void Change(const Setting& setting, int32_t step);
    static void SwitchPad();
    static void Leave();

    static void DrawChoices(pelta::Graphics& g, const Setting& setting, int32_t y, int32_t margin);
    static void DrawVolume(pelta::Graphics& g, const Setting& setting, int32_t y);
    static void DrawExplanation(pelta::Graphics& g, const Setting& setting);
};

} // namespace game
