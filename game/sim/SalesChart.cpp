/*
 * Turns a week's copies into a chart place and keeps sixteen weeks of both for each sales slot.
 * Index 0 is the current week, so Rank has to read it before BeginWeek shifts it away.
 */
#include "game/sim/SalesChart.h"

#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/state/ClockState.h"

namespace game {

void SalesChart::BeginWeek() {
    for (int32_t slot = 0; slot < HanbaiGame.size(); ++slot) {
        if (HanbaiGame[slot] < 0) {
            continue;
        }
        for (Ints<16>* weeks : {&HanbaiWeekly[slot], &HanbaiChart[slot]}) {
            // Copies from the back because the ranges overlap; the oldest week drops out.
            std::copy_backward(weeks->begin(), weeks->end() - 1, weeks->end());
            (*weeks)[0] = 0;
        }
    }
}

void SalesChart::Rank() {
    for (int32_t slot = 0; slot < HanbaiGame.size(); ++slot) {
        const int32_t game = HanbaiGame[slot];
        if (game < 0 || game == OwnConsole) {
            continue;
        }
        const int32_t place = std::min(Place(HanbaiWeekly[slot][0]), 31);
        if (ClockState::TimeDay >= GameDay[game]) {
            HanbaiChart[slot][0] = place;
        }
        // A lower place is better, and 0 means that no best place is known yet.
        if (GameTopChart[game] == 0 || GameTopChart[game] > HanbaiChart[slot][0]) {
            GameTopChart[game] = HanbaiChart[slot][0];
        }
        // The place is stored by now, which the first week's report reads from the slot.
        if (ClockState::TimeDay == GameDay[game]) {
            EventQueue::AddEvent(EventQueue::FirstWeek, slot);
        }
    }
}

int32_t SalesChart::Place(int32_t copies) {
    struct Step {
        int32_t Copies, Spread, Place; // up to so many copies: a place from this one on
    };
    static constexpr Step steps[] = {{54'999, 4, 9},  {74'999, 3, 8},  {89'999, 2, 6}, {119'999, 2, 5},
                                     {159'999, 3, 3}, {229'999, 2, 3}, {309'999, 2, 2}};
    if (copies < 15'000) {
        return 31;
    }
    if (copies <= 39'999) {
        // 15,000 copies give 20 + 10 = 30 plus the draw, which is why Rank caps the result at 31.
        return Chance::Rndm(3) + (800'000 - 20 * copies) / 25'000 + 10;
    }
    for (const Step& step : steps) {
        if (copies <= step.Copies) {
            return Chance::Rndm(step.Spread) + step.Place;
        }
    }
    return 1;
}

} // namespace game
