#pragma once

#include "framework/app/SurfaceManagerBase.h"

namespace game {

class GamePad;
class GameView;

// The game's views and where they lie in the window.
class SurfaceManager : public pelta::SurfaceManagerBase {
public:
    static void Setup(); // makes them, and shows them on the canvas
    static inline GameView* view_ = nullptr;
    static inline GamePad* gpad_ = nullptr;

    void Draw(pelta::Graphics& g) override;
    // Players don't see where the touch regions are.
    void DrawComponents(pelta::Graphics& g) override {}

protected:
    void AdjustSurfaceLayout() override;
};

} // namespace game
