#pragma once

namespace game {

// What every game starts from: the catalogue, the first office, and those who work in it.
struct NewGame {
    static void NewGamePara();
};

} // namespace game
