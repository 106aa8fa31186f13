#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Rect.h"
#include "framework/resources/SebImages.h"
#include "framework/resources/Sprite.h"

namespace platform {
struct Color;
}

namespace pelta {

class Graphics;
class ResourceManager;
struct DepthInfo;

// A sprite animation: frames, made of layers that lie one over the other. Each layer is a time line of
// sprites; between two of them the position moves evenly, and before the first and after the last the layer
// shows nothing.
//
// Wherever a frame is asked for, 10000 more ask for it mirrored horizontally.
class Seb {
public:
    // How a sprite fills an area.
    enum class WrapModes {
        Repeat,  // tiled, the last tile cut
        Magnify, // cut to a smaller area, stretched to a larger one
        Scale,   // stretched or shrunk
        Ratio,   // as Magnify, the area given in percent of the sprite
        Clamp,   // once, its last column or row stretched over the rest
    };

    // The set that the pictures come from.
    std::weak_ptr<ResourceManager> Resource;

    // Without frames; draws nothing.
    Seb();
    // Damaged data is an error.
    explicit Seb(std::span<const uint8_t> data);
    // Shares the other's data, but is at frame 0 and not mirrored.
    Seb(const Seb& seb);
    Seb& operator=(const Seb&) = delete;
    ~Seb();
    void Dispose();

    const String& GetName() const { return name_; }
    void SetName(StringView name) { name_ = name; }
    String ToString() const; // "[walk.seb] Seb"

    int32_t GetMaxFrame() const;
    int32_t GetLayersNum() const;
    int32_t GetCurFrame() const { return currentFrame_; }
    void SetCurFrame(int32_t frame) { currentFrame_ = frame; }
    // Goes one frame on, and round again.
    void Frame();
    // While it is on, Frame does nothing: an animation whose current frame is drawn goes on by itself, and
    // begins anew when it wasn't drawn in the frame before.
    static inline bool AutoAnimation = false;
    // The current frame, which counts as drawn now.
    int32_t DrawnFrame();

    static bool IsFlipFrame(int32_t frame) { return frame > 9999; }
    static int32_t GetRemoveFlipFrame(int32_t frame) { return frame % 10000; }
    static int32_t GetFlipFrame(int32_t frame, bool flip) { return frame % 10000 + (flip ? 10000 : 0); }
    // Mirrors the whole animation at its origin.
    void Reverse(bool horizontal, bool vertical);
    bool IsFlipHorizontal() const { return flipHorizontal_; }
    bool IsFlipVertical() const { return flipVertical_; }

    // TEXID_NONE where the layer shows nothing.
    Sprite GetSprite(int32_t frame, int32_t layer) const;
    // Nothing to see in the whole frame.
    bool CheckEmpty(int32_t frame) const;
    // A pixel of the sprite's picture, counted from the sprite's piece; black where it has none.
    platform::Color GetPixel(int32_t frame, int32_t layer, int32_t x, int32_t y) const;

    // What a frame, a layer at a frame and the whole animation cover, from the origin; 0, 0, 0, 0 where
    // nothing is.
    Rect GetBRect(int32_t frame) const;
    Rect GetBRect(int32_t frame, int32_t layer) const;
    Rect GetBRect() const;
    // What is covered without transparent edges, where the file tells them.
    Rect GetPixelRect(int32_t frame) const;
    Rect GetPixelRect() const;

    // Draws the current frame.
    void Draw(Graphics& g, float x, float y);
    // Goes round: frame 12 of 5 is frame 2. Layer -1: all of them.
    void Draw(Graphics& g, float x, float y, int32_t frame, int32_t layer = -1) const;
    // Shows nothing after the last frame.
    void DrawFrame(Graphics& g, float x, float y, int32_t frame, int32_t layer = -1) const;
    // The same with other pictures than those of the set, and one sprite of any animation.
    void Draw(Graphics& g, float x, float y, const SebImages& images, int32_t layer = -1);
    void DrawFrame(Graphics& g, float x, float y, const SebImages& images, int32_t frame,
                   int32_t layer = -1) const;
    void Draw(Graphics& g, float x, float y, const SebImages& images, const Sprite& sprite) const;
    // Draws the frame with what it covers aligned at the point.
    void DrawAnchor(Graphics& g, float x, float y, int32_t anchor);
    void DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t anchor) const;
    void DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t layer, int32_t anchor) const;

    // Where the origin lies when a frame is aligned at the point.
    PointF GetAnchorPosition(float x, float y, int32_t frame, int32_t anchor) const;

    // Fill an area with one sprite; those without a layer take layer 0. A width or height of -1 is the
    // sprite's own, a ratio is in percent of it.
    void DrawRatio(Graphics& g, float x, float y, int32_t widthRatio, int32_t heightRatio,
                   int32_t frame) const;
    void DrawRatioLayer(Graphics& g, float x, float y, int32_t widthRatio, int32_t heightRatio, int32_t frame,
                        int32_t layer) const;
    void DrawRepeat(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame) const;
    void DrawRepeatLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                         int32_t layer) const;
    void DrawRect(Graphics& g, float x, float y, float width, float height, int32_t frame,
                  WrapModes horizontal, WrapModes vertical) const;
    void DrawRectLayer(Graphics& g, float x, float y, float width, float height, int32_t frame, int32_t layer,
                       WrapModes horizontal, WrapModes vertical) const;

    // Frames for windows, bands and buttons, of three or nine parts: row by row, the corners and ends as they
    // are, what is between them tiled. The parts are consecutive frames from `head` on, or consecutive layers
    // of one frame from `headLayer` on. Where the first part lies before the origin, the size is that of the
    // inside and the ends hang out; otherwise it is the size of all, and at least that of the ends.
    void DrawRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) const;
    void DrawRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                       int32_t headLayer) const;
    void DrawHorizontal(Graphics& g, float x, float y, int32_t width, int32_t head) const;
    void DrawHorizontalLayer(Graphics& g, float x, float y, int32_t width, int32_t frame,
                             int32_t headLayer) const;
    void DrawVertical(Graphics& g, float x, float y, int32_t height, int32_t head) const;
    void DrawVerticalLayer(Graphics& g, float x, float y, int32_t height, int32_t frame,
                           int32_t headLayer) const;
    // Bands with all parts stretched across to a common size; -1: that of the middle part.
    void DrawHorizontalRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) const;
    void DrawHorizontalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                                 int32_t headLayer) const;
    void DrawVerticalRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) const;
    void DrawVerticalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                               int32_t headLayer) const;

    // Draw each group of layers at its own depth, so that it is sorted among the scene's other things; the
    // groups' depths count from the one given, or from the position's y without one (or with NaN). Groups
    // that have no depth of their own take the default one.
    void Render(Graphics& g, const PointF& position, int32_t frame) const;
    void Render(Graphics& g, const PointF& position, float depth) const = delete; // it would pass for a frame
    void Render(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                int32_t layer = -1) const;
    void Render(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                const DepthInfo& group) const;
    void RenderAnchor(Graphics& g, const PointF& position, std::optional<float> depth, int32_t anchor);
    void RenderAnchor(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                      int32_t anchor) const;
    void RenderAnchor(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                      int32_t layer, int32_t anchor, int32_t defaultDepth = DefaultDepth) const;
    // The groups of a frame, from the first layer on; none for a frame that isn't there.
    const std::vector<DepthInfo>& GetDepthInfo(int32_t frame) const;
    // The groups with depths so many times as large. The default depth (INT32_MAX: DefaultDepth) also stands
    // in for that of a rectangle that is to be ignored.
    std::vector<DepthInfo> GetDepthInfo(int32_t frame, int32_t scale, int32_t defaultDepth = INT32_MAX,
                                        int32_t ignoreDepth = INT32_MAX) const;
    // The depth of groups that have none of their own.
    static inline int32_t DefaultDepth = 0;
    // Where it is set, a group's depth follows from its place on the screen instead.
    static inline std::function<float(float x, float y)> DepthMethod;

    // Logs that the set has fewer pictures than the animation uses: once, not with each frame.
    void ReportMissingImage(int32_t texId, size_t images) const;

private:
    struct Data;

    int32_t NextFrame() const;
    int32_t WrapFrame(int32_t frame) const;
    // The layers from `first` to before `end`, or from -1 all of them; without images with those of the set.
    void DrawLayers(Graphics& g, float x, float y, int32_t frame, int32_t first, int32_t end,
                    const SebImages* images = nullptr) const;
    void DrawLayersAnchor(Graphics& g, float x, float y, int32_t frame, int32_t first, int32_t end,
                          int32_t anchor) const;
    void RenderGroup(Graphics& g, const PointF& position, std::optional<float> depth, int32_t frame,
                     const DepthInfo& group, int32_t anchor, int32_t defaultDepth) const;

    String name_;
    std::shared_ptr<const Data> data_;
    int32_t currentFrame_ = 0;
    int32_t lastRenderFrame_ = 0;
    bool flipHorizontal_ = false;
    bool flipVertical_ = false;
    mutable bool reportedImage_ = false;
    mutable std::vector<std::optional<std::vector<DepthInfo>>> depthInfoList_; // by frame, once asked for
};

} // namespace pelta
