#pragma once

#include "game/state/GrowthState.h"
#include "game/state/StaffState.h"

namespace game {

// How likely an employee raises a value of the project at one go.
struct PowerUpChance : GrowthState, StaffState {
    static void CallSuccessPer(); // in per cent, with the research data that is put in

private:
    static int32_t Skill(); // of who tries it, for the value chosen
};

} // namespace game
