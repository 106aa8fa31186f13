#pragma once

#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"

namespace game {

// What a project meets from tick to tick, and the points that its people throw into it.
struct Development : ProjectState, PeopleState, EventState, CompanyState {
    static void StepDevelopment();
    static void Land(int32_t human); // somebody's point reaches the project
    static void LandPoints();        // all that are in the air, for the work ends
    // The most that a value can reach: what was asked for, or the end of the scale.
    static int32_t Limit(int32_t value);
    // Any of a game's four values that is below its limit; -1 when none is.
    static int32_t ChooseMissing();
    // Fires up to so many employees with enthusiasm. How many there were to be fired up.
    static int32_t FireUp(int32_t most);

private:
    static void PraiseParameter();
    static void RollIncident(); // every seven weeks
    static void GoodNews(int32_t roll);
    static void Mishap(int32_t roll);
    static void StepPowerFailure();
    static void LetSellerIn(); // in place of a visitor who waits outside
};

} // namespace game
