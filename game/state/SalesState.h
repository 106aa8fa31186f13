#pragma once

#include "game/state/Values.h"

namespace game {

// What has happened to a game on sale, by cell of SalesState::HanbaiEvent. Saves keep the numbers.
struct Sale {
    enum Mark : int32_t {
        BestSeller,   // 1: that it is the company's best was told
        Bug,          // that players will find: 0 small, 1 grave, -1 none
        Advertising,  // its effect so far, in per cent
        Introduction, // its effect so far, in per cent
        Coverage,     // how far it got, from 1 on
        OldConsole,   // not 0: units of its console when the company's next one took that one's row
    };
};

// Games on sale, one a slot.
struct SalesState {
    static constexpr int32_t OwnConsole = 999; // stands in HanbaiGame for the company's own console

    static inline constinit Ints<8> HanbaiGame{};                  // the game's row, -1 for a free slot
    static inline constinit Ints<8> HanbaiLong{}, HanbaiMaxLong{}; // sales steps left, of how many
    static inline constinit Ints<8> HanbaiNinkiLong{}, HanbaiBonus{};
    static inline constinit Ints<8> HanbaiTime{};                      // sales steps since the end
    static inline constinit Ints<8, 16> HanbaiWeekly{}, HanbaiChart{}; // copies and place, this week first
    static inline constinit Ints<8, 16> HanbaiEvent{};
};

} // namespace game
