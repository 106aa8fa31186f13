#pragma once

#include "game/state/ConsoleState.h"

namespace game {

// How the consoles of all makers come, sell and go.
struct ConsoleMarket : ConsoleState {
    static void StepWeek();    // launches, sales and announcements of a new week
    static void EndConsoles(); // those that go, and those that will in twelve weeks
    // A game of the company came out, with such reviews: more people want its console.
    static void HelpOwnConsole(int32_t review);
    static const pelta::String& MakerName(int32_t maker); // -1: the company itself

private:
    static void LaunchOwnConsole();
    static void SellConsoles();
    static bool IsOver(int32_t hard);
};

} // namespace game
