#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"

namespace pelta {
namespace {

// Anchors of animations by index: where one names no side, it is the left or the top of what the frame
// covers, while the animation itself leaves its origin at the point.
int32_t WithSides(int32_t anchor) {
    return anchor | Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP;
}

} // namespace

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t seb) const {
    GetSeb(seb)->Draw(g, x, y);
}
void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t seb, int32_t frame,
                              int32_t layer) const {
    GetSeb(seb)->Draw(g, x, y, frame, layer);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t anchor) const {
    GetSeb(seb)->DrawAnchor(g, x, y, WithSides(anchor));
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame,
                                    int32_t anchor) const {
    GetSeb(seb)->DrawAnchor(g, x, y, frame, WithSides(anchor));
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer,
                                    int32_t anchor) const {
    GetSeb(seb)->DrawAnchor(g, x, y, frame, layer, WithSides(anchor));
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, int32_t depth, int32_t seb) const {
    RenderSeb(g, x, y, depth, seb, GetSeb(seb)->DrawnFrame());
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, int32_t depth, int32_t seb, int32_t frame,
                                int32_t layer) const {
    GetSeb(seb)->RenderAnchor(g, PointF(x, y), float(depth), frame, layer, 0, 0);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb,
                                      int32_t anchor) const {
    RenderSebAnchor(g, x, y, depth, seb, GetSeb(seb)->DrawnFrame(), anchor);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb,
                                      int32_t frame, int32_t anchor) const {
    RenderSebAnchor(g, x, y, depth, seb, frame, -1, anchor);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb,
                                      int32_t frame, int32_t layer, int32_t anchor) const {
    GetSeb(seb)->RenderAnchor(g, PointF(x, y), float(depth), frame, layer, WithSides(anchor), 0);
}
PointF ResourceManager::GetSebAnchorPosition(float x, float y, int32_t seb, int32_t frame,
                                             int32_t anchor) const {
    return GetSeb(seb)->GetAnchorPosition(x, y, frame, WithSides(anchor));
}

} // namespace pelta
