#pragma once

#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/GameState.h"
#include "game/state/SalesState.h"

namespace game {

// How the games on sale sell, ten times a week.
struct Sales : GameState, SalesState, CompanyState, ConsoleState, ClockState {
    static void StepSales();
    // Advertising for the game in a sales slot, and its introduction, which nothing in this game does.
    static void AddHanbaiSendenNinki(int32_t slot, int32_t plus) {
        Promote(slot, Sale::Advertising, plus, 20);
    }
    static void AddHanbaiSyokaiNinki(int32_t slot, int32_t plus) {
        Promote(slot, Sale::Introduction, plus, 30);
    }

private:
    static void Sell(int32_t game);
    static int32_t Copies(int32_t game);   // of this step
    static int32_t Consoles(int32_t game); // on which it can be played
    static void TellMilestones(int32_t game);
    static void RankAmongBest(int32_t game);
    static void BookRevenue(int32_t game);
    static void EndSale(int32_t game);
    static void Leave(int32_t game); // its slot, some steps after the end
    static void Promote(int32_t slot, Sale::Mark way, int32_t plus, int32_t most);
};

// The company's own console, which sells beside its games and never leaves the market.
struct OwnConsoleSales : SalesState, ConsoleState {
    static void Sell();

private:
    static int32_t Units();
};

// How many more buy when so many fans tell them, in per cent.
struct FanFactor {
    struct Step {
        int32_t Fans, Base, Rise, Width;
    };
    static int64_t Of(int64_t fans, std::span<const Step> steps);
};

} // namespace game
