#pragma once

#include "game/state/CursorState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The company wins fans or loses them: each group's number rolls over to its new one. Only here do the
// changes that advertising and events have announced become true.
struct FanChange : FanState, FlowState, CursorState, KeyState {
    static bool IsPending();
    static int32_t Limit(); // the changes to what a group can have, 0 to 999; their sum
    static void Open(int32_t back);

    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    // A group's fans, with the change once its number has rolled into place.
    static int32_t Shown(int32_t generation, int32_t sex) {
        return GameZinko[generation][sex] + (FormUnload == 1 ? ZinkoHenka[generation][sex] : 0);
    }
    static void DrawGroup(pelta::Graphics& g, int32_t generation, int32_t sex);
    static void DrawChange(pelta::Graphics& g, int32_t generation, int32_t sex);
    static void DrawNewCount(pelta::Graphics& g, int32_t generation, int32_t sex);
};

} // namespace game
