#pragma once

#include "game/state/CompanyState.h"
#include "game/state/GenreState.h"
#include "game/state/GrowthState.h"
#include "game/state/StaffState.h"

namespace game {

// Genres and contents that the company's people come upon. Each call finds one at most, and says so.
struct Discovery : StaffState, CompanyState, GenreState, GrowthState {
    static void ZyanruOK();
    static void NaiyoOK();

private:
    // The highest level that an employee has in a job. The president doesn't count.
    static int32_t BestLevel(int32_t job);
};

} // namespace game
