#include <cstdlib>

#include "game/app/Main.h"

int main() {
    // Some desktops list the window by its first title all the time, and read no other letters there. The
    // title screen gives it the player's language.
    int result = platform::Run({.title = "Game Upstartia++",
                                .folder = "game-company",
                                .package = "game.company",
                                .needed = {"peltalib.dat"},
                                .icon = "icon.png"},
                               [] { return std::make_unique<game::Main>(); });
    std::quick_exit(result); // a worker that is still busy doesn't see the program's objects go
}
