#pragma once

#include "game/menus/PagedList.h"
#include "game/state/GameState.h"

namespace game {

// The company's games, and how many of each were sold.
struct PastGames : PagedList, GameState {
    static void DrawHead(pelta::Graphics& g);
    static void DrawEntry(pelta::Graphics& g, int32_t game, int32_t y);
    static void Choose(int32_t game);
};

} // namespace game
