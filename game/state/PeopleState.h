#pragma once

#include "game/state/Values.h"

namespace game {

// Everybody who is in the office now. 20 units of a place are one pixel.
struct PeopleState {
    static inline constinit int32_t HumanMax = 0, HumanIndex = 0;
    static inline constinit int32_t HumanKaburanai = 0; // not 0: somebody has just got up from resting
    static constexpr int32_t HumanRange = 65, HumanWidthDistan = 40, HumanWidthNearDistan = 500;

    static inline constinit Ints<20> HumanEnabled{};
    static inline constinit Ints<20> HumanSyurui{}; // Staffer::Kind
    static inline constinit Ints<20> HumanSyain{}, HumanZisya{}, HumanVisitor{}, HumanObjec{};
    static inline constinit Ints<20> HumanMode{}; // what somebody does, 0 to 10
    // Since when somebody does what HumanMode says; 0 while walking; how long to stay seated.
    static inline constinit Ints<20> HumanTime{}, HumanStop{}, HumanWait{};
    static inline constinit Ints<20> HumanX{}, HumanY{}, HumanPX{}, HumanPY{}; // where, and where to
    static inline constinit Ints<20, 3> HumanAverageX{}, HumanAverageY{};      // the last places
    static inline constinit Ints<20> HumanDegree{}, HumanAnime{};
    static inline constinit Ints<20> HumanState{}; // Posture
    static inline constinit Ints<20> HumanFaceG{}, HumanBodyG{};
    static inline constinit Ints<20> HumanNowPoint{}, HumanGoalPoint{}; // points of the way
    static inline constinit Ints<20> HumanWalkLong{}, HumanSitChair{}, HumanReaction{};
    static inline constinit Ints<20> HumanTairyoku{}; // stamina
    static inline constinit Ints<20> HumanGoHome{}, HumanMeetMode{}, HumanMeetSyain{};
    static inline constinit Ints<20> HumanRequestMax{}; // colleagues on the way to talk
    // The point over somebody's head: since when, state, kind and amount.
    static inline constinit Ints<20> HumanBallTime{}, HumanBallMode{}, HumanBallIndex{}, HumanBallNumber{};
    static inline constinit Ints<20> HumanDevProcess{}; // work towards the next point, of 1000
    static inline constinit Ints<20> HumanFukiTime{}, HumanFukiIndex{};
    static constexpr Ints<4> WalkAnime{0, 2, 0, 3};

    // The visitors as people, and how many employees they have asked.
    static inline constinit Ints<2> VisitorHuman{}, VisitorMode{};
    static inline constinit Ints<2> VisitorTime{}; // only saved

    // Pictures of what people say.
    static inline constinit int32_t FukiMax = 0;
    static inline constinit Ints<64> FukiCX{}, FukiCY{}, FukiWX{};

    // How body and face are put together in each pose.
    static inline constinit int32_t BodyFaceMax = 0;
    static inline constinit Ints<64, 14> BodyFace{};
};

} // namespace game
