#pragma once

#include "game/state/CompanyState.h"
#include "game/state/ExpoState.h"
#include "game/state/FlowState.h"

namespace game {

// The expo's first moment: what the company has become decides how many will come to its booth.
struct ExpoOpening : ExpoState, CompanyState, FlowState {
    static void Open();

private:
    static void GatherCrowd();
    static int32_t Popularity();
    static int32_t Recognition();
};

} // namespace game
