#pragma once

#include "game/menus/StaffChoice.h"
#include "game/state/CompanyState.h"
#include "game/state/GrowthState.h"

namespace game {

// Research data raises somebody's level: the choice of whom, and the screen on which the abilities rise.
struct LevelUp : StaffChoice, CompanyState, GrowthState {
    static void Offer(pelta::Graphics& g, int32_t syain);
    static void Choose();
    static void Master(); // developers make anybody a master of everything

    static void Draw(pelta::Graphics& g);
    static void Key();
    static void Step();

private:
    static constexpr int32_t Highest = 5;
    static int32_t& Level(int32_t syain) { return SyainJobLevel[syain][SyainJobType[syain]]; }
    static int32_t Cost(int32_t syain) { return JobTypeLevel[SyainJobType[syain]][Level(syain)]; }

    // The frames from which on things show. The abilities follow one after the other.
    static int32_t ChangeShows(int32_t ability) { return 21 + 20 * ability; }
    static int32_t ValueShows(int32_t ability) { return 31 + 20 * ability; }
    static constexpr int32_t SalaryShows = 101, Done = 119;

    static int32_t Raised(int32_t ability); // what it will be
    static int32_t Change(int32_t ability);
    static void DrawAbilities(pelta::Graphics& g);
    static void DrawSalaryRise(pelta::Graphics& g);
    static void Explain();
};

} // namespace game
