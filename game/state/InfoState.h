#pragma once

#include "game/state/Values.h"

namespace game {

// What a page of the bar below is about (InfoState::InfoMode).
struct BarPage {
    enum Subject : int32_t { Project, GameOnSale, Company, OwnConsole, Count };
};

// The pages of the bar below. The company's comes first, and the second is that of the project, if there is
// one.
struct InfoState {
    static constexpr int32_t ProjectIndex = 1;

    static inline constinit Ints<32> InfoMode{};
    static inline constinit Ints<32> InfoList{}; // the page's sales slot
    static inline constinit int32_t InfoMax = 0, InfoIndex = 0;
    static inline constinit int32_t InfoTime = 0;             // steps of sliding that are left
    static inline constinit int32_t InfoLock = 0;             // 1: the page stays
    static inline constinit int32_t InfoKeyFlag = 0;          // the arrow that has turned it
    static inline constinit int32_t bottomBarScrollMode_ = 0; // 1: a finger drags the pages
    static inline constinit Ints<128> TGameUpDown_{};         // sales slots, the newest release first
};

} // namespace game
