#pragma once

#include "framework/app/SurfaceBase.h"
#include "framework/core/Text.h"

namespace game {

// The keys on the screen: the soft keys with their captions, in the lower corners, over the game's view.
class GamePad : public pelta::SurfaceBase {
public:
    void Draw(pelta::Graphics& g) override;
    void OnTouchEvent(const pelta::TouchEvent& event) override;
    bool IsGameSurface() const override { return false; }

private:
    static constexpr int32_t ID_SOFT1 = 0, ID_SOFT2 = 1; // left and right

    void DrawSoftKey(pelta::Graphics& g, int32_t id, int32_t x, int32_t key, pelta::StringView caption);
};

} // namespace game
