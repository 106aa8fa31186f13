#pragma once

#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/TalkState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Somebody speaks, four lines at a time, and what was said has its consequences.
struct Conversation : TalkState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    static constexpr int32_t PageLines = 4;
    static const pelta::String& Line(int32_t line) { return KaiwaLine[KaiwaPage * PageLines + line]; }
    static int32_t PageLength();
    static void End();
    static void DrawSpeaker(pelta::Graphics& g);
    static void DrawText(pelta::Graphics& g);
};

} // namespace game
