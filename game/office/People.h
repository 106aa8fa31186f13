#pragma once

#include "game/state/PeopleState.h"

namespace game {

// People come, walk, sit down, work, talk, rest and go home.
struct People : PeopleState {
    // Mode 0 brings somebody in: 0, or -1 when there is no room. Other modes take the person out.
    static int32_t CallSyain(int32_t mode, int32_t syain, int32_t kind);
    static void NextPoint(int32_t human); // on the way to the goal
    // Aims at a point of the office; mode 0 puts the person there at once.
    static void NextTarget(int32_t point, int32_t human, int32_t mode);
    // A word over somebody's head, unless so many are shown already; mode 1 shows it anyway.
    static void CallFuki(int32_t human, int32_t word, int32_t time, int32_t most, int32_t mode);
    static void StepPeople();
};

// Angles in the game's own whole numbers.
struct Angles {
    static int32_t Atan2(int32_t x1, int32_t y1, int32_t x2, int32_t y2); // 0 to 359 degrees
    static const Ints<240> sintbl, costbl;                                // 256 for 1, by 1.5 degrees
};

} // namespace game
