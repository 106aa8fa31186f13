#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/OfficeState.h"
#include "game/state/StaffState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Two employees change desks, or one moves to a free desk. Each desk of the office has a card; List holds the
// desks, FormTime is 1 once the first of the two is picked.
struct SeatChange : CompanyState, CursorState, FlowState, KeyState, OfficeState, StaffState {
    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    static int32_t Chosen() { return StatusY * 2 - StatusX + 1; } // an entry of List
    static int32_t Rows() { return (KaishaZisyaMax - 1) / 2; }
    static bool IsPicked(int32_t entry) { return FormTime == 1 && entry == DeskMoto; }
    static void DrawCards(pelta::Graphics& g);
    static void DrawCard(pelta::Graphics& g, int32_t desk);
    static void DrawBar(pelta::Graphics& g);
    static void Pick();
};

} // namespace game
