#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/HiringState.h"
#include "game/state/StaffState.h"

namespace game {

// Who joins the company, and who is asked to do a piece of a game.
struct Hiring : StaffState, HiringState, CompanyState, CursorState {
    // An applicant gets a desk, walks in and says something nice. Nothing happens when there is no room.
    static void Hire(int32_t syain);
    // Opens the choice of who does it: employees with a level in the job, and specialists of a kind.
    static void OfferWork(int32_t job, int32_t kind, int32_t page);

private:
    static int32_t FreeDesk();
    static void TakeOffList(int32_t syain);
};

} // namespace game
