#pragma once

#include "game/state/Values.h"

namespace game {

// What lasts from one game to the next, and what the title knows of the saves. It lies in the system record.
struct RecordState {
    // The best-selling game with its copies, and the richest company with its funds.
    static inline Texts<2> KirokuName{u"なし", u"なし"};
    static inline constinit Ints<2> KirokuSuzi{}, KirokuTouroku{};
    // Where the next game starts from: direction points, and levels of genres and contents.
    static inline constinit int32_t KirokuHoukouPoint = 0;
    static inline constinit Ints<24> KirokuZyanruLevel{};
    static inline constinit Ints<96> KirokuNaiyoLevel{};

    // The manual and the automatic save: 1 when there is one, its company, the week in which it goes on, and
    // its funds.
    static inline constinit int32_t KirokuLoadGame = 0, KirokuLoadAuto = 0;
    static inline constinit pelta::String KirokuLoadGameName{}, KirokuLoadAutoName{};
    static inline constinit int32_t KirokuLoadGameDay = 0, KirokuLoadAutoDay = 0;
    static inline constinit int64_t KirokuLoadGameMoney = 0, KirokuLoadAutoMoney = 0;

    static inline constinit int32_t KidouKaisuu = 0; // starts of the program
    static inline constinit int32_t SaveVersion = 0, ResourceVersion = 0;
    static inline constinit Ints<2> SoundVolume{}; // music and effects
};

} // namespace game
