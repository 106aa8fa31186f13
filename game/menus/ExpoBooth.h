#pragma once

#include "game/state/CursorState.h"
#include "game/state/ExpoState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Whether the company goes to the expo, and with how large a booth.
struct ExpoBooth : CursorState, ExpoState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    enum Booth : int32_t { None, Plain, PlushToys, Hostesses, Celebrity, Booths }; // StatusY

    static void Choose(int32_t booth);
    static void ExpectLetter(int32_t booth);
    static pelta::String Promise(int32_t booth);
    static void DrawPreview(pelta::Graphics& g);
};

} // namespace game
