/*
 * Makes the game's view and key pad, hands them to the canvas and lays both over the whole window.
 * The surface list shares their ownership, while view_ and gpad_ are plain pointers that are good
 * only as long as the surfaces live.
 */
#include "game/screen/SurfaceManager.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/storage/JarInflater.h"
#include "framework/storage/Storage.h"
#include "game/screen/GamePad.h"
#include "game/screen/GameView.h"
#include "game/screen/TouchEffectManager.h"

namespace game {

using namespace pelta;

void SurfaceManager::Setup() {
    auto manager = std::make_shared<SurfaceManager>();
    auto view = std::make_shared<GameView>();
    auto pad = std::make_shared<GamePad>();
    manager->GetSurfaceList() = {view, pad};
    view_ = view.get();
    gpad_ = pad.get();
    // The manager is gone from here after this; the view can still be loaded through its own
    // pointer.
    Canvas::GetInstance().SetSurfaceManager(std::move(manager));
    if (std::optional<Bytes> pictures = Storage::Read(Storage::MEDIA_RESOURCE, false, u"system.dat")) {
        view->Load(JarInflater(std::move(*pictures)));
    }
}

void SurfaceManager::Draw(Graphics& g) {
    SurfaceManagerBase::Draw(g);
    // Last, so that the ripples lie over the surfaces.
    TouchEffectManager::GetInstance().Draw(g);
}

void SurfaceManager::AdjustSurfaceLayout() {
    for (const auto& surface : GetSurfaceList()) {
        surface->SetScaleRatio(IApplication::GetScreenScale());
        surface->SetLocation(0, 0);
        surface->SetSize(IApplication::GetWidth(), IApplication::GetHeight());
    }
}

} // namespace game
