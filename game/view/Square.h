#pragma once

#include "framework/graphics/Graphics.h"
#include "game/view/GameView.h"
#include "game/view/SurfaceManager.h"

namespace game {

// Where the square of 240 pixels, in which all screens are laid out, lies in the game's view.
struct Square {
    static constexpr int32_t BottomBar = 41; // the height of the bar at the lower edge

    int32_t ViewWidth, ViewHeight;
    int32_t Left = (ViewWidth - 240) / 2;

    static Square Get() {
        const GameView& view = pelta::Deref(SurfaceManager::view_);
        Square square{view.GetGameWidth(), view.GetGameHeight()};
        // A wide window can end within a pixel of the view: that pixel is drawn, too, or a strip would stay
        // blank.
        const float drawn = float(square.ViewWidth) * view.GetScaleRatio() / 100;
        square.ViewWidth += !view.IsWindowMode() && drawn + 0.5f < float(view.GetWidth());
        return square;
    }
    int32_t X() const { return Left; }
    int32_t Y() const { return (ViewHeight - 240) / 2; }

    // Bars keep to the view's upper and lower edge.
    void OriginTop(pelta::Graphics& g) const { g.SetOrigin(float(X()), 0); }
    void OriginMiddle(pelta::Graphics& g) const { g.SetOrigin(float(X()), float(Y())); }
    void OriginBottom(pelta::Graphics& g) const { g.SetOrigin(float(X()), float(ViewHeight - 240)); }
};

} // namespace game
