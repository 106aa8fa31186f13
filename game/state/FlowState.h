#pragma once

#include <cstdint>

namespace game {

// How the game goes on from frame to frame.
struct FlowState {
    // Steps for each second that the game asks for.
    static inline constinit int32_t sleepWait_ = 20;
    // The screen that was drawn last; -1 has it drawn anew.
    static inline constinit int32_t ModeFormZenkai = -1;
};

} // namespace game
