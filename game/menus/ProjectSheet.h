#pragma once

#include <span>

#include "framework/core/Text.h"
#include "game/menus/StaffPaint.h"
#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/KeyState.h"

namespace game {

// The form on which a project is planned, over a picture of everybody in the company. Each row holds a
// choice; below the last one is the button that starts the project.
struct ProjectSheet : StaffPaint, CompanyState, CursorState, KeyState {
    struct Row {
        pelta::StringView Caption, Value;
    };
    struct Layout {
        int32_t Top, Step;   // of the rows
        int32_t Left, Right; // of the bar behind the chosen row's value
        int32_t TextX;       // of the values
    };
    static constexpr Layout ThreeRows{94, 23, 106, 194, 112}, FourRows{91, 19, 124, 200, 126};
    // StatusY is the chosen row, or the number of rows for the button. An amount that takes all of the money
    // is red.
    static void Draw(pelta::Graphics& g, const Layout& layout, std::span<const Row> rows, int32_t cost,
                     pelta::StringView costText);

private:
    static void DrawPeople(pelta::Graphics& g);
    static void DrawCost(pelta::Graphics& g, int32_t cost, pelta::StringView costText);
    static void DrawRow(pelta::Graphics& g, const Layout& layout, int32_t row, const Row& content);
    static void DrawStart(pelta::Graphics& g, int32_t row);
};

} // namespace game
