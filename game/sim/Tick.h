#pragma once

#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/KeyState.h"
#include "game/state/PeopleState.h"
#include "game/state/ProjectState.h"
#include "game/state/TalkState.h"

namespace game {

// The game's heart: one step of its world, with all that happens in it, in a fixed order.
struct Tick : FlowState,
              KeyState,
              EventState,
              TalkState,
              InfoState,
              GameState,
              SalesState,
              ProjectState,
              PeopleState {
    static void MainProcess();
    static inline constinit int32_t frame_ = 0;

private:
    static void RepeatKey();
    static void SortGames();
    static void KeepOffice();  // what a tick of the open office looks after
    static void KeepSeats();   // who sits on which chair, and who waits for whom
    static void KeepProject(); // its stages and its end
    static void ListPages();   // of the bar below
};

} // namespace game
