#pragma once

#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/state/CursorState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/KeyState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/ShopState.h"

namespace pelta {
class Graphics;
} // namespace pelta

namespace game {

// The plan of a game: its console, what it is about, and how it is to be developed. A sequel takes genre and
// content from the game before it.
struct Proposal : CompanyState,
                  ConsoleState,
                  CursorState,
                  FlowState,
                  GameState,
                  GenreState,
                  KeyState,
                  ProjectState,
                  ShopState {
    enum Sheet : int32_t { NewGame = ScreenNumber::NewGame, Sequel = ScreenNumber::Sequel };
    enum Row : int32_t { Console, Genre, Content, Predecessor, Policy, Start };

    static void Draw(pelta::Graphics& g);
    static void Key();
    // Back to the proposal from one of its choices.
    static void Return(Sheet sheet, Row row);

    static int32_t Cost();
    static int32_t GenreCost(int32_t genre); // on the console that is chosen
    static int32_t ContentCost(int32_t content);

private:
    static std::span<const Row> Rows(int32_t sheet);
    static pelta::StringView Value(Row row);
    static void Choose(Row row);
    static void ChooseConsole();
    static void ChoosePredecessor();
    static void Pay();
};

} // namespace game
