#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/RecordState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The best that was ever reached, in whatever game: the title that sold most, and the richest company.
struct HighScores : CursorState, FlowState, KeyState, RecordState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    enum Record : int32_t { BestSeller, RichestCompany }; // StatusX
};

} // namespace game
