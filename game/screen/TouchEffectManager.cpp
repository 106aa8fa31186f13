/*
 * Keeps the ripples of pressed buttons and draws them until they are 400 milliseconds old. Age is
 * taken from the clock, not from frames, so a slow screen shows fewer steps but no longer ripples.
 */
#include "game/screen/TouchEffectManager.h"

#include "framework/app/SurfaceBase.h"
#include "framework/core/JSystem.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"

namespace game {

using namespace pelta;

TouchEffectManager& TouchEffectManager::GetInstance() {
    static TouchEffectManager instance;
    return instance;
}

void TouchEffectManager::AddEffect(TouchEffect effect) {
    // The time is set here, whatever the caller put in.
    effect.time_ = JSystem::CurrentTimeMillis();
    effects.push_back(std::move(effect));
}

void TouchEffectManager::Draw(Graphics& g) {
    constexpr int64_t Lifetime = 400;
    const int64_t now = JSystem::CurrentTimeMillis();
    // Old ripples must go before the drawing: from 450 milliseconds on, alpha would be below 0.
    std::erase_if(effects, [now](const TouchEffect& effect) { return now - effect.time_ >= Lifetime; });
    for (const TouchEffect& effect : effects) {
        effect.Draw(g);
    }
}

void TouchEffectManager::RemoveSurface(const SurfaceBase& surface) {
    // Effects hold a bare pointer to their surface, so they must be removed before it is
    // destroyed.
    std::erase_if(effects, [&](const TouchEffect& effect) { return effect.surface_ == &surface; });
}

// In pixels of the screen.
void TouchEffect::Draw(Graphics& g) const {
    const float scale = surface_->GetScaleRatio() / 100;
    const int64_t elapsed = JSystem::CurrentTimeMillis() - time_;
    // A step lasts 50 milliseconds: at 120 it is 2, with alpha 124 and 5 pixels of growth at scale
    // 1. Half the growth goes to each side, which keeps the centre in place.
    const int32_t step = int32_t(elapsed / 50), alpha = 160 - 18 * step;
    const float growth = scale * 2.5f * float(step);
    const float x = place.X + vx_ * float(elapsed) / 1000;
    g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.DrawScaledImage(image, scale * x + float(surface_->GetX()) - growth / 2,
                      scale * place.Y + float(surface_->GetY()) - growth / 2, scale * place.Width + growth,
                      scale * place.Height + growth, part.X, part.Y, part.Width, part.Height);
    g.PopRenderMode();
}

} // namespace game
