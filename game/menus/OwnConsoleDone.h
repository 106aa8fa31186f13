#pragma once

#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The company's own console is ready. It gets its name here, and goes to the shops.
struct OwnConsoleDone : CompanyState, ConsoleState, CursorState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    enum Button : int32_t { NameButton, ShipButton }; // StatusX
    static void Ship();
    static void DrawParts(pelta::Graphics& g);
    static void DrawButtons(pelta::Graphics& g);
};

} // namespace game
