#pragma once

#include "game/menus/PagedList.h"
#include "game/state/GameState.h"

namespace game {

// The company's games, and how many of each were sold.
struct PastGames : PagedList, GameState {
    static void DrawHead(pelta::Graphics& g);
    static void DrawEntry(pelta::Graphics& g, int32_t game, int32_t y);
    static void Choose(int32_t game);

private:
    static int32_t TitleSize(pelta::Graphics& g); // on the page that is shown
    static inline constinit int32_t titleSize_ = 0;
};

} // namespace game
