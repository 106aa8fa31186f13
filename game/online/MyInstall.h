#pragma once

#include "game/online/InstallManager.h"

namespace game {

// The bonuses of this game: medals.
class MyInstall : public InstallManager {
public:
    static MyInstall& GetInstance();
    static void Dispose() { GetInstance().Init(); } // begins anew

    void ExecuteApplyBonus(BonusItem item) override; // tells the player

private:
    MyInstall();
};

} // namespace game
