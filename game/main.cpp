#include "game/app/Main.h"

int main() {
    return platform::Run({"ゲーム会社"}, [] { return std::make_unique<game::Main>(); });
}
