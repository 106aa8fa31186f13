#pragma once

#include "game/menus/PagedList.h"
#include "game/state/CompanyState.h"
#include "game/state/FanState.h"
#include "game/state/ProjectState.h"
#include "game/state/ShopState.h"

namespace game {

// Advertising makes the company, the game in work and those on sale better known, and wins fans.
struct Advertisement : PagedList, ShopState, CompanyState, ProjectState, FanState {
    static void DrawHead(pelta::Graphics& g);
    static void DrawEntry(pelta::Graphics& g, int32_t method, int32_t y);
    static void Choose(int32_t method);

private:
    static void RaiseProject(int32_t method);
    static void RaiseSales(int32_t method);
    static void WinFans(int32_t method);
    static void Report(int32_t method);
};

} // namespace game
