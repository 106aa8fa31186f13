#pragma once

#include "game/state/HiringState.h"
#include "game/state/StaffState.h"

namespace game {

// Who answers an advertisement for staff.
struct Applicants : StaffState, HiringState {
    static void Find();

private:
    static void Draw(int32_t grade); // one of those who answer, if anybody does
    static bool Answers(int32_t syain, int32_t grade);
    static void AddLegends();
};

} // namespace game
