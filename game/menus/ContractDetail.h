#pragma once

#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// A contract that is offered: who asks for what. Here the company takes it.
struct ContractDetail : ContractState, CursorState, FlowState, KeyState, ProjectState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static int32_t Offer() { return List[StatusX]; }
    static void Accept();
    static void BeginWork();
    static void DrawRequest(pelta::Graphics& g, int32_t job);
};

} // namespace game
