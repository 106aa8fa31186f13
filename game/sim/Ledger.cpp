/*
 * Books money as income or expense in each period of a category and adjusts the funds.
 */
#include "game/sim/Ledger.h"

namespace game {

void Ledger::Calcu(int64_t money, int32_t category) {
    const int32_t amount = int32_t(money);
    // Index 1 holds expenses, as positive sums: -500 adds 500 there and takes 500 from Shikin.
    for (int32_t& period : SyusiList[category][money < 0]) {
        period += money < 0 ? -amount : amount;
    }
    Shikin += amount;
}

} // namespace game
