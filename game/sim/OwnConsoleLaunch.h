#pragma once

#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"

namespace game {

// The company's own console is ready, gets its place on the market, and its name next.
struct OwnConsoleLaunch : ConsoleState, SalesState, ProjectState, CompanyState {
    static void Launch();

private:
    static int32_t FreeSlot();
    static void EndOldestSale();
    static int32_t MostUnits(); // that can ever be built
    static void EnterMarket();
    static void KeepSelling(int32_t console);
};

} // namespace game
