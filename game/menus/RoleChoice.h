#pragma once

#include "game/menus/StaffChoice.h"
#include "game/state/CompanyState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"

namespace game {

// Who plans a game, draws it and writes its music: employees who know the job, and specialists for a fee.
struct RoleChoice : StaffChoice, CompanyState, GenreState, ProjectState {
    static void Offer(pelta::Graphics& g, int32_t syain);
    static void DrawBadges(pelta::Graphics& g, int32_t syain);
    static void Choose();
    static void CallOff();      // back to the proposal
    static void AskToAbandon(); // once the planning is done

private:
    static Repetition::Kind Compare(int32_t now, int32_t last, int32_t before);

    static void Cheer();
    static void BeginPlanning();
    static void CompareGames();
    static pelta::String Reply(int32_t role);
    static pelta::String PlannersReply();
    static pelta::String DesignersReply();
    static pelta::String MusiciansReply();
};

} // namespace game
