#include <cstdlib>

#include "game/app/Main.h"

int main() {
    int result = platform::Run({.title = "ゲーム躍進国++", .needed = {"peltalib.dat"}, .icon = "icon.png"},
                               [] { return std::make_unique<game::Main>(); });
    std::quick_exit(result); // a worker that is still busy doesn't see the program's objects go
}
