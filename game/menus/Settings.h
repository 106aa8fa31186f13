#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Speed, volumes, quality and rotation. A change takes effect at once, and is kept when the player leaves.
struct Settings : CursorState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    enum Row : int32_t { Speed, Music, Effects, Quality, Rotation, Rows }; // StatusY

    static void Change(int32_t step);
    static void ChangeVolume(int32_t soundType, int32_t step);
    static void SwitchPad();
    static void Leave();

    struct Choice {
        pelta::StringView Caption;
        int32_t Value; // when it is touched
    };
    static void DrawChoices(pelta::Graphics& g);
    static void DrawChoice(pelta::Graphics& g, int32_t row, const Choice& first, const Choice& second,
                           bool isSecond);
    static void DrawVolume(pelta::Graphics& g, int32_t row);
    static void DrawExplanation(pelta::Graphics& g);
};

} // namespace game
