#pragma once

#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/GameState.h"
#include "game/state/SalesState.h"

namespace game {

// What the calendar brings: each new week, month and year, and what happens at certain hours of a week.
struct Calendar : ClockState, CompanyState, EventState, GameState, SalesState {
    static void NewWeek();
    static void Hour(); // once in each tick of the open office, after the clock

private:
    // True in the tick at so many per cent of the week. Each comes once: a tick that is skipped loses it.
    static bool At(int32_t percent) { return TimeHour == TimeDayWidth * percent / 100; }
    static bool LastHour() { return TimeHour + 1 == TimeDayWidth; }

    static void BeginPeriods(); // the ledger of the new week, month and year
    static void InviteToShows();
    static void ReleaseGames();
    static void CountDeadlines();
    static void CountHiring();
    static void HintAtMove();
};

} // namespace game
