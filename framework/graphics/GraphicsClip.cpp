// What of the target may be drawn on.
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/StateStack.h"

namespace pelta {

// The warning is logged at the first check that finds clipping off, and clipWarned_ then keeps it
// quiet.
bool Graphics::CheckClip() const {
    if (!clipEnable_ && !std::exchange(clipWarned_, true)) {
        Log::Info(u"クリップが無効です");
    }
    return clipEnable_;
}

void Graphics::StoreClip(float x, float y, float width, float height) {
    // The 0.01 makes up for rounding in the transform: an edge at 99.995 goes into the conversion
    // as 100.005, not short of 100.
    auto whole = [](float v) { return ToInt(v + 0.01f); };
    clipRect_ = RectF(x, y, width, height);
    // Where the transform mirrors, sizes are negative.
    clipRegion_ = {whole(std::min(x, x + width)), whole(std::min(y, y + height)),
                   whole(std::max(x, x + width)), whole(std::max(y, y + height))};
}

// Replaces the clip without regard to the one before it. The rectangle is stored even while
// clipping is off, so it takes effect once clipping is enabled.
void Graphics::SetClip(float x, float y, float width, float height) {
    CheckClip();
    RenderMatrix place(*this, x, y);
    RectangleF area = GetTransRect(x, y, width, height);
    StoreClip(area.left, area.top, area.Width(), area.Height());
}

void Graphics::ClipRect(float x, float y, float width, float height, bool push) {
    CheckClip();
    if (push) {
        PushClip();
    }
    RenderMatrix place(*this, x, y);
    RectangleF area = GetTransRect(x, y, width, height);
    // The clip can only shrink here: with a clip of 0 to 100 and an area of 80 to 150, left is 80
    // and the width 20. Without any overlap the size becomes 0, not negative.
    float left = std::max(area.left, clipRect_.Left()), top = std::max(area.top, clipRect_.Top());
    StoreClip(left, top, std::max(0.0f, std::min(area.right, clipRect_.Right()) - left),
              std::max(0.0f, std::min(area.bottom, clipRect_.Bottom()) - top));
}

void Graphics::PushClip(float x, float y, float width, float height) {
    PushClip();
    SetClip(x, y, width, height);
}

void Graphics::PopClip() {
    if (!clipStack_.empty()) {
        RectF clip = clipStack_.back();
        clipStack_.pop_back();
        // The saved rectangle is already in target coordinates, so it isn't transformed again.
        // StoreClip also rebuilds clipRegion_, which would otherwise keep the popped clip.
        StoreClip(clip.X, clip.Y, clip.Width, clip.Height);
    }
}

void Graphics::ClearClip() {
    StoreClip(float(renderRect_.X), float(renderRect_.Y), float(renderRect_.Width),
              float(renderRect_.Height));
}

Rect Graphics::GetClip() const {
    return Rect(clipRect_);
}

// Outside the GUI, clipping can be enabled only while drawing offscreen. Disabling succeeds
// everywhere.
bool Graphics::SetClipEnable(bool enable) {
    if (enable && !isGUI_ && !offscreen_) {
        return false;
    }
    clipEnable_ = enable;
    return true;
}

void Graphics::PushClipEnable(bool enable) {
    // Saved even if SetClipEnable then refuses, so each push still has its pop.
    PushClipEnable();
    SetClipEnable(enable);
}

void Graphics::PopClipEnable() {
    Restore(clipEnable_, clipEnableStack_);
}

std::optional<Rectangle> Graphics::ActiveClip() const {
    return clipEnable_ && !setFigureClip_ && !useFigureClip_ ? std::optional(clipRegion_) : std::nullopt;
}

// What is gathered shares one clip.
void Graphics::UpdateGLClip() {
    std::optional<Rectangle> clip = ActiveClip();
    if (clip != clipRegionGL_) {
        // The waiting meshes belong to the old clip, so they have to be drawn before clipRegionGL_
        // changes.
        RenderMeshes();
        clipRegionGL_ = clip;
    }
}

void Graphics::SetFigureClipBegin(bool clear) {
    if (!CheckClip()) {
        return;
    }
    // Has to come before the flags change, since ActiveClip reads them and the waiting meshes were
    // gathered under the old state.
    RenderMeshes();
    setFigureClip_ = true;
    useFigureClip_ = isFigureClipMask_ = false;
    GLClear(false, false, true);
    if (!clear) {
        // clipRegion_ is in target coordinates, so the corners are made with an identity matrix;
        // the current one would transform them a second time.
        Matrix before = std::exchange(screenMatrix_, Matrix());
        std::array corners{Corner(float(clipRegion_.left), float(clipRegion_.top)),
                           Corner(float(clipRegion_.right), float(clipRegion_.top)),
                           Corner(float(clipRegion_.right), float(clipRegion_.bottom)),
                           Corner(float(clipRegion_.left), float(clipRegion_.bottom))};
        screenMatrix_ = before;
        InColor(BLACK, [&] { DrawShape(u"* SetFigureClipBegin", corners, QuadIndices); });
    }
}

void Graphics::SetFigureClipEnd() {
    if (setFigureClip_) {
        // The shapes of the figure are drawn while setFigureClip_ is still true. If Begin returned
        // early, the flag is false and nothing happens here.
        RenderMeshes();
        setFigureClip_ = isFigureClipMask_ = false;
        useFigureClip_ = true;
    }
}

void Graphics::ClearFigureClip() {
    if (useFigureClip_) {
        RenderMeshes();
        useFigureClip_ = false;
    }
}

void Graphics::PushCulling(float x, float y, float width, float height) {
    PushCulling();
    SetCulling(x, y, width, height);
}

void Graphics::PopCulling() {
    Restore(culling_, cullingStack_);
}

} // namespace pelta
