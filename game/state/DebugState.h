#pragma once

#include <cstdint>

namespace game {

// What developers change on their own screen.
struct DebugState {
    static inline constinit int32_t DebugSyukkaMagni_ = 1; // how many times as well games sell
    static inline constinit int32_t DebugVisKage = 1;      // 1: people cast shadows
    static inline constinit int32_t DebugVisNumber = 0;    // 1: people wear the number of their pose
    static inline constinit int32_t DebugNextDendo = 0;    // 1: the next game gets into the hall of fame
    static inline constinit int32_t DebugNextContest = -1; // an award that our next game is sure to win
    static inline constinit int32_t DebugTargetPaint = 0;  // 1: the points that people walk by show
    static inline constinit int32_t DM_On = 0;             // 1: the main screen tells how long it takes

    // The developers' window: its page and row, and the screen after it.
    static constexpr int32_t WindowForm = 99, GridPage = 99;
    static inline constinit int32_t DebugFormY = 0, DebugStatusY = 0, DebugBackForm = 0;
    // The cell of the grid in which genres and contents are matched.
    static inline constinit int32_t DebugKumiX = 0, DebugKumiY = 0, DebugKumiFormY = 0;
};

} // namespace game
