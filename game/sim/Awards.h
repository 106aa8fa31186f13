#pragma once

#include <optional>

#include "game/state/AwardState.h"
#include "game/state/CursorState.h"

namespace game {

// The yearly awards. Who wins is decided before the ceremony, which only shows it.
struct Awards : AwardState, CursorState {
    static void Hold();

private:
    static void ListNominees();
    static void Choose(Award award);
    // What a game has to show for an award, none if it can't win it.
    static std::optional<int32_t> Score(Award award, int32_t game);
    static bool IsBad(int32_t fun, int32_t creativity, int32_t pairing);
    static void Enter(int32_t award, int32_t game);
};

} // namespace game
