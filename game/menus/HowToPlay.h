#pragma once

#include "game/state/CursorState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The guide: pages to read, and the last one about the game.
struct HowToPlay : CursorState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static void DrawText(pelta::Graphics& g);
    static void DrawAbout(pelta::Graphics& g);
};

} // namespace game
