/*
 * Brings the finished project to the market as the game at GameIndex. Its record is filled from
 * the project, its popularity is worked out, the reviewers rate it, and the rating then moves the
 * market, the final popularity and the length of the sale. KikakuPara and the project's choices
 * must still hold the finished game, as nearly every step reads them. A slot in HanbaiGame and the
 * game's GameHanbai point at each other while it sells.
 */
#include "game/sim/Release.h"

#include "framework/core/Log.h"
#include "game/sim/Chance.h"
#include "game/sim/Reviews.h"
#include "game/state/ClockState.h"
#include "game/state/ConsoleState.h"
#include "game/state/EventState.h"

using namespace pelta;

namespace game {

bool Release::HasFreeSlot() {
    return FreeSlot() >= 0;
}

int32_t Release::FreeSlot() {
    for (int32_t slot = 0; slot < HanbaiGame.size(); ++slot) {
        // A mark of the own console counts only where that sells.
        if (HanbaiGame[slot] == -1 ||
            (HanbaiGame[slot] == OwnConsole && slot != ConsoleState::MyHardHanbai)) {
            return slot;
        }
    }
    return -1;
}

void Release::ReleaseProject() {
    const int32_t game = GameIndex, slot = FreeSlot();
    if (slot < 0) {
        Log::Error(u"重大なエラー");
        return;
    }
    // Outdated marks of the own console are removed from all slots, including the one chosen
    // above, which EnterSlot fills later.
    for (int32_t other = 0; other < HanbaiGame.size(); ++other) {
        if (HanbaiGame[other] == OwnConsole && other != ConsoleState::MyHardHanbai) {
            HanbaiGame[other] = -1;
        }
    }
    KikakuSigotoNow = KikakuMode = 0;
    // Comes before EnterSlot, which reads the number of bugs from the game's record.
    EnterGame(game);

    // Taken before the reviews move the market, so that a game doesn't profit from the popularity
    // it brings to its own genre and content.
    const int32_t popularity = Popularity();
    Reviews::ReviewProject();
    MoveMarket(GameCrossTen[game]);
    GameNinki[game] = Renown(popularity, GameCrossTen[game]);

    EnterSlot(slot, game);
    EventState::EventCall[Past::FirstWeekSeen] = 0;
    Reviews::Comment();
}

void Release::EnterGame(int32_t game) {
    for (int32_t para = 0; para < 5; ++para) {
        GamePara[game][para] = KikakuPara[para];
    }
    // A new game starts a series under its own title. A sequel takes over that title, counts one
    // more and closes its predecessor, so the third game of a series has a GameSeriesTime of 2.
    if (KikakuSeries == -1) {
        GameSeriesTime[game] = 0;
        GameSeriesMoto[game] = GameTitle[game];
        GameSeriesGame[game] = game;
    } else {
        GameSeriesTime[game] = GameSeriesTime[KikakuSeries] + 1;
        GameSeriesMoto[game] = GameSeriesMoto[KikakuSeries];
        GameSeriesGame[game] = KikakuSeries;
        GameSeriesEnd[KikakuSeries] = 1;
    }
    GameSeriesEnd[game] = 0;
    GameEnabled[game] = MarketStage::Announced;
    GameDay[game] = ClockState::TimeDay + 1;
    GameSyukka[game] = GameUriage[game] = GameTopChart[game] = 0;
    GameSeisaku[game] = KikakuHiyou;
    GameHard[game] = KikakuHard;
    GameHardName[game] = ConsoleState::HardName[KikakuHard];
    GameHardGraph[game] = ConsoleState::HardGraph[KikakuHard];
    GameZyanru[game] = KikakuZyanru;
    GameNaiyo[game] = KikakuNaiyo;
    GameProject[game] = KikakuProject;
    NewParaBest.Fill(0);
}

int32_t Release::Popularity() {
    const int32_t fun = KikakuPara[Project::Fun], creativity = KikakuPara[Project::Creativity];
    int32_t popularity = ZyanruNinkiNow[KikakuZyanru] + NaiyoNinkiNow[KikakuNaiyo] +
                         ZyanruLevel[KikakuZyanru] * 30 / 50 + NaiyoLevel[KikakuNaiyo] * 30 / 50 +
                         KaishaNinki + Quality();
    // The two bonuses add up: with fun above 100, 200 becomes 240 and then 259.
    if (fun > 50) {
        popularity = popularity * 120 / 100;
    }
    if (fun > 100) {
        popularity = popularity * 108 / 100;
    }
    // With creativity 100, fun of 70 is too little and costs 35 per cent, even after the bonus for
    // fun above 50.
    if (creativity > 60 && fun < creativity * 75 / 100) {
        popularity = popularity * 65 / 100; // strange, but not fun
    }
    popularity += Pairing();
    // Bad pairings can push the sum below zero, so it is held at 1 or more.
    return std::max(Incidents(popularity), 1);
}

// Each step flattens the curve but joins the one before. Fun of 100 gives 45, 200 gives 70 and 500
// gives 90; graphics of the same values give 25, 35 and 45.
int32_t Release::Quality() {
    const auto main = [](int32_t value) {
        return value < 100   ? value * 45 / 100
               : value < 200 ? (value - 100) / 4 + 45
               : value < 500 ? (value - 200) / 15 + 70
                             : (value - 500) / 50 + 90;
    };
    const auto minor = [](int32_t value) {
        return value < 100   ? value * 25 / 100
               : value < 200 ? (value - 100) / 10 + 25
               : value < 500 ? (value - 200) / 30 + 35
                             : (value - 500) / 100 + 45;
    };
    return main(KikakuPara[Project::Fun]) + main(KikakuPara[Project::Creativity]) +
           minor(KikakuPara[Project::Graphics]) + minor(KikakuPara[Project::Sound]);
}

// What the pairing of genre and content adds. An eccentric one is a gamble, with better odds for a creative
// game.
int32_t Release::Pairing() {
    const int32_t creativity = KikakuPara[Project::Creativity];
    switch (GenreState::Pairing(KikakuZyanru, KikakuNaiyo)) {
    case Match::Good:
        return 15 + 25;
    case Match::VeryGood:
        return 20 + 50;
    case Match::SlightlyOff:
        // Three times in four it costs 20, otherwise nothing.
        return Chance::Rndm(4) < 3 ? -20 : 0;
    case Match::Bad:
        return Chance::Rndm(4) == 0 ? -60 : -40;
    case Match::Eccentric: {
        const int32_t luck = Chance::Rndm(3);
        if (creativity < 30) {
            return 10 + (luck == 0 ? 25 : -10);
        }
        if (creativity < 80) {
            return luck == 0 ? 30 : -15;
        }
        return luck == 0 ? 35 : luck == 1 ? 10 : -15;
    }
    default:
        return 0;
    }
}

// The factors multiply. A mishap and backing by the maker turn 200 into 100 and then 130; a fast
// project then keeps 65, or 91 with luck.
int32_t Release::Incidents(int32_t popularity) {
    if (KikakuEventTime[Project::Mishap] == 1) {
        popularity = popularity * 50 / 100; // a game like it was there first
    }
    if (KikakuEventTime[Project::GoodNews] == 1) {
        popularity = popularity * 130 / 100; // the console's maker backs it
    } else if (KikakuEventTime[Project::GoodNews] == 2) {
        popularity = popularity * 118 / 100; // the magazine wrote about it
    }
    if (KikakuHousin == Policy::Fast) {
        popularity = popularity * (Chance::Rndm(3) == 0 ? 70 : 50) / 100;
    }
    return popularity;
}

void Release::MoveMarket(int32_t review) {
    const auto raise = [](int32_t& popularity, int32_t by, int32_t most) {
        popularity = std::min(popularity + by, most);
    };
    // A review total of 36 adds 6 to the console and 2 to genre and content. Below 15, the latter
    // two gain nothing.
    raise(ConsoleState::HardUpNinki[KikakuHard], review / 6, 50);
    raise(ZyanruNinkiNow[KikakuZyanru], review / 15, 80);
    raise(NaiyoNinkiNow[KikakuNaiyo], review / 15, 80);
}

int32_t Release::Renown(int32_t popularity, int32_t review) {
    // The factor covers the whole total, so one point can matter a lot: 35 adds 105, but 36 adds
    // 144.
    popularity += review * (review >= 36 ? 4 : review >= 32 ? 3 : 2);
    static constexpr Ints<3> beginner{70, 90, 110};
    // The first three games are scaled by this table. A first game with 200 and a review of 32
    // gets 296, then 207.
    if (GameMax < beginner.size()) {
        popularity = popularity * beginner[GameMax] / 100;
    }
    if (GameMax <= 4) {
        popularity += GameMax * 5;
    }
    if (popularity <= 299 && Chance::Rndm(4) == 0) {
        popularity = popularity * 133 / 100; // a surprise
    }
    return popularity;
}

void Release::EnterSlot(int32_t slot, int32_t game) {
    GameHanbai[game] = slot;
    HanbaiGame[slot] = game;
    HanbaiTime[slot] = 0;
    HanbaiWeekly[slot].Fill(0);
    HanbaiChart[slot].Fill(0);
    HanbaiEvent[slot].Fill(0);
    // Must follow the Fill above, which would erase it.
    HanbaiEvent[slot][Sale::Bug] = HiddenBug(GamePara[game][Project::Bugs]);

    struct Run {
        int32_t Review, Length; // up to such reviews, it sells for so long
    };
    static constexpr Run runs[] = {{8, 60},  {12, 65},  {16, 70},  {20, 75},  {24, 80},  {28, 85},
                                   {30, 90}, {32, 100}, {34, 105}, {36, 110}, {37, 115}, {40, 120}};
    // The last row is left out of the search, so a total above 37 ends there and run is valid for
    // any total. A total of 22 takes the row for 24.
    const auto run = std::find_if(std::begin(runs), std::end(runs) - 1,
                                  [&](const Run& each) { return GameCrossTen[game] <= each.Review; });
    // Length is in tenths of TimeWeekHanbai: 80 makes eight times that value.
    HanbaiLong[slot] = HanbaiMaxLong[slot] = ClockState::TimeWeekHanbai * run->Length / 10;
    HanbaiBonus[slot] = HanbaiLong[slot] * 7 / 10;
    HanbaiNinkiLong[slot] = std::max(HanbaiLong[slot] - 30, 0);
}

int32_t Release::HiddenBug(int32_t bugs) {
    // Rolled before the early return, so a release uses up this random number even if the game
    // can't have a bug.
    const int32_t roll = Chance::Rndm(100);
    if (bugs <= 3 || GameMax <= 1) {
        return -1;
    }
    // The limits share one roll. With 15 bugs, 0 to 7 gives 1, 8 to 22 gives 0, and the rest gives
    // -1.
    const int32_t grave = bugs <= 10 ? 3 : bugs <= 20 ? 8 : 31;
    const int32_t small = bugs <= 10 ? 13 : bugs <= 20 ? 23 : 51;
    return roll < grave ? 1 : roll < small ? 0 : -1;
}

} // namespace game
