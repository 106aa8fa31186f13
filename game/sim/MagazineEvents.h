#pragma once

#include "game/state/EventState.h"

namespace game {

// Articles of the magazine, and letters from fans.
struct MagazineEvents : EventState {
    // Tells it, with the arguments in EventSuzi and EventSuzi2. False for the events of others.
    static bool Play(int32_t event);
};

} // namespace game
