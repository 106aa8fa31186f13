#pragma once

#include "game/state/Values.h"

namespace game {

// The player's keys as the game sees them: one key in each frame.
struct KeyState {
    // 0 none, 1 up, 2 right, 3 down, 4 left, 5 and 6 the soft keys, 7 select, 107 select let go.
    static inline constinit int32_t KeyFlag = 0;
    static inline constinit int32_t KeyTime = 0;           // frames that it has been held
    static inline constinit int32_t KeyPress = 0;          // 1: held
    static inline constinit int32_t KeyRunOK = 0;          // how often it has acted
    static inline constinit int32_t KeyNext107 = 0;        // 1: the next release of select doesn't count
    static inline constinit int32_t KeyAnimeT = 0;         // frames, for what blinks
    static inline constinit int32_t ScratchpadKeyDown = 0; // 1: the next key sends the saves to the support
};

} // namespace game
