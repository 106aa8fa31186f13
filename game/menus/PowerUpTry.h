#pragma once

#include "game/menus/SoloWork.h"
#include "game/state/CompanyState.h"

namespace game {

// An employee asks for a chance to raise a parameter of the project. It costs money, and the more research
// data the player adds, the likelier it succeeds. An item does the same without a risk.
struct PowerUpTry : SoloWork, CompanyState {
    static void Draw(pelta::Graphics& g);
    static void DrawEffects(pelta::Graphics& g); // around the worker
    static void Key();
    static void Step();

private:
    // The frames from which on things show.
    static constexpr int32_t Effort = 2, EffortEnds = 53, Outcome = 72, Done = 82;

    static void DrawCost(pelta::Graphics& g);
    static void DrawQuestion(pelta::Graphics& g);
    static void DrawStake(pelta::Graphics& g);
    static void DrawEffort(pelta::Graphics& g);

    static void Answer();
    static void Refuse();
    static void ChangeStake(int32_t step);
    static void Start();
    static int32_t Strength();
    static int32_t Points();
    static void Succeed();
    static void Fail();
    static void FailForOthers();
};

} // namespace game
