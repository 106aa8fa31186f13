#pragma once

#include "game/state/Values.h"

namespace game {

// What the company knows of a genre or a content. Saves keep the numbers.
struct Topic {
    enum State : int32_t { Unknown, ToBeFound, Known };
};

// How a genre and a content go together. Saves keep the numbers.
struct Match {
    enum Quality : int32_t { Neutral, Good, VeryGood, SlightlyOff, Bad, Eccentric };
};

// Genres and contents, and how they go together.
struct GenreState {
    static inline constinit int32_t ZyanruMax = 0, ZyanruIndex = 0;
    static inline constinit Ints<24> ZyanruPoint{}, ZyanruPointIndex{};
    static inline constinit Texts<24> ZyanruName{};
    static inline constinit Ints<24> ZyanruEnabled{}; // Topic
    static inline constinit Ints<24> ZyanruHiyou{}, ZyanruNinkiMoto{}, ZyanruNinkiNow{}, ZyanruSigoto{};
    static inline constinit Ints<24> ZyanruJobPoint{}, ZyanruJobLevel{}; // who finds it
    static inline constinit Ints<24, 3> ZyanruNeedHoukou{};              // directions that suit it
    static inline constinit Ints<24> ZyanruHaveHoukou{}, ZyanruLevel{};  // gathered in it; tenths of a level
    static inline constinit Ints<5> ZyanruListNinki{};                   // only saved
    static constexpr Ints<5> ZyanruHoukouLevel{0, 4, 12, 20, 38};        // for the next level

    static inline constinit int32_t NaiyoMax = 0, NaiyoIndex = 0;
    static inline constinit Ints<96> NaiyoPoint{}, NaiyoPointIndex{};
    static inline constinit Texts<96> NaiyoName{};
    static inline constinit Ints<96> NaiyoEnabled{}; // Topic
    static inline constinit Ints<96> NaiyoHiyou{}, NaiyoNinkiMoto{}, NaiyoNinkiNow{}, NaiyoSigoto{};
    static inline constinit Ints<96, 3> NaiyoPara{}; // who finds it: training, job, and level in it
    static inline constinit Ints<96, 3> NaiyoNeedHoukou{};
    static inline constinit Ints<96> NaiyoHaveHoukou{}, NaiyoLevel{};
    static inline constinit Ints<5> NaiyoListNinki{}; // only saved
    static constexpr Ints<5> NaiyoHoukouLevel{0, 3, 10, 16, 32};

    // By catalogue numbers, not rows: how a genre and a content go together (Match), and how often they have.
    static inline constinit pelta::Table<int8_t, 32, 128> KumiZyanruNaiyo{}, KumiKakoZyanruNaiyo{};
    // The Match of two rows.
    static int32_t Pairing(int32_t genre, int32_t content) {
        return KumiZyanruNaiyo[ZyanruPoint[genre]][NaiyoPoint[content]];
    }
    static inline constinit int32_t ZyanruNaiyoNextCheck = 0; // 1: look for new ones in the next tick
};

} // namespace game
