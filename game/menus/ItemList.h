#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/ShopState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Shows one item at a time: those that the company has and can use, or those that the travelling seller
// offers.
struct ItemList : CompanyState, CursorState, FlowState, KeyState, ProjectState, ShopState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static constexpr int32_t Number = ScreenNumber::ItemList;
    enum Page : int32_t { Own, Shop }; // FormPageNow

    static void Buy();

    static void Use();
    static bool HasEffect(int32_t kind);
    static void ChooseUser();
    static void RefreshStaff();

    static void DrawDescription(pelta::Graphics& g, int32_t item);
    static void DrawCost(pelta::Graphics& g, int32_t item);
    static void DrawStock(pelta::Graphics& g, int32_t item);
};

} // namespace game
