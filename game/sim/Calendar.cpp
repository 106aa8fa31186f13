/*
 * Drives what depends on the date: NewWeek() does the work of a week's first moment, and Hour()
 * spreads the rest over the ticks of the week. TimeDay counts weeks, four to a month and 48 to a
 * year. Most happenings are not played out here but put into EventQueue, while flags in EventCall
 * and HelpTalk remember what has already been announced. Hour() relies on being called in each
 * tick, because its moments are compared for equality.
 */
#include "game/sim/Calendar.h"

#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"
#include "game/sim/Chance.h"
#include "game/sim/ConsoleMarket.h"
#include "game/sim/ContractOffers.h"
#include "game/sim/Discovery.h"
#include "game/sim/EventQueue.h"
#include "game/sim/ProjectNews.h"
#include "game/sim/SalesChart.h"
#include "game/sim/SalesNews.h"
#include "game/sim/Talk.h"
#include "game/sim/WeeklyNews.h"
#include "game/state/AwardState.h"
#include "game/state/FanState.h"
#include "game/state/HiringState.h"
#include "game/state/OfficeState.h"
#include "game/state/ShopState.h"

using namespace pelta;

namespace game {

void Calendar::NewWeek() {
    SalesChart::BeginWeek();
    BeginPeriods();
    InviteToShows();
    // Runs before the consoles' week, so a game that comes out together with the company's own
    // console finds it not yet on sale and gives it no bonus.
    ReleaseGames();
    ConsoleMarket::StepWeek();
    CountDeadlines();
    ContractOffers::CallZyuchuList();
    // With a GameEndYear of 20 this is true from week 960 on; the mark in EventCall keeps the
    // event from coming again.
    if (TimeDay / 48 >= GameEndYear && EventCall[Past::GameEnd] == 0) {
        EventCall[Past::GameEnd] = 1;
        EventQueue::AddEvent(EventQueue::GameEnds);
    }
}

void Calendar::BeginPeriods() {
    const bool month = TimeDay % 4 == 0, year = TimeDay % 48 == 0;
    // Period 0 is the year, 1 the month and 2 the week. A longer period that begins takes the
    // shorter ones with it, so a new year clears all three.
    for (int32_t period = year ? 0 : month ? 1 : 2; period < 3; ++period) {
        for (auto& category : SyusiList) {
            category[0][period] = category[1][period] = 0;
        }
        SyukkaList[period] = 0;
    }
    // Popularity wears off by one point in about every third month, but not below 30.
    if (month && KaishaNinki > 30 && Chance::Rndm(3) == 0) {
        --KaishaNinki;
    }
    if (year) {
        FanState::GameKakoZinko = FanState::CountFans();
    }
}

void Calendar::InviteToShows() {
    const int32_t month = Month(), week = Week();
    if (month == 7 && week == 1 && KaishaOffice >= 1) {
        EventQueue::AddEvent(EventQueue::Expo);
    }
    if (month == 12 && week == 3 && KaishaOffice >= 1) {
        EventQueue::AddEvent(EventQueue::NewConsole, 0, 1); // the awards
    }
    // Advice::Salaries is 1 after the free first year. The 2 set here is what
    // CompanyEvents::EndYear() knows as WarningDue.
    if (month == 1 && week == 2 && HelpTalk[Advice::Salaries] == 1) {
        HelpTalk[Advice::Salaries] = 2;
        EventQueue::AddEvent(EventQueue::Salaries, 1);
    }
}

void Calendar::ReleaseGames() {
    for (int32_t game = 0; game < GameEnabled.size(); ++game) {
        if (GameEnabled[game] != MarketStage::Announced || GameDay[game] != TimeDay) {
            continue;
        }
        // Raises 0 to 1 but leaves the 2 that Hour() sets once it has queued the event, so the
        // first release is celebrated once.
        EventCall[Past::FirstRelease] = std::max(EventCall[Past::FirstRelease], 1);
        GameEnabled[game] = MarketStage::OnSale;
        Talk::AddMessage(StringUtil::Replace(Language::LT(u"<0> 発売"), GameTitle[game]));
        ConsoleMarket::HelpOwnConsole(GameCrossTen[game]);
    }
}

void Calendar::CountDeadlines() {
    for (int32_t offer = 0; offer < ContractState::ZyuchuEnabled.size(); ++offer) {
        // Only jobs that were taken count down. A deadline of 3 becomes 2, 1 and 0, and the event
        // comes in the third week.
        if (ContractState::ZyuchuEnabled[offer] == JobOffer::Taken &&
            --ContractState::ZyuchuSimekiri[offer] < 1) {
            EventQueue::AddEvent(EventQueue::ContractDeadline, offer);
        }
    }
}

void Calendar::Hour() {
    if (At(50)) {
        ConsoleMarket::EndConsoles();
    }
    if (At(70)) {
        CountHiring();
        if (HelpTalk[Advice::OldGames] == 1) {
            HelpTalk[Advice::OldGames] = 2;
            EventQueue::AddEvent(EventQueue::Help, Advice::OldGames);
        }
        ProjectNews::Research();
    }
    ProjectNews::RaiseLevels();
    if (At(30)) {
        SalesNews::FindBugsAndFame();
    }
    if (At(15) && EventCall[Past::FirstRelease] == 1) {
        EventCall[Past::FirstRelease] = 2;
        EventQueue::AddEvent(EventQueue::FirstRelease);
    }
    if (At(60)) {
        WeeklyNews::StepNews();
    }
    if (At(70) && Year() % 4 == 0 && Month() == 4 && Week() == 3) {
        EventQueue::AddEvent(EventQueue::FanGenerations);
    }
    if (At(80)) {
        ProjectNews::QueueAtShops();
    }
    // Can set the flag but never clears it, so the wish for a seller outlasts this tick.
    // Development::LetSellerIn() acts on it.
    ShopState::ItemRaikyakuRndGo |= At(30) && TimeDay >= 48 && Month() == 5 && Week() == 1;
    if (At(40)) {
        HintAtMove();
    }
    // Something else may ask for a check before the next fiftieth tick. The request is cleared
    // first, so one raised during the checks is kept for the next tick.
    if (TimeHour % 50 == 0 || GenreState::ZyanruNaiyoNextCheck == 1) {
        GenreState::ZyanruNaiyoNextCheck = 0;
        Discovery::ZyanruOK();
        Discovery::NaiyoOK();
    }
    if (LastHour()) {
        if (Month() == 3 && Week() == 4) {
            EventQueue::AddEvent(EventQueue::Salaries);
        }
        SalesChart::Rank();
    }
}

void Calendar::CountHiring() {
    int32_t& weeks = HiringState::BosyuKetteiDay;
    // Zero means that nobody is being sought; the first test keeps the counter from going below
    // it.
    if (weeks > 0 && --weeks == 0) {
        EventQueue::AddEvent(EventQueue::Applicants);
    }
}

// The secretary knows when the company could afford the next office, and says so every seven months.
void Calendar::HintAtMove() {
    if (TimeDay < 144 || KaishaOffice > 1 || GameMax < 1 || Week() != 3) {
        return;
    }
    int32_t& wait = EventCall[Past::MoveHint];
    // Reached once a month, in week 3, so the counter is in months: set to 7, it is back at 0
    // seven months later.
    wait -= wait > 0;
    int32_t prizes = 0;
    for (int32_t award = 0; award < 3; ++award) {
        // Counts the kinds of award won, not the wins: three trophies of the same kind make one.
        prizes += AwardState::TaisyoZyusyoMax[award] > 0;
    }
    const bool known = KaishaOffice == 0 || prizes >= 2;
    // A fifth more than the price must be at hand: a move for 1000 is suggested from 1200 on.
    if (known && wait == 0 && Shikin >= OfficeState::OfficeHikkosiHiyou[KaishaOffice] * 120 / 100) {
        wait = 7;
        EventQueue::AddEvent(EventQueue::MoveHint);
    }
}

} // namespace game
