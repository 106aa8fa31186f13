#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GenreState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// How cute, handy or odd is the new game to be? The player spreads the company's points over eight
// directions, and then the development starts.
struct DirectionPoints : CompanyState, CursorState, FlowState, GenreState, KeyState, ProjectState {
    static void Open(); // once the project is paid
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    static constexpr int32_t Number = ScreenNumber::DirectionPoints, Directions = 8, Start = Directions,
                             Most = 10;
    // Moves points to a direction, or with a negative number back: as many as there are and fit.
    static void Move(int32_t direction, int32_t points);
    static void CallOff();
    static void Explain();

    static bool IsDragging(); // along a bar
    static void DrawBar(pelta::Graphics& g, int32_t direction);
    static void DrawArrows(pelta::Graphics& g);
    static void DrawProject(pelta::Graphics& g);
    static void DrawPointsLeft(pelta::Graphics& g);
    static void DrawStart(pelta::Graphics& g);
};

} // namespace game
