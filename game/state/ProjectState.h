#pragma once

#include "game/state/Values.h"

namespace game {

// The numbers in ProjectState. Saves keep them.
struct Project {
    // What is made (KikakuMode). A finished game is still to be released.
    enum Kind : int32_t {
        Game,
        BugRemoval,
        FinishedGame,
        Contract = 5,
        ConsoleFirstHalf = 7,
        ConsoleSecondHalf = 8,
    };
    // What a project is worth (KikakuPara), and a game later (GameState::GamePara).
    enum Value : int32_t { Fun, Creativity, Graphics, Sound, Bugs, Expectation, Recognition };
    // What has happened to a project (KikakuEventTime), 0 for not yet.
    enum Mark : int32_t {
        ShopQueue, // how many people
        AlphaVersion = 2,
        BetaVersion,
        PowerFailure,
        ResearchReport,
        HighValue,
        Mishap,   // 1 a game like it came out, 2 the equipment broke
        GoodNews, // 1 the console's maker backs it, 2 the magazine praises it, 3 ideas
        Focus,    // the value that its people concentrate on, -1 for none
    };
    // Ticks of work (KikakuZenkaiTime), which go on with the next project.
    enum Timer : int32_t { SinceRequest, SincePowerfulPoint, SinceIncident = 3 };
};

// How something repeats what the last two projects had (KikakuRenzokuZyanru ...). Everybody tires of the
// same, and an idea that rested for one project comes back fresh.
struct Repetition {
    enum Kind : int32_t { New, LastTime, BothTimes, TimeBefore };
};

// How a game is developed (KikakuHousin), in the order of the catalogue.
struct Policy {
    enum Number : int32_t { Usual, Fast, Careful, Research, MoreMoney };
};

// What the company is making: one game, contract or half of an own console at a time.
struct ProjectState {
    static inline constinit int32_t KikakuMode = Project::Game; // or nothing, while KikakuSigotoNow is 0
    static inline constinit int32_t KikakuSigotoNow = 0, KikakuSigotoMax = 1; // work done, of how much
    static inline constinit int32_t KikakuHard = 0, KikakuZyanru = 0, KikakuNaiyo = 0, KikakuHousin = 0;
    // The parts of an own console.
    static inline constinit int32_t KikakuCPU = 0, KikakuMedia = 0, KikakuKeitai = 0;
    static inline constinit int32_t KikakuHiyou = 0;
    static inline constinit int32_t KikakuProject = 0; // its number
    static inline constinit int32_t KikakuStartDay = 0;
    static inline constinit int32_t KikakuSeries = 0;       // the game that it continues, -1 for none
    static inline constinit int32_t KikakuZyuchu = 0;       // the offer that a contract came from
    static inline constinit int32_t KikakuNobitaZyuchu = 0; // only saved
    // Above 0 the work pauses until no point is in the air; then the next stage begins.
    static inline constinit int32_t KikakuStopTime = 0;
    static inline constinit int32_t KikakuDevelop = 0; // people at work in this tick
    static inline constinit Ints<16> KikakuPara{};
    static inline constinit Ints<4> KikakuNewHardPara{}; // what half of an own console has to reach
    static inline constinit Ints<20> KikakuEventTime{}, KikakuZenkaiTime{};
    static inline constinit Ints<16> KikakuItemTimeP{}; // how each item serves the project
    // Specialists by role: of this project and the last two.
    static inline constinit Ints<3, 3> KikakuDevSyain{};
    // Repetition of genre, content and specialist.
    static inline constinit int32_t KikakuRenzokuZyanru = 0, KikakuRenzokuNaiyo = 0, KikakuRenzokuSyain = 0;

    // The points that fly: marks of each kind that rises, and which kinds burn.
    static inline Texts<5> ParaName{u"おもしろさ", u"独創性", u"グラフィック", u"サウンド", u"バグ"};
    static inline constinit Ints<7, 3> ParaTime{};
    static inline constinit Ints<7> ParaHonou{};

    static int32_t Progress() { return pelta::Div(KikakuSigotoNow * 100, KikakuSigotoMax); } // in per cent
    static bool MakesGame() { return KikakuMode <= Project::FinishedGame; }
    static bool MakesConsole() {
        return KikakuMode == Project::ConsoleFirstHalf || KikakuMode == Project::ConsoleSecondHalf;
    }
};

} // namespace game
