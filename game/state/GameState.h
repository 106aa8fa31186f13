#pragma once

#include "game/state/MarketStage.h"
#include "game/state/Values.h"

namespace game {

// The company's own games. With all rows taken, the oldest one gives way.
struct GameState {
    static constexpr int32_t CrossDendo = 32; // review score of the hall of fame

    static inline constinit int32_t GameMax = 0, GameIndex = 0; // games released so far
    static inline constinit Ints<32> GameEnabled{};             // MarketStage
    static inline constinit Texts<32> GameTitle{}, GameHardName{};
    static inline constinit Ints<32> GameDay{}; // week of its release
    static inline constinit Ints<32> GameHard{}, GameHardGraph{}, GameZyanru{}, GameNaiyo{}, GameProject{};
    static inline constinit Ints<32, 6> GamePara{};
    static inline constinit Ints<32> GameSeisaku{};              // what it cost
    static inline constinit Ints<32> GameNinki{};                // how well it will sell
    static inline constinit Ints<32> GameCrossTen{};             // sum of four reviews
    static inline constinit Ints<32> GameSyukka{}, GameUriage{}; // copies and revenue
    static inline constinit Ints<32> GameHanbai{};               // sales slot, -1 for none
    static inline constinit Ints<32> GameTopChart{};             // best place, 0 for none
    // A game's series: place in it, first title, the game before it, and whether there is one after it.
    static inline constinit Ints<32> GameSeriesTime{}, GameSeriesGame{}, GameSeriesEnd{};
    static inline constinit Texts<32> GameSeriesMoto{};
    // All games by copies and by age.
    static inline constinit Ints<32> GameBestListGame{}, GameDayListGame{};

    // The last release's reviews.
    static inline constinit Ints<4> CrossTen{};
    static inline constinit Texts<4> CrossText{};

    // The company's ten best sellers, in no order; -1 marks an empty place.
    static inline constinit Texts<10> KaishaBestName{};
    static inline constinit Ints<10> KaishaBestHonsu{}, KaishaBestProject{};
    static inline constinit int32_t BestListMax = 0;
    // The best of each parameter so far, and where the last game was better.
    static inline constinit Ints<7> KaishaParaBest{}, NewParaBest{};
};

} // namespace game
