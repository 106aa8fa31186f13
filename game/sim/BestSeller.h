#pragma once

#include <algorithm>

#include "game/state/GameState.h"

namespace game {

// The company's greatest success so far.
struct BestSeller : GameState {
    // Ten games at most are remembered, without gaps.
    static void Count() {
        BestListMax = int32_t(std::ranges::find(KaishaBestProject, -1) - KaishaBestProject.begin());
    }
    // How many copies it has sold; BestListMax has been counted.
    static int32_t Copies() {
        return *std::max_element(KaishaBestHonsu.begin(),
                                 KaishaBestHonsu.begin() +
                                     std::clamp(BestListMax, 1, KaishaBestHonsu.size()));
    }
};

} // namespace game
