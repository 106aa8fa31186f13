#pragma once

#include <functional>
#include <span>

#include "framework/core/Text.h"

namespace game {

// The running game as a save keeps it. The catalogue isn't part of it: that is built before a game is read.
struct GameBlock {
    static pelta::Bytes Write();
    // Refuses a damaged save as a whole, with the running game untouched. `prepare` runs just before the
    // change.
    static void Read(std::span<const uint8_t> data, const std::function<void()>& prepare);

    struct Summary {
        pelta::String Company;
        int32_t Day, Money; // the week in which it goes on, and its funds
    };
    // The summary of a sound save, with the running game untouched.
    static Summary Look(std::span<const uint8_t> data);
    // Whether another save, which is less than a week away, holds all that this one does, but for what
    // changes by itself while a game runs. Both have to be sound. Saves of different versions can be compared
    // only while no game has been opened.
    static bool IsIn(std::span<const uint8_t> data, std::span<const uint8_t> other);
};

} // namespace game
