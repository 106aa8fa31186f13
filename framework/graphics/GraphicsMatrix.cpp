// Where things land on the target.
#include "framework/core/Log.h"
#include "framework/graphics/Graphics.h"
#include "platform/engine/Mesh.h"

namespace pelta {
namespace {

void CheckIndex(int32_t index, size_t length) {
    if (index < 0 || size_t(index) >= length) {
        ThrowIndexOutOfRange(index, int64_t(length));
    }
}

} // namespace

Graphics::Position<int32_t> Graphics::GetAnchorPosition(int32_t x, int32_t y, int32_t width, int32_t height,
                                                        int32_t anchor) {
    // If both bits are set, the centre wins over the right edge; with neither, x already is the
    // left edge. For x 100 and width 31 the centre gives 100 - 15 = 85, the right edge 69.
    x -= anchor & ANCHOR_CENTER ? width / 2 : anchor & ANCHOR_RIGHT ? width : 0;
    y -= anchor & ANCHOR_MIDDLE ? height / 2 : anchor & ANCHOR_BOTTOM ? height : 0;
    return {x, y};
}

Graphics::Position<float> Graphics::GetAnchorPositionF(float x, float y, float width, float height,
                                                       int32_t anchor) {
    // Half the size is cut to a whole number, so centring adds no fraction of its own: width 31
    // moves x by 15, not 15.5.
    x -= anchor & ANCHOR_CENTER ? std::trunc(width * 0.5f) : anchor & ANCHOR_RIGHT ? width : 0;
    y -= anchor & ANCHOR_MIDDLE ? std::trunc(height * 0.5f) : anchor & ANCHOR_BOTTOM ? height : 0;
    return {x, y};
}

void Graphics::SetOrigin(float x, float y) {
    origin_ = {x, y};
    UpdateWorldMatrix();
}

void Graphics::PushOrigin(float x, float y, bool concat) {
    PushOrigin();
    SetOrigin(concat ? origin_.x + x : x, concat ? origin_.y + y : y);
}

void Graphics::PopOrigin() {
    if (!originStack_.empty()) {
        Position<float> before = originStack_.back();
        originStack_.pop_back();
        SetOrigin(before.x, before.y);
    }
}

void Graphics::Scale(float scaleRatio) {
    scale_ = scaleRatio;
    UpdateWorldMatrix();
}

void Graphics::SetRenderRect(float x, float y, float width, float height) {
    // From unscaled units to target pixels: at scale_ 150, 10 becomes 15.01 before ToInt. The 0.01
    // lifts products that float rounding has left just under a whole number.
    auto scaled = [this](float v) { return ToInt(scale_ * v / 100 + 0.01f); };
    renderRect_ = Rect(scaled(x), scaled(y), scaled(width), scaled(height));
    // Must follow the new renderRect_, which the world matrix rebuilt here reads.
    SetOrigin(0, 0);
    ClearClip();
}

void Graphics::ClearRenderRect() {
    renderRect_ = Rect(0, 0, width_, height_);
    SetOrigin(0, 0);
    ClearClip();
}

void Graphics::Screen(float width, float height) {
    ClearRenderRect();
    float all = 100 / scale_, targetWidth = float(width_) * all, targetHeight = float(height_) * all;
    SetRenderMode(OP_ADD, 128);
    SetColor(BLACK);
    FillRect(0, 0, targetWidth, targetHeight);
    SetRenderMode();
    // Comes after the fill, which needs the whole target as its rect. A width of 640 in a target
    // of 800 starts at 80.
    SetRenderRect((targetWidth - width) / 2, (targetHeight - height) / 2, width, height);
}

void Graphics::UpdateWorldMatrix() {
    // The order matters: origin_ is in unscaled units and renderRect_ in scaled ones, so the scale
    // stands between them.
    worldMatrix_ = Matrix::Translate(origin_.x, origin_.y) * Matrix::Scale(scale_ / 100, scale_ / 100) *
                   Matrix::Translate(float(renderRect_.X), float(renderRect_.Y));
    UpdateScreenMatrix();
}

void Graphics::UpdateScreenMatrix() {
    outerMatrix_ = screenMatrix_ = worldMatrix_;
    // Only the levels below LocalBegin() go into outerMatrix_. With three levels and LocalBegin()
    // at 2 it holds the world and levels 0 and 1, while screenMatrix_ holds all three.
    for (size_t i = 0; i < localMatrixStack_.size(); i++) {
        screenMatrix_.PreConcat(localMatrixStack_[i]);
        if (i < LocalBegin()) {
            outerMatrix_ = screenMatrix_;
        }
    }
}

void Graphics::PushMatrix(const Matrix& matrix) {
    localMatrixStack_.push_back(matrix);
    UpdateScreenMatrix();
}

void Graphics::PopMatrix() {
    if (localMatrixStack_.empty()) {
        Log::Info(u"PopMatrix の呼び出し回数が PushMatrix を超えています");
        return;
    }
    localMatrixStack_.pop_back();
    UpdateScreenMatrix();
}

// Without local levels this overwrites the world matrix itself, which lasts only until SetOrigin,
// Scale or a new render rect rebuilds it.
void Graphics::SetMatrix(const Matrix& matrix) {
    (localMatrixStack_.empty() ? worldMatrix_ : localMatrixStack_.back()) = matrix;
    UpdateScreenMatrix();
}

void Graphics::InsertMatrix(int32_t index, const Matrix& matrix) {
    // One more than the size, so that an index equal to the size appends.
    CheckIndex(index, localMatrixStack_.size() + 1);
    localMatrixStack_.insert(localMatrixStack_.begin() + index, matrix);
    UpdateScreenMatrix();
}

void Graphics::RemoveMatrix(int32_t index) {
    CheckIndex(index, localMatrixStack_.size());
    localMatrixStack_.erase(localMatrixStack_.begin() + index);
    UpdateScreenMatrix();
}

void Graphics::ClearLocalMatrix() {
    localMatrixStack_.clear();
    // These records hold indices into the stack just emptied, so they go with it.
    localCoordinates_.clear();
    UpdateScreenMatrix();
}

Matrix Graphics::GetLocalMatrix() const {
    Matrix all;
    for (const Matrix& level : localMatrixStack_) {
        all.PreConcat(level);
    }
    return all;
}

void Graphics::BeginLocalCoordination(float x, float y) {
    // Pops can leave the stack shorter than LocalBegin(), and an insertion past its end would be
    // undefined.
    size_t index = std::min(LocalBegin(), localMatrixStack_.size());
    localMatrixStack_.insert(localMatrixStack_.begin() + ptrdiff_t(index), Matrix::Translate(x, y));
    localCoordinates_.push_back({localMatrixStack_.size(), index});
    UpdateScreenMatrix();
}

void Graphics::EndLocalCoordination() {
    if (!localCoordinates_.empty()) {
        size_t index = localCoordinates_.back().index;
        localCoordinates_.pop_back();
        // If the stack has shrunk below the recorded place, only the record is dropped.
        if (index < localMatrixStack_.size()) {
            localMatrixStack_.erase(localMatrixStack_.begin() + ptrdiff_t(index));
        }
        UpdateScreenMatrix();
    }
}

// Moves the offset out of x and y into the screen matrix for as long as this object lives. They
// are zeroed so that the caller can't apply them twice.
Graphics::RenderMatrix::RenderMatrix(Graphics& g, float& x, float& y) {
    if (g.localMatrixStack_.empty() || (x == 0 && y == 0)) {
        return;
    }
    g_ = &g;
    before_ = g.screenMatrix_;
    // Mapped as a distance through the outer matrix, the offset is not turned or scaled by the
    // inner levels.
    g.outerMatrix_.MapDistance(x, y);
    g.screenMatrix_.PostTranslate(x, y);
    x = y = 0;
}

Graphics::RenderMatrix::~RenderMatrix() {
    if (g_) {
        // Any rebuild of screenMatrix_ made in the meantime is overwritten here.
        g_->screenMatrix_ = before_;
    }
}

Graphics::Position<float> Graphics::GetTransPoint(float x, float y) const {
    screenMatrix_.MapPoints(x, y);
    return {x, y};
}

RectangleF Graphics::GetTransRect(float x, float y, float width, float height) const {
    Position<float> a = GetTransPoint(x, y), b = GetTransPoint(x + width, y + height);
    return {a.x, a.y, b.x, b.y};
}

Graphics::Position<float> Graphics::GetTransPointGUI(float x, float y) const {
    Position<float> point = GetTransPoint(x, y);
    // Relative to the clip region's corner: a mapped x of 120 with the region's left at 100 gives
    // 20.
    return {point.x - float(clipRegion_.left), point.y - float(clipRegion_.top)};
}

RectangleF Graphics::GetTransRectGUI(float x, float y, float width, float height) const {
    Position<float> a = GetTransPointGUI(x, y), b = GetTransPointGUI(x + width, y + height);
    return {a.x, a.y, b.x, b.y};
}

// The card's y runs upward, from the target's upper edge.
platform::Vertex Graphics::Corner(float x, float y) const {
    screenMatrix_.MapPoints(x, y);
    return {x, -y, 0, 0, 0, {}};
}

} // namespace pelta
