#pragma once

#include "game/state/ContractState.h"

namespace game {

// Which contracts are offered from week to week.
struct ContractOffers : ContractState {
    static void CallZyuchuList();
};

} // namespace game
