#pragma once

#include "framework/app/SurfaceManagerBase.h"

namespace game {

class GameBanner;
class GamePad;
class GameView;

// The game's view, the key pad and the banner strip, and where they lie in the window.
class SurfaceManager : public pelta::SurfaceManagerBase {
public:
    static void Setup(); // makes them, and shows them on the canvas
    static inline GameView* view_ = nullptr;
    static inline GamePad* gpad_ = nullptr;
    static inline GameBanner* gban_ = nullptr;

    // Whether all keys fit below a square view.
    static bool HasRoomForFullPad();

    void Draw(pelta::Graphics& g) override;

protected:
    void AdjustSurfaceLayout() override;

private:
    static void UpdateAds();
    static inline bool adsRemoved_ = false; // the player has bought them off
};

} // namespace game
