#pragma once

#include <memory>
#include <vector>

#include "framework/app/SurfaceBase.h"
#include "framework/core/Rect.h"

namespace pelta {

// All surfaces of the application, in drawing order. A touch goes to the region with the highest priority of
// all of them; among equals, to the one that was drawn last.
class SurfaceManagerBase {
public:
    SurfaceManagerBase() = default;
    virtual ~SurfaceManagerBase() = default;
    SurfaceManagerBase(const SurfaceManagerBase&) = delete;

    std::vector<std::shared_ptr<SurfaceBase>>& GetSurfaceList() { return surfaceList_; }
    // The first surface that shows the forms, or none.
    std::shared_ptr<SurfaceBase> GetGameSurface() const;
    // The surface that is being drawn, or none.
    static SurfaceBase* CurrentSurface() { return currentSurface_; }
    Rect GetBoundingRect() const;

    // Places the surfaces on the screen as it is now. UI thread only.
    void DoAdjustSurfaceLayout();
    // Tells each surface what its regions were touched with. Once in each step.
    void DoEvents();
    void OnKeyDown(int32_t keys); // as bits
    // Whether the mouse's right button touches what lies at a point of the screen.
    bool CheckTouchRightComponent(int32_t x, int32_t y) const;

    // The frame: all regions go, and come back while the surfaces are drawn between the two brackets.
    void ClearTouchComponent();
    void BeginTouchRegist(Graphics& g);
    virtual void Draw(Graphics& g);
    void EndTouchRegist(Graphics& g);
    // For developers: shows the regions while one of them is touched.
    virtual void DrawComponents(Graphics& g);
    static void SetVisibleTouchRange(bool visible) { visibleTouchRange_ = visible; }

    // Draws each surface in a bracket that gathers what it draws.
    static void SetAutoGLRender(bool use, bool clipEnable);
    static bool IsAutoGLRender() { return autoGLRender_; }

    // The band that covers the rounded lower corners of screens with a notch, where the configuration has
    // one. It is as high as the screen asked for when this was last called.
    static void UpdateAutoSafeArea();
    static bool IsDrawAutoSafeArea(); // as the screen lies now
    // In pixels of the screen, by PeltaPlugin::SAFEAREA_... After the last side, they begin anew.
    static int32_t GetAutoSafeArea(int32_t side);

protected:
    // Gives each surface its place, size and scale: IApplication::GetScreenScale, unless it has its own.
    virtual void AdjustSurfaceLayout() = 0;

private:
    template <class F> bool TouchFromTop(F touch) const;
    void DrawSurface(Graphics& g, SurfaceBase& surface);
    static void DrawAutoSafeArea(Graphics& g);

    static inline SurfaceBase* currentSurface_ = nullptr;
    static inline bool visibleTouchRange_ = false;
    static inline bool autoGLRender_ = false, autoGLRenderClipEnable_ = false;
    static inline std::optional<std::array<int32_t, 4>> safeArea_;

    std::vector<std::shared_ptr<SurfaceBase>> surfaceList_;
    bool wide_ = false; // the screen, when the surfaces were last placed on it
};

// What is drawn while this lives can't be touched, unless it is allowed.
class TouchRegistration {
public:
    explicit TouchRegistration(bool allowed)
        : surface_(allowed ? nullptr : SurfaceManagerBase::CurrentSurface()),
          before_(surface_ && surface_->SetTouchRegistEnable(false)) {}
    ~TouchRegistration() {
        if (surface_) {
            surface_->SetTouchRegistEnable(before_);
        }
    }
    TouchRegistration(const TouchRegistration&) = delete;

private:
    SurfaceBase* surface_;
    bool before_;
};

} // namespace pelta
