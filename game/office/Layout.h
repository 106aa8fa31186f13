#pragma once

#include "game/office/Furniture.h"
#include "game/state/CompanyState.h"
#include "game/state/OfficeState.h"
#include "game/state/PeopleState.h"
#include "game/state/StaffState.h"

namespace game {

// Where everything stands in each of the three offices.
struct Layout : OfficeState, Furniture, CompanyState, StaffState, PeopleState {
    // On which side of its desk a seat is: 0 before it, with its back to us, 1 behind it, 2 behind it on the
    // right.
    static constexpr Ints<9> SEAT_SIDES{2, 1, 1, 0, 0, 1, 1, 0, 0};
    static int32_t SeatSide(int32_t office, int32_t seat) {
        return seat == 0 && office < 2 ? 1 : SEAT_SIDES[seat];
    }

    // The row of a new thing, -1 when all are taken. A kind below 0 only looks for a free row.
    static int32_t AddObjec(int32_t kind, int32_t x, int32_t y, int32_t cx, int32_t cy, int32_t wx,
                            int32_t wy, int32_t sy);
    static void AddTarget(int32_t index, int32_t x, int32_t y);
    // An office, which KaishaOffice names already, as it is without people.
    static void Furnish(int32_t office);
    static void CallHikkosi(int32_t office); // the company moves there
    static void CallPCChange(int32_t office, int32_t pc);
    static void CallDeskChange(int32_t office, int32_t desk);
    static void CallChairChange(int32_t office, int32_t chair);

private:
    static void BuildRoom(int32_t office);
    static void OpenRecruiting(int32_t office);
    static void Put(int32_t thing, int32_t office, int32_t seat, const Piece& piece);
    static void LetGoWhoeverHasNoSeat();
    static void GiveNewDesks();
    static void SendAllToEntrance();
};

} // namespace game
