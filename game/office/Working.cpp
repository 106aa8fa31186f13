#include "game/office/People.h"
#include "game/sim/Chance.h"

namespace game {

bool People::Work(int32_t human) {
    if (HumanMode[human] == Activity::None && Chance::Rndm(100) == 0 && HumanBallTime[human] == 0) {
        TakeBreak(human);
        if (HumanStop[human] == 0) {
            return false; // a point begun now would be lost on the way
        }
    }
    if (KikakuSigotoNow == 0) {
        SitIdle(human);
        return false;
    }
    if (HumanMode[human] != Activity::None || GoAndAsk(human)) {
        return false;
    }
    Tire(human);
    ++KikakuDevelop;
    if (HumanBallTime[human] == 0) {
        WorkTowardsPoint(human);
    }
    return true;
}

// A game, a contract and an own console are made of points; so is the removal of a game's bugs, which is
// found the harder the fewer there are.
void People::WorkTowardsPoint(int32_t human) {
    int32_t& done = HumanDevProcess[human];
    const int32_t speed = SyainSpeed[HumanSyain[human]];
    switch (KikakuMode) {
    case Project::Game:
    case Project::Contract:
    case Project::ConsoleFirstHalf:
    case Project::ConsoleSecondHalf:
        done += speed;
        if (done >= 1000) {
            done = 0;
            ThrowPoint(human);
        }
        break;
    case Project::BugRemoval:
        if (Chance::Rndm(50) <= KikakuPara[Project::Bugs] + 5 || KikakuPara[Project::Bugs] > 14) {
            done += speed * 2;
        }
        if (done >= 1000) {
            done = 0;
            Throw(human, PointKind::RemovedBug, 1);
        }
        break;
    }
}

} // namespace game
