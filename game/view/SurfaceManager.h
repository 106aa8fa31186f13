#pragma once

#include "framework/app/SurfaceManagerBase.h"

namespace game {

class GamePad;
class GameView;

// The game's view, the key pad and the banner strip, and where they lie in the window.
class SurfaceManager : public pelta::SurfaceManagerBase {
public:
    // Makes the view and the pad, and shows all on the canvas.
    static void Setup(std::shared_ptr<pelta::SurfaceBase> banner);
    static inline GameView* view_ = nullptr;
    static inline GamePad* gpad_ = nullptr;
    static inline pelta::SurfaceBase* gban_ = nullptr;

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
