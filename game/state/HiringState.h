#pragma once

#include "game/state/Values.h"

namespace game {

// How the company finds people: advertisements for staff, and what specialists cost.
struct HiringState {
    static inline constinit int32_t BosyuMax = 0, BosyuIndex = 0;
    static inline constinit Texts<10> BosyuName{}, BosyuMemo{};
    static inline constinit Ints<10> BosyuEnabled{}, BosyuHiyou{};
    static inline constinit Ints<10> BosyuDay{};          // weeks until somebody answers
    static inline constinit int32_t BosyuKetteiIndex = 0; // the advertisement that runs
    static inline constinit int32_t BosyuKetteiDay = 0;   // its weeks that are left, 0 for none

    // Whom the player can choose from, as staff rows.
    static inline constinit Ints<64> KoyoList{};
    static inline constinit int32_t KoyoListMax = 0, KoyoSyainIndex = 0;
    static inline constinit int32_t KaikoMode = 0; // step of a dismissal

    // Classes of specialists.
    static inline constinit int32_t GaichuMax = 0;
    static inline constinit Texts<96> GaichuName{}, GaichuMemo{};
    static inline constinit Ints<96> GaichuHiyou{}, GaichuNinki{}, GaichuKitai{}, GaichuTimeido{};
};

} // namespace game
