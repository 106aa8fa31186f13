/*
 * Draws weekly news for the games on sale and queues it as events. Marks in the sales slot make
 * sure that a bug or press coverage isn't reported twice for the same sale.
 */
#include "game/sim/SalesNews.h"

#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/state/ClockState.h"

namespace game {

void SalesNews::FindBugsAndFame() {
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] != MarketStage::OnSale) {
            continue;
        }
        Ints<16>& marks = HanbaiEvent[GameHanbai[game]];
        if (ClockState::TimeDay - GameDay[game] >= 5 && Chance::Rndm(2) == 0 && marks[Sale::Bug] >= 0) {
            // The mark's value travels along as the severity that SalesEvents::FindBug reads; -1
            // then rules out another bug.
            EventQueue::AddEvent(EventQueue::BugFound, marks[Sale::Bug], game);
            marks[Sale::Bug] = -1;
            return; // one scandal a week is enough
        }
        if (marks[Sale::Coverage] == 0 && GameCrossTen[game] >= 18 && Chance::Rndm(4) == 0) {
            const int32_t fame = Fame(GameCrossTen[game]);
            if (fame >= 0 && Chance::Rndm(100) <= 55) {
                // Stored plus one, so that fame 0 differs from no coverage yet. A failed draw
                // leaves 0 and may be repeated.
                marks[Sale::Coverage] = fame + 1;
                EventQueue::AddEvent(EventQueue::Coverage, fame, game);
            }
        }
    }
}

int32_t SalesNews::Fame(int32_t review) {
    if (review <= 18) {
        return 0;
    }
    if (review <= 20) {
        return Chance::Rndm(4) / 2;
    }
    // A draw of 3 gives 3 / 2 + 1 = 2.
    if (review <= 25) {
        return Chance::Rndm(5) / 2 + 1;
    }
    if (review <= 30) {
        return Chance::Rndm(5) / 2 + 2;
    }
    if (review <= 35) {
        return Chance::Rndm(4) / 2 + 3;
    }
    return review <= 40 ? 4 : -1;
}

} // namespace game
