#pragma once

#include <cstdint>

namespace game {

// What the player's screens and the ends of talks set in motion, by number.
struct Actions {
    enum Number {
        Hire = 1, // of the staff row given
        ListGames = 2,
        ListConsoles = 4, // and opens the market's screen
        ChoosePlanner = 6,
        ChooseDesigner = 7,
        ChooseMusician = 8,
        ReleaseGame = 9,
        PowerUpChance = 11,
        StartGame = 12,
        StartOwnConsole = 13,  // its first half
        FinishOwnConsole = 14, // its second half
    };
    static void CommonCode(int32_t action, int32_t argument = 0);
};

} // namespace game
