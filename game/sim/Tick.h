#pragma once

#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/InfoState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"
#include "game/state/StaffState.h"
#include "game/state/TalkState.h"

namespace game {

// The game's heart: one step of its world, with all that happens in it, in a fixed order. A week has 140 of
// them.
struct Tick : ClockState,
              FlowState,
              CompanyState,
              EventState,
              TalkState,
              InfoState,
              GameState,
              SalesState,
              ProjectState,
              StaffState,
              PeopleState {
    static void MainProcess();
    // Tells the next event and brings the bars up to date. Also while a screen is open over the office.
    static void EndStep();

private:
    static bool WorldRuns() { return GameInstall == 1 && ModeForm == 0 && ModeMenu == 0 && PanelMode == 0; }
    static void SortGames();
    static void StepOffice(); // a tick of the clock, and all that lives by it
    static void OfferHelp();  // the secretary's advice, each once
    static void MoveMessages();
    static void ReleasePictures();
    static void StepPause(); // which ends a stage of the project
    static void StepProject();
    static bool Finished(); // a project that isn't a game in the making
    static bool PauseOver();
    static void ListPages(); // of the bar below
};

} // namespace game
