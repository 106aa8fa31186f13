#pragma once

#include <array>

#include "game/state/Values.h"

namespace game {

// What the magazine and fans write, each once in a game.
struct Article {
    // What stands for "<0>", "<1>" ... in its text. The argument of its event says which one.
    enum Name { Nothing, Company, Employee, Console, Game, Genre, Content, Award, NewestGame };

    int32_t Number;          // News
    pelta::StringView Title; // of a letter its sender
    std::array<Name, 3> Names;
    Ints<5, 2> Fans;   // that it wins, by generation and sex
    int32_t FansLimit; // where there are more already, it wins none; 0: no limit
    pelta::StringView Text;

    static const Article* Find(int32_t number);
};

} // namespace game
