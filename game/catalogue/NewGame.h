#pragma once

#include <functional>

#include "game/catalogue/Registrars.h"
#include "game/state/CompanyState.h"
#include "game/state/GameState.h"
#include "game/state/OfficeState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"

namespace game {

// What every game starts from: the catalogue, the first office, and those who work in it.
struct NewGame : Registrars, CompanyState, GameState, OfficeState, ProjectState, SalesState {
    // Puts the whole state to a game's beginning, whatever has been played before: at the start of the
    // program, and again before another game is begun or loaded. Names are in the language of that moment.
    // Works on any thread.
    static void NewGamePara();

protected:
    // NewGamePara in two halves, between which a test can change what there is.
    static void MakeCatalogue();
    static void OpenCompany();
    // Calls for each text of the state that is written in Japanese, in the language of the company's opening.
    static void ForEachText(const std::function<void(pelta::String& text)>& call);

private:
    static void FreeRows();
    static void FillCatalogue();
    static void FurnishOffice();
    static void FoundCompany();
    static void SeatPresident();
    static void AnnounceVisitors();
    static void HireFirstStaff();
};

} // namespace game
