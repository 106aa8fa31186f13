#pragma once

#include <memory>
#include <vector>

#include "framework/core/Rect.h"
#include "framework/graphics/SurfaceBase.h"

namespace pelta {

// All surfaces of the application, in drawing order. A touch goes to the region with the highest priority of
// all of them; among equals, to the one that was drawn last.
class SurfaceManagerBase {
public:
    SurfaceManagerBase() = default;
    virtual ~SurfaceManagerBase() = default;
    SurfaceManagerBase(const SurfaceManagerBase&) = delete;

    std::vector<std::shared_ptr<SurfaceBase>>& GetSurfaceList() { return surfaceList_; }
    // The one that is being drawn, or none.
    static SurfaceBase* CurrentSurface() { return currentSurface_; }
    Rect GetBoundingRect() const;

    // Places the surfaces on the screen as it is now. UI thread only.
    void DoAdjustSurfaceLayout();
    // Tells each surface what its regions were touched with. Once in each step.
    void DoEvents();
    void OnKeyDown(int32_t keys); // as bits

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

protected:
    virtual void AdjustSurfaceLayout() = 0;

private:
    void FindTouched();

    static inline SurfaceBase* currentSurface_ = nullptr;
    static inline bool visibleTouchRange_ = false;
    static inline bool autoGLRender_ = false, autoGLRenderClipEnable_ = false;

    std::vector<std::shared_ptr<SurfaceBase>> surfaceList_;
};

} // namespace pelta
