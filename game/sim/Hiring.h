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
    // What a game needs besides its developers, in the order of ProjectState::KikakuDevSyain.
    enum Role { Planning, Graphics, Sound };
    // Opens the choice of who does it: employees with a level in the job, and specialists from outside.
    static void OfferWork(Role role);

private:
    static int32_t FreeDesk();
    static void TakeOffList(int32_t syain);
};

} // namespace game
