/*
 * Makes the points that work yields and carries them from a person's head to the project.
 * ThrowPoint picks kind and size, then lets three later steps override them, so their order
 * matters. The point lives in the person's HumanBall fields, one at a time, and is in the air
 * while HumanBallTime is above 0. Sit calls FlyPoint for it in each step until EndPoint clears it.
 * Talks use Throw directly and skip the choosing.
 */
#include "game/media/Sounds.h"
#include "game/office/People.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"
#include "game/sim/Development.h"
#include "game/sim/EventQueue.h"

namespace game {

void People::Throw(int32_t human, int32_t kind, int32_t value) {
    HumanBallTime[human] = 1;
    HumanBallMode[human] = PointSize::Small;
    HumanBallIndex[human] = kind;
    HumanBallNumber[human] = value;
}

void People::ThrowPoint(int32_t human) {
    const int32_t kind = ChooseKind();
    const int32_t roll = Chance::Rndm(100);
    if (kind < 0) {
        HumanBallTime[human] = HumanBallIndex[human] = 0;
        return;
    }
    Throw(human, kind, 0);
    ChooseSize(human, roll, Ability::CallNouryoku(HumanSyain[human], kind));
    // Must follow ChooseSize, whose result it replaces. A bug comes next, and MakeResearch leaves
    // bugs alone.
    MakePowerful(human);
    MakeBug(human);
    MakeResearch(human);
    if (HumanBallMode[human] == PointSize::Powerful) {
        Sounds::SoundPlay(Sounds::Effect, Sounds::Power);
        KikakuZenkaiTime[Project::SincePowerfulPoint] = 0;
    }
}

// A game gets whatever comes, and a little more of what it concentrates on; other work gets what it lacks.
int32_t People::ChooseKind() {
    if (KikakuMode == Project::Game) {
        const int32_t kind = Chance::Rndm(4);
        const int32_t focus = KikakuEventTime[Project::Focus];
        // With a focus on one of the four kinds, that kind comes up in 1/8 + 7/8 * 1/4, about 34
        // percent of throws, and each other kind in about 22. A negative focus means none.
        return focus >= 0 && Chance::Rndm(8) == 0 ? focus : kind;
    }
    return Development::ChooseMissing();
}

void People::ChooseSize(int32_t human, int32_t roll, int32_t skill) {
    // Rolls run from 0 to 99. Below skill 16 everything is small; at skill 50, rolls 0 to 20 are
    // small, 21 to 85 medium and 86 to 99 powerful.
    const int32_t small = skill < 16 ? 99 : skill < 26 ? 50 : 20; // the last roll that gives this size
    const int32_t medium = skill < 26 ? 93 : skill < 71 ? 85 : 80;
    int32_t& value = HumanBallNumber[human];
    if (roll <= small) {
        HumanBallMode[human] = PointSize::Small;
        value = skill < 16 ? 1 + (roll <= 20) : skill < 26 ? 1 : Chance::Rndm(skill < 71 ? 2 : 3) + 1;
    } else if (roll <= medium) {
        HumanBallMode[human] = PointSize::Medium;
        // Skill 50 gives 25 / 8 + 1 = 4 outcomes, so 2 to 5; skill 100 gives 30 / 10 + 1 = 4, so 5
        // to 8.
        value = skill < 26   ? 2
                : skill < 71 ? Chance::Rndm((skill - 25) / 8 + 1) + 2
                             : Chance::Rndm((skill - 70) / 10 + 1) + 5;
    } else {
        HumanBallMode[human] = PointSize::Powerful; // the point grows in the air
        value = 0;
    }
}

// A powerful point comes at last when there was none for long, or when it is promised to this seat.
void People::MakePowerful(int32_t human) {
    int32_t& promised = ZisyaYoyakuHonou[HumanZisya[human]];
    if (promised == 1 || KikakuZenkaiTime[Project::SincePowerfulPoint] >= 400) {
        // Used up even when the long wait alone brought the point.
        promised = 0;
        HumanBallMode[human] = PointSize::Powerful;
        HumanBallNumber[human] = 0;
    }
}

// Good programmers make fewer bugs, and tired ones more.
void People::MakeBug(int32_t human) {
    const int32_t program = SyainPara[HumanSyain[human]][Ability::Program], stamina = HumanTairyoku[human];
    int32_t chance = program < 26 ? 15 : program < 51 ? 13 : program < 101 ? 10 : program < 251 ? 8 : 7;
    if (stamina <= 59) {
        // Program 60 and stamina 20 make 10 + 40 / 4 = 20 percent. At stamina 0 the extra is 15.
        chance += (60 - stamina) / 4;
    }
    if (Chance::Rndm(100) < chance && KikakuMode == Project::Game) {
        HumanBallIndex[human] = PointKind::Bug;
        HumanBallNumber[human] = std::min(HumanBallNumber[human], 6);
    }
}

// People who know more than the company's research write it down now and then.
void People::MakeResearch(int32_t human) {
    if (Chance::Rndm(100) > 9 || HumanBallIndex[human] >= PointKind::Bug) {
        return;
    }
    const int32_t syain = HumanSyain[human], program = Ability::ParaData(syain, Ability::Program);
    const bool knowsMore = KaishaData < program || (KaishaData < program * 120 / 100 && Chance::Rndm(2) == 1);
    // A powerful point becomes research whatever the person knows, and keeps its 0 because it has
    // yet to grow.
    if (HumanBallMode[human] == PointSize::Powerful) {
        HumanBallIndex[human] = PointKind::Research;
        return;
    }
    if (!knowsMore) {
        return;
    }
    HumanBallIndex[human] = PointKind::Research;
    int32_t& value = HumanBallNumber[human];
    // Replaces the value from ChooseSize. With scenario 60 it becomes 4 to 9 before policy and job
    // add to it.
    value = Chance::Rndm(3) + 1;
    const int32_t scenario = Ability::ParaData(syain, Ability::Scenario);
    if (scenario >= 120) {
        value += 5 + Chance::Rndm(6);
    } else if (scenario >= 60) {
        value += 3 + Chance::Rndm(4);
    } else if (scenario >= 30) {
        value += 2 + Chance::Rndm(4);
    }
    if (KikakuHousin == Policy::Research || KikakuHousin == Policy::MoreMoney) {
        value += Chance::Rndm(3) + 2;
    }
    const int32_t job = JobTypePoint[SyainJobType[syain]];
    if ((job == Job::Programmer || job == Job::Producer) && Chance::Rndm(4) <= 1) {
        value = value * 150 / 100;
    }
    if (EventCall[Past::Inspiration] > 0) {
        --EventCall[Past::Inspiration];
        KaishaData += 2;
    }
}

// A point rises, lands on the project and shows for a moment longer. A powerful one takes its time.
void People::FlyPoint(int32_t human) {
    const bool power = HumanBallMode[human] == PointSize::Powerful;
    const int32_t time = ++HumanBallTime[human];
    if (power) {
        ParaHonou[HumanBallIndex[human]] = 1;
        if (time >= 25 && time <= 75) {
            GrowPoint(human);
        }
    }
    // Compared for equality so that the point lands just once, though it stays in the air for some
    // steps more.
    if (time == (power ? 105 : 15)) {
        Development::Land(human);
    }
    if (time > (power ? 110 : 25)) {
        EndPoint(human);
    }
}

void People::GrowPoint(int32_t human) {
    int32_t& value = HumanBallNumber[human];
    int32_t skill = Ability::CallNouryoku(HumanSyain[human], HumanBallIndex[human]);
    // Helps a point through its first steps. Skill 20 counts as 50 below value 3, a chance of 16
    // percent, then as 35 with 13 percent, and from 6 on as itself with 9. From time 25 to 75
    // there are 51 tries.
    skill += value < 3 ? 30 : value < 6 ? 15 : 0;
    int32_t chance = 40;
    if (skill < 21) {
        chance = skill / 5 + 5;
    } else if (skill < 46) {
        chance = (6 * skill - 120) / 25 + 10;
    } else if (skill < 101) {
        chance = (7 * skill - 315) / 55 + 16;
    } else if (skill < 151) {
        chance = (6 * skill - 600) / 50 + 23;
    } else if (skill <= 230) {
        chance = (10 * skill - 1500) / 80 + 29;
    }
    value = std::min(value + (Chance::Rndm(100) < chance), 50);
}

void People::EndPoint(int32_t human) {
    if (HumanBallMode[human] == PointSize::Powerful) {
        if (HumanBallIndex[human] < PointKind::Bug) {
            CallFuki(human, Chance::Rndm(2) == 1 ? Word::LooksGood : Word::WellDone);
        }
        // While this runs down, Tire and SitIdle send nobody home.
        HumanWait[human] = 40;
    }
    HumanBallTime[human] = HumanBallMode[human] = 0;

    const int32_t bugs = KikakuPara[Project::Bugs];
    if (KikakuMode == Project::BugRemoval && (bugs == 30 || bugs == 20)) {
        // Cuts in, so it replaces the praise that a powerful point may have brought just above.
        CallFuki(human, Word::GoingWell);
    } else if (KikakuMode == Project::BugRemoval && bugs == 3) {
        CallFuki(human, Word::NearlyThere + Chance::Rndm(2));
        HumanWait[human] = 40;
    }
    if (KikakuMode == Project::Game && KikakuSigotoNow >= 1 && HelpTalk[Advice::Points] == 0) {
        // Set along with the event, so that the advice is queued only once.
        HelpTalk[Advice::Points] = 1;
        EventQueue::AddEvent(EventQueue::Help, Advice::Points);
    }
}

} // namespace game
