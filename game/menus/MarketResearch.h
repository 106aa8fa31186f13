/*
 * Declares the screen that shows the company's record, fans and market. Its methods are static and
 * work on the state in the base structs, so there is no object to create, and what one call leaves
 * there the next one finds.
 */
#pragma once

#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/FanState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// How the company stands: its record, its fans, and the consoles' shares of the market.
struct MarketResearch : FlowState, CursorState, KeyState, CompanyState, FanState, ConsoleState, GameState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    // Pages stands last so that it equals the number of pages, 3. A new page belongs before it.
    enum Page : int32_t { Company, Fans, Market, Pages }; // FormX

    static void CompanyKey();
    static void MarketKey();
    static void ShowConsole();

    static void DrawCompany(pelta::Graphics& g);
    static void DrawAchievements(pelta::Graphics& g);
    static void DrawExpoRecord(pelta::Graphics& g);
    static void DrawFinances(pelta::Graphics& g);
    static void DrawFans(pelta::Graphics& g);
    static void DrawMarket(pelta::Graphics& g);
    static void DrawConsole(pelta::Graphics& g, int32_t row);
    static void DrawExperience(pelta::Graphics& g);
};

} // namespace game
