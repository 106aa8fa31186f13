#pragma once

#include "game/state/AwardState.h"

namespace game {

// Rival titles of the awards, to which the company's own are added each year.
struct AwardTitles : AwardState {
    static void AddTaisyoCorp(pelta::StringView name, pelta::StringView maker);
};

} // namespace game
