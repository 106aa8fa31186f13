/*
 * Keeps the ripples of pressed buttons in one list for all surfaces, moves them by the clock and
 * paints them. Frame moves each effect by the time since its last move and drops it at the end of
 * its life, while Draw derives its size and strength from its age alone. Effects hold a plain
 * pointer to their surface, so they must be removed before that surface goes.
 */
#include "game/view/TouchEffectManager.h"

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

TouchEffect& TouchEffectManager::AddEffect(const SurfaceBase& surface, const TouchComponent& region,
                                           const RectF& place, std::shared_ptr<Image> image,
                                           const Rect& part) {
    TouchEffect& effect = effects.emplace_back(TouchEffect{&surface, place, std::move(image), part});
    effect.time_ = effect.lastFrameTime_ = JSystem::UptimeMillis();
    effect.key_ = region.GetKey();
    return effect;
}

void TouchEffectManager::Draw(Graphics& g) {
    for (const TouchEffect& effect : effects) {
        effect.Draw(g);
    }
}

void TouchEffectManager::Frame() {
    std::erase_if(effects,
                  [now = JSystem::UptimeMillis()](TouchEffect& effect) { return effect.Frame(now); });
}

void TouchEffectManager::RemoveEffect(int32_t index) {
    RemoveEffect(At(effects, index));
}
// Compares addresses, so it needs the element in the list itself; a copy matches nothing.
void TouchEffectManager::RemoveEffect(const TouchEffect& effect) {
    std::erase_if(effects, [&](const TouchEffect& each) { return &each == &effect; });
}
void TouchEffectManager::RemoveId(int32_t id) {
    std::erase_if(effects, [&](const TouchEffect& effect) { return effect.id_ == id; });
}
void TouchEffectManager::RemoveSurface(const SurfaceBase& surface) {
    std::erase_if(effects, [&](const TouchEffect& effect) { return effect.surface_ == &surface; });
}
void TouchEffectManager::RemoveComponentId(const SurfaceBase& surface, int32_t componentId) {
    std::erase_if(effects, [&](const TouchEffect& effect) {
        // The upper 32 bits of a key are the component's id: the key 0x0000000300000007 belongs to
        // component 3.
        return effect.surface_ == &surface && effect.key_ >> 32 == componentId;
    });
}
void TouchEffectManager::RemoveComponentKey(const SurfaceBase& surface, int64_t componentKey) {
    std::erase_if(effects, [&](const TouchEffect& effect) {
        return effect.surface_ == &surface && effect.key_ == componentKey;
    });
}

bool TouchEffect::Frame(int64_t now) {
    constexpr int64_t Lifetime = 400;
    if (now < time_ || now - time_ >= Lifetime) { // also when the clock was set back
        return true;
    }
    const float seconds = float(now - lastFrameTime_) / 1000;
    // The position moves by the old speed before that changes. A change of sign counts as a stop:
    // speed 10 with acceleration -40 over 0.3 s moves by 3, would become -2 and is set to 0.
    auto move = [seconds](float& position, float& speed, float acceleration) {
        position += seconds * speed;
        const float before = std::exchange(speed, speed + seconds * acceleration);
        if ((before < 0) != (speed < 0)) {
            speed = 0;
        }
    };
    move(place.X, vx_, ax_);
    move(place.Y, vy_, ay_);
    lastFrameTime_ = now;
    return false;
}

// The picture is drawn in pixels of the screen.
void TouchEffect::Draw(Graphics& g) const {
    const float scale = surface_->GetScaleRatio() / 100;
    // The strength falls in steps of 50 ms: after 120 ms the step is 2 and alpha 160 - 36 = 124.
    const int32_t step = int32_t((JSystem::UptimeMillis() - time_) / 50), alpha = 160 - 18 * step;
    if (id_ != ID_BUTTON || step < 0 || alpha < 1) {
        return;
    }
    // Half the growth is taken off the position, so the picture grows about its centre.
    const float growth = scale * 2.5f * float(step);
    g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.DrawScaledImage(image, scale * place.X + float(surface_->GetX()) - growth / 2,
                      scale * place.Y + float(surface_->GetY()) - growth / 2, scale * place.Width + growth,
                      scale * place.Height + growth, part.X, part.Y, part.Width, part.Height);
    g.PopRenderMode();
}

} // namespace game
