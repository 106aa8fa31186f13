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

// The client takes the work, and pays for it. CursorState::FormTime is the research data that it brought.
struct ContractDelivery : ContractState, CursorState, FlowState, KeyState, ProjectState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static void DrawMeeting(pelta::Graphics& g, int32_t job);
    static void DrawReward(pelta::Graphics& g);
};

} // namespace game
