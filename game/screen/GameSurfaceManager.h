#pragma once

#include "framework/graphics/SurfaceManagerBase.h"

namespace game {

// Where the game's views lie in the window.
class GameSurfaceManager : public pelta::SurfaceManagerBase {
public:
    GameSurfaceManager();

protected:
    void AdjustSurfaceLayout() override;
};

} // namespace game
