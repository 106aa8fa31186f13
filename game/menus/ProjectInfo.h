#pragma once

#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// What the company is working on, and how far it is. A game can be given up or shipped here; a finished one
// gets its title.
struct ProjectInfo : ContractState, CursorState, FlowState, GameState, KeyState, ProjectState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static constexpr int32_t Number = ScreenNumber::Project;
    enum Button : int32_t { LeftButton, ShipButton }; // StatusX

    static int32_t FinishedGame();
    static void Select();
    static void ShipFinished();

    static pelta::String Title();
    static pelta::String Headline();
    static void DrawButtons(pelta::Graphics& g);
    static void DrawContract(pelta::Graphics& g);
    static void DrawTarget(pelta::Graphics& g, int32_t para, int32_t y);
    static void DrawValues(pelta::Graphics& g);
    static void DrawSubject(pelta::Graphics& g);
};

} // namespace game
