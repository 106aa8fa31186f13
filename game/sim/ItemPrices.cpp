/*
 * Works out what an item costs at the moment: the research data follows what the company has, and
 * the money depends on the office and the lasting items owned.
 */
#include "game/sim/ItemPrices.h"

#include "game/state/CompanyState.h"

namespace game {

int32_t ItemPrices::CallItemData(int32_t item) {
    // This is a fiftieth of KaishaData times ten, in whole tens: 1234 gives 24 * 10 = 240. The
    // least is 30, except for items that need no data.
    return ItemData[item] == 0 ? 0 : std::max(30, CompanyState::KaishaData * 20 / 1000 * 10);
}

int32_t ItemPrices::CallItemHiyou(int32_t item) {
    static constexpr Ints<6> forOwned{0, 1000, 2000, 6000, 20'000, 48'000};
    static constexpr Ints<3> forOffice{0, 1500, 5000};
    int32_t price = ItemHiyou[item];
    if (ItemHeruka[item] == 0) {
        int32_t owned = 0;
        for (int32_t other = 0; other < ItemMax; ++other) {
            owned += ItemHeruka[other] == 0 && ItemHave[other] >= 1;
        }
        price += owned < forOwned.size() ? forOwned[owned] : 0;
    }
    return price + forOffice[CompanyState::KaishaOffice];
}

} // namespace game
