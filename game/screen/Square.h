#pragma once

#include "framework/graphics/Graphics.h"
#include "game/screen/GameView.h"
#include "game/screen/SurfaceManager.h"

namespace game {

// Where the square of 240 pixels, in which all screens are laid out, lies in the game's view.
struct Square {
    int32_t ViewWidth, ViewHeight;

    static Square Get() {
        const GameView& view = pelta::Deref(SurfaceManager::view_);
        return {view.GetGameWidth(), view.GetGameHeight()};
    }
    int32_t X() const { return (ViewWidth - 240) / 2; }
    int32_t Y() const { return (ViewHeight - 240) / 2; }

    // Bars keep to the view's upper and lower edge.
    void OriginTop(pelta::Graphics& g) const { g.SetOrigin(float(X()), 0); }
    void OriginMiddle(pelta::Graphics& g) const { g.SetOrigin(float(X()), float(Y())); }
    void OriginBottom(pelta::Graphics& g) const { g.SetOrigin(float(X()), float(ViewHeight - 240)); }
};

} // namespace game
