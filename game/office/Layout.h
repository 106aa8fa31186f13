#pragma once

#include "game/state/OfficeState.h"

namespace game {

// Where everything stands in each of the three offices.
struct Layout : OfficeState {
    // The row of a new thing, -1 when all are taken. A kind below 0 only looks for a free row.
    static int32_t AddObjec(int32_t kind, int32_t x, int32_t y, int32_t cx, int32_t cy, int32_t wx,
                            int32_t wy, int32_t sy);
    static void AddTarget(int32_t index, int32_t x, int32_t y);
    // Furnishes an office; mode 1 also seats everybody anew.
    static void CallHikkosi(int32_t office, int32_t mode);
    static void CallPCChange(int32_t office, int32_t pc);
    static void CallDeskChange(int32_t office, int32_t desk);
    static void CallChairChange(int32_t office, int32_t chair);
    static const Ints<17>& GetPcImgData(int32_t pc);
    static const Ints<14>& GetDeskImgData(int32_t desk);
    static const Ints<14>& GetChairImgData(int32_t chair);
};

} // namespace game
