#pragma once

#include "game/state/GameState.h"
#include "game/state/SalesState.h"

namespace game {

// What comes up about games on sale: a bug that slipped through, or fame that spreads.
struct SalesNews : GameState, SalesState {
    static void FindBugsAndFame(); // once a week

private:
    static int32_t Fame(int32_t review); // how far a game with such reviews gets, 0 to 4; -1: nobody writes
};

} // namespace game
