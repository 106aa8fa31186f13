#pragma once

#include "game/state/AwardState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/ExpoState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/InfoState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/TalkState.h"

namespace game {

// What the keys do while no screen is open: in the office and on the stages.
struct MainKeys : AwardState,
                  CompanyState,
                  ConsoleState,
                  CursorState,
                  EventState,
                  ExpoState,
                  FlowState,
                  GameState,
                  InfoState,
                  KeyState,
                  ProjectState,
                  TalkState {
    static void SubKeyEvent();
    static void SoftKeyChange(); // captions for where the player is

private:
    static void OfficeKey();
    static void TurnPage(int32_t step); // of the bar below

    static void NextLine(); // of who stands on the stage
    static void AwardLine();
    static void EndAwards();
    static void ConsoleLine();
    static void EndConsole();
    static void SumUp(pelta::StringView text); // the secretary, and the stage ends
};

} // namespace game
