#pragma once

#include "game/state/AwardState.h"
#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/ExpoState.h"

namespace pelta {
class Graphics;
}

namespace game {

// The stage on which the year's awards are given and makers present their new consoles. Its clocks count
// drawn frames.
struct Stage : AwardState, ConsoleState, CursorState, ExpoState {
    static void Draw(pelta::Graphics& g);

private:
    static bool IsAward() { return DexIndex != 0; }
    static void DrawTitle(pelta::Graphics& g);
    static void DrawAward(pelta::Graphics& g);
    static void DrawWinner(pelta::Graphics& g);
    static void DrawSpeech(pelta::Graphics& g);
    static void DrawConsole(pelta::Graphics& g);
};

} // namespace game
