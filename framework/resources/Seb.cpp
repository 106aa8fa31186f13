/*
 * Plays an animation whose data is shared between copies, while each copy has its own current
 * frame and mirroring. The data is never null: a disposed or default animation points to one
 * common empty Data, so the getters need no check. Frame numbers can carry a flip of their own,
 * which is split off before the data is asked and combined with the mirroring of the object.
 */
#include "framework/resources/Seb.h"

#include "framework/core/ClassName.h"
#include "framework/core/UiThread.h"
#include "framework/resources/DepthInfo.h"
#include "framework/resources/SebData.h"

namespace pelta {
namespace {

template <class T> T ElementOr(const std::vector<T>& list, int32_t index, T none) {
    return index >= 0 && index < int32_t(list.size()) ? list[size_t(index)] : none;
}

Rect Mirror(Rect area, bool horizontal, bool vertical) {
    // Only the position changes; width and height stay.
    area.X = horizontal ? Mirrored(area.X, area.Width) : area.X;
    area.Y = vertical ? Mirrored(area.Y, area.Height) : area.Y;
    return area;
}

} // namespace

Seb::Seb() {
    Dispose();
}
Seb::Seb(std::span<const uint8_t> data) : data_(std::make_shared<Data>(data)) {}
// Shares the data and takes over the name and the set, but not the mirroring or the current frame,
// which start at their defaults.
Seb::Seb(const Seb& seb) : Resource(seb.Resource), name_(seb.name_), data_(seb.data_) {}
Seb::~Seb() = default;

void Seb::Dispose() {
    static const auto none = std::make_shared<const Data>();
    data_ = none;
    currentFrame_ = 0;
    depthInfoList_.clear();
}

String Seb::ToString() const {
    return Text(u'[', name_, u"] ", ClassName(*this));
}

int32_t Seb::GetMaxFrame() const {
    return data_->MaxFrame;
}
int32_t Seb::GetLayersNum() const {
    return int32_t(data_->Layers.size());
}

void Seb::Frame() {
    // With AutoAnimation, DrawnFrame moves on instead; doing both would advance twice.
    if (!AutoAnimation) {
        currentFrame_ = NextFrame();
    }
}

int32_t Seb::NextFrame() const {
    // With 8 frames, 7 is followed by 0. Without frames it just counts up, as a remainder by 0 is
    // undefined.
    return data_->MaxFrame == 0 ? currentFrame_ + 1 : (currentFrame_ + 1) % data_->MaxFrame;
}

int32_t Seb::DrawnFrame() {
    if (AutoAnimation && UiThread::HasBegun()) {
        int32_t now = UiThread::GetTotalFrames();
        if (now != lastRenderFrame_) {
            // Several draws in one frame of the screen advance once. Last drawn in 100, it goes on
            // in 101; drawn again only in 105, it starts from 0.
            currentFrame_ = now - lastRenderFrame_ == 1 ? NextFrame() : 0;
            lastRenderFrame_ = now;
        }
    }
    return currentFrame_;
}

void Seb::Reverse(bool horizontal, bool vertical) {
    flipHorizontal_ = horizontal;
    flipVertical_ = vertical;
    // Emptied so that nothing in it outlasts a change of the mirroring.
    depthInfoList_.clear();
}

Sprite Seb::GetSprite(int32_t frame, int32_t layer) const {
    // Two horizontal flips cancel each other: a flipped frame of a mirrored animation is drawn as
    // stored.
    return data_->GetSprite(GetRemoveFlipFrame(frame), layer, IsFlipFrame(frame) != flipHorizontal_,
                            flipVertical_);
}

bool Seb::CheckEmpty(int32_t frame) const {
    for (int32_t layer = 0; layer < GetLayersNum(); layer++) {
        Sprite sprite = GetSprite(frame, layer);
        if (sprite.IsVisible() && (sprite.W != 0 || sprite.H != 0)) {
            return false;
        }
    }
    return true;
}

Rect Seb::GetBRect(int32_t frame) const {
    // A frame out of range gives an empty area.
    return Mirror(ElementOr(data_->Bounds, GetRemoveFlipFrame(frame), Rect()),
                  IsFlipFrame(frame) != flipHorizontal_, flipVertical_);
}

Rect Seb::GetBRect(int32_t frame, int32_t layer) const {
    // GetSprite has applied the mirroring already, so Mirror must not be called here.
    Sprite sprite = GetSprite(frame, layer);
    return {sprite.X, sprite.Y, sprite.W, sprite.H};
}

Rect Seb::GetBRect() const {
    return Mirror(data_->Bound, flipHorizontal_, flipVertical_);
}

Rect Seb::GetPixelRect(int32_t frame) const {
    // Data without pixel areas falls back to the plain bounds.
    const std::vector<Rect>& areas = data_->PixelBounds.empty() ? data_->Bounds : data_->PixelBounds;
    return Mirror(ElementOr(areas, GetRemoveFlipFrame(frame), Rect()), IsFlipFrame(frame) != flipHorizontal_,
                  flipVertical_);
}

Rect Seb::GetPixelRect() const {
    return Mirror(data_->PixelBound, flipHorizontal_, flipVertical_);
}

} // namespace pelta
