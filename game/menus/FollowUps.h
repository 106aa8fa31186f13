#pragma once

#include "game/sim/Talk.h"

namespace game {

// What happens when the player has heard a talk to its end. Beside what the events ask for, there is what the
// player's own choices lead to.
struct FollowUps : FollowUp {
    enum Choice : int32_t {
        GrantLicense = 1, // for the console of ConsoleState::HardIndex
        ChoosePlanner = 2,
        RefuseLicense = 4,
        HireAfterDismissal = 5,
        LeaveStage = 7,
        TellLostTrust = 10,
        AskWhatElseToBuy = 13,
        RefreshStaff = 14,
        OpenExpo = 15,
        CloseExpo = 16,
        ShowAdvertising = 19, // what it has done for the fans
        LoseMorale = 23,
        TellOfLargerOffice = 25,
        AskForOwnConsole = 29,
    };
    // 0 leads to nothing.
    static void Run(int32_t number);
};

} // namespace game
