#pragma once

#include "game/app/MyFormBase.h"
#include "game/state/FlowState.h"

namespace game {

// The main screen, and with what it derives from, the game's whole state.
class GameForm : public MyFormBase, public FlowState {
public:
    // Has the office drawn anew, for another size of the screen.
    static void ResetOffscreen() { qCamX_ = qCamY_ = INT32_MAX; }

private:
    // Where the camera was when the office was drawn last.
    static inline constinit int32_t qCamX_ = INT32_MAX, qCamY_ = INT32_MAX;
};

} // namespace game
