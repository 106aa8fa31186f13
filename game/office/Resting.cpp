#include "game/office/People.h"
#include "game/sim/Chance.h"

namespace game {

// Somebody tired goes home for a while, but not before the last point has landed.
void People::GoOutToRest(int32_t human) {
    if (HumanGoHome[human] == 1 && HumanBallTime[human] == 0) {
        HumanGoHome[human] = 0;
        Leave(human);
    }
}

// Tired people rest outside the entrance. Afterwards they come back one after the other, so that they don't
// walk into each other.
void People::Rest(int32_t human) {
    const int32_t syain = HumanSyain[human];
    HumanTairyoku[human] = std::min(HumanTairyoku[human] + 2, SyainTaikyu[syain]);
    if (HumanTairyoku[human] < SyainTaikyu[syain] || HumanKaburanai != 0) {
        return;
    }
    HumanKaburanai = 1;
    if (HumanSyurui[human] == Staffer::Visitor) {
        Go(human, Counter, HumanMeetMode[human]);
    } else {
        Go(human, SyainMyDesk[syain], Errand::ToDesk);
    }
}

// Work costs stamina. Nobody goes home in the middle of a point.
void People::Tire(int32_t human) {
    if (Chance::Rndm(6) == 0) {
        HumanTairyoku[human] = std::max(HumanTairyoku[human] - 1, 0);
    }
    if (HumanTairyoku[human] == 20 && !PowerInAir(human)) {
        CallFuki(human, Word::Tired);
    }
    const int32_t full = SyainTaikyu[HumanSyain[human]];
    const int32_t percent = full == 0 ? 0 : HumanTairyoku[human] * 100 / full;
    if (percent <= 5 && HumanDevProcess[human] == 0 && HumanWait[human] == 0) {
        HumanGoHome[human] = 1;
    }
}

// Without a project people rest at their desks.
void People::SitIdle(int32_t human) {
    HumanDevProcess[human] = 0;
    HumanTairyoku[human] = std::min(HumanTairyoku[human] + Chance::Rndm(2), SyainTaikyu[HumanSyain[human]]);
    if (HumanTairyoku[human] <= 10 && HumanWait[human] == 0) {
        HumanGoHome[human] = 1;
    }
}

// Once in a while somebody goes to talk to a colleague, stretches or looks around.
void People::TakeBreak(int32_t human) {
    HumanTime[human] = 0;
    const int32_t roll = Chance::Rndm(100);
    if (roll <= 10) {
        GoAndTalk(human);
    } else if (roll <= 30) {
        HumanMode[human] = Activity::Stretches;
        if (KikakuSigotoNow == 0 && Chance::Rndm(3) == 0) {
            CallFuki(human, Word::Bored);
        }
    } else {
        HumanMode[human] = Activity::LooksAround;
    }
}

} // namespace game
