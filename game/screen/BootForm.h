#pragma once

#include "game/app/MyFormBase.h"

namespace game {

// The first screen. It brings back the player's settings; and until the game has more to show, it asks
// whether to end.
class BootForm : public MyFormBase {
public:
    BootForm() : MyFormBase(0) {}

    bool Init() override;
    bool Update() override;
};

} // namespace game
