/*
 * Turns the parameters and job of the employee at SyainIndex into a skill, and that skill plus the
 * research data into a success rate, which is left in ChosenSuccessPer. ChosenMode and ChosenData
 * must be set before.
 */
#include "game/sim/PowerUpChance.h"

#include "game/sim/Ability.h"
#include "game/state/ProjectState.h"

namespace game {

// For Fun, a Director with 80 and 60 in the first two parameters gets 52 + 19 + 50 = 121, each
// product rounded down by itself.
int32_t PowerUpChance::Skill() {
    const int32_t job = JobTypePoint[SyainJobType[SyainIndex]];
    const Ints<5>& para = SyainPara[SyainIndex];
    switch (ChosenMode) {
    case Project::Fun:
        return para[0] * 66 / 100 + para[1] * 33 / 100 + (job == Job::Programmer ? 30 : 0) +
               (job == Job::Director ? 50 : 0);
    case Project::Creativity:
        return para[1] * 66 / 100 + para[0] * 33 / 100 + (job == Job::Writer ? 30 : 0) +
               (job == Job::Producer ? 50 : 0);
    case Project::Graphics:
        return para[2] * 80 / 100 + para[0] * 20 / 100 + (job == Job::Designer ? 30 : 0) -
               (job == Job::Hacker ? 50 : 0);
    default:
        return para[3] * 80 / 100 + para[1] * 20 / 100 + (job == Job::Musician ? 30 : 0) -
               (job == Job::Hacker ? 50 : 0);
    }
}

void PowerUpChance::CallSuccessPer() {
    // Other modes count as skill 1, since Skill would take them for Sound. The floor also catches
    // a Hacker's deduction.
    const int32_t skill =
                      std::max(ChosenMode >= Project::Fun && ChosenMode <= Project::Sound ? Skill() : 1, 1),
                  data = ChosenData;
    int32_t chance;
    if (skill < 15) {
        chance = skill + data;
    } else if (skill < 30) {
        chance = (skill * 10 - 150) / 15 + 10 + data;
    } else if (skill < 60) {
        chance = (skill * 15 - 450) / 30 + 20 + data;
    } else if (skill < 100) {
        chance = (skill * 10 - 600) / 40 + 35 + data;
    } else if (skill < 150) {
        // Skill 121 with 3 data: 4 + 45 + 6 = 55.
        chance = (skill * 10 - 1000) / 50 + 45 + data * 2;
    } else {
        chance = 50 + data * 5;
    }
    ChosenSuccessPer = std::clamp(chance, 20, 80);
}

} // namespace game
