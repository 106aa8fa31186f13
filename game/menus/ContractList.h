#pragma once

#include "game/menus/ScrollList.h"
#include "game/state/ContractState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The contracts that the company can take on, with the terms of the one under the cursor.
struct ContractList : ScrollList, ContractState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static constexpr int32_t ShownOffers = 5;

    static void DrawOffer(pelta::Graphics& g, int32_t row);
};

} // namespace game
