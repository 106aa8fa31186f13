#pragma once

#include "game/state/CompanyState.h"

namespace game {

// The company's money.
struct Ledger : CompanyState {
    enum Category { Games, Contracts, Equipment, Items, Advertising, Salaries, Others };
    // Books an amount, negative for an expense, and changes the funds by it.
    static void Calcu(int64_t money, int32_t category);
};

} // namespace game
