#pragma once

#include <functional>
#include <vector>

namespace game {

// The state of the game as the program starts with it, kept so that every game can begin there. What the
// player has open and pressed, the settings and the records are no part of it: they outlast a game.
class StartState {
public:
    static void Restore();

private:
    StartState();
    template <class Field> void Keep(Field& field);

    // Nothing can have been played before this is built: the fields of its file's headers come first.
    static const StartState initial_;

    std::vector<std::function<void()>> restore_;
};

} // namespace game
