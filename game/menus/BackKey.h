#pragma once

#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"

namespace game {

// The device's back key on screens whose soft keys don't say "back": it confirms, and a question is answered
// with "no".
struct BackKey : CursorState, EventState, FlowState {
    static void Press();
};

} // namespace game
