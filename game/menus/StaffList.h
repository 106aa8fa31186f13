#pragma once

#include "game/menus/ScrollList.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/StaffState.h"

namespace game {

// All employees: their jobs and salaries on one page, their stamina and abilities on the other. List holds
// their seats.
struct StaffList : ScrollList, FlowState, KeyState, StaffState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static int32_t Employee(int32_t entry) { return ZisyaSyain[List[entry]]; }
    static void DrawHeadings(pelta::Graphics& g);
    static void DrawTotals(pelta::Graphics& g);
    static void DrawEmployee(pelta::Graphics& g, int32_t syain, int32_t y);
    static void Choose();
};

} // namespace game
