#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/GenreState.h"
#include "game/state/StaffState.h"

namespace game {

// People who come and go, contracts, moves, advice, and the end of the game.
struct CompanyEvents : EventState, CompanyState, StaffState, GenreState, CursorState {
    static void PresentApplicants();
    static void MissDeadline();
    static void SuggestMove();
    static void Help();
    static void EndYear();
    static void OpenSafe();
    static void EndGame();

private:
    static void IntroduceSecretary();
    // Levels and direction points last from game to game.
    static void TakeOver();
    static void HandDown();
};

} // namespace game
