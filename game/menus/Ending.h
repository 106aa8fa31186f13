#pragma once

#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The twenty years are over. The player can go on.
struct Ending : KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();
};

} // namespace game
