#pragma once

#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/TalkState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Something happens: a large picture with a text below it, three lines at a time, and sometimes a question.
struct EventWindow : EventState, TalkState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    static constexpr int32_t PageLines = 3;
    static const pelta::String& Line(int32_t line) { return KaiwaLine[KaiwaPage * PageLines + line]; }
    static bool OnLastPage() { return KaiwaPage >= (KaiwaMax - 1) / PageLines; }
    static bool Asks() { return EventYesNo >= 0 && OnLastPage(); }

    static void TurnPage();
    static void End();
    static void FollowUp();
    static void Move();

    static void DrawText(pelta::Graphics& g);
    static void DrawPageMark(pelta::Graphics& g);
};

} // namespace game
