#pragma once

#include "game/state/EventState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/TalkState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// An article of the magazine or a fan's letter, six lines at a time. What it says can win or cost fans.
struct ArticleReader : EventState, TalkState, FanState, FlowState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static constexpr int32_t PageLines = 6;
    static int32_t LastPage() { return (KaiwaMax - 1) / PageLines; }
    static void Close();
    static void AnnounceFans();

    static void DrawHead(pelta::Graphics& g);
    static void DrawText(pelta::Graphics& g);
};

} // namespace game
