#pragma once

#include "framework/core/Text.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/ShopState.h"

namespace game {

// Somebody who comes by with items, and leaves after the third that is bought.
struct ItemSeller : ShopState, CursorState, EventState {
    static void Welcome();
    static void AskForMore(); // or says goodbye
    static void Say(pelta::StringView text, int32_t back);

private:
    static void ShowGoods(); // what the company hasn't got or uses up
};

} // namespace game
