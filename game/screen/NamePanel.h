#pragma once

#include <cstdint>

namespace game {

// Asks the player for a name. Nothing acts behind the panel, which answers later.
struct NamePanel {
    enum Kind : int32_t { Company = 1, Game = 2, Console = 3 };
    // Names the row in GameIndex or HardIndex. A company's name begins a new game.
    static void Open(Kind kind);
};

} // namespace game
