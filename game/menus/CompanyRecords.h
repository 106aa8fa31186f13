#pragma once

#include "game/state/CompanyState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/KeyState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The company's best sellers, or what it earned and spent: whichever row of the market research led here.
struct CompanyRecords : CompanyState, CursorState, FlowState, GameState, KeyState {
    static void Draw(pelta::Graphics& g);
    static void Key();

private:
    enum View : int32_t { BestSellers, Accounts }; // StatusX
    static constexpr int32_t Periods = 3;          // FormY: week, month and year

    static std::vector<int32_t> Ranking(); // places among the best sellers, the first one first
    static void DrawBestSellers(pelta::Graphics& g);
    static void DrawRank(pelta::Graphics& g, int32_t rank, int32_t game, int32_t y);
    static int32_t TitleRoom(pelta::Graphics& g, int32_t game); // what the copies leave of the row
    static pelta::String Copies(int32_t game);
    static void DrawAccounts(pelta::Graphics& g);
    static void DrawAccount(pelta::Graphics& g, pelta::StringView name, int32_t x, int32_t y, int32_t income,
                            int32_t expense);
};

} // namespace game
