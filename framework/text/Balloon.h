#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/Text.h"
#include "framework/graphics/Rectangle.h"

namespace pelta {

class Graphics;
class Matrix;
class Seb;

// A speech balloon with one line of text. The point that it is drawn at is the tip of its tail.
//
// Its frame is an animation: frames 0 to 8 are the corners, edges and the centre, row by row, and 9 is the
// tail.
class Balloon {
public:
    static constexpr int32_t COLOR_BLUE = int32_t(0xFF0C45FB);
    static constexpr int32_t COLOR_RED = int32_t(0xFFFF3838);
    static constexpr int32_t COLOR_BLACK = int32_t(0xFF1E1E1E);
    static constexpr int32_t COLOR_SHADOW = int32_t(0xFFACACAC);

    // Draws more into the room left and right of the text. `top` is the text's, `frame` counts the draws.
    using BalloonRender = std::function<void(Graphics& g, float top, const RectangleF& left,
                                             const RectangleF& right, int32_t frame)>;

    Balloon(StringView text, int32_t color);

    // The text in the player's language.
    String Text() const;
    void SetText(StringView text) { text_ = text; }
    int32_t TextColor() const { return textColor_; }
    void SetTextColor(int32_t color) { textColor_ = color; }
    float Scale() const { return scale_; }
    void SetScale(float scale) { scale_ = scale; }
    const std::shared_ptr<pelta::Seb>& Seb() const { return seb_; }
    void SetSeb(std::shared_ptr<pelta::Seb> seb) { seb_ = std::move(seb); } // none: no frame
    int32_t FontSize() const { return fontSize_; }
    void SetFontSize(int32_t size) { fontSize_ = size; }
    // A wider text gets a smaller font; 0: never.
    int32_t WidthMax() const { return widthMax_; }
    void SetWidthMax(int32_t width) { widthMax_ = width; }
    int32_t Frame() const { return frame_; }
    void SetFrame(int32_t frame) { frame_ = frame; }
    void SetTail(bool show) { isTail_ = show; }
    void SetShadow(bool show, int32_t color);

    // Room around the text, in pixels, and what is drawn into it.
    void SetSpace(int32_t left, int32_t right, int32_t top, int32_t bottom, BalloonRender render = nullptr);
    // Room with a picture on either side, which gives that side its width.
    void SetSpace(std::shared_ptr<pelta::Seb> left, int32_t leftFrame, std::shared_ptr<pelta::Seb> right,
                  int32_t rightFrame, int32_t top, int32_t bottom, BalloonRender render = nullptr);

    // An area that the balloon must not cover. It gives up one of its sides for it, or else isn't drawn.
    void AddMask(int32_t x, int32_t y, int32_t width, int32_t height);
    void SetClip(float x, float y, float width, float height);

    // How far the balloon reaches to either side of its tail, in the size that it is drawn in by itself.
    int32_t Reach(Graphics& g) const;

    // The matrix brings the clip and the masks into the drawing's coordinates. Drawn on an image, the balloon
    // appears whenever the image is drawn.
    void Draw(Graphics& g, float x, float y);
    void Draw(Graphics& g, float x, float y, const Matrix& matrix);

    // Tiles a frame's first sprite from the point on, whatever its own offset; -1: its own width or height.
    static void DrawRepeat(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                           const pelta::Seb& seb, int32_t frame);

private:
    struct Decoration {
        std::shared_ptr<pelta::Seb> Seb;
        int32_t Frame = 0;
    };
    // The balloon's measures, from its anchor point.
    struct Measures {
        int32_t LeftCorner = 0, RightCorner = 0, UpperCorner = 0, LowerCorner = 0; // widths and heights
        int32_t Left, Top, Right, Bottom;
        int32_t TextTop;
        float Side; // how far the text reaches over its room on either side
    };

    void DrawOnImage(Graphics& g, float x, float y) const;
    void DrawScaled(Graphics& g, float x, float y, float scale, const Matrix& matrix) const;
    Measures Measure(int32_t textWidth) const;
    std::optional<RectangleF> VisibleArea(const Measures& m, const Matrix& matrix, float scale) const;
    void DrawFrame(Graphics& g, const Measures& m) const;
    void DrawText(Graphics& g, StringView text, float x, float y) const;
    void DrawSides(Graphics& g, const Measures& m) const;

    String text_;
    int32_t textColor_;
    bool isShadow_ = true;
    int32_t shadowColor_ = COLOR_SHADOW;
    float scale_ = 1;
    std::shared_ptr<pelta::Seb> seb_;
    int32_t fontSize_ = 9;
    int32_t widthMax_ = 0;
    int32_t frame_ = 0;
    bool isTail_ = true;
    int32_t leftSpace_ = 0, rightSpace_ = 0, topSpace_ = 0, bottomSpace_ = 0;
    Decoration left_, right_;
    BalloonRender render_;
    std::vector<RectangleF> masks_;
    std::optional<RectangleF> clip_;
};

} // namespace pelta
