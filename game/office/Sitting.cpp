#include "game/office/Layout.h"
#include "game/office/People.h"

using namespace pelta;

namespace game {

// Employees who were given another desk walk there, once their point has landed.
void People::KeepToOwnDesk(int32_t human) {
    if (HumanSyurui[human] != Staffer::Regular) {
        return;
    }
    const bool sits = HumanStop[human] == 1 && AtSeat(HumanNowPoint[human]) && HumanBallTime[human] == 0;
    if ((HumanMeetMode[human] == Errand::ToDesk || sits) && HumanGoalPoint[human] != OwnDesk(human)) {
        HumanMode[human] = Activity::None;
        GoToDesk(human);
    }
}

void People::Sit(int32_t human) {
    const int32_t seat = HumanNowPoint[human];
    HumanSitChair[human] = seat;
    NextPoint(human);
    PutOnPoint(human);
    if (HumanState[human] == Posture::HasJustCome) {
        HumanState[human] = Posture::IsUp;
        CallFuki(human, Word::HeaveHo);
    }
    if (HumanState[human] == Posture::IsUp) {
        HumanState[human] = Posture::Sits;
        if (HumanMode[human] == Activity::None) {
            HumanMode[human] = Activity::MovesChair;
        }
    }
    HumanDegree[human] = Facing(seat);
    ObjecPoint[ChairMainObjec[seat]] = human;

    const bool president = SyainPoint[ZisyaSyain[HumanZisya[human]]] < 1;
    // A stage's pause counts only while there is a project: an abandoned one would stop everybody.
    const bool paused = KikakuStopTime != 0 && KikakuSigotoNow >= 1;
    const bool works = !president && !paused && seat == OwnDesk(human) && Work(human);
    if (HumanBallTime[human] > 0) {
        FlyPoint(human);
    }
    ShowSitting(human, works);
}

int32_t People::Facing(int32_t seat) {
    if (seat == 0) {
        return KaishaOffice == 2 ? 270 : 0;
    }
    return (seat - 1) / 2 % 2 * 180;
}

// Whoever has left a chair no longer holds it. Of chairs with their back to us, the back covers who sits
// there.
void People::KeepChairs() {
    for (int32_t seat = 0; seat < Layout::SEAT_SIDES.Length; ++seat) {
        int32_t& sitter = ObjecPoint[ChairMainObjec[seat]];
        const bool taken = sitter >= 0 && HumanEnabled[sitter] == 1 && HumanStop[sitter] == 1 &&
                           HumanNowPoint[sitter] == seat;
        sitter = taken ? sitter : -1;
        if (Layout::SeatSide(KaishaOffice, seat) == 0) {
            ObjecVisible[ChairSubObjec[seat]] = taken;
        }
    }
}

// The chair slides back and to its desk again while somebody sits down or gets up.
void People::MoveChair(int32_t human) {
    const int32_t time = ++HumanTime[human], seat = HumanSitChair[human];
    if (AtSeat(seat)) {
        const int32_t side = Layout::SeatSide(KaishaOffice, seat);
        const int32_t x = time < 4 ? 4 - time : 0, y = time < 4 ? 1 : 0;
        const int32_t row = ChairMainObjec[seat];
        ObjecZX[row] = side == 1 ? -x : x;
        ObjecZY[row] = side == 0 ? y : -y;
        if (side == 0) {
            ObjecZX[ChairSubObjec[seat]] = x;
            ObjecZY[ChairSubObjec[seat]] = y;
        }
    }
    if (time >= 4) {
        HumanMode[human] = HumanTime[human] = 0;
    }
}

void People::ShowSitting(int32_t human, bool works) {
    int32_t &pose = ObjecAnime[HumanObjec[human]], &depth = ObjecSY[HumanObjec[human]];
    const int32_t mode = HumanMode[human], time = HumanTime[human], typing = TypingPicture(human, works);
    const bool listens = mode == Activity::Listens;
    int32_t talker = 0; // where somebody stands who talks to the person
    if (listens) {
        const int32_t other = SyainHuman[HumanMeetSyain[human]];
        talker = Atan2(HumanX[human], HumanY[human], HumanX[other], HumanY[other]);
    }

    if (HumanDegree[human] == 270) { // the president of the large office
        pose = !listens ? 30 : talker <= 180 ? 33 : 32;
        depth = listens ? 36 : 30;
        return;
    }
    const bool back = HumanDegree[human] == 180;
    const int32_t first = back ? 25 : 20;
    if (mode == Activity::LooksAround) {
        if (time <= 45) {
            pose = first + (time < 16 ? 2 : time <= 30 ? 0 : 3);
        }
        return;
    }
    depth = back ? 36 : 40;
    if (listens) {
        pose = first + (talker < 180 ? 3 : 2);
    } else if (mode == Activity::Stretches && time >= 10 && time <= 40) {
        pose = first + 4;
        depth = 36;
    } else {
        pose = first + typing;
    }
}

// People type faster and faster while a strong point grows over their heads.
int32_t People::TypingPicture(int32_t human, bool works) {
    if (!works) {
        return 0;
    }
    const int32_t ticks = !PowerInAir(human) ? 5 : HumanBallNumber[human] < 20 ? 2 : 1;
    HumanAnime[human] = HumanAnime[human] + 1 >= ticks * 2 ? 0 : HumanAnime[human] + 1;
    return HumanAnime[human] / ticks;
}

} // namespace game
