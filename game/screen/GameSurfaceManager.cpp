/*
 * Puts a GameView in the surface list and spreads the list's first surface over the application's
 * whole area at the screen's scale, so the list must not be empty at layout.
 */
#include "game/screen/GameSurfaceManager.h"

#include "framework/app/IApplication.h"
#include "game/screen/GameView.h"

namespace game {

GameSurfaceManager::GameSurfaceManager() {
    GetSurfaceList().push_back(std::make_shared<GameView>());
}

void GameSurfaceManager::AdjustSurfaceLayout() {
    pelta::SurfaceBase& view = *GetSurfaceList()[0];
    view.SetScaleRatio(pelta::IApplication::GetScreenScale());
    view.SetLocation(0, 0);
    view.SetSize(pelta::IApplication::GetWidth(), pelta::IApplication::GetHeight());
}

} // namespace game
