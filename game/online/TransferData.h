#pragma once

#include <span>

#include "framework/core/Types.h"

namespace game {

// What a player takes to another device: the settings with all records, the manual save, and the automatic
// one if there is any.
struct TransferData {
    static pelta::Bytes Read(); // of this device
    // Takes the data over, all at once; an automatic save that doesn't come along leaves this device's own.
    // Data from which nobody could play on are refused, with everything as it was.
    static void Store(std::span<const uint8_t> data);
};

} // namespace game
