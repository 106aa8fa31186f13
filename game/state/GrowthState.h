#pragma once

#include "game/state/Values.h"

namespace game {

// How people get better: levels, trainings and power-ups, as their screens work them out.
struct GrowthState {
    static inline constinit Ints<6> LevelUpData{};    // gains of the abilities
    static inline constinit int32_t LevelSuperUp = 0; // 1: more than usual

    // The power-up of a game that is being made.
    static inline constinit int32_t ChosenMode = 0;       // the parameter that rises
    static inline constinit int32_t ChosenHiyou = 0;      // its price
    static inline constinit int32_t ChosenData = 0;       // research data put in
    static inline constinit int32_t ChosenSuccessPer = 0; // chance in per cent
    static inline constinit int32_t ChosenSuccessOK = 0;
    static inline constinit int32_t ChosenBomb = 0;  // step of its picture; 3 to 5 for a failure
    static inline constinit int32_t ChosenPoint = 0; // by how much the parameter can still rise

    // Trainings.
    static inline constinit int32_t EduMax = 0, EduIndex = 0;
    static inline constinit Texts<24> EduName{};
    static inline constinit Ints<24> EduPoint{}, EduOffice{}, EduGraph{}, EduHiyou{};
    static inline constinit Ints<24> EduSuperRnd{};           // a super training comes once in so many
    static inline constinit Ints<24, 5> EduPlus{}, EduPMax{}; // least and most gain; the fifth is stamina
    static inline constinit pelta::String EduNewNaiyo{};      // the theme that the last training found
};

} // namespace game
