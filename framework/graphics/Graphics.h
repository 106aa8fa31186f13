#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Color.h"
#include "framework/core/Finally.h"
#include "framework/core/Rect.h"
#include "framework/core/Types.h"
#include "framework/graphics/Font.h"
#include "framework/graphics/Matrix.h"
#include "framework/graphics/Rectangle.h"
#include "framework/graphics/RenderMode.h"
#include "platform/engine/Gui.h"
#include "platform/engine/Values.h"

namespace platform {
class Shader;
class Texture;
struct Vertex;
} // namespace platform

namespace pelta {

class Image;
class MeshManager;
class MeshRecord;
class Offscreen;
struct RenderTasks;

// Draws shapes, pictures and texts, in the manner of a phone: with a current colour, font, origin, clip and a
// few modes, each with a stack of its own. Colours are 0xAARRGGBB; x runs to the right and y downward.
//
// On the screen everything is drawn at once, unless BeginGLRender gathers it: then pictures and shapes reach
// the card in few calls, with the texts on top. In pictures and offscreens it is always gathered; texts are
// kept beside the picture and drawn with it, as sharp as the screen is.
//
// UI thread only.
class Graphics {
public:
    static constexpr int32_t AQUA = int32_t(0xFF00FFFF), BLACK = int32_t(0xFF000000),
                             BLUE = int32_t(0xFF0000FF), FUCHSIA = int32_t(0xFFFF00FF),
                             GRAY = int32_t(0xFF808080), GREEN = int32_t(0xFF008000),
                             LIME = int32_t(0xFF00FF00), MAROON = int32_t(0xFF800000),
                             NAVY = int32_t(0xFF000080), OLIVE = int32_t(0xFF808000),
                             PURPLE = int32_t(0xFF800080), RED = int32_t(0xFFFF0000),
                             SILVER = int32_t(0xFFC0C0C0), TEAL = int32_t(0xFF008080),
                             WHITE = int32_t(0xFFFFFFFF), YELLOW = int32_t(0xFFFFFF00);
    static constexpr int32_t FLIP_NONE = 0, FLIP_HORIZONTAL = 1, FLIP_VERTICAL = 2, FLIP_ROTATE = 3,
                             FLIP_ROTATE_LEFT = 4, FLIP_ROTATE_RIGHT = 5;
    // Where the given point lies in what is drawn.
    static constexpr int32_t ANCHOR_LEFT = 1, ANCHOR_CENTER = 2, ANCHOR_RIGHT = 4, ANCHOR_TOP = 16,
                             ANCHOR_MIDDLE = 32, ANCHOR_BOTTOM = 64;
    // All anchors that say where the point's x lies, and where its y does; without any, at the upper left.
    static constexpr int32_t ANCHOR_HORIZONTAL = ANCHOR_LEFT | ANCHOR_CENTER | ANCHOR_RIGHT,
                             ANCHOR_VERTICAL = ANCHOR_TOP | ANCHOR_MIDDLE | ANCHOR_BOTTOM;
    static constexpr bool IsAtTop(int32_t anchor) { return (anchor & (ANCHOR_MIDDLE | ANCHOR_BOTTOM)) == 0; }
    static constexpr int32_t OP_REPL = 0, OP_ADD = 1, OP_SUB = 2;
    static constexpr int32_t BLEND_NONE = 0, BLEND_COLOR = 1, BLEND_LIGHT = 2, BLEND_GRAYSCALE = 3;

    Graphics(); // the screen
    // What is drawn is in the picture once Finish has run, or the context has gone.
    explicit Graphics(std::shared_ptr<Image> image);
    // An offscreen's content: what is drawn anew with each change (dynamic), or kept.
    Graphics(Offscreen& offscreen, bool dynamic);
    virtual ~Graphics();
    Graphics(const Graphics&) = delete;
    Graphics& operator=(const Graphics&) = delete;

    // Takes the target's size again; then, as between any two paints, all of the state is as at the start.
    void Init();
    void ResetRender();
    // Begins a paint with this context: an empty mesh manager of that number, or with -1 all of them.
    void BeginPaint(int32_t meshId);
    void Finish();
    // The context of the running paint.
    static Graphics* GetCurrent() { return current_; }
    static void SetCurrent(Graphics* g) { current_ = g; }
    bool IsGUI() const { return isGUI_; }
    bool IsRenderGUIMode() const { return isGUI_ && !glRender_; }
    int32_t GetTargetWidth() const { return width_; }
    int32_t GetTargetHeight() const { return height_; }
    // Keeps what is drawn into a picture without being part of its pixels.
    RenderTasks& Recorded();
    void ClearRecorded();

    // Brings the clip, font, render mode, matrix, blend mode, clip switch, origin, render queue, image clip,
    // culling, image expansion and depth offset back to where they were, as deep as their stacks go, and ends
    // the brackets that are open. After a fault, what was set without being pushed goes back as well.
    void BeginState();
    void EndState(bool fault = false);

    // Colours

    void SetColor(int32_t color) { color_ = color; }
    void SetColor(int32_t r, int32_t g, int32_t b, int32_t a = 255) { color_ = GetColorOfRGB(r, g, b, a); }
    int32_t GetColor() const { return color_; }
    // Each channel is held to 0..255.
    static int32_t GetColorOfRGB(int32_t r, int32_t g, int32_t b, int32_t a = 255);
    static platform::Color ArgbToColor(int32_t argb);
    static int32_t ColorToArgb(const platform::Color& color);
    // Colours without transparency.
    static platform::Color RgbToColor(int32_t rgb) { return ArgbToColor(rgb | BLACK); }
    static int32_t ColorToRgb(const platform::Color& color) { return ColorToArgb(color) | BLACK; }
    static pelta::Color GetColorElements(int32_t color) { return color; }

    // The coordinates: a point is moved by the origin, scaled (in percent), and moved to the render
    // rectangle's corner.

    template <class T> struct Position { T x, y; };
    // The upper left corner of what is to lie at the point by its anchor.
    static Position<int32_t> GetAnchorPosition(int32_t x, int32_t y, int32_t width, int32_t height,
                                               int32_t anchor);
    static Position<float> GetAnchorPositionF(float x, float y, float width, float height, int32_t anchor);
    void SetOrigin(float x, float y);
    void PushOrigin() { originStack_.push_back(origin_); }
    void PushOrigin(float x, float y, bool concat);
    void PopOrigin();
    int32_t GetOriginX() const { return int32_t(origin_.x); }
    int32_t GetOriginY() const { return int32_t(origin_.y); }
    float GetOriginFX() const { return origin_.x; }
    float GetOriginFY() const { return origin_.y; }
    void Scale(float scaleRatio);
    float GetScale() const { return scale_; }
    // A part of the target; the clip becomes that part.
    void SetRenderRect(float x, float y, float width, float height);
    void ClearRenderRect();
    // Makes the middle of the target the render rectangle, and darkens all that was drawn before.
    void Screen(float width, float height);

    // Local transforms act on each thing that is drawn about its own position, the last pushed first.

    void PushMatrix(const Matrix& matrix = {});
    void PopMatrix();
    void SetMatrix(const Matrix& matrix); // of the top level, or of the world where there is none
    const Matrix& GetMatrix() const {
        return localMatrixStack_.empty() ? worldMatrix_ : localMatrixStack_.back();
    }
    void InsertMatrix(int32_t index, const Matrix& matrix);
    void RemoveMatrix(int32_t index);
    void ClearLocalMatrix();
    Matrix GetLocalMatrix() const; // all levels together
    const Matrix& GetScreenMatrix() const { return screenMatrix_; }
    bool CheckLocalMatrix() const { return !localMatrixStack_.empty(); }
    bool CheckLocalCoordinate() const { return !localCoordinates_.empty(); }
    // What is drawn until the end is one thing at the position: transforms pushed before act on it as a
    // whole.
    void BeginLocalCoordination(float x = 0, float y = 0);
    void EndLocalCoordination();

    // Moves the position into the transforms while something is drawn there, if there are any.
    class RenderMatrix {
    public:
        RenderMatrix(Graphics& g, float& x, float& y);
        ~RenderMatrix();
        RenderMatrix(const RenderMatrix&) = delete;

    private:
        Graphics* g_ = nullptr;
        Matrix before_;
    };
    // Where points and corners land on the target, and from the clip's corner.
    Position<float> GetTransPoint(float x, float y) const;
    RectangleF GetTransRect(float x, float y, float width, float height) const;
    RectangleF GetTransRect(const RectangleF& rect) const {
        return GetTransRect(rect.left, rect.top, rect.Width(), rect.Height());
    }
    Position<float> GetTransPointGUI(float x, float y) const;
    RectangleF GetTransRectGUI(float x, float y, float width, float height) const;
    RectangleF GetTransRectGUI(const RectangleF& rect) const {
        return GetTransRectGUI(rect.left, rect.top, rect.Width(), rect.Height());
    }

    // The clip, a rectangle of the target. Pictures have none, and offscreens only when it is switched on.

    void SetClip(float x, float y, float width, float height);
    void ClipRect(float x, float y, float width, float height,
                  bool push); // the part that the clip has in common with it
    void PushClip() { clipStack_.push_back(clipRect_); }
    void PushClip(float x, float y, float width, float height);
    void PopClip();
    void ClearClip();
    Rect GetClip() const;
    const RectF& GetRenderRect() const { return clipRect_; } // the clip with its fractions
    bool SetClipEnable(bool enable);                         // false where the target can't clip
    void PushClipEnable() { clipEnableStack_.push_back(clipEnable_); }
    void PushClipEnable(bool enable);
    void PopClipEnable();
    bool IsClipEnable() const { return clipEnable_; }
    // Clips by what is drawn until SetFigureClipEnd: by its visible pixels, or with SetFigureClipMode(false)
    // by all but them. Without `clear` the figures add to the clip rectangle, or cut it.
    void SetFigureClipBegin(bool clear);
    void SetFigureClipMode(bool clip) { isFigureClipMask_ = !clip; }
    void SetFigureClipEnd();
    void ClearFigureClip();
    // Pictures outside this area, in the caller's coordinates, are skipped while there are no local
    // transforms.
    void SetCulling(float x, float y, float width, float height) { culling_ = RectF(x, y, width, height); }
    void PushCulling() { cullingStack_.push_back(culling_); }
    void PushCulling(float x, float y, float width, float height);
    void PopCulling();
    void ClearCulling() { culling_ = RectF::Null(); }
    const RectF& GetCulling() const { return culling_; }

    // The modes

    void SetRenderMode(int32_t op, int32_t srcRatio, int32_t dstRatio);
    void SetRenderMode(int32_t op, int32_t srcRatio) {
        SetRenderMode(op, srcRatio, op == OP_ADD ? 255 - srcRatio : 255);
    }
    void SetRenderMode() { SetRenderMode(OP_REPL, 255, 0); }
    void PushRenderMode() { renderModeStack_.push_back(renderMode_); }
    void PushRenderMode(int32_t op, int32_t srcRatio, int32_t dstRatio);
    void PopRenderMode();
    const RenderMode& GetRenderMode() const { return renderMode_; }
    // COLOR pulls towards the colour by its alpha, LIGHT multiplies by it, GRAYSCALE takes the colour out of
    // pictures.
    void SetBlendMode(int32_t mode, int32_t color);
    void SetBlendMode(int32_t mode, int32_t r, int32_t g, int32_t b, int32_t a) {
        SetBlendMode(mode, GetColorOfRGB(r, g, b, a));
    }
    void PushBlendMode() { blendModeStack_.push_back(blendMode_); }
    void PushBlendMode(int32_t mode, int32_t color);
    void PushBlendMode(int32_t mode, int32_t r, int32_t g, int32_t b, int32_t a) {
        PushBlendMode(mode, GetColorOfRGB(r, g, b, a));
    }
    void PopBlendMode();
    int32_t GetBlendMode() const { return blendMode_.Mode; }
    int32_t GetBlendColor() const { return blendMode_.Color; }
    // Among what is gathered, a higher queue is drawn later.
    void SetRenderQueue(int32_t queue) { renderQueue_ = queue; }
    int32_t GetRenderQueue() const { return renderQueue_; }
    void PushRenderQueue() { renderQueueStack_.push_back(renderQueue_); }
    void PushRenderQueue(int32_t queue);
    void PopRenderQueue();
    // Draws everything with this shader; none ends it.
    void SetMaterial(std::shared_ptr<const platform::Shader> shader) { forcedShader_ = std::move(shader); }
    void SetFlipMode(int32_t flipmode) { flipmode_ = flipmode; }

    // Gathering. Brackets nest, and each begins on top of what was drawn before.

    void BeginGLRender(bool clipEnable);
    void EndGLRender(bool force);
    void FlushGLRender(bool meshOnly);
    bool IsGLRender() const { return glRender_; }
    // Moves what is gathered, but for its texts, when it reaches the card: in pixels of the target with y
    // upward, and by depth. Each bracket begins without the matrix, each paint without the camera's depth.
    void SetGLMatrix(const platform::Matrix4& matrix) { glMatrix_ = matrix; }
    void SetCameraDepth(float depth) { cameraDepth_ = depth; }
    // The colour -1 is opaque black, not white.
    void GLClear(bool clearDepth, bool clearColor, bool clearStencil, int32_t color = -1);
    // What is drawn with a higher depth covers what has a lower one.
    void SetDepth(float depth);
    float GetDepth() const { return setDepthValue_; }
    void SetDepthOffset(float offset);
    float GetDepthOffset() const { return depthOffset_; }
    void PushDepthOffset() { depthOffsetStack_.push_back(depthOffset_); }
    void PushDepthOffset(float offset);
    void PopDepthOffset();
    void SetDepthScale(float scale) { depthScale_ = scale; }
    // Contents that are gathered apart, such as the layers of a kept background.
    using MeshManagerList = std::map<int32_t, std::unique_ptr<MeshManager>>; // by id
    MeshManager& GetMeshManager() { return *meshes_; }
    MeshManager* GetMeshManager(int32_t id); // none before it was first made the current one
    void SetCurrentMeshManager(int32_t id);
    const MeshManagerList& MeshManagers() const { return meshManList_; }
    void ClipMeshes() const; // what is gathered is to be drawn in its clip, which Gl::ClearClip ends
    void BeginMeshRecord();
    MeshRecord EndMeshRecord();

    // Shapes. Angles are degrees from the right, counterclockwise.

    void FillRect(float x, float y, float width, float height);
    void FillRect(float x, float y, float width, float height, int32_t color);
    void FillRectPoint(float left, float top, float right, float bottom) {
        FillRect(left, top, right - left, bottom - top);
    }
    void FillRectPoint(float left, float top, float right, float bottom, int32_t color) {
        FillRect(left, top, right - left, bottom - top, color);
    }
    virtual void ClearRect(float x, float y, float width, float height); // in the canvas's background colour
    // A frame of one pixel, which covers one pixel more than its size says.
    void DrawRect(float x, float y, float width, float height);
    void DrawRect(float x, float y, float width, float height, int32_t color);
    // A frame that covers just its size.
    void DrawRect2(float x, float y, float width, float height) { DrawRect(x, y, width - 1, height - 1); }
    void DrawRect2(float x, float y, float width, float height, int32_t color) {
        DrawRect(x, y, width - 1, height - 1, color);
    }
    void DrawRectPoint(float left, float top, float right, float bottom) {
        DrawRect(left, top, right - left - 1, bottom - top - 1);
    }
    void DrawRectPoint(float left, float top, float right, float bottom, int32_t color) {
        DrawRect(left, top, right - left - 1, bottom - top - 1, color);
    }
    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth = 1);
    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int32_t color);
    void DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                 float lineWidth);
    void DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle) {
        DrawArc(x, y, width - 1, height - 1, startAngle, arcAngle, 1);
    }
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle);
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                 int32_t color);
    void FillRoundRect(float x, float y, float width, float height, float r);
    void FillRoundRect(float x, float y, float width, float height, float r, int32_t color);
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3);
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int32_t color);
    struct PolygonVertex {
        float x, y;
        float u = 0, v = 0; // pixels of the image
        float z = 0;        // how far the corner lies behind the others
    };
    // Triangles by the indices of their corners. Without colours, an image has its own and a shape the
    // current one. Local transforms act about the pivot, or else the upper left corner.
    void DrawPolygons(const std::shared_ptr<Image>& image, std::span<const PolygonVertex> vertices,
                      std::span<const int32_t> colors, std::span<const uint32_t> indices,
                      std::optional<Position<float>> pivot = std::nullopt);

    // Pictures

    void DrawImage(const std::shared_ptr<Image>& image, float x, float y);
    void DrawImage(const std::shared_ptr<Image>& image, float dx, float dy, int32_t sx, int32_t sy,
                   int32_t width, int32_t height);
    void DrawScaledImage(const std::shared_ptr<Image>& image, float dx, float dy, float width, float height,
                         int32_t sx, int32_t sy, int32_t swidth, int32_t sheight);
    // What of the picture, or of a part of it, lies between two rays from its middle.
    void DrawImageArc(const std::shared_ptr<Image>& image, float x, float y, float startAngle,
                      float arcAngle);
    void DrawImageArc(const std::shared_ptr<Image>& image, float x, float y, int32_t sx, int32_t sy,
                      int32_t width, int32_t height, float startAngle, float arcAngle);
    // Fills an area with the picture, again and again; its upper left corner shows the given pixel.
    void DrawImageRepeat(const std::shared_ptr<Image>& image, float x, float y, int32_t sx, int32_t sy,
                         int32_t width, int32_t height);
    // Shows only what of each picture lies inside, in the caller's coordinates.
    void SetImageClip(float x, float y, float width, float height) {
        imageClip_ = RectF(x, y, width, height);
    }
    void PushImageClip() { imageClipStack_.push_back(imageClip_); }
    void PushImageClip(float x, float y, float width, float height);
    void PopImageClip();
    void ClearImageClip() { imageClip_.reset(); }
    const std::optional<RectF>& GetImageClip() const { return imageClip_; }
    // Pictures are drawn a little larger than they are, so that no gap shows between neighbours.
    static constexpr float DefaultImageExpand = 0.24f;
    static void SetImageExpand(float expand) { imageExpand_ = expand; }
    static float GetImageExpand() { return imageExpand_; }
    void PushImageExpand() { imageExpandStack_.push_back(imageExpand_); }
    void PushImageExpand(float expand);
    void PopImageExpand();
    // Keeps the balloons that were drawn into this picture so far out of the area.
    void MaskBalloon(float x, float y, float width, float height);

    // Texts, in the player's language. A format moves or resizes them in other languages than Japanese; its
    // place among the arguments is the first. Texts with tags are laid out, see TextLayout, while automatic
    // layout is on.

    static constexpr int32_t TopLeft = ANCHOR_LEFT | ANCHOR_TOP;
    const Font& GetFont() const { return font_; }
    void SetFont(const Font& font);
    void PushFont() { fontStack_.push_back(font_); }
    void PushFont(const Font& font);
    void PushFont(int32_t fontSize);
    void PopFont();
    // Whether the device draws the texts as pictures, with its own fonts; and what a context begins with.
    void PushFontTexture(bool use);
    void PopFontTexture();
    static void SetDefaultUseFontTexture(bool use) { defaultUseFontTexture_ = use; }
    static bool DefaultUseFontTexture() { return defaultUseFontTexture_; }
    void DrawString(StringView text, float x, float y, int32_t anchor = TopLeft) {
        DrawString(TextFormat(), text, x, y, anchor);
    }
    void DrawString(const TextFormat& format, StringView text, float x, float y, int32_t anchor = TopLeft);
    void DrawString(StringView text, float x, float y, int32_t anchor, int32_t color) {
        DrawString(TextFormat(), text, x, y, anchor, color);
    }
    void DrawString(const TextFormat& format, StringView text, float x, float y, int32_t anchor,
                    int32_t color);
    void DrawString(int64_t value, float x, float y, int32_t anchor = TopLeft) {
        DrawString(TextFormat(), value, x, y, anchor);
    }
    void DrawString(const TextFormat& format, int64_t value, float x, float y, int32_t anchor = TopLeft) {
        DrawString(format, NumberText(value), x, y, anchor);
    }
    // Draws a text that has been translated and laid out already.
    void DrawPlain(StringView text, float x, float y, int32_t anchor = TopLeft);
    void DrawPlainBold(StringView text, float x, float y, int32_t color);
    // Draws a text with tags, whether automatic layout is on or not.
    void DrawString2(StringView text, float x, float y, int32_t anchor = TopLeft) {
        DrawString2(TextFormat(), text, x, y, anchor);
    }
    void DrawString2(const TextFormat& format, StringView text, float x, float y, int32_t anchor = TopLeft);
    void DrawString2(StringView text, float x, float y, int32_t anchor, int32_t color) {
        DrawString2(TextFormat(), text, x, y, anchor, color);
    }
    void DrawString2(const TextFormat& format, StringView text, float x, float y, int32_t anchor,
                     int32_t color);
    // Draws a text with tags in a line of this width: what is longer is drawn smaller.
    void DrawText(StringView text, float x, float y, float width, int32_t anchor = TopLeft) {
        DrawText(TextFormat(), text, x, y, width, anchor);
    }
    void DrawText(const TextFormat& format, StringView text, float x, float y, float width,
                  int32_t anchor = TopLeft);
    // Draws a text with an outline, or a shadow to the lower right, in the colour.
    void DrawStringBold(StringView text, float x, float y, int32_t color, int32_t anchor = TopLeft) {
        DrawStringBold(TextFormat(), text, x, y, color, anchor);
    }
    void DrawStringBold(const TextFormat& format, StringView text, float x, float y, int32_t color,
                        int32_t anchor = TopLeft);
    void DrawStringShadow(StringView text, float x, float y, int32_t color, int32_t anchor = TopLeft) {
        DrawStringShadow(TextFormat(), text, x, y, color, anchor);
    }
    void DrawStringShadow(const TextFormat& format, StringView text, float x, float y, int32_t color,
                          int32_t anchor = TopLeft);
    void DrawStringBold2(StringView text, float x, float y, int32_t color, int32_t anchor = TopLeft) {
        DrawStringBold2(TextFormat(), text, x, y, color, anchor);
    }
    void DrawStringBold2(const TextFormat& format, StringView text, float x, float y, int32_t color,
                         int32_t anchor = TopLeft);
    void DrawStringShadow2(StringView text, float x, float y, int32_t color, int32_t anchor = TopLeft) {
        DrawStringShadow2(TextFormat(), text, x, y, color, anchor);
    }
    void DrawStringShadow2(const TextFormat& format, StringView text, float x, float y, int32_t color,
                           int32_t anchor = TopLeft);
    void DrawTextBold(StringView text, float x, float y, float width, int32_t color,
                      int32_t anchor = TopLeft) {
        DrawTextBold(TextFormat(), text, x, y, width, color, anchor);
    }
    void DrawTextBold(const TextFormat& format, StringView text, float x, float y, float width, int32_t color,
                      int32_t anchor = TopLeft);
    void DrawTextShadow(StringView text, float x, float y, float width, int32_t color,
                        int32_t anchor = TopLeft) {
        DrawTextShadow(TextFormat(), text, x, y, width, color, anchor);
    }
    void DrawTextShadow(const TextFormat& format, StringView text, float x, float y, float width,
                        int32_t color, int32_t anchor = TopLeft);
    int32_t StringWidth(StringView text) const { return font_.StringWidth(text); }
    float StringWidthF(StringView text) const { return font_.StringWidthF(text); }
    int32_t StringWidth(const TextFormat& format, StringView text) const {
        return font_.StringWidth(format, text);
    }
    float StringWidthF(const TextFormat& format, StringView text) const {
        return font_.StringWidthF(format, text);
    }

    static void SetOutlineWidth(float width) { outlineWidth_ = width; }
    static float GetOutlineWidth() { return outlineWidth_; }
    // Further rings between the text and the outline's edge.
    static void SetOutlineQuality(int32_t quality) { outlineQuality_ = quality; }
    static int32_t GetOutlineQuality() { return outlineQuality_; }
    static void SetLineSpace(int32_t lineSpace) { lineSpacing_ = lineSpace; }
    static int32_t GetLineSpace() { return lineSpacing_; }
    static void SetAutoTextLayout(bool enable) { autoTextLayout_ = enable; }
    static bool IsAutoTextLayout() { return autoTextLayout_; }
    // Automatic layout for the calling thread. Pop answers what was pushed last, or else the general switch.
    static void PushAutoTextLayout(bool enable);
    static bool PopAutoTextLayout();
    static bool PeekAutoTextLayout();
    static void ClearAutoTextLayout();
    // The font's scale offset is off while a layout draws, which has placed its texts already.
    void SetFontScaleOffset(bool enable) { fontScaleOffsetEnable_ = enable; }
    bool IsFontScaleOffset() const { return fontScaleOffsetEnable_; }

private:
    // Draws one thing in another colour.
    template <class F> void InColor(int32_t color, F draw) {
        Finally restore([this, own = std::exchange(color_, color)] { color_ = own; });
        draw();
    }

    struct BlendMode {
        int32_t Mode = BLEND_NONE;
        int32_t Color = 0;
    };
    // A text that waits for the pictures under it.
    struct GLText {
        String Text;
        float X, Y;
        int32_t Size;
        platform::FontStyle Style;
        platform::Color Color;
        std::optional<Rectangle> Clip;
    };
    struct Settings {
        RectF Clip;
        Position<float> Origin;
        RenderMode Render;
        BlendMode Blend;
        std::optional<RectF> ImageClip;
        RectF Culling;
    };
    struct StackState {
        Table<size_t, 13> Depths; // of the stacks, as ForStacks has them
        int32_t GLRender;
        Settings Before;
    };
    struct LocalCoordinate {
        size_t begin; // the first level that belongs to it
        size_t index; // of the level with its position
    };
    // What triangles show: colours alone, or an image.
    struct Picture {
        std::shared_ptr<platform::Texture> Texture;
        int32_t AlphaType = -1;
        int32_t RenderQueue = 0;
        RectF Area; // of the image in the texture
        StringView Name = u"null"; // for the logs of what was drawn
    };

    explicit Graphics(bool screen);
    // Calls `action(stack, pop)` for each stack that EndState brings back, in its order.
    template <class F> void ForStacks(F action);

    // Coordinates
    void UpdateWorldMatrix();
    void UpdateScreenMatrix();
    size_t LocalBegin() const { return localCoordinates_.empty() ? 0 : localCoordinates_.back().begin; }

    // Clip
    bool CheckClip() const; // tells developers when a clip has no effect
    void StoreClip(float x, float y, float width, float height);
    std::optional<Rectangle> ActiveClip() const;
    void UpdateGLClip();

    // Triangles, with corners on the target and one colour for all or one for each
    void DrawTriangles(const Picture& picture, std::span<platform::Vertex> corners,
                       std::span<const uint32_t> indices, std::span<const platform::Color> colors);
    static void Count(const Picture& picture, std::span<const platform::Vertex> corners,
                      std::span<const uint32_t> indices);
    void Submit(const Picture& picture, const RenderPass& pass, float alpha,
                std::span<const platform::Vertex> corners, std::span<const uint32_t> indices);
    uint32_t ShaderBits(const Picture& picture, const RenderPass& pass, float alpha) const;
    platform::Color PassColor(platform::Color color, const RenderPass& pass, bool shape) const;
    void DrawShape(StringView name, std::span<platform::Vertex> corners, std::span<const uint32_t> indices);
    platform::Vertex Corner(float x, float y) const;
    void RenderMeshes();
    void SetTargetClip(const std::optional<Rectangle>& clip) const;
    void UpdateDepth(float depth);

    // Pictures
    Picture PictureOf(Image& image);
    void DrawImagePart(Image& image, RectF to, RectF from, bool allBlocks = false);
    void DrawBlocks(Image& image, const RectF& to, const RectF& from);
    // Draws what lies at (dx, dy) from the corner of its picture, about which transforms act.
    void DrawPieces(Image& image, const RectF& to, const RectF& from, float dx = 0, float dy = 0);
    void DrawBitmap(Image& image, const RectF& to, RectF from, float dx = 0, float dy = 0);
    void DrawTasks(Image& image, const RectF& to, const RectF& from);
    bool ClipImage(RectF& to, RectF& from) const;

    // Texts
    Position<float> TextCorner(StringView text, float x, float y, int32_t anchor) const;
    // How much larger a line of text is on the target, and how far it moves down to stand in the middle of
    // one that is stretched in height. Without a scale there is nothing to see.
    struct LineScale {
        float scale, shift;
    };
    LineScale TextScale() const;
    void DrawFontTexture(StringView text, float x, float y, int32_t anchor, bool outlined);
    void DrawLabel(StringView text, float x, float y, int32_t size, platform::FontStyle style,
                   const platform::Color& color, const std::optional<Rectangle>& clip);
    void RecordText(StringView text, float x, float y, int32_t anchor);
    template <size_t N, class F> void DrawWithBorder(const float (&places)[N][2], int32_t color, F draw);
    template <size_t N>
    void DrawBorderedPlain(const float (&places)[N][2], StringView text, float x, float y, int32_t color,
                           int32_t anchor);
    template <size_t N>
    void DrawBorderedString(const float (&places)[N][2], const TextFormat& format, StringView text, float x,
                            float y, int32_t color, int32_t anchor, bool tags);
    void DrawTextLine(StringView text, float x, float y, float width, int32_t anchor, int32_t lineAnchor);
    template <size_t N>
    void DrawBorderedText(const float (&places)[N][2], const TextFormat& format, StringView text, float x,
                          float y, float width, int32_t color, int32_t anchor);
    platform::Color TextColor() const;

    static inline Graphics* current_ = nullptr;
    static inline bool clipWarned_ = false;
    static inline float imageExpand_ = DefaultImageExpand;
    static inline float outlineWidth_ = 1;
    static inline int32_t outlineQuality_ = 0;
    static inline int32_t lineSpacing_ = 0;
    static inline bool defaultUseFontTexture_ = false;
    static inline std::atomic<bool> autoTextLayout_ = false;

    const bool isGUI_;
    std::shared_ptr<Image> render_;
    Offscreen* offscreen_ = nullptr;    // of a dynamic context
    const Offscreen* keptBy_ = nullptr; // and of a static one, whose content it draws itself
    int32_t width_ = 0;
    int32_t height_ = 0;

    int32_t color_ = BLACK;
    int32_t flipmode_ = FLIP_NONE;
    Position<float> origin_{0, 0};
    std::vector<Position<float>> originStack_;
    float scale_ = 100;
    Rect renderRect_;
    Matrix worldMatrix_;
    std::vector<Matrix> localMatrixStack_;
    std::vector<LocalCoordinate> localCoordinates_;
    Matrix outerMatrix_; // what acts on the position of a thing that is drawn
    Matrix screenMatrix_;

    RectF clipRect_;
    Rectangle clipRegion_; // in whole pixels
    std::vector<RectF> clipStack_;
    std::optional<Rectangle> clipRegionGL_; // of what is gathered
    bool clipEnable_ = false;
    std::vector<bool> clipEnableStack_;
    bool setFigureClip_ = false;
    bool useFigureClip_ = false;
    bool isFigureClipMask_ = false;
    RectF culling_ = RectF::Null();
    std::vector<RectF> cullingStack_;

    RenderMode renderMode_;
    std::vector<RenderMode> renderModeStack_;
    BlendMode blendMode_;
    std::vector<BlendMode> blendModeStack_;
    int32_t renderQueue_ = 0;
    std::vector<int32_t> renderQueueStack_;
    std::shared_ptr<const platform::Shader> forcedShader_;

    bool glRender_ = false;
    int32_t glRenderCount_ = 0;
    platform::Matrix4 glMatrix_;
    float cameraDepth_ = 0;
    MeshManagerList meshManList_;
    MeshManager* meshes_ = nullptr; // the current ones
    float depthOffset_ = 0;
    std::vector<float> depthOffsetStack_;
    float depthScale_ = 100;
    float setDepthValue_ = 0;

    std::optional<RectF> imageClip_;
    std::vector<std::optional<RectF>> imageClipStack_;
    std::vector<float> imageExpandStack_;

    Font font_;
    std::vector<Font> fontStack_;
    std::vector<bool> useFontTextureStack_;
    platform::GuiStyle guiStyle_;
    bool fontScaleOffsetEnable_ = true;
    std::vector<GLText> glTextList_; // the first glTextCount_ wait
    size_t glTextCount_ = 0;

    std::vector<StackState> stackState_;
};

} // namespace pelta
