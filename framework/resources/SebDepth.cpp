/*
 * Splits a frame's layers into groups at its invisible markers and draws each group at a depth of
 * its own. The groups are worked out when a frame is first asked for and then kept in the object.
 * Drawing ends in RenderGroup, which sets the depth before it draws the group's layers; a single
 * layer goes past the groups and is drawn at the depth given.
 */
#include "framework/graphics/Graphics.h"
#include "framework/resources/DepthInfo.h"
#include "framework/resources/SebData.h"

namespace pelta {
namespace {

// What an invisible line or rectangle says about the layers after it.
DepthInfo GroupAfter(const Sprite& marker) {
    DepthInfo group;
    if (marker.TexId == Sprite::TEXID_HIDERECT) {
        // The group stands at the rectangle's foot. The height is the depth, or where it is 1, the place.
        group.Depth = marker.H == 1 ? marker.Y : marker.H;
        // Example: a rectangle at 10, -20 of 30 by 20 gives the depth 20 and the place 25, -1.
        group.X = marker.X + marker.W / 2;
        group.Y = marker.Y + marker.H - 1;
        return group;
    }
    // The depth is where the lines are furthest to the left.
    for (auto [width, height] : {std::pair(marker.U, marker.V), std::pair(marker.W, marker.H)}) {
        if (width != 0 || height != 0) {
            group.DepthLines.push_back({marker.X, marker.Y, marker.X + width, marker.Y + height});
            int32_t left = marker.X + std::min(width, 0);
            group.Depth = std::min(left, group.Depth.value_or(left));
        }
    }
    return group;
}

std::vector<DepthInfo> FindGroups(const Seb& seb, int32_t frame) {
    std::vector<DepthInfo> groups;
    DepthInfo group;
    Extent extent;
    auto close = [&](int32_t end) {
        // The group runs to before the given layer. Two markers in a row leave a length of 0 and
        // thus no group.
        group.Length = end - group.Start;
        if (group.Length > 0) {
            const Rect covered = std::exchange(extent, Extent()).Get();
            group.Bound = {covered.X, covered.Y, covered.Width + 1, covered.Height + 1};
            groups.push_back(group);
        }
    };
    for (int32_t layer = 0; layer < seb.GetLayersNum(); layer++) {
        Sprite sprite = seb.GetSprite(frame, layer);
        if (sprite.TexId == Sprite::TEXID_HIDELINE || sprite.TexId == Sprite::TEXID_HIDERECT) {
            close(layer);
            group = GroupAfter(sprite);
            group.Start = layer + 1;
        } else if (sprite.IsVisible()) {
            extent.Add(sprite);
        } else if (group.Start == layer) {
            // Empty layers are left off only at a group's start: after a marker in layer 1 and
            // nothing in layer 2, the group starts at 3.
            group.Start++;
        }
    }
    close(seb.GetLayersNum());
    return groups;
}

// NaN says that there is no depth.
std::optional<float> Given(std::optional<float> depth) {
    return depth && std::isnan(*depth) ? std::nullopt : depth;
}

} // namespace

const std::vector<DepthInfo>& Seb::GetDepthInfo(int32_t frame) const {
    static const std::vector<DepthInfo> none;
    // Mirrored frame 10003 shares the groups of frame 3.
    frame = GetRemoveFlipFrame(frame);
    if (frame < 0 || frame >= GetMaxFrame()) {
        return none;
    }
    depthInfoList_.resize(size_t(GetMaxFrame()));
    auto& groups = depthInfoList_[size_t(frame)];
    if (!groups) {
        groups = FindGroups(*this, frame);
    }
    return *groups;
}

std::vector<DepthInfo> Seb::GetDepthInfo(int32_t frame, int32_t scale, int32_t defaultDepth,
                                         int32_t ignoreDepth) const {
    defaultDepth = defaultDepth == INT32_MAX ? DefaultDepth : defaultDepth;
    std::vector<DepthInfo> groups = GetDepthInfo(frame);
    for (DepthInfo& group : groups) {
        // A group without a depth equals no number, so it doesn't count as ignored, but it takes
        // the default below all the same.
        const bool ignored = group.Depth == ignoreDepth && group.DepthLines.empty();
        // With scale 2 and default 5, a depth of 20 becomes 40, and a missing or ignored one 10.
        group.Depth = (ignored ? defaultDepth : group.Depth.value_or(defaultDepth)) * scale;
        for (DepthInfo::Line& line : group.DepthLines) {
            line.Y1 *= scale;
            line.Y2 *= scale;
        }
    }
    return groups;
}

void Seb::Render(Graphics& g, const PointF& position, int32_t frame) const {
    RenderAnchor(g, position, {}, frame, 0);
}
void Seb::Render(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                 int32_t layer) const {
    RenderAnchor(g, position, depth, frame, layer, 0);
}
void Seb::Render(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                 const DepthInfo& group) const {
    RenderGroup(g, position, depth, frame, group, 0, DefaultDepth);
}
void Seb::RenderAnchor(Graphics& g, const PointF& position, std::optional<float> depth, int32_t anchor) {
    RenderAnchor(g, position, depth, DrawnFrame(), anchor);
}
void Seb::RenderAnchor(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                       int32_t anchor) const {
    RenderAnchor(g, position, depth, frame, -1, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                       int32_t layer, int32_t anchor, int32_t defaultDepth) const {
    if (layer != -1) {
        // H lifts only the picture: at Y 200 and H 30 it is drawn at 170, but keeps the depth 200.
        g.SetDepth(Given(depth).value_or(position.Y));
        DrawAnchor(g, position.X, position.Y - position.H, frame, layer, anchor);
        return;
    }
    // Unlike a single layer, which goes round, a frame past the last has no groups and draws
    // nothing.
    for (const DepthInfo& group : GetDepthInfo(frame)) {
        RenderGroup(g, position, depth, frame, group, anchor, defaultDepth);
    }
}

void Seb::RenderGroup(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                      const DepthInfo& group, int32_t anchor, int32_t defaultDepth) const {
    depth = Given(depth);
    if (DepthMethod) {
        // The given depth is that of the position, and the group adds the difference to its own
        // place: given 50, with 30 at the position and 35 at the group, the depth is 55.
        const float base = depth ? *depth - DepthMethod(position.X, position.Y) : 0;
        g.SetDepth(base + DepthMethod(position.X + float(group.X), position.Y + float(group.Y)));
    } else {
        g.SetDepth(depth.value_or(position.Y) + float(group.Depth.value_or(defaultDepth)));
    }
    // The anchor goes by the whole frame's area, so groups drawn one by one keep their places to
    // each other.
    DrawLayersAnchor(g, position.X, position.Y - position.H, frame, group.Start, group.GetLast() + 1, anchor);
}

} // namespace pelta
