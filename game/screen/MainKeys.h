#pragma once

#include "game/state/KeyState.h"

namespace game {

// What the keys do while no screen is open: in the office and on the stages.
struct MainKeys : KeyState {
    static void SubKeyEvent();
    static void SoftKeyChange(); // captions for where the player is
};

} // namespace game
