#pragma once

#include "framework/app/FormManagerBase.h"

namespace game {

// The game's screens: 20 steps for each second, unless the game asks for more.
class FormManager : public pelta::FormManagerBase {
public:
    static FormManager& GetInstance();

    int32_t loopCounter_ = 0; // the steps; animations go by it

protected:
    void Updated() override { loopCounter_ = loopCounter_ == INT32_MAX ? 0 : loopCounter_ + 1; }
};

} // namespace game
