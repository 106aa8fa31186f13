/*
 * Drives a list of surfaces through layout, input steps and drawn frames. The list is walked
 * forwards to draw and backwards to match touches, so what lies on top is asked first. A step
 * matches the fingers with the regions that the surfaces hold at that moment, and a frame replaces
 * these regions: clear them, open registration, draw, close it. While a surface draws, a static
 * pointer names it, which is how TouchRegistration finds the surface to close.
 */
#include "framework/app/SurfaceManagerBase.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ClassName.h"
#include "framework/core/Config.h"
#include "framework/core/Finally.h"
#include "framework/core/Types.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Profiler.h"
#include "framework/resources/Image.h"
#include "framework/resources/Peltalib.h"

namespace pelta {

std::shared_ptr<SurfaceBase> SurfaceManagerBase::GetGameSurface() const {
    auto found =
        std::ranges::find_if(surfaceList_, [](const auto& surface) { return surface->IsGameSurface(); });
    return found == surfaceList_.end() ? nullptr : *found;
}

Rect SurfaceManagerBase::GetBoundingRect() const {
    // Without this, the start values below would remain, and right - left would overflow.
    if (surfaceList_.empty()) {
        return Rect(0, 0, 0, 0);
    }
    int32_t left = std::numeric_limits<int32_t>::max(), top = left, right = -left, bottom = -left;
    for (const auto& surface : surfaceList_) {
        left = std::min(left, surface->GetX());
        top = std::min(top, surface->GetY());
        right = std::max(right, surface->GetX() + surface->GetWidth());
        bottom = std::max(bottom, surface->GetY() + surface->GetHeight());
    }
    return Rect(left, top, right - left, bottom - top);
}

void SurfaceManagerBase::DoAdjustSurfaceLayout() {
    const bool wide = PeltaPlugin::GetWidth() > PeltaPlugin::GetHeight();
    // A square screen counts as not wide. As wide_ begins as false, the first layout on a wide
    // screen clears the surfaces too.
    if (std::exchange(wide_, wide) != wide) {
        for (const auto& surface : surfaceList_) {
            surface->RotateClear();
        }
    }
    AdjustSurfaceLayout();
    if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) {
        return;
    }
    // A desktop's window can be larger than the application.
    int32_t dx = PeltaPlugin::GetWidth() / 2 - PeltaPlugin::GetAppWidth() / 2;
    int32_t dy = PeltaPlugin::GetHeight() / 2 - PeltaPlugin::GetAppHeight() / 2;
    // The offset is added to the current places, so AdjustSurfaceLayout has to set them anew each
    // time, or the surfaces would drift. With a window 1600 wide and an application of 1280, each
    // moves right by 800 - 640 = 160.
    for (const auto& surface : surfaceList_) {
        surface->SetLocation(surface->GetX() + dx, surface->GetY() + dy);
    }
}

void SurfaceManagerBase::DoEvents() {
    // A handler's error waits until all surfaces have ended the step, or they would tell the same touch
    // again.
    std::exception_ptr error;
    auto guarded = [&](auto step) {
        try {
            step();
        } catch (...) {
            // The first error is kept; later ones are dropped.
            error = error ? error : std::current_exception();
        }
    };
    for (const auto& surface : surfaceList_) {
        surface->DoBegin();
    }
    for (const auto& surface : surfaceList_) {
        surface->ProcessTouchDown();
    }
    // An error in here ends the matching for all surfaces, but each still gets its DoEnd below.
    guarded([this] {
        TouchFromTop(
            [](SurfaceBase& surface, const TouchComponent& region) { return surface.DoEvent(region); });
    });
    for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) {
        guarded([&] { (*surface)->DoEnd(); });
    }
    if (error) {
        std::rethrow_exception(error);
    }
}

// Tries the regions of all surfaces until one takes the touch.
template <class F> bool SurfaceManagerBase::TouchFromTop(F touch) const {
    // Priority outranks the drawing order: a region of priority 1 on the lowest surface is tried
    // before one of priority 0 on the top surface. Regions with a negative priority are never
    // tried.
    for (int32_t priority = TouchComponent::HighestPriority; priority >= 0; priority--) {
        for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) {
            for (int32_t i = (*surface)->GetComponentLength() - 1; i >= 0; i--) {
                const TouchComponent& region = (*surface)->GetComponent(i);
                // A callback that answers false lets the search go on, so several regions can see
                // the same touch.
                if (region.GetPriority() == priority && touch(**surface, region)) {
                    return true;
                }
            }
        }
    }
    return false;
}

bool SurfaceManagerBase::CheckTouchRightComponent(int32_t x, int32_t y) const {
    // A region without the flag doesn't block: one with it is found even underneath.
    return TouchFromTop([&](const SurfaceBase& surface, const TouchComponent& region) {
        return region.Check(TouchOption::FLAG_RIGHT_CLICK) &&
               surface.CheckTouchComponent(region, float(x), float(y));
    });
}

void SurfaceManagerBase::OnKeyDown(int32_t keys) {
    // Every surface gets the keys, from the top down; none can keep them from those below.
    for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) {
        (*surface)->OnKeyDown(keys);
    }
}

// Regions outlive the frame that registered them, so without this call the old ones would stay
// beside the new.
void SurfaceManagerBase::ClearTouchComponent() {
    for (const auto& surface : surfaceList_) {
        surface->ClearTouchComponent();
    }
}

void SurfaceManagerBase::BeginTouchRegist(Graphics& g) {
    for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) {
        (*surface)->BeginTouchRegist(g);
    }
}

void SurfaceManagerBase::EndTouchRegist(Graphics& g) {
    for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) {
        (*surface)->EndTouchRegist(g);
    }
}

// Not to be called while a surface is being drawn: DrawSurface asks autoGLRender_ once to open the
// bracket and again to close it.
void SurfaceManagerBase::SetAutoGLRender(bool use, bool clipEnable) {
    autoGLRender_ = use;
    autoGLRenderClipEnable_ = clipEnable;
}

void SurfaceManagerBase::Draw(Graphics& g) {
    for (const auto& surface : surfaceList_) {
        // Undoes what the surface before has left in the graphics, such as its scale.
        g.ResetRender();
        DrawSurface(g, *surface);
    }
    g.ResetRender(); // what comes on top counts in the screen's pixels
    DrawAutoSafeArea(g);
}

void SurfaceManagerBase::DrawSurface(Graphics& g, SurfaceBase& surface) {
    Profiler::Sample sample(Profiler::Enabled() ? ClassName(surface) : String());
    if (autoGLRender_) {
        g.BeginGLRender(autoGLRenderClipEnable_);
    }
    currentSurface_ = &surface;
    // Runs when OnDraw throws as well, so that the bracket is closed and no surface counts as
    // current afterwards.
    Finally end([&] {
        currentSurface_ = nullptr;
        if (autoGLRender_) {
            g.EndGLRender(false);
        }
    });
    surface.OnDraw(g);
}

bool SurfaceManagerBase::IsDrawAutoSafeArea() {
    const bool wide = PeltaPlugin::GetWidth() > PeltaPlugin::GetHeight();
    switch (Config::SAFEAREA_TYPE_BOTTOM) {
    case Config::SAFEAREA_B_NONE:
        return false;
    case Config::SAFEAREA_B_PORTRAIT:
        return !wide;
    case Config::SAFEAREA_B_LANDSCAPE:
        return wide;
    // Any other setting has the band both ways up.
    default:
        return true;
    }
}

void SurfaceManagerBase::UpdateAutoSafeArea() {
    safeArea_ = IsDrawAutoSafeArea() ? PeltaPlugin::GetSafeArea() : std::nullopt;
}

int32_t SurfaceManagerBase::GetAutoSafeArea(int32_t side) {
    // Sides wrap around, so 5 means 1; a negative side would give a negative index.
    return safeArea_ ? At(*safeArea_, side % 4) * PeltaPlugin::SafeAreaUnit : 0;
}

void SurfaceManagerBase::DrawAutoSafeArea(Graphics& g) {
    const int32_t height = GetAutoSafeArea(PeltaPlugin::SAFEAREA_BOTTOM);
    const std::shared_ptr<Image>& band = Peltalib::img(Peltalib::SAFEAREA_BG);
    // Asks for the orientation again, because the height dates from the last UpdateAutoSafeArea
    // and the screen may have been turned since.
    if (height > 0 && band && IsDrawAutoSafeArea()) {
        g.DrawScaledImage(band, 0, float(PeltaPlugin::GetHeight() - height), float(PeltaPlugin::GetWidth()),
                          float(height), 0, 0, band->GetWidth(), band->GetHeight());
    }
}

void SurfaceManagerBase::DrawComponents(Graphics& g) {
    // A touch on one surface is enough to show the regions of all.
    bool touched = std::any_of(surfaceList_.begin(), surfaceList_.end(),
                               [](const auto& surface) { return surface->IsTouch(); });
    if (!visibleTouchRange_ || !touched) {
        return;
    }
    constexpr int32_t Cyan = int32_t(0xFF00FFFF), Red = int32_t(0xFFFF0000);
    for (const auto& surface : surfaceList_) {
        float scale = surface->GetScaleRatio() / 100;
        // Regions are in local coordinates; this leads to the screen's pixels and cuts off
        // fractions: at 150 percent, a length of 5 becomes 7.
        auto scaled = [&](int32_t length) { return float(int32_t(scale * float(length))); };
        for (int32_t i = surface->GetComponentLength() - 1; i >= 0; i--) {
            const TouchComponent& region = surface->GetComponent(i);
            float x = float(surface->GetX()) + scaled(region.x),
                  y = float(surface->GetY()) + scaled(region.y);
            float width = scaled(region.width), height = scaled(region.height);
            g.SetRenderMode(Graphics::OP_ADD, 32, 223);
            g.FillRect(x, y, width, height, Cyan);
            g.SetRenderMode();
            g.DrawRect(x, y, width - 1, height - 1, Red);
        }
    }
}

} // namespace pelta
