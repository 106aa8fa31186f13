#pragma once

#include <cstdint>

namespace game {

// How far a game or a console has come on the market (GameState::GameEnabled, ConsoleState::HardEnabled).
// Saves keep the numbers.
struct MarketStage {
    enum Stage : int32_t {
        None, // a free row
        Announced,
        OnSale,
        Ended, // also of a console that nobody has heard of yet
        Gone,  // of a game: its sales slot is free again
    };
};

} // namespace game
