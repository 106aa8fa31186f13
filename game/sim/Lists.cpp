/*
 * Fills the lists that the information screens show, by collecting the entries that qualify and
 * then sorting them by day or by shipments. Only entries below ListMax or HardListMax count; what
 * lies behind them is left from earlier.
 */
#include "game/sim/Lists.h"

#include "game/sim/Order.h"
#include "game/state/FlowState.h"
#include "game/state/ScreenNumber.h"

namespace game {

void Lists::Games() {
    ListMax = 0;
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] != MarketStage::None) {
            List[ListMax++] = game;
        }
    }
    SortDescending(List, ListMax, [](int32_t game) { return GameDay[game]; });
}

void Lists::Consoles() {
    HardListMax = 0;
    for (int32_t hard = 0; hard < HardMax; ++hard) {
        if (HardEnabled[hard] == MarketStage::OnSale) {
            HardList[HardListMax++] = hard;
        }
    }
    SortDescending(HardList, HardListMax, [](int32_t hard) { return HardSyukka[hard]; });
}

void Lists::OpenMarket() {
    StatusX = StatusY = FormX = FormY = 0;
    Consoles();
    // The best projects fill the array from the front and -1 marks the rest, so the place of the
    // first -1 is their number. Without a -1 it is the whole size.
    const auto empty = std::find(KaishaBestProject.begin(), KaishaBestProject.end(), -1);
    BestListMax = int32_t(empty - KaishaBestProject.begin());
    FlowState::ModeForm = ScreenNumber::MarketResearch;
}

} // namespace game
