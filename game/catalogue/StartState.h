#pragma once

namespace game {

// The state of the game as the program starts with it, so that every game can begin there. What the player
// has open and pressed, the settings and the records are no part of it: they outlast a game.
struct StartState {
    static void Restore();
};

} // namespace game
