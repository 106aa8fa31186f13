#pragma once

#include "game/menus/ScrollList.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ShopState.h"
#include "game/state/StaffState.h"

namespace game {

// With the textbook, somebody takes up another job. JobList holds those that are open to the person.
struct JobChange : ScrollList, FlowState, KeyState, ShopState, StaffState {
    static void Open(); // for the person in SyainIndex
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static bool IsOpen(int32_t job);
    static void DrawAbilities(pelta::Graphics& g);
    static void DrawJobs(pelta::Graphics& g);
    static void Choose();
};

} // namespace game
