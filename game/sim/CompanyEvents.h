#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/GenreState.h"
#include "game/state/StaffState.h"

namespace game {

// People who come and go, contracts, moves, advice, and the end of the game.
struct CompanyEvents : EventState, CompanyState, StaffState, GenreState, CursorState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);

private:
    static void PresentApplicants();
    static void MissDeadline();
    static void SuggestMove();
    static void Help();
    static void IntroduceSecretary();
    static void EndYear();
    static void OpenSafe();
    static void EndGame();
    // Levels and direction points last from game to game.
    static void TakeOver();
    static void HandDown();
};

} // namespace game
