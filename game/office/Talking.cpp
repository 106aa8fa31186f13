/*
 * Runs the talks between two people, from choosing a colleague to the research that may come of
 * it. The visitor's HumanTime drives the talk in StepTalk, which also sets the listener's mode,
 * while Listen only watches for the end. HumanGoalPoint is the listener's seat all the while, and
 * MissMeeting checks it in each step before StepTalk relies on who sits there.
 */
#include "game/media/Sounds.h"
#include "game/office/People.h"
#include "game/sim/Ability.h"
#include "game/sim/Chance.h"

namespace game {

// Somebody goes to a colleague who sits and whom nobody else is coming to see.
void People::GoAndTalk(int32_t human) {
    if (HumanRequestMax[human] != 0) {
        return;
    }
    Ints<9> colleagues;
    int32_t count = 0;
    for (int32_t seat = 1; seat < KaishaZisyaMax; ++seat) {
        if (ZisyaSyain[seat] >= 0 && seat != HumanZisya[human]) {
            colleagues[count++] = ZisyaSyain[seat];
        }
    }
    if (count == 0) {
        return;
    }
    // One draw only: if this colleague is away or already expects somebody, nobody is visited this
    // time.
    const int32_t colleague = colleagues[Chance::Rndm(count)], other = SyainHuman[colleague];
    if (HumanStop[other] == 1 && AtSeat(HumanNowPoint[other]) && HumanRequestMax[other] == 0) {
        HumanFukiTime[human] = 0;
        HumanMeetSyain[human] = colleague;
        // Counted at once, because CountRequests runs only after everybody's step, and another
        // person could choose the same colleague before that.
        ++HumanRequestMax[other];
        Go(human, HumanNowPoint[other], Errand::Talk);
        NextPoint(human);
    }
}

// Only one colleague at a time comes to see somebody.
void People::CountRequests() {
    // Counted from nothing in each step, so a visit that was broken off frees the colleague
    // without any further bookkeeping. Interviews don't count.
    HumanRequestMax.Fill(0);
    for (int32_t human = 0; human < HumanMax; ++human) {
        if (HumanEnabled[human] > 0 && HumanMeetMode[human] == Errand::Talk) {
            ++HumanRequestMax[SyainHuman[HumanMeetSyain[human]]];
        }
    }
}

// A talk begins near the seat of the one whom somebody came to see.
void People::BeginTalk(int32_t human) {
    if (HumanMode[human] != Activity::None) {
        return;
    }
    if (HumanMeetMode[human] == Errand::Talk) {
        HumanMode[human] = Activity::Talks;
        HumanTime[human] = 0;
        CallFuki(human, Word::Hey, 25);
    } else if (HumanMeetMode[human] == Errand::Interview) {
        HumanMode[human] = Activity::Interviews;
        HumanTime[human] = 0;
        CallFuki(human, Word::Interview, 25);
    }
}

// Whoever finds somebody else on the chair, or nobody, turns back.
void People::MissMeeting(int32_t human) {
    const int32_t errand = HumanMeetMode[human];
    // An empty chair gives -1 and so counts as a miss too. A talk under way ends here as well when
    // the listener gets up.
    if ((errand != Errand::Talk && errand != Errand::Interview) ||
        Sitter(HumanGoalPoint[human]) == SyainHuman[HumanMeetSyain[human]]) {
        return;
    }
    HumanFukiTime[human] = 0;
    HumanMode[human] = Activity::None;
    if (errand == Errand::Talk) {
        GoToDesk(human);
    } else {
        Leave(human);
    }
    // Already at the point that was aimed at, so the way back starts with the one after it.
    if (Arrived(human)) {
        NextPoint(human);
    }
}

// The colleague listens, and may have an idea.
void People::StepTalk(int32_t human) {
    const int32_t listener = Sitter(HumanGoalPoint[human]);
    switch (++HumanTime[human]) {
    case 1:
        HumanMode[listener] = Activity::Listens;
        HumanTime[listener] = 0;
        // Listen finds the talker through this, and ShowSitting turns the listener's head towards
        // them.
        HumanMeetSyain[listener] = HumanSyain[human];
        break;
    case 30:
        HumanReaction[listener] = Chance::Rndm(3) != 0;
        CallFuki(listener, HumanReaction[listener] == 1 ? Word::ISee : Word::Hmm, 25);
        break;
    case 55:
        // A point already in the air would be overwritten by Throw, so the idea is lost then.
        if (HumanReaction[listener] == 1 && HumanBallTime[listener] == 0) {
            Sounds::SoundPlay(Sounds::Effect, Sounds::Good);
            Throw(listener, PointKind::Research,
                  HumanMode[human] == Activity::Interviews ? 5 : Insight(human, listener));
        }
        break;
    case 60:
        if (HumanMode[human] == Activity::Interviews) {
            // Neither this mode nor None counts as talking, so Listen lets the listener go in both
            // cases.
            HumanMode[human] = Activity::Chooses;
        } else {
            HumanMode[human] = Activity::None;
            GoToDesk(human);
            NextPoint(human);
        }
        break;
    }
}

// The research that comes of a talk: more among good writers, less when the company knows much already.
int32_t People::Insight(int32_t human, int32_t listener) {
    const int32_t scenario = Ability::ParaData(HumanSyain[human], Ability::Scenario) +
                             Ability::ParaData(HumanSyain[listener], Ability::Scenario);
    int32_t value = scenario >= 201   ? Chance::Rndm(9) + 14
                    : scenario >= 101 ? Chance::Rndm(5) + 12
                    : scenario >= 51  ? Chance::Rndm(5) + 8
                                      : Chance::Rndm(3) + 4;
    if (EventCall[Past::Inspiration] > 0) {
        --EventCall[Past::Inspiration];
        value += 3;
    }
    // The bonus above is cut along with the rest. Two writers with 120 together who roll 2 get 14,
    // and with KaishaData at 80 that leaves 14 * 70 / 100 = 9.
    value = value * (KaishaData > 100 ? 50 : KaishaData > 75 ? 70 : KaishaData > 50 ? 85 : 100) / 100;
    return std::max(value, 1);
}

void People::Listen(int32_t human) {
    ++HumanTime[human];
    const int32_t talker = HumanMode[SyainHuman[HumanMeetSyain[human]]];
    if (talker != Activity::Talks && talker != Activity::Interviews) {
        HumanMode[human] = HumanTime[human] = 0;
    }
}

} // namespace game
