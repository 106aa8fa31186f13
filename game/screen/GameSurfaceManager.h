#pragma once

#include "framework/graphics/SurfaceManagerBase.h"

namespace game {

// Where the game's views lie in the window.
class GameSurfaceManager : public pelta::SurfaceManagerBase {
public:
    GameSurfaceManager();
    // Players don't see where the touch regions are.
    void DrawComponents(pelta::Graphics& g) override {}

protected:
    void AdjustSurfaceLayout() override;
};

} // namespace game
