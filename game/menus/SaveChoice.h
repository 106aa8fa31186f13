#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/RecordState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Over the title: which of the two saves to go on with.
struct SaveChoice : CursorState, FlowState, KeyState, RecordState {
    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();
    static void Load(); // the chosen one

private:
    enum Row : int32_t { Automatic, Manual, Rows }; // StatusX

    static int32_t SaveOf(int32_t row);
    static void Choose();
    static void DrawSave(pelta::Graphics& g, int32_t row, pelta::StringView company, int32_t day,
                         int64_t money);
    static void AskToDeleteAll(); // developers can begin anew
};

} // namespace game
