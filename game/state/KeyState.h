#pragma once

#include "game/state/Values.h"

namespace game {

// The keys that the game knows. Back is the right soft key; in the office it opens the menu.
struct GameKey {
    enum Flag : int32_t { None, Up, Right, Down, Left, LeftSoft, Back, Select, SelectReleased = 107 };
};

// The player's keys as the game sees them: one key in each frame.
struct KeyState {
    static inline constinit int32_t KeyFlag = GameKey::None;
    static inline constinit int32_t KeyTime = 0;           // frames that it has been held
    static inline constinit int32_t KeyPress = 0;          // 1: held
    static inline constinit int32_t KeyRunOK = 0;          // how often it has acted
    static inline constinit int32_t KeyNext107 = 0;        // 1: the next release of select doesn't count
    static inline constinit int32_t KeyAnimeT = 0;         // frames, for what blinks
    static inline constinit int32_t ScratchpadKeyDown = 0; // 1: the next key sends the saves to the support

    // Where an arrow leads the cursor: -1, 1, or 0 for all other keys.
    static int32_t StepX() { return (KeyFlag == GameKey::Right) - (KeyFlag == GameKey::Left); }
    static int32_t StepY() { return (KeyFlag == GameKey::Down) - (KeyFlag == GameKey::Up); }
    // The key that is held doesn't act on the next screen.
    static void IgnoreHeldKey() { KeyTime = -999; }
};

} // namespace game
