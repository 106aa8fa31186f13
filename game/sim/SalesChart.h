#pragma once

#include "game/state/GameState.h"
#include "game/state/SalesState.h"

namespace game {

// The weekly chart of all games that are sold anywhere.
struct SalesChart : GameState, SalesState {
    static void BeginWeek(); // the weeks before move back by one
    static void Rank();

private:
    static int32_t Place(int32_t copies); // 31: out of the chart
};

} // namespace game
