#pragma once

#include "framework/core/Types.h"

namespace game {

// What lasts from game to game, as the system record keeps it.
struct SystemBlock {
    static pelta::Bytes Write();
    // A block that ends early, as older versions wrote it, leaves the other fields as they are.
    static void Read(std::span<const uint8_t> data);
    // Whether the block tells of a manual save. Nothing is taken over.
    static bool NamesGame(std::span<const uint8_t> data);
};

} // namespace game
