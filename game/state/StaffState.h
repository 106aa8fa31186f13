#pragma once

#include "game/state/Values.h"

namespace game {

// The numbers in StaffState, and the kinds of people in PeopleState, too. Saves keep them.
struct Staffer {
    enum Kind : int32_t { Regular, Visitor = 2, Writer, Artist, Composer }; // the last three from outside
    enum State : int32_t { FreeRow = -1, ToBeHad = 1, Employed = 2 };
};

// Everybody whom the company can deal with: the president in row 0, those it can employ, two visitors, and
// specialists from outside. Free rows are used again.
struct StaffState {
    static inline constinit int32_t SyainMax = 0, SyainIndex = 0;
    static inline constinit Ints<96> SyainPoint{}, SyainPointIndex{};
    static inline constinit Texts<96> SyainName{}, SyainMiniName{}, SyainMemo{};
    static inline constinit Ints<96> SyainEnabled{}; // Staffer::State
    static inline constinit Ints<96> SyainSyurui{};  // Staffer::Kind
    static inline constinit pelta::Table<int8_t, 96> SyainFaceG{}, SyainBodyG{};
    static inline constinit Ints<96> SyainSuperMax{}; // super trainings that are left
    static inline constinit Ints<96> SyainKyuryo{};   // yearly salary; of a specialist the contractor's row
    static inline constinit Ints<96> SyainKeiyaku{};  // paid when hired
    static inline constinit Ints<96> SyainSpeed{};    // of work; of a specialist the office that it asks for
    static inline constinit Ints<96> SyainTaikyu{};   // full stamina
    static inline constinit Ints<96> SyainJobType{};
    static inline constinit Ints<96, 8> SyainJobLevel{};             // 0 to 5 in each job
    static inline constinit Ints<96, 5> SyainPara{}, SyainEduPara{}; // abilities, and what training added
    // The job that suits somebody, which Ability::MatchBonus rewards; 0 is none here, not the programmer.
    static inline constinit Ints<96> SyainJobMuchP{};
    static inline constinit Ints<96> SyainBosyuPoint{}; // the office from which on they can be found
    static inline constinit Ints<96> SyainHiyou{};      // a specialist's fee, 0 for free
    static inline constinit Ints<96> SyainZisya{};      // seat, -1 for none
    static inline constinit Ints<96> SyainHuman{}, SyainMyDesk{}; // person in the office, and desk
    static inline constinit Ints<96> SyainGoalHome{};             // not 0: on the way home

    // Seats and who sits there, -1 for nobody. The president has the first.
    static inline constinit Ints<12> ZisyaSyain{}, ZisyaYoyakuHonou{};
    static inline constinit int32_t ZisyaIndex = 0;

    // Jobs: research data for each further level, and how much each ability counts, in per cent.
    static inline constinit int32_t JobTypeMax = 0;
    static inline constinit Texts<10> JobTypeName{};
    static inline constinit Ints<10> JobTypePoint{};
    static inline constinit Ints<10, 6> JobTypeLevel{};
    static inline constinit Ints<10, 4> JobTypeParaPer{};
    // What a level of a job adds to the abilities.
    static inline constinit int32_t JobLevelMax = 0;
    static inline constinit Ints<8, 4, 4> JobLevelPoint{};
};

} // namespace game
