/*
 * Moves everybody in the office on by one step. StepPeople runs the clocks, lets each person who
 * is there act through StepHuman, and then corrects chairs and requests for the next step.
 * StepHuman settles where somebody is going before they walk or sit, and StepActivity comes last,
 * so it sees a mode that Sit has just set.
 */
#include "game/office/People.h"

namespace game {

void People::StepPeople() {
    constexpr int32_t Gap = 10; // ticks between two who come back from resting
    // Rest sets this to 1 when somebody leaves the entrance. It counts on to 9, then falls back to
    // 0, and only at 0 may the next one go.
    HumanKaburanai = HumanKaburanai == 0 ? 0 : (HumanKaburanai + 1) % Gap;
    for (int32_t human = 0; human < HumanMax; ++human) {
        HumanFukiTime[human] -= HumanFukiTime[human] > 0;
    }
    for (int32_t human = 0; human < HumanMax; ++human) {
        if (HumanEnabled[human] > 0) {
            StepHuman(human);
        }
    }
    KeepChairs();
    CountRequests();
}

void People::StepHuman(int32_t human) {
    HumanWait[human] -= HumanWait[human] > 0;
    GoOutToRest(human);
    KeepToOwnDesk(human);
    MissMeeting(human);
    if (HumanStop[human] == 0) {
        Walk(human);
    }
    ShowPlace(human);
    // Asked anew and not as an else, so that anybody whom Walk stops is seated in the same step.
    if (HumanStop[human] == 1) {
        if (AtSeat(HumanNowPoint[human])) {
            Sit(human);
        } else if (HumanNowPoint[human] == Counter) {
            StandAtCounter(human);
        } else if (HumanNowPoint[human] == Entrance) {
            Rest(human);
        }
    }
    StepActivity(human);
}

void People::StepActivity(int32_t human) {
    switch (HumanMode[human]) {
    case Activity::Stretches:
    case Activity::LooksAround:
        if (++HumanTime[human] >= 50) {
            HumanMode[human] = HumanTime[human] = 0;
        }
        break;
    case Activity::Talks:
    case Activity::Interviews:
        StepTalk(human);
        break;
    case Activity::Listens:
        Listen(human);
        break;
    case Activity::MovesChair:
        MoveChair(human);
        break;
    case Activity::Asks:
    case Activity::Sells:
        WaitForPresident(human);
        break;
    case Activity::Chooses:
        ChooseInterview(human);
        break;
    }
}

void People::CallFuki(int32_t human, int32_t word, int32_t time, int32_t most, int32_t manners) {
    if (manners != CutsIn) {
        int32_t speaking = 0;
        for (int32_t other = 0; other < HumanMax; ++other) {
            speaking += HumanEnabled[other] > 0 && HumanFukiTime[other] > 0;
        }
        // With most at 2 and two people speaking, a polite word is dropped, not kept for later. A
        // most of 0 sets no limit.
        if (HumanFukiTime[human] != 0 || (most != 0 && speaking >= most)) {
            return;
        }
    }
    HumanFukiTime[human] = time;
    HumanFukiIndex[human] = word;
}

} // namespace game
