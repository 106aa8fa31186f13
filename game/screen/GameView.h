#pragma once

#include "framework/graphics/SurfaceBase.h"

namespace game {

// The view that shows the screens.
class GameView : public pelta::SurfaceBase {
public:
    void Draw(pelta::Graphics& g) override;
    void OnTouchEvent(const pelta::TouchEvent& event) override {}
    bool IsGameSurface() const override { return true; }
};

} // namespace game
