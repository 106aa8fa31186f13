#pragma once

#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/ContractState.h"
#include "game/state/CursorState.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/InfoState.h"
#include "game/state/ProjectState.h"
#include "game/state/SalesState.h"

namespace pelta {
class Graphics;
}

namespace game {

// The bar at the lower edge. It shows one page at a time: the company's year, the project, each game on sale
// and the own console; another page slides in.
struct BottomBar : InfoState,
                   ProjectState,
                   ContractState,
                   GameState,
                   SalesState,
                   ConsoleState,
                   CompanyState,
                   EventState,
                   ClockState,
                   CursorState,
                   FlowState {
    static void Draw(pelta::Graphics& g);
    static void OpenPage(); // the screen about what the page shows

private:
    static int32_t ShownPage();
    static void DrawPages(pelta::Graphics& g, int32_t shown);

    // BottomBarPages.cpp; `top` is where a page's two lines of text begin, `slot` that of the game's sales.
    struct Page;
    static const Page& PageOf(int32_t index);
    static void DrawPage(pelta::Graphics& g, int32_t page, int32_t top);
    static void DrawYear(pelta::Graphics& g, int32_t top, int32_t);
    static void DrawProgress(pelta::Graphics& g, int32_t top);
    static void DrawGameOnSale(pelta::Graphics& g, int32_t top, int32_t slot);
    static void DrawTitle(pelta::Graphics& g, int32_t top, const pelta::String& title);
    static void DrawConsole(pelta::Graphics& g, int32_t top, int32_t);
    static int32_t Weeks(int32_t slot);
    static void DrawSales(pelta::Graphics& g, int32_t top, int32_t slot, int32_t least, int32_t step);
    static void DrawChart(pelta::Graphics& g, int32_t top, int32_t slot, int32_t step);
    static void DrawChartPlace(pelta::Graphics& g, int32_t top, int32_t slot, int32_t right);
    static void DrawProject(pelta::Graphics& g, int32_t top, int32_t);
    static void DrawOwnGame(pelta::Graphics& g, int32_t top);
    static void DrawContract(pelta::Graphics& g, int32_t top);
    static void DrawOwnConsole(pelta::Graphics& g, int32_t top);
    static void DrawTarget(pelta::Graphics& g, int32_t parameter, int32_t y, int32_t value, int32_t target);
    static void OpenProject(int32_t);
    static void OpenGameOnSale(int32_t slot);
    static void OpenConsole(int32_t);
};

} // namespace game
