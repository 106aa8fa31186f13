/*
 * Swaps the fixtures and walking points of one office for those of another, then fits staff and
 * furniture to the new room. CallHikkosi does the whole move, while Furnish prepares only the
 * room. Things are rows in the shared Objec arrays, and ObjecEnabled 0 marks a free row. The seat
 * limit that Furnish sets decides who stays and who needs another desk, so it has to come before
 * the steps for the staff.
 */
#include "game/office/Layout.h"

#include <span>

#include "game/office/People.h"
#include "game/office/Rooms.h"
#include "game/state/HiringState.h"

namespace game {

int32_t Layout::AddObjec(int32_t kind, int32_t x, int32_t y, int32_t cx, int32_t cy, int32_t wx, int32_t wy,
                         int32_t sy) {
    const auto free = std::find(ObjecEnabled.begin(), ObjecEnabled.end(), 0);
    ObjecIndex = free == ObjecEnabled.end() ? -1 : int32_t(free - ObjecEnabled.begin());
    ObjecRefresh = 1;
    if (kind >= 0 && ObjecIndex >= 0) {
        const int32_t row = ObjecIndex;
        ObjecSyurui[row] = kind;
        ObjecEnabled[row] = ObjecVisible[row] = 1;
        ObjecX[row] = x;
        ObjecY[row] = y;
        ObjecCX[row] = cx;
        ObjecCY[row] = cy;
        ObjecWX[row] = wx;
        ObjecWY[row] = wy;
        // The row may have been used before, so the shift of whatever stood there has to go.
        ObjecZX[row] = ObjecZY[row] = 0;
        ObjecSY[row] = sy;
        // Grows with the highest row in use and doesn't shrink here when rows become free.
        ObjecMax = std::max(ObjecMax, row + 1);
    }
    return ObjecIndex;
}

void Layout::AddTarget(int32_t index, int32_t x, int32_t y) {
    TargetX[index] = x;
    TargetY[index] = y;
}

void Layout::Furnish(int32_t office) {
    BuildRoom(office);
    // Reads KaishaOffice and not the parameter, so both must name the same office by now.
    KaishaZisyaMax = OfficeZisyaMax[KaishaOffice];
    OpenRecruiting(office);
}

void Layout::CallHikkosi(int32_t office) {
    Furnish(office);
    // Comes before the desks are given out, or more people than desks could be left to place.
    LetGoWhoeverHasNoSeat();
    GiveNewDesks();
    SendAllToEntrance();
    CallPCChange(KaishaOffice, KaishaOffice == 0 ? 0 : 1);
    CallDeskChange(KaishaOffice, office);
    CallChairChange(KaishaOffice, office);
}

void Layout::BuildRoom(int32_t office) {
    static constexpr std::span<const Place> places[] = {SMALL_PLACES, MEDIUM_PLACES, LARGE_PLACES};
    static constexpr std::span<const Fixture> fixtures[] = {SMALL_FIXTURES, MEDIUM_FIXTURES, LARGE_FIXTURES};

    for (int32_t i = 0; i < OfficeObjecMax; ++i) {
        if (OfficeObjecList[i] >= 0) { // -1: there was no room for it
            // Gives the row back, so that AddObjec can use it for the new fixtures below.
            ObjecEnabled[OfficeObjecList[i]] = 0;
        }
    }
    OfficeObjecMax = 0;
    TargetX = TargetY = {};
    for (const Place& place : pelta::At(places, office)) {
        AddTarget(place.Point, place.X, place.Y);
    }
    for (const Fixture& thing : pelta::At(fixtures, office)) {
        OfficeObjecList[OfficeObjecMax++] =
            AddObjec(thing.Kind, thing.X, thing.Y, thing.CX, thing.CY, thing.WX, thing.WY, thing.SY);
    }
}

// A larger office knows more ways to find people, and brings better computers.
void Layout::OpenRecruiting(int32_t office) {
    // How many ways are open, counted from way 0: office 1 gets ways 0 to 4, and way 5 stays
    // closed.
    static constexpr Ints<3> ways{3, 5, 6};
    for (int32_t way = 0; way < 6; ++way) {
        HiringState::BosyuEnabled[way] = way < ways[office];
    }
    if (office > 0) {
        KaishaPC = 1;
    }
}

void Layout::LetGoWhoeverHasNoSeat() {
    int32_t staff = 0;
    for (int32_t seat = 0; seat < 9; ++seat) {
        const int32_t syain = ZisyaSyain[seat];
        // Counts people, not seat numbers. With a limit of 4 and staff in seats 0, 1, 2, 5 and 7,
        // seat 5 holds the fourth, who stays, and seat 7 the fifth, who goes.
        if (syain >= 0 && ++staff > KaishaZisyaMax) {
            People::TakeOut(syain);
        }
    }
}

void Layout::GiveNewDesks() {
    for (int32_t seat = 0; seat < 9; ++seat) {
        const int32_t syain = ZisyaSyain[seat];
        if (syain < 0 || SyainMyDesk[syain] < KaishaZisyaMax) {
            continue;
        }
        for (int32_t desk = 0; desk < KaishaZisyaMax; ++desk) {
            if (DeskSyain[desk] == -1) {
                // Desk and employee name each other, so both sides change together, and the old
                // desk becomes free.
                DeskSyain[SyainMyDesk[syain]] = -1;
                DeskSyain[desk] = syain;
                SyainMyDesk[syain] = desk;
                break;
            }
        }
    }
}

// People come in one after the other, and no longer do what they did in the old office.
void Layout::SendAllToEntrance() {
    for (int32_t human = 0; human < HumanMax; ++human) {
        if (HumanEnabled[human] <= 0) {
            continue;
        }
        HumanNowPoint[human] = HumanSyurui[human] == Staffer::Visitor ? People::Outside : People::Entrance;
        // Whoever stands still at the entrance is handled by Rest in the next steps, which sends
        // them to their desks with a pause between two. Visitors wait outside, where StepHuman has
        // nothing for them to do.
        HumanStop[human] = 1;
        HumanSitChair[human] = -1;
        HumanMode[human] = HumanTime[human] = HumanReaction[human] = 0;
        HumanMeetMode[human] = HumanMeetSyain[human] = HumanRequestMax[human] = 0;
        HumanFukiTime[human] = HumanBallTime[human] = 0;
        People::PutAt(human, HumanNowPoint[human]);
    }
}

void Layout::Put(int32_t thing, int32_t office, int32_t seat, const Piece& piece) {
    ObjecX[thing] = DeskZahyou[office][seat][0] + piece.X;
    ObjecY[thing] = DeskZahyou[office][seat][1] + piece.Y;
    ObjecCX[thing] = piece.CX;
    ObjecCY[thing] = piece.CY;
    ObjecWX[thing] = piece.WX;
    ObjecWY[thing] = piece.WY;
    ObjecSY[thing] = piece.SY;
}

void Layout::CallPCChange(int32_t office, int32_t pc) {
    for (int32_t seat = 1; seat < 9; ++seat) {
        Put(PCObjec[seat], office, seat, PCImgData[pc][SeatSide(office, seat)]);
    }
}

void Layout::CallDeskChange(int32_t office, int32_t desk) {
    for (int32_t seat = 1; seat < 9; ++seat) {
        Put(DeskObjec[seat], office, seat, DeskImgData[desk][SeatSide(office, seat)]);
        // Put has just set ObjecY anew, so this shift doesn't add up over repeated calls.
        ObjecY[DeskObjec[seat]] -= office == 0 ? 7 : 9;
    }
}

void Layout::CallChairChange(int32_t office, int32_t chair) {
    for (int32_t seat = 0; seat < 9; ++seat) {
        const int32_t side = SeatSide(office, seat);
        Put(ChairMainObjec[seat], office, seat, ChairImgData[chair][side]);
        // True for seats 3, 4, 7 and 8, whose chair has its back as a second thing that KeepChairs
        // shows and hides.
        if (side == 0) {
            Put(ChairSubObjec[seat], office, seat, ChairBackData[chair]);
        }
    }
}

} // namespace game
