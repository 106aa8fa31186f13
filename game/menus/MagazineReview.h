#pragma once

#include "framework/core/JRandom.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Four reviewers say one after another what they think of the new game, and the company hears whether it
// enters the hall of fame.
struct MagazineReview : GameState, FlowState, CursorState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

    // The banner and the medal of a game that is in the hall of fame.
    static void DrawHonour(pelta::Graphics& g, int32_t game, int32_t x, int32_t y);

private:
    static int32_t Total() { return GameCrossTen[GameIndex]; }
    static int32_t RevealTime(int32_t reviewer) { return 17 + 18 * reviewer; }
    static void Reveal();
    static void CountRelease();
    static void EnterHallOfFame();
    static void Comment();

    static void DrawReviewer(pelta::Graphics& g, int32_t reviewer);
    static void DrawTotal(pelta::Graphics& g);

    static inline constinit int32_t frame_ = 0;
    static inline pelta::JRandom dice_; // apart from the rules', since it only looks lively
    static inline constinit Ints<4> spinning_{5, 2, 8, 4};
};

} // namespace game
