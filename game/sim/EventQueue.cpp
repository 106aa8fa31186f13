/*
 * Holds events until the office is free and then hands them one by one to the method that tells
 * them. AddEvent puts number and arguments into a free slot, DoEvent checks whether the player is
 * in the office with no form open, and PlayNext empties a slot and calls its teller. The slots are
 * shared state in EventState, where 0 marks a free one.
 */
#include "game/sim/EventQueue.h"

#include <algorithm>

#include "game/sim/CompanyEvents.h"
#include "game/sim/DevelopmentEvents.h"
#include "game/sim/ItemSeller.h"
#include "game/sim/MagazineEvents.h"
#include "game/sim/MarketEvents.h"
#include "game/sim/SalesEvents.h"
#include "game/sim/Scenes.h"
#include "game/state/FlowState.h"

namespace game {

namespace {

struct Teller {
    EventQueue::Event Event;
    void (*Tell)();
};
// A new event needs a row here besides its number. The order of rows doesn't matter, as they are
// searched by number.
constexpr Teller Tellers[] = {
    {EventQueue::ProjectDone, DevelopmentEvents::EndProject},
    {EventQueue::NewConsole, MarketEvents::OpenStage},
    {EventQueue::Applicants, CompanyEvents::PresentApplicants},
    {EventQueue::ContractDeadline, CompanyEvents::MissDeadline},
    {EventQueue::PowerUp, DevelopmentEvents::AskForPowerUp},
    {EventQueue::ItemSeller, ItemSeller::Welcome},
    {EventQueue::Expo, MarketEvents::InviteToExpo},
    {EventQueue::ShopQueue, DevelopmentEvents::QueueAtShops},
    {EventQueue::MoveHint, CompanyEvents::SuggestMove},
    {EventQueue::FirstWeek, SalesEvents::ReportFirstWeek},
    {EventQueue::Alpha, DevelopmentEvents::FinishAlpha},
    {EventQueue::Beta, DevelopmentEvents::FinishBeta},
    {EventQueue::Help, CompanyEvents::Help},
    {EventQueue::MoreFans, SalesEvents::GainFans},
    {EventQueue::PowerFailure, DevelopmentEvents::FailPower},
    {EventQueue::Milestone, SalesEvents::CelebrateMilestone},
    {EventQueue::BugFound, SalesEvents::FindBug},
    {EventQueue::Coverage, SalesEvents::PresentGame},
    {EventQueue::Salaries, CompanyEvents::EndYear},
    {EventQueue::Article, MagazineEvents::Print},
    {EventQueue::FanGenerations, SalesEvents::ChangeGenerations},
    {EventQueue::LevelUp, SalesEvents::RaiseLevel},
    {EventQueue::Research, SalesEvents::ReportResearch},
    {EventQueue::HighParameter, DevelopmentEvents::PraiseParameter},
    {EventQueue::ConsoleLeaves, MarketEvents::AnnounceEnd},
    {EventQueue::EmergencyFunds, CompanyEvents::OpenSafe},
    {EventQueue::FirstRelease, SalesEvents::CelebrateFirstRelease},
    {EventQueue::GameEnds, CompanyEvents::EndGame},
    {EventQueue::Incident, DevelopmentEvents::TellIncident},
};

} // namespace

// An event that finds no room is lost.
void EventQueue::AddEvent(int32_t event, int32_t argument, int32_t argument2) {
    // Takes the lowest free slot, and PlayNext starts from the lowest too. An event put into slot
    // 0 is thus told before one that already waits in slot 1.
    const auto free = std::ranges::find(EventMode, 0);
    if (free != EventMode.end()) {
        const int32_t slot = int32_t(free - EventMode.begin());
        EventMode[slot] = event;
        EventTemp[slot] = argument;
        EventTemp2[slot] = argument2;
    }
}

void EventQueue::DoEvent() {
    if (FlowState::ModeForm == 0 && FlowState::MainMode == MainScreen::Office) {
        PlayNext();
        // Set anew only when the office is free, so it stays true for as long as the form opened
        // by the event keeps the office busy.
        telling_ = FlowState::ModeForm != 0;
    }
    // Scenes move on in every call, even while a form is open.
    Scenes::StepScene();
}

void EventQueue::PlayNext() {
    const auto next = std::ranges::find_if(EventMode, [](int32_t event) { return event > 0; });
    if (next == EventMode.end()) {
        return;
    }
    const int32_t slot = int32_t(next - EventMode.begin());
    // Tellers have no parameters and read these two, so they must be set before the call.
    EventSuzi = EventTemp[slot];
    EventSuzi2 = EventTemp2[slot];
    // The event leaves the queue before it is told: if its telling fails, the others still come.
    const int32_t event = std::exchange(*next, 0);
    EventMax = int32_t(std::ranges::count_if(EventMode, [](int32_t each) { return each > 0; }));
    const auto teller = std::ranges::find(Tellers, event, &Teller::Event);
    // A number without a row, such as 6, is dropped in silence, for it has already left its slot.
    if (teller != std::end(Tellers)) {
        teller->Tell();
    }
}

} // namespace game
