#pragma once

#include "game/menus/StaffPaint.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GrowthState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/SceneState.h"
#include "game/state/ScreenNumber.h"

namespace game {

// Somebody works on the project alone, at a desk of their own: to raise one of its parameters on a chance
// (see PowerUpTry) or with an item, or to plan, draw or compose a new game. Points then fly onto the
// parameters; Scenes throws them.
struct SoloWork : StaffPaint, CursorState, FlowState, GrowthState, KeyState, ProjectState, SceneState {
    static constexpr int32_t Number = ScreenNumber::SoloWork;
    enum Page { Question, Stake, ItemUse, Production, Result };

    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

    static void Open(Page page);
    // By how much a parameter can rise: to what the customer asked for, or to the end of the scale.
    static int32_t Room(int32_t para);
    // An attempt or an item is done; the points that it brought follow.
    static void ShowResult(int32_t para, int32_t word, pelta::StringView comment, bool bad);

    static bool UsesItem() { return GaichuSyurui != 0; }

private:
    static bool IsProduction() { return FormPageNow == Production; }
    static void DrawHeading(pelta::Graphics& g);
    static void DrawWorker(pelta::Graphics& g);
    static void DrawOutcome(pelta::Graphics& g);
    static void DrawCounters(pelta::Graphics& g);
    static void DrawCounter(pelta::Graphics& g, int32_t para, int32_t x);
    static void DrawComment(pelta::Graphics& g);

    static void EndItem();
    static void EndProduction();
    static void EndResult();
    static void Thank();
    static void Apologize();
};

} // namespace game
