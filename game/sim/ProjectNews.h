#pragma once

#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"

namespace game {

// What a game brings while it is made: experience, a report on what it repeats, and people who queue for it.
struct ProjectNews : ProjectState, GenreState {
    static void RaiseLevels(); // of the genres and contents that the company has gathered enough for
    static void Research();
    static void QueueAtShops();

private:
    static bool GameInWork() { return KikakuMode <= Project::BugRemoval && KikakuSigotoNow >= 1; }
    static int32_t PairingAppeal();
    static int32_t WhatTheyWant(); // the parameter that people queue for, -1 for none
};

} // namespace game
