#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// All about one of the company's games, game after game; also to choose the one that gets a sequel.
struct ProductDetails : GameState, FlowState, CursorState, KeyState {
    enum Page : int32_t { Details, Sequel }; // FormPageNow

    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static int32_t Game() { return List[StatusX]; }
    static void Leave();
    static void ChooseForSequel();

    static void DrawTitle(pelta::Graphics& g);
    static void DrawConsole(pelta::Graphics& g);
    static void DrawKind(pelta::Graphics& g);
    static void DrawFigures(pelta::Graphics& g);
    static void DrawRelease(pelta::Graphics& g);
};

} // namespace game
