#pragma once

#include "framework/online/LineupManager.h"

namespace game {

// The maker's other games, of which one is shown at a start.
class MyLineup : public pelta::LineupManager {
public:
    static MyLineup& GetInstance();

    void Start() { LineupManager::Start(1); }

private:
    MyLineup() = default;
};

} // namespace game
