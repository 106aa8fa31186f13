/*
 * Moves the consoles through their lives: announced, on sale, ended. StepWeek() launches the
 * company's own console, sells a week's worth of the others and queues the news of those that are
 * due; EndConsoles() runs later in the week and takes old ones off the market. HardEnabled holds
 * the stage of each console and decides which of these steps concern it, while the company's own
 * has its stage in MyHardEnabled.
 */
#include "game/sim/ConsoleMarket.h"

#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"
#include "game/sim/EventQueue.h"
#include "game/sim/Order.h"
#include "game/sim/Talk.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"

using namespace pelta;

namespace game {

void ConsoleMarket::StepWeek() {
    LaunchOwnConsole();
    SellConsoles();
    for (int32_t hard = 0; hard < HardMax; ++hard) {
        // Compares with >=, so a console whose week has passed is still announced, and again each
        // week as long as its stage stays Announced.
        if (HardEnabled[hard] == MarketStage::Announced && ClockState::TimeDay >= HardYoteiDay[hard] &&
            !IsOver(hard)) {
            EventQueue::AddEvent(EventQueue::NewConsole, hard);
        }
    }
}

void ConsoleMarket::LaunchOwnConsole() {
    if (MyHardEnabled == MarketStage::Announced) {
        MyHardEnabled = MarketStage::OnSale;
        Talk::AddMessage(
            StringUtil::Replace(Language::LT(u"<0> 発売"), HardName[HardPointIndex[MyHardPoint]]));
    }
}

// Buyers go for what is popular: the first gets more than its share, the last ones less.
void ConsoleMarket::SellConsoles() {
    static constexpr Ints<3> buyers{4000, 8000, 1200}; // by the company's office
    Ints<30> rows, weight{};
    int32_t count = 0, sum = 0;
    for (int32_t hard = 0; hard < HardMax; ++hard) {
        if (HardEnabled[hard] == MarketStage::OnSale) {
            rows[count++] = hard;
            weight[hard] = HardNinki[hard] + HardUpNinki[hard];
            sum += weight[hard];
        }
    }
    if (count == 0) {
        return;
    }
    SortDescending(rows, count, [](int32_t hard) { return HardNinki[hard] + HardUpNinki[hard]; });
    // Skips places that don't exist when fewer than three consoles are on sale. With few of them
    // the changes add up on one: of two with weights 60 and 40, the first goes to 72 and then to
    // 50, the second to 20.
    const auto change = [&](int32_t place, int32_t percent) {
        if (place >= 0) {
            weight[rows[place]] = weight[rows[place]] * percent / 100;
        }
    };
    change(0, 120);
    change(count - 1, 50);
    change(count - 2, 70);
    change(count - 3, 85);

    // Months count from 1, the table from 0.
    const int32_t month = ClockState::Month() - 1;
    for (int32_t hard = 0; hard < HardMax; ++hard) {
        if (HardEnabled[hard] != MarketStage::OnSale || HardPoint[hard] == MyHardPoint) {
            continue;
        }
        // The sum is that of the weights before the changes, so the shares needn't add up to all
        // buyers. It is 0 if nobody likes any console, which must not be divided by. A weight of
        // 50 out of 100 brings 2000 of 4000 buyers.
        const int32_t share = sum == 0 ? 0 : weight[hard] * buyers[CompanyState::KaishaOffice] / sum;
        // With a HardUpNinki of 10 and a month of 110, a share of 2000 becomes 2400 and then 2640.
        const int32_t sold = (HardUpNinki[hard] * 2 + 100) * share / 100 * KoubaiMonth[month] / 100;
        HardSyukka[hard] = std::min(HardSyukka[hard] + sold, 500'000'000);
    }
}

// The time of a console may be over before a game meets it: where the game is older than its catalogue row.
bool ConsoleMarket::IsOver(int32_t hard) {
    return HardEndDay[hard] > 0 && ClockState::TimeDay >= HardEndDay[hard];
}

void ConsoleMarket::EndConsoles() {
    for (int32_t hard = 0; hard < HardMax; ++hard) {
        if (HardEnabled[hard] != MarketStage::OnSale) {
            continue;
        }
        // Tests for equality to give the notice in one week only: a console that ends in week 500
        // is mentioned in week 488.
        if (HardEndDay[hard] == ClockState::TimeDay + 12) {
            EventQueue::AddEvent(EventQueue::ConsoleLeaves, hard);
        }
        if (IsOver(hard)) {
            Talk::AddMessage(StringUtil::Replace(Language::LT(u"<0>の販売が終了"), HardName[hard]));
            HardEnabled[hard] = MarketStage::Ended;
        }
    }
}

void ConsoleMarket::HelpOwnConsole(int32_t review) {
    if (MyHardEnabled != MarketStage::OnSale) {
        return;
    }
    // A bonus is renewed only when it has worn down, so games in quick succession don't pile it
    // up. The review replaces the rest: 32 gives a bonus of 32 and a long one of 96.
    if (MyHardBonus <= 29) {
        MyHardBonus = review;
    }
    if (MyHardNinkiLong <= 49) {
        MyHardNinkiLong = 3 * review;
    }
}

const String& ConsoleMarket::MakerName(int32_t maker) {
    return maker == -1 ? CompanyState::KaishaName : MakerName_[maker];
}

} // namespace game
