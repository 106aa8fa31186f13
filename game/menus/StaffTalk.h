#pragma once

#include "framework/core/Text.h"
#include "game/state/StaffState.h"

namespace game {

struct StaffTalk : StaffState {
    // An employee says it, in the player's language; then `back` is the screen.
    static void Answer(int32_t syain, pelta::StringView text, int32_t back);
};

} // namespace game
