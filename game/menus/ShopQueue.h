#pragma once

#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/ExpoState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/TalkState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// People queue before a shop for the game that is still being made.
struct ShopQueue : ExpoState, EventState, TalkState, FlowState, CursorState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    static void DrawPeople(pelta::Graphics& g);
    static void DrawText(pelta::Graphics& g);
};

} // namespace game
