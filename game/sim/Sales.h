#pragma once

#include "game/state/GameState.h"

namespace game {

// How the games on sale sell, ten times a week, and the own console with them.
struct Sales : SalesState {
    static void StepSales();
    // Advertising for the game in a sales slot.
    static void AddHanbaiSendenNinki(int32_t slot, int32_t plus);
};

} // namespace game
