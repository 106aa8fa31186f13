#pragma once

#include <optional>

#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/EventState.h"
#include "game/state/GameState.h"

namespace game {

// The magazine and the letters that come in a week, and what the company has reached.
struct WeeklyNews : EventState, GameState, ClockState, CompanyState, ConsoleState {
    static void StepNews();

private:
    // What the magazine could write about, by article, each with the argument of its event. It prints the
    // first one that it hasn't printed yet.
    using Articles = pelta::Table<std::optional<int32_t>, 64>;

    static void NoteMilestones(int32_t best); // copies of the best seller
    static void AnnounceHiddenConsoles(int32_t best);
    static void CollectArticles(Articles& articles);
    static void CollectLetters(Articles& articles);         // in a week with post from fans
    static std::optional<int32_t> AnyOnSale(int32_t genre); // by catalogue number
    // True when a letter or an article of an occasion has come, which leaves no room for others.
    static bool TellOccasions(bool post);
    static void Remind(); // of how long ago the last release is
    static bool ReportAdvertisement();
    static void ReportFans();
};

} // namespace game
