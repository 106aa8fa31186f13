/*
 * Declares the tellers for a project's milestones and accidents, with the private steps that
 * finish a game. It holds no data of its own: the state structs it derives from are shared with
 * the rest of the simulation.
 */
#pragma once

#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/GameState.h"
#include "game/state/GrowthState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"
#include "game/state/StaffState.h"

namespace game {

// Stages of a project, its end, and what comes between.
struct DevelopmentEvents : EventState,
                           ProjectState,
                           GameState,
                           SalesState,
                           CompanyState,
                           StaffState,
                           PeopleState,
                           GrowthState {
    // The public methods must stay static, without parameters or result, because EventQueue keeps
    // them in a table of plain function pointers.
    static void EndProject();
    static void AskForPowerUp();
    static void QueueAtShops();
    static void FinishAlpha();
    static void FinishBeta();
    static void FailPower();
    static void PraiseParameter();
    static void TellIncident();

private:
    static void BeginBugRemoval();
    static void CompleteGame();
    // Only clears a row and returns it. The caller has to fill it.
    static int32_t FreeGameRow();
    static pelta::String Title();
    static pelta::String SequelTitle(int32_t before);
    static pelta::String Announcement();
    static pelta::String StrongestParameter();
    static pelta::String Pairing();
    static void NoteRecords();
    static void RestStaff();
    static void ChooseParameter();
};

} // namespace game
