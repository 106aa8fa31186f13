#pragma once

#include "game/view/MyFormBase.h"

namespace game {

// "通信中": a box over the screen that waits for a server. Screens draw it over themselves; whoever pushes it
// pops it.
class ConnectForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_CONNECT = 902;

    ConnectForm();

    bool Init() override;
    bool Update() override;
    void Draw(pelta::Graphics& g) override;

    static void DrawConnect(pelta::Graphics& g); // over the caller's own screen

private:
    static inline int32_t frame_ = 0;
};

} // namespace game
