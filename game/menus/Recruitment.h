#pragma once

#include "game/menus/PagedList.h"
#include "game/state/CompanyState.h"
#include "game/state/HiringState.h"

namespace game {

// Where the company looks for new staff. Answers come some weeks later.
struct Recruitment : PagedList, HiringState, CompanyState {
    static void DrawHead(pelta::Graphics& g);
    static void DrawEntry(pelta::Graphics& g, int32_t method, int32_t y);
    static void Choose(int32_t method);
};

} // namespace game
