#pragma once

#include "game/state/Values.h"

namespace game {

// The expo: our booth, and the crowd in front of it. The queue before a shop is made of the same people.
struct ExpoState {
    static inline constinit int32_t DexIndex = 0; // size of the booth, 0 for none; on stages what is shown
    static constexpr Ints<5> DexHiyou{0, 1500, 6000, 25000, 70000};
    static inline constinit int32_t DexGuest = 0;
    static inline constinit int32_t GameDexTime = 0, GameDexEndTime = 0;
    static inline constinit int32_t GameDexHuman = 0, GameDexSaiko = 0; // visitors, and the most ever
    static inline constinit int32_t GameDexNinki = 0, GameDexTimeido = 0;
    static inline constinit int32_t DexSaikoTime = 0; // not 0: there were never more
    static inline constinit Ints<4> GameDexSpot{};    // places to look from that are taken

    static inline constinit int32_t HumanDexMax = 0;
    static inline constinit Ints<32> HumanDexX{}, HumanDexY{}, HumanDexPX{}, HumanDexPY{};
    static inline constinit Ints<32> HumanDexFaceG{}, HumanDexBodyG{}, HumanDexMode{}, HumanDexTime{};
    static inline constinit Ints<32> HumanDexFukiIndex{}, HumanDexFukiTime{}, HumanDexDegree{},
        HumanDexAnime{};
    static inline constinit Ints<32> HumanDexWalk{}, HumanDexSpot{};
};

} // namespace game
