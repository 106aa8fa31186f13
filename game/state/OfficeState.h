#pragma once

#include "game/state/Values.h"

namespace game {

// The office as it is furnished: things with their pictures, and the points that people walk by.
struct OfficeState {
    static constexpr int32_t OBJ_TYPE_PARTS = 0, OBJ_TYPE_HUMAN = 1, OBJ_TYPE_DISPLAY = 3, OBJ_TYPE_CHAIR = 4,
                             OBJ_TYPE_DESK = 5, OBJ_TYPE_DESK_CEO = 6, OBJ_TYPE_RECEPTION = 7;

    static inline constinit int32_t ObjecMax = 0, ObjecIndex = 0;
    static inline constinit int32_t ObjecRefresh = 0; // 1: sort the things anew
    static inline constinit Ints<128> ObjecEnabled{}, ObjecVisible{}, ObjecSyurui{};
    // A thing's place, and the offset of its picture.
    static inline constinit Ints<128> ObjecX{}, ObjecY{}, ObjecZX{}, ObjecZY{};
    static inline constinit Ints<128> ObjecCX{}, ObjecCY{}, ObjecWX{}, ObjecWY{}; // the picture in its sheet
    static inline constinit Ints<128> ObjecSY{}; // what is added to Y for the order
    static inline constinit Ints<128> ObjecAnime{}, ObjecPoint{};
    static inline constinit Ints<128> ObjecUpDown{}; // rows from the back to the front

    static constexpr Ints<3> OfficeZisyaMax{5, 7, 9};
    static constexpr Ints<3> OfficeHikkosiHiyou{6000, 25000, 0}; // the way to the next office
    static inline constinit int32_t OfficeObjecMax = 0;
    static inline constinit Ints<64> OfficeObjecList{}; // what goes when the company moves
    static inline constinit Ints<128> TargetX{}, TargetY{};

    // By desk: who works there (-1 for nobody), and what stands there.
    static inline constinit Ints<50> DeskSyain{}, DeskObjec{}, ChairMainObjec{}, ChairSubObjec{}, PCObjec{};
    static inline constinit int32_t DeskMoto = 0, DeskSaki = 0; // who changes seats
};

} // namespace game
