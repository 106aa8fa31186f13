#pragma once

#include "game/state/CompanyState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"

namespace game {

// A finished game goes to the shops: how well it will sell, and for how long.
struct Release : GameState, SalesState, ProjectState, GenreState, CompanyState {
    // A game can come out only while fewer than eight sell.
    static bool HasFreeSlot();
    // Does nothing without a free slot: the game stays finished.
    static void ReleaseProject();

private:
    static int32_t FreeSlot();
    static void EnterGame(int32_t game);
    static int32_t Popularity(); // by its makers, its market and its qualities
    static int32_t Quality();
    static int32_t Pairing();
    static int32_t Incidents(int32_t popularity);
    static void MoveMarket(int32_t review); // a good game makes its console, genre and content popular
    static int32_t Renown(int32_t popularity, int32_t review);
    static void EnterSlot(int32_t slot, int32_t game);
    static int32_t HiddenBug(int32_t bugs); // what players will find later, -1 for nothing
};

} // namespace game
