/*
 * Puts a person into the office and takes one out again. BringIn finds a free slot, a picture
 * object and, for regular staff, a seat through TakeSeat, and links them by their numbers; TakeOut
 * clears the marks, so that slot and seat can be given anew. A false result means that there was
 * no room.
 */
#include "game/office/Layout.h"
#include "game/office/People.h"

namespace game {

bool People::BringIn(int32_t syain, Staffer::Kind kind) {
    SyainIndex = syain;
    const auto slot = std::find(HumanEnabled.begin(), HumanEnabled.end(), 0);
    HumanIndex = slot == HumanEnabled.end() ? -1 : int32_t(slot - HumanEnabled.begin());
    Layout::AddObjec(-1, 0, 0, 0, 0, 0, 0, 0);
    // TakeSeat comes last because it writes: if a slot or an object is lacking, no seat is taken.
    // It also needs HumanIndex, set above.
    if (HumanIndex == -1 || ObjecIndex == -1 || (kind == Staffer::Regular && !TakeSeat(syain))) {
        return false;
    }
    const int32_t human = HumanIndex;
    SyainEnabled[syain] = Staffer::Employed;
    SyainHuman[syain] = human;

    HumanEnabled[human] = 1;
    HumanSyurui[human] = kind;
    HumanSyain[human] = syain;
    HumanFaceG[human] = SyainFaceG[syain];
    HumanBodyG[human] = SyainBodyG[syain];
    HumanTairyoku[human] = SyainTaikyu[syain];
    HumanStop[human] = 1;
    HumanMode[human] = HumanTime[human] = HumanWalkLong[human] = HumanAnime[human] = HumanState[human] = 0;
    HumanGoHome[human] = HumanWait[human] = HumanDevProcess[human] = HumanSitChair[human] = 0;
    HumanMeetMode[human] = HumanMeetSyain[human] = HumanRequestMax[human] = HumanReaction[human] = 0;
    HumanAverageX[human] = HumanAverageY[human] = {};
    // The end of the used slots, not a count: filling slot 4 makes it at least 5. TakeOut doesn't
    // lower it, so loops have to check HumanEnabled.
    HumanMax = std::max(HumanMax, human + 1);

    // Out of the picture until the first step shows where the person is.
    HumanObjec[human] = Layout::AddObjec(OBJ_TYPE_HUMAN, -999, 0, 0, 64, 16, 32, 30);
    ObjecPoint[HumanObjec[human]] = human;

    HumanNowPoint[human] = HumanGoalPoint[human] = Entrance;
    PutAt(human, Entrance);
    return true;
}

bool People::TakeSeat(int32_t syain) {
    for (int32_t seat = 0; seat < KaishaZisyaMax; ++seat) {
        if (ZisyaSyain[seat] == -1) {
            ZisyaIndex = seat;
            ZisyaSyain[seat] = syain;
            ZisyaYoyakuHonou[seat] = 0;
            SyainZisya[syain] = seat;
            HumanZisya[HumanIndex] = seat;
            return true;
        }
    }
    ZisyaIndex = -1;
    return false;
}

void People::TakeOut(int32_t syain) {
    SyainIndex = syain;
    const int32_t human = SyainHuman[syain];
    DeskSyain[SyainMyDesk[syain]] = -1;
    ZisyaSyain[HumanZisya[human]] = -1;
    SyainZisya[syain] = -1;
    SyainGoalHome[syain] = 0;
    SyainEnabled[syain] = Staffer::ToBeHad; // can be found again
    ObjecEnabled[HumanObjec[human]] = 0;
    ObjecRefresh = 1;
    // A 0 in HumanEnabled frees the slot for the next BringIn.
    HumanEnabled[human] = HumanFukiTime[human] = HumanBallTime[human] = 0;
    HumanMode[human] = Activity::None; // whoever listens to the person goes back to work
}

} // namespace game
