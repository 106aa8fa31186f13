#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/HiringState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/StaffState.h"

namespace game {

// Who joins the company, and who is asked to do a piece of a game.
struct Hiring : StaffState, HiringState, CompanyState, CursorState {
    // An applicant gets a desk, walks in and says something nice. Nothing happens when there is no room.
    static void Hire(int32_t syain);
    // Opens the choice of the planner, the designer or the musician of a game: employees with a level in the
    // job, and specialists from outside.
    static void OfferWork(StaffPurpose::Purpose role);

private:
    static int32_t FreeDesk();
    static void TakeOffList(int32_t syain);
};

} // namespace game
