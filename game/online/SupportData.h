#pragma once

#include <span>

#include "framework/core/Text.h"

namespace game {

// The player's records as the support gets them, and as developers get them from there.
struct SupportData {
    static constexpr int32_t MANUAL = 0, AUTOMATIC = 10, ALL = -1; // what it is
    static int32_t Record(int32_t save) { return save / 10 + 1; }

    struct Packed {
        pelta::Bytes Data;
        pelta::String Problem; // why all records stand in for the save; empty: they don't
    };
    static Packed Pack(int32_t what);

    // Replaces the records that the file holds. A file that isn't sound is an error, and changes nothing.
    static void Install(std::span<const uint8_t> data);
};

} // namespace game
