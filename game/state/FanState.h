#pragma once

#include "game/state/Values.h"

namespace game {

// Those who buy the company's games: five generations of boys and girls, men and women.
struct FanState {
    static int32_t CountFans() {
        int32_t fans = 0;
        for (int32_t generation = 0; generation < 5; ++generation) {
            fans += GameZinko[generation][0] + GameZinko[generation][1];
        }
        return fans;
    }

    // Notes what a report or an article changes. The other cells keep what is still pending.
    static void Expect(const Ints<5, 2>& change) {
        for (int32_t generation = 0; generation < 5; ++generation) {
            for (int32_t sex = 0; sex < 2; ++sex) {
                if (change[generation][sex] != 0) {
                    ZinkoHenka[generation][sex] = change[generation][sex];
                }
            }
        }
    }

    static inline constinit Ints<6, 2> GameZinko{};    // 0 to 999 in each cell; the last row has left
    static inline constinit int32_t KaishaFanMax = 0;  // all fans
    static inline constinit int32_t GameKakoZinko = 0; // all fans at the start of the year
    // What an event changes; the fans' screen shows it and adds it to GameZinko.
    static inline constinit Ints<6, 2> ZinkoHenka{};
    static inline constinit int32_t HenkaMode = 0;     // 0: after an article, 1: after a letter
    static inline constinit int32_t ZinkoBackForm = 0; // the screen after the fans'
};

} // namespace game
