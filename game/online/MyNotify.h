#pragma once

#include "framework/online/NotifyManager.h"

namespace game {

// The game has nothing to remind the player of, and no use for what others send.
class MyNotify : public pelta::NotifyManager {
public:
    static MyNotify& GetInstance();

protected:
    void OnReceiveValue() override { ClearValues(); }

private:
    MyNotify() = default;
};

} // namespace game
