#pragma once

#include "game/state/DebugState.h"
#include "game/state/GenreState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// For developers: how each genre goes with each content. The arrows move, and the keys 0 to 5 set a mark. The
// left soft key writes all of them to the log, as the catalogue has them.
struct PairingEditor : DebugState, GenreState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static constexpr int32_t Shown = 48, Cell = 5; // contents, and the size of a cell

    static int32_t Content() { return DebugKumiFormY + DebugKumiY; }
    static void Scroll(int32_t step);
    static void WriteLog();
    static void DrawGrid(pelta::Graphics& g);
};

} // namespace game
