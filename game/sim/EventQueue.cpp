#include "game/sim/EventQueue.h"

#include <algorithm>

#include "game/sim/CompanyEvents.h"
#include "game/sim/DevelopmentEvents.h"
#include "game/sim/MagazineEvents.h"
#include "game/sim/MarketEvents.h"
#include "game/sim/SalesEvents.h"
#include "game/sim/Scenes.h"
#include "game/state/FlowState.h"

namespace game {

// One that finds no room is lost.
void EventQueue::AddEvent(int32_t event, int32_t argument, int32_t argument2) {
    const auto free = std::ranges::find(EventMode, 0);
    if (free != EventMode.end()) {
        const int32_t slot = int32_t(free - EventMode.begin());
        EventMode[slot] = event;
        EventTemp[slot] = argument;
        EventTemp2[slot] = argument2;
    }
}

void EventQueue::DoEvent() {
    if (FlowState::ModeForm == 0 && FlowState::MainMode == 0) {
        PlayNext();
    }
    Scenes::StepScene();
}

void EventQueue::PlayNext() {
    const auto next = std::ranges::find_if(EventMode, [](int32_t event) { return event > 0; });
    if (next == EventMode.end()) {
        return;
    }
    const int32_t slot = int32_t(next - EventMode.begin());
    EventSuzi = EventTemp[slot];
    EventSuzi2 = EventTemp2[slot];
    // The event leaves the queue before it is told: if its telling fails, the others still come.
    const int32_t event = std::exchange(*next, 0);
    EventMax = int32_t(std::ranges::count_if(EventMode, [](int32_t each) { return each > 0; }));
    DevelopmentEvents::Play(event) || SalesEvents::Play(event) || MagazineEvents::Play(event) ||
        MarketEvents::Play(event) || CompanyEvents::Play(event);
}

} // namespace game
