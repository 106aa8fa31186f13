/*
 * Turns fame, popularity, fans and installed consoles into copies sold, one selling step at a
 * time. StepSales passes a game on sale to Sell, which adds the copies to the totals and then
 * derives milestones, ranking and revenue from them. When its remaining steps run out the game is
 * marked as ended, and Leave gives its slot back some steps later. The company's console sells
 * after the games in a similar way, and both scale demand by fans through FanFactor.
 */
#include "game/sim/Sales.h"

#include "framework/core/StringUtil.h"
#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/sim/Ledger.h"
#include "game/sim/Order.h"
#include "game/sim/Talk.h"
#include "game/state/Amounts.h"
#include "game/state/DebugState.h"
#include "game/state/ExpoState.h"
#include "game/state/FanState.h"
#include "game/state/InfoState.h"

using namespace pelta;

namespace game {

namespace {

// What visitors of the last expo are worth in fans, in the half year after it.
int64_t ExpoFans(int64_t visitors) {
    // The pieces meet at their borders: 10,000 visitors give 100 and 50,000 give 150 by either
    // formula; 100,000 give 200.
    if (visitors <= 10'000) {
        return visitors / 100;
    }
    return visitors <= 50'000 ? (50 * visitors - 500'000) / 40'000 + 100
                              : (50 * visitors - 2'500'000) / 50'000 + 150;
}

// The more of a console are out there, the cheaper its games.
int64_t Price(int32_t consoles) {
    return consoles <= 5'000'000 ? 700 : consoles <= 8'500'000 ? 500 : 300;
}

} // namespace

// Interpolates within the last step that starts at or below the fans, so the steps must ascend and
// there must be at least one. With {300, 120, 40, 700}, 650 fans give 120 + 40 * 350 / 700 = 140.
// Past the last step its slope goes on without a limit.
int64_t FanFactor::Of(int64_t fans, std::span<const Step> steps) {
    const Step* step = &steps.front();
    for (const Step& next : steps) {
        if (fans >= next.Fans) {
            step = &next;
        }
    }
    return step->Base + step->Rise * (fans - step->Fans) / step->Width;
}

void Sales::StepSales() {
    if (TimeHour % (TimeDayWidth / TimeWeekHanbai) != 0) {
        return;
    }
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] == MarketStage::OnSale) {
            Sell(game);
        } else if (GameEnabled[game] == MarketStage::Ended) {
            Leave(game);
        }
    }
    if (MyHardEnabled == MarketStage::OnSale) {
        OwnConsoleSales::Sell();
    }
}

// The game's total has to grow first, because milestones, ranking, company record and revenue all
// read GameSyukka.
void Sales::Sell(int32_t game) {
    const int32_t slot = GameHanbai[game];
    const int32_t copies = Copies(game);
    GameSyukka[game] += copies;
    TellMilestones(game);
    RankAmongBest(game);
    KaishaUriage += copies;
    if (KaishaBestGameHonsu < GameSyukka[game]) {
        KaishaBestGameName = GameTitle[game];
        KaishaBestGameHonsu = GameSyukka[game];
        // The mark in the slot keeps later records of the same sale silent, while the record
        // itself is still updated.
        if (GameMax >= 2 && HanbaiEvent[slot][Sale::BestSeller] == 0) {
            HanbaiEvent[slot][Sale::BestSeller] = 1;
            Talk::AddMessage(Language::LT(u"自社最高売上更新!!"));
        }
    }
    for (int32_t& period : SyukkaList) {
        period += copies;
    }
    HanbaiWeekly[slot][0] += copies;
    BookRevenue(game);

    HanbaiBonus[slot] -= HanbaiBonus[slot] >= 1;
    if (HanbaiNinkiLong[slot] >= 1 && Chance::Rndm(42) != 0) {
        --HanbaiNinkiLong[slot];
    }
    HanbaiNinkiLong[slot] = std::max(HanbaiNinkiLong[slot], 10);
    // The sale ends on the fall from 1 to 0, so a count that is already 0 doesn't end it here.
    if (HanbaiLong[slot] >= 1 && --HanbaiLong[slot] == 0) {
        EndSale(game);
    }
}

// Each product is rounded down on its own. They are worked out in 64 bits, since a successful game on a
// console that everybody has would pass 32.
int32_t Sales::Copies(int32_t game) {
    static constexpr FanFactor::Step steps[] = {{0, 100, 20, 300},     {300, 120, 40, 700},
                                                {1000, 140, 40, 1000}, {2000, 180, 50, 1000},
                                                {3000, 230, 40, 2000}, {5000, 270, 40, 5000}};
    const int32_t slot = GameHanbai[game];
    const int64_t fame = HanbaiNinkiLong[slot], popularity = GameNinki[game];
    // With fame 10, no bonus and popularity 100 this is 100 + 10 + 10 = 120. On 1,000,000 consoles
    // the next line makes that 120 * 100 / 200 = 60, then 60 * 250 / 100 = 150 copies.
    const int64_t attraction = (std::max<int64_t>(fame, 1) + 2 * HanbaiBonus[slot]) * 10 +
                               (fame >= 2 ? fame * fame / 10 : 0) + popularity / 10;
    int64_t copies = attraction * popularity / 200 * (Consoles(game) / 10'000 + 150) / 100;

    const bool afterExpo = Month() >= 7;
    const int64_t fans = FanState::KaishaFanMax + (afterExpo ? ExpoFans(ExpoState::GameDexHuman) : 0);
    copies = copies * FanFactor::Of(fans, steps) / 100;
    if (HanbaiLong[slot] <= 24) {
        // Fades the sale out: the divisor is 1 with 24 steps left and 24 on the last one.
        copies = Div(copies, int64_t(25 - HanbaiLong[slot]));
    }
    copies = std::max<int64_t>(copies * KoubaiMonth[Month() - 1] / 100, 1);
    // Capped by what still fits, so that adding the copies in Sell can't overflow GameSyukka.
    return int32_t(std::min<int64_t>(copies * DebugState::DebugSyukkaMagni_, INT32_MAX - GameSyukka[game]));
}

int32_t Sales::Consoles(int32_t game) {
    // A count kept with the sale takes precedence over the current total of the console; 0 means
    // there is none.
    const int32_t old = HanbaiEvent[GameHanbai[game]][Sale::OldConsole];
    return old != 0 ? old : HardSyukka[GameHard[game]];
}

// The flags belong to no single game, so a milestone is told for the first game that reaches it.
// One step may pass several, and each gets its own event. CelebrateMilestone looks up the number
// by the mark, so its list must keep the same order.
void Sales::TellMilestones(int32_t game) {
    int32_t mark = Past::FirstMilestone;
    for (const int32_t copies :
         {100'000, 250'000, 500'000, 1'000'000, 2'000'000, 5'000'000, 10'000'000, 20'000'000}) {
        int32_t& told = EventQueue::EventCall[mark];
        if (told == 0 && GameSyukka[game] >= copies) {
            told = 1;
            EventQueue::AddEvent(EventQueue::Milestone, game, mark);
        }
        ++mark;
    }
}

// The list is filled from the front and ends at the first -1. A title is recognized by its
// project, so it updates its own entry instead of taking a second one.
void Sales::RankAmongBest(int32_t game) {
    Ints<10> places;
    int32_t count = 0;
    while (count < places.size() && KaishaBestProject[count] != -1) {
        places[count] = count;
        ++count;
    }
    // The title's own place, else an empty one, else that of the least sold, once it has sold more.
    int32_t place = count;
    for (int32_t i = 0; i < count; ++i) {
        if (KaishaBestProject[i] == GameProject[game]) {
            place = i;
            break;
        }
    }
    // The list is full and the title isn't in it. An equal number of copies doesn't push the least
    // sold out.
    if (place == places.size()) {
        SortDescending(places, count, [](int32_t i) { return KaishaBestHonsu[i]; });
        place = places[count - 1];
        if (GameSyukka[game] <= KaishaBestHonsu[place]) {
            return;
        }
    }
    KaishaBestName[place] = GameTitle[game];
    KaishaBestHonsu[place] = GameSyukka[game];
    KaishaBestProject[place] = GameProject[game];
}

// All copies count at the price of today, so revenue falls when the console gets common.
void Sales::BookRevenue(int32_t game) {
    // The whole revenue is worked out anew and the difference is booked. 100,000 copies at 700
    // make 7,000; if the price then drops to 500, the total is 5,000 and -2,000 is booked.
    const int32_t revenue = int32_t(Price(Consoles(game)) * GameSyukka[game] / 10'000);
    Ledger::Calcu(int64_t(revenue) - GameUriage[game], Ledger::Games);
    GameUriage[game] = revenue;
}

void Sales::EndSale(int32_t game) {
    Talk::AddMessage(StringUtil::Replace(Language::LT(u"<0>の販売終了"), GameTitle[game]));
    Talk::AddMessage(
        StringUtil::Replace(Language::LT(u"売上は <0>本でした"), Amounts::UNI(u"", GameSyukka[game])));
    // Starts the count that Leave runs on; the game keeps its slot until then.
    HanbaiTime[GameHanbai[game]] = 0;
    GameEnabled[game] = MarketStage::Ended;
}

// Runs once per selling step for an ended game and frees the slot on the eleventh count. Both
// directions of the link between game and slot are cleared together.
void Sales::Leave(int32_t game) {
    const int32_t slot = GameHanbai[game];
    if (++HanbaiTime[slot] < 11) {
        return;
    }
    HanbaiTime[slot] = 0;
    if (InfoState::InfoMode[InfoState::InfoIndex] == BarPage::GameOnSale &&
        InfoState::InfoList[InfoState::InfoIndex] == slot) {
        InfoState::InfoIndex = 0; // the bar shows this game
    }
    HanbaiGame[slot] = GameHanbai[game] = -1;
    GameEnabled[game] = MarketStage::Gone;
}

void Sales::Promote(int32_t slot, Sale::Mark way, int32_t plus, int32_t most) {
    int32_t& level = HanbaiEvent[slot][way];
    const int32_t before = level;
    // The bonus grows by the levels really gained: from 15, plus 10 with a limit of 20 gains 5, so
    // a bonus of 40 becomes 42. At the limit nothing changes.
    level = std::min(level + plus, most); // more than that is wasted
    HanbaiBonus[slot] = HanbaiBonus[slot] * (level - before + 100) / 100;
}

void OwnConsoleSales::Sell() {
    int32_t& sold = HardSyukka[HardPointIndex[MyHardPoint]];
    // Keeps the console total within 32 bits.
    const int32_t units = std::min(Units(), INT32_MAX - sold);
    sold += units;
    HanbaiWeekly[MyHardHanbai][0] += units;
    const int32_t revenue = int32_t(int64_t(sold) * 120 / 10'000);
    Ledger::Calcu(int64_t(revenue) - MyHardKingaku, Ledger::Games);
    MyHardKingaku = revenue;

    MyHardBonus -= MyHardBonus >= 1;
    if (MyHardNinkiLong >= 21 && Chance::Rndm(42) != 0) {
        --MyHardNinkiLong;
    }
    MyHardNinkiLong = std::max(MyHardNinkiLong, 20);
    // Stops at 10, so the divisor in Units never gets beyond 15 by this countdown and the sale
    // doesn't run out.
    MyHardLong -= MyHardLong >= 11;
}

int32_t OwnConsoleSales::Units() {
    static constexpr FanFactor::Step steps[] = {{0, 100, 20, 300},      {300, 120, 40, 700},
                                                {1000, 140, 100, 1000}, {2000, 200, 150, 1000},
                                                {3000, 250, 200, 2000}, {5000, 300, 250, 5000}};
    const int64_t popularity = MyHardNinki, fame = MyHardNinkiLong;
    const int64_t sold = HardSyukka[HardPointIndex[MyHardPoint]], most = MyHardMaxSyukka;
    // Popularity 50 and fame 20 without a bonus give 50 * (200 + 50 + 100) / 200 + 100 = 187.
    int64_t units =
        popularity * ((fame + 2 * MyHardBonus) * 10 + popularity + popularity * fame / 10) / 200 + 100;
    if (MyHardLong <= 24) {
        units = Div(units, int64_t(25 - MyHardLong));
    }
    // As many consoles as can be built; what goes beyond comes from the back rooms.
    if (sold > most * 110 / 100) {
        // The clamp at the end still turns this into one console per step.
        units = 0;
    } else if (sold > most) {
        units = Chance::Rndm(30) + (MyHardBonus + fame) * 2;
    } else {
        // Demand is halved once more than 80 per cent of the limit is sold: with a limit of
        // 1,000,000, from 800,001 on.
        units = units * FanFactor::Of(FanState::KaishaFanMax, steps) / (sold > most * 80 / 100 ? 200 : 100);
    }
    units = units * ConsoleState::KoubaiMonth[ClockState::Month() - 1] / 100;
    return int32_t(std::clamp<int64_t>(units, 1, INT32_MAX));
}

} // namespace game
