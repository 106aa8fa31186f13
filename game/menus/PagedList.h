#pragma once

#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/KeyState.h"
#include "game/state/ScreenNumber.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// A list with pages of six rows, from which the player picks one. The screen before it fills
// CursorState::List.
struct PagedList : CursorState, FlowState, KeyState {
    static constexpr int32_t Number = ScreenNumber::PagedList, Rows = 6;
    enum Kind : int32_t { // FormPageNow
        Genres = 2,
        Contents = 3,
        PastGames = 5,
        Recruiting = 6,
        Advertising = 7,
        FirstConsolePart = 8,
        LastConsolePart = 10,
    };
    // Opens the list with the cursor on the entry, or on the first one when the list hasn't got it.
    static void Open(int32_t kind, int32_t entry = -1);
    static int32_t Chosen(); // -1: the cursor stands on an empty row

    static void Draw(pelta::Graphics& g);
    static void Key();

    // The arrows lead up and down among the rows, and left and right from page to page.
    static void MoveCursor(int32_t rows);
    // What the kinds share: the line below the list, the head of the prices, and a row's price.
    static void DrawHint(pelta::Graphics& g, int32_t color, pelta::StringView text);
    static void DrawPriceHead(pelta::Graphics& g);
    static void DrawPrice(pelta::Graphics& g, int32_t price, int32_t y);

private:
    static void DrawRow(pelta::Graphics& g, int32_t row);
    static int32_t Pages() { return (ListMax - 1) / Rows + 1; }
};

} // namespace game
