#pragma once

#include "game/menus/StaffChoice.h"
#include "game/state/CompanyState.h"
#include "game/state/GrowthState.h"
#include "game/state/ProjectState.h"
#include "game/state/SceneState.h"
#include "game/state/ShopState.h"

namespace game {

// Who uses the item in ItemIndex. A technology serves the project right away, the better the more it suits
// the person's job and the fewer of its kind there have been; the textbook leads to another job.
struct ItemUser : StaffChoice, CompanyState, GrowthState, ProjectState, SceneState, ShopState {
    static void Offer(pelta::Graphics& g, int32_t syain);
    static void Choose();
    static void Back();

private:
    static int32_t ParameterPoints(int32_t para, int32_t use);
    static int32_t BugPoints(int32_t use);
    static int32_t Enthusiasts(int32_t use);
};

} // namespace game
