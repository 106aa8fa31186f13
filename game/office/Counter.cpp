/*
 * Brings people to the counter for a word with the president, and sends them away again. GoAndAsk
 * gives an employee the errand, StandAtCounter turns an errand into an activity on arrival, and
 * WaitForPresident counts HumanTime until it can raise an event or the person gives up.
 */
#include "game/office/People.h"
#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/state/ClockState.h"
#include "game/state/GameState.h"
#include "game/state/KeyState.h"

using namespace pelta;

namespace game {

// Every few weeks somebody wants more for the project, and goes to ask the president. One at a time.
bool People::GoAndAsk(int32_t human) {
    const int32_t progress = KikakuMode == Project::Game ? Progress() : 0;
    const bool wanted = KikakuMode == Project::Contract || (progress >= 20 && progress <= 95);
    // The roll comes last, so it is made only when everything else allows a request.
    if (GameState::GameMax < 1 || !wanted || HumanBallTime[human] != 0 ||
        KikakuZenkaiTime[Project::SinceRequest] <= 8 * ClockState::TimeDayWidth || Chance::Rndm(100) > 3) {
        return false;
    }
    for (int32_t other = 0; other < HumanMax; ++other) {
        if (HumanEnabled[other] > 0 && HumanMeetMode[other] == Errand::Ask) {
            return false;
        }
    }
    // Reset before the research roll, so a wish dropped there also has to wait the full time
    // again.
    KikakuZenkaiTime[Project::SinceRequest] = 0;
    if (KikakuHousin == Policy::Research && Chance::Rndm(10) >= 4) { // research leaves fewer wishes
        return false;
    }
    HumanMode[human] = Activity::None;
    Go(human, Counter, Errand::Ask);
    return true;
}

void People::StandAtCounter(int32_t human) {
    NextPoint(human);
    PutOnPoint(human);
    // Whoever already asks or sells is left alone; otherwise HumanTime would return to 0 with
    // every call and the wait never end.
    if (HumanMode[human] != Activity::None) {
        return;
    }
    HumanDegree[human] = KaishaOffice == 2 ? 90 : 180;
    ObjecAnime[HumanObjec[human]] = Side(human) * 4 + KeyState::KeyAnimeT / 8 % 2;
    if (HumanMeetMode[human] == Errand::Ask) {
        HumanMode[human] = Activity::Asks;
        HumanTime[human] = 0;
    } else if (HumanMeetMode[human] == Errand::Sell) {
        HumanMode[human] = Activity::Sells;
        HumanTime[human] = 0;
    }
}

// While the president isn't there, people bow twice and go again.
void People::WaitForPresident(int32_t human) {
    const bool seller = HumanMode[human] == Activity::Sells;
    const int32_t time = ++HumanTime[human];
    if (time < 15) {
        return;
    }
    if (Sitter(0) >= 0 && (seller || KikakuSigotoNow >= 1)) {
        EventQueue::AddEvent(seller ? EventQueue::ItemSeller : EventQueue::PowerUp, seller ? 0 : human);
    } else if (time <= 54) {
        // Frames 15 to 24 and 35 to 44 are the bows (parts 0 and 2), each followed by ten frames
        // upright; from 55 the person gives up.
        const int32_t side = Side(human), part = (time - 15) / 10;
        ObjecAnime[HumanObjec[human]] = part % 2 == 1 ? side * 4 : side * 2 + (part == 0 ? 34 : 35);
        return;
    }
    HumanMode[human] = Activity::None;
    if (seller) {
        Leave(human);
    } else {
        GoToDesk(human);
    }
}

} // namespace game
