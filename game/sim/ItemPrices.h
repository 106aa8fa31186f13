#pragma once

#include "game/state/ShopState.h"

namespace game {

// What items cost now: research data and money.
struct ItemPrices : ShopState {
    static int32_t CallItemData(int32_t item);
    static int32_t CallItemHiyou(int32_t item);
};

} // namespace game
