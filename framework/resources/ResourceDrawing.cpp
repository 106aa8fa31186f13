#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"

namespace pelta {

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t seb) const {
    GetSeb(seb)->Draw(g, x, y);
}
void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t seb, int32_t frame,
                              int32_t layer) const {
    GetSeb(seb)->Draw(g, x, y, frame, layer);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t anchor) const {
    GetSeb(seb)->DrawAnchor(g, x, y, anchor);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame,
                                    int32_t anchor) const {
    GetSeb(seb)->DrawAnchor(g, x, y, frame, anchor);
}
void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer,
                                    int32_t anchor) const {
    GetSeb(seb)->DrawAnchor(g, x, y, frame, layer, anchor);
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, int32_t depth, int32_t seb) const {
    GetSeb(seb)->Render(g, PointF(x, y), float(depth));
}
void ResourceManager::RenderSeb(Graphics& g, float x, float y, int32_t depth, int32_t seb, int32_t frame,
                                int32_t layer) const {
    GetSeb(seb)->Render(g, PointF(x, y), float(depth), frame, layer);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb,
                                      int32_t anchor) const {
    GetSeb(seb)->RenderAnchor(g, PointF(x, y), float(depth), anchor);
}
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, int32_t depth, int32_t seb,
                                      int32_t frame, int32_t anchor) const {
    GetSeb(seb)->RenderAnchor(g, PointF(x, y), float(depth), frame, anchor);
}
PointF ResourceManager::GetSebAnchorPosition(float x, float y, int32_t seb, int32_t frame,
                                             int32_t anchor) const {
    return GetSeb(seb)->GetAnchorPosition(x, y, frame, anchor);
}

} // namespace pelta
