#pragma once

#include "game/state/Values.h"

namespace game {

// What the company is making: one game, contract or half of an own console at a time.
struct ProjectState {
    // 0 a game (or nothing while KikakuSigotoNow is 0), 1 its bugs are removed, 2 it is ready, 5 a contract,
    // 7 and 8 the halves of an own console.
    static inline constinit int32_t KikakuMode = 0;
    static inline constinit int32_t KikakuSigotoNow = 0, KikakuSigotoMax = 1; // work done, of how much
    static inline constinit int32_t KikakuHard = 0, KikakuZyanru = 0, KikakuNaiyo = 0, KikakuHousin = 0;
    static inline constinit int32_t KikakuCPU = 0, KikakuMedia = 0,
                                    KikakuKeitai = 0; // parts of an own console
    static inline constinit int32_t KikakuHiyou = 0;
    static inline constinit int32_t KikakuProject = 0; // its number
    static inline constinit int32_t KikakuStartDay = 0;
    static inline constinit int32_t KikakuSeries = 0;       // the game that it continues, -1 for none
    static inline constinit int32_t KikakuZyuchu = 0;       // the offer that a contract came from
    static inline constinit int32_t KikakuNobitaZyuchu = 0; // only saved
    // Above 0 the work pauses until no point is in the air; then the next stage begins.
    static inline constinit int32_t KikakuStopTime = 0;
    static inline constinit int32_t KikakuDevelop = 0; // people at work in this tick
    // Fun, creativity, graphics, sound, bugs, expectation, recognition.
    static inline constinit Ints<16> KikakuPara{};
    static inline constinit Ints<4> KikakuNewHardPara{};
    static inline constinit Ints<20> KikakuEventTime{};  // what has happened to it, by event
    static inline constinit Ints<20> KikakuZenkaiTime{}; // when
    static inline constinit Ints<16> KikakuItemTimeP{};  // how each item serves it
    static inline constinit Ints<3, 3>
        KikakuDevSyain{}; // specialists by role: of this project and the last two
    // How much it repeats the last games: genre, content, specialist.
    static inline constinit int32_t KikakuRenzokuZyanru = 0, KikakuRenzokuNaiyo = 0, KikakuRenzokuSyain = 0;

    // The points that fly: marks of each kind that rises, and which kinds burn.
    static inline Texts<5> ParaName{u"おもしろさ", u"独創性", u"グラフィック", u"サウンド", u"バグ"};
    static inline constinit Ints<7, 3> ParaTime{};
    static inline constinit Ints<7> ParaHonou{};
};

} // namespace game
