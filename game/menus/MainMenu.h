#pragma once

#include <vector>

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/HiringState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/StaffState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// Where the player starts everything that the company does: a bar of five entries, each of which opens a list
// beside it.
struct MainMenu : CompanyState, CursorState, FlowState, HiringState, KeyState, ProjectState, StaffState {
    static void Open();
    static void Draw(pelta::Graphics& g);
    static void Key();

    static void DrawList(pelta::Graphics& g);
    static void ListKey();

    // The player's own save, from its menu or the soft key. Where the one that is there is ahead, the player is
    // asked first.
    static void Save();

private:
    struct Entry;
    static const std::vector<Entry>& Bar();
    static int32_t RowsOf(const Entry& entry);

    static void Say(pelta::StringView text); // why something can't be done

    static void Train();
    static void RaiseLevels();
    static void Hire();
    static void Dismiss();

    static void PlanGame();
    static void TakeContract();
    static void PlanSequel();
    static void PlanConsole();
    static bool IsBusy();
    static void PrepareProposal();

    static void Advertise();
    static void UseItem();
    static void ChangeSeats();

    static void ShowGames();
    static void ShowStaff();
    static void ShowMarket();
    static void ShowTrophies();

    static void ChangeSettings();
    static void ShowHelp();
    static void ShowRecords();
    static void EndGame();
};

} // namespace game
