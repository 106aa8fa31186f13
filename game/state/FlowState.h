#pragma once

#include <cstdint>

namespace game {

// How the game goes on from frame to frame.
struct FlowState {
    static inline constinit int32_t sleepWait_ = 20; // steps for each second that the game asks for
    static inline constinit int32_t ModeFormZenkai =
        -1; // the screen that was drawn last; -1: it is drawn anew
};

} // namespace game
