#pragma once

#include "game/state/ContractState.h"

namespace game {

// Which contracts are offered from week to week.
struct ContractOffers : ContractState {
    // The new week's offers: those that nobody took are gone.
    static void CallZyuchuList();

private:
    static void Withdraw();
    static int32_t NewOffers(); // how many come, by those that are left
    static void Offer(int32_t slot, int32_t job);
    static int32_t Reward(int32_t base);
};

} // namespace game
