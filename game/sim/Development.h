#pragma once

#include "game/state/ProjectState.h"
#include "game/state/ShopState.h"

namespace game {

// How a project grows in a tick: the points that its people throw, and what gets in their way.
struct Development : ProjectState {
    static void StepDevelopment();
    // What somebody's point does: 0 it lands, 1 it is dropped, 2 it lands at once, for a screen is about to
    // open.
    static void CallBallEnd(int32_t human, int32_t mode);
};

// What items cost now: research data and money.
struct ItemPrices : ShopState {
    static int32_t CallItemData(int32_t item);
    static int32_t CallItemHiyou(int32_t item);
};

} // namespace game
