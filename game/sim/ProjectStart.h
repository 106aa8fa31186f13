#pragma once

#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"
#include "game/state/StaffState.h"

namespace game {

// A planned game becomes the company's project. Next, somebody has to take on the planning.
struct ProjectStart : ProjectState, GenreState, ConsoleState, GameState, CompanyState, StaffState {
    static constexpr int32_t FirstLevel = 10; // of a genre or content, in tenths
    static void Begin();

private:
    static void Clear(); // what the last project has left
    static int32_t Work();
    static void Learn(int32_t& level, int32_t& gathered, const Ints<3>& directions, const Ints<5>& most);
    static pelta::String Announcement();
};

} // namespace game
