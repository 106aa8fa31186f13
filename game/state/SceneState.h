#pragma once

#include "game/state/Values.h"

namespace game {

// The scenes in which somebody works on a game alone, and their numbers that rise.
struct SceneState {
    // The worker's power, size of the burst of points and number of the turn; points still to be thrown,
    // frames between two, to the next one and to the next turn; and the parameter that a power-up is for.
    static inline constinit int32_t KikakuUpPower = 0, KikakuUpMode = 0, KikakuUpKaisu = 0, KikakuUpTime = 0;
    static inline constinit int32_t KikakuUpRizumu = 0, KikakuUpWait = 0, KikakuUpNext = 0, KikakuUpPara = 0;

    // Each point that flies: height, time, flight and parameter; and of each parameter what was added, and
    // since when.
    enum Flight : int32_t { Free, Rising, Falling };
    static inline constinit Ints<32> GaichuUpY{}, GaichuUpTime{}, GaichuUpMode{}, GaichuUpPara{};
    static inline constinit Ints<32> GaichuParaPlus{}, GaichuParaTime{};
    static inline constinit int32_t GaichuUpEnd = 0, GaichuColorRed = 0;
    static inline constinit int32_t GaichuSyurui = 0; // 0 planning, 1 graphics, 2 sound ...
    static inline constinit int32_t GaichuFuki = 0;
    static inline constinit pelta::String GaichuComment{};
};

} // namespace game
