#pragma once

#include "game/state/KeyState.h"

namespace game {

// Makes of all keys the one that the game acts on. Each form has its own, so that what was pressed on another
// one doesn't count as let go here. Nor does what was held when another form came or went.
class Keys : KeyState {
public:
    using Act = void (*)(); // what a key does, by KeyFlag

    // Notes what has changed since the last step. Letting go of select acts at once.
    void Update(Act act);
    // Once in each step, after Update: a key acts when it is pressed, and an arrow that stays down again and
    // again after half a second.
    static void Repeat(Act act);

    // Presses a key for the player, whatever was pressed before it.
    static void Press(int32_t flag);
    static void Forget(); // no key is down, and none waits to act

private:
    static void Release(int32_t key, Act act);
    // An action that fails is dropped, and the game goes on.
    static void Run(Act act);

    int32_t held_ = 0;
    int32_t clears_ = 0; // how often all keys had been forgotten
};

} // namespace game
