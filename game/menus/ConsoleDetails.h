#pragma once

#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The consoles on sale, one a page: to read, or to choose the one that a game will be made for.
struct ConsoleDetails : ConsoleState, CursorState, FlowState, KeyState {
    enum Page : int32_t { ForGame, FromMarket, ForSequel, FromOffice }; // FormPageNow

    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static bool Chooses() { return FormPageNow == ForGame || FormPageNow == ForSequel; }
    static int32_t Console() { return HardList[StatusX]; }
    static void Leave();
    static void Choose();
    static void AskForLicense();

    static void DrawMaker(pelta::Graphics& g);
    static void DrawSuccess(pelta::Graphics& g);
    static void DrawLicense(pelta::Graphics& g);
    static void DrawExperience(pelta::Graphics& g);
    static int32_t Share(); // of the market, in per cent
};

} // namespace game
