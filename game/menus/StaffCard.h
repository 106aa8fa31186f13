#pragma once

#include "game/menus/StaffPaint.h"
#include "game/state/CursorState.h"

namespace game {

// One person at a time: a card with abilities and stamina, and on its back the jobs that the person has had.
struct StaffCard : StaffPaint, CursorState {
    static bool IsTurned() { return FormY == 1; }
    static bool IsSpecialist(int32_t syain) { return SyainSyurui[syain] != Staffer::Regular; } // from outside

    static void Draw(pelta::Graphics& g, int32_t syain);
    static void DrawSalary(pelta::Graphics& g, int32_t syain); // in the card's head

    // What stands below the card: a line, a button in the middle, or a price with a button beside it.
    static void DrawLine(pelta::Graphics& g, int32_t color, pelta::StringView text);
    static void DrawChoice(pelta::Graphics& g, pelta::StringView caption, int32_t color = Ink::Text);
    static void DrawOffer(pelta::Graphics& g, pelta::StringView label, pelta::StringView caption);
    static void DrawProfile(pelta::Graphics& g, pelta::StringView text);

private:
    static void DrawFront(pelta::Graphics& g, int32_t syain);
    static void DrawBack(pelta::Graphics& g, int32_t syain);
};

} // namespace game
