#pragma once

#include <span>

#include "framework/core/Text.h"

namespace game {

// A setting of the player. Keys and touch regions change it at once.
struct Setting {
    int32_t Type; // of its touch values: GameView::VALUE_...
    int32_t (*Get)();
    void (*Set)(int32_t value);

    // How the settings' screen shows it. A volume, from 0 to 5, has no choices.
    struct Choice {
        pelta::StringView Caption;
        int32_t Value;
    };
    pelta::StringView Label;
    pelta::StringView Explanation[2]; // lines
    Choice Choices[2];

    bool IsVolume() const { return Choices[0].Caption.empty(); }
    bool IsSecond() const { return Get() != Choices[0].Value; }

    static std::span<const Setting> OnScreen(); // in their order there
    static const Setting* Find(int32_t type);   // nullptr: no setting has such values
};

} // namespace game
