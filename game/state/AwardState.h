#pragma once

#include "game/state/Values.h"

namespace game {

// The yearly awards.
struct AwardState {
    enum Award : int32_t { Design, Music, WorstGame, RunnerUp, GrandPrize };

    // Rival titles, with and without ours.
    static inline constinit int32_t TaisyoCorpMax = 0, TaisyoMotoCorpMax = 0;
    static inline constinit Texts<64> TaisyoCorpName{}, TaisyoCorpMaker{};
    static constexpr Ints<5> TaisyoSyokin{1000, 1000, -3000, 5000, 10000};
    // What the company has won.
    static inline constinit Texts<5, 5> TaisyoZyusyoName{};
    static inline constinit Ints<5, 5> TaisyoZyusyoYear{};
    static inline constinit Ints<5> TaisyoZyusyoMax{};

    // Tonight's winners: our game, or ~ of a rival title's row.
    static inline constinit Ints<5> DexZyusyoGame{};
    static inline constinit int32_t DexTaisyoMode = 0; // the award that is being given
    static inline constinit int32_t DexPanelMode = 0, DexPanelTime = 0, DexRndIndex = 0;
};

} // namespace game
