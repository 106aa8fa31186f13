#pragma once

#include "game/state/CursorState.h"
#include "game/state/ProjectState.h"
#include "game/state/SceneState.h"

namespace game {

// Somebody works on a game alone while the player looks on, and points fly from the desk onto the game's
// parameters. The screen counts those that have landed, and draws their bounce.
struct Scenes : SceneState, CursorState, ProjectState {
    static void StepScene();

private:
    enum Page { Production = 3, PowerUp = 4 };
    enum Stage { Scenario, Graphics, Sound }; // of a production, in FormX
    enum Burst { Small = 1, Medium, Large };

    static void Begin();
    static void MeasurePower();

    static void StepProduction();
    static void ThinkAloud(); // a turn of the worker, who has five at most
    static void ThinkOfContent();
    template <class... Names> static void Say(Burst burst, pelta::StringView text, const Names&... names);
    static void PrepareBurst();
    static void SumUp();

    static void StepPowerUp();

    static bool PointIsDue();
    static int32_t AnyParameter();
    static void Throw(Flight flight, int32_t height, int32_t parameter);
    static void MovePoints();
    static bool AllLanded();
    static void End();
};

} // namespace game
