#pragma once

#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/FanState.h"
#include "game/state/GameState.h"
#include "game/state/SalesState.h"

namespace game {

// What happens to games on sale, to fans, and in the press.
struct SalesEvents : EventState, GameState, SalesState, FanState, CompanyState {
    // What research has found: the argument of EventQueue::Research.
    enum Finding : int32_t { SameGame = 1, SameGenre, SameContent, Silence };

    static void ReportFirstWeek();
    static void GainFans();
    static void CelebrateMilestone();
    static void FindBug();
    static void PresentGame(); // in a magazine or on television
    static void ChangeGenerations();
    static void RaiseLevel();
    static void ReportResearch();
    static void CelebrateFirstRelease();

private:
    static void RecallGame();
    // Visits the fans of each generation and sex, with their change that is pending.
    template <class Visit> static void EachCell(const Visit& visit);
};

} // namespace game
