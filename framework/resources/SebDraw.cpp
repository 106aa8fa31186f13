/*
 * Draws animations: layers or whole frames as they are, and sprites or sets of parts that fill a
 * given size. The public methods settle the frame, the layers and the origin, then hand sprites to
 * a Painter, which picks the pictures and either draws a sprite with its blend and flip modes or
 * fills an area with it. Such an area is cut into pieces along each axis on its own. Bands and
 * windows first work out where their parts begin, then fill what lies between the ends.
 */
#include "framework/core/Color.h"
#include "framework/core/Log.h"
#include "framework/graphics/AtPoint.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"

namespace pelta {
namespace {

// The sprite's blend mode, as strong as its colour and what the context already draws translucent.
class Blended {
public:
    // Remembers whether it pushed, so that the destructor pops just as often; a Blend outside 1 to
    // 3 leaves the context as it is.
    Blended(Graphics& g, const Sprite& sprite) : g_(g), pushed_(sprite.Blend >= 1 && sprite.Blend <= 3) {
        if (pushed_) {
            int32_t strength = Color(sprite.Color).A();
            if (g.GetRenderMode().Operator == Graphics::OP_REPL) {
                // Inside a context that is itself translucent both strengths count: 128 under a
                // SrcRatio of 128 becomes 128 * 128 / 255 = 64. Under other operators the sprite's
                // own strength stands.
                strength = strength * g.GetRenderMode().SrcRatio / 255;
            }
            // Mode 1 mixes: at strength 128 what lies beneath keeps 127 of 255. Modes 2 and 3 add
            // to it or take from it while it keeps its full strength.
            g.PushRenderMode(sprite.Blend == 3 ? Graphics::OP_SUB : Graphics::OP_ADD, strength,
                             sprite.Blend == 1 ? 255 - strength : 255);
        }
    }
    ~Blended() {
        if (pushed_) {
            g_.PopRenderMode();
        }
    }
    Blended(const Blended&) = delete;

private:
    Graphics& g_;
    bool pushed_;
};

// A blended sprite's alpha has already gone into the render mode as its strength; left in the
// colour too, it could count twice. Without a blend mode the shape is simply opaque.
int32_t Opaque(int32_t color) {
    return int32_t(uint32_t(color) | 0xFF000000);
}

// Along one axis: which part of the span a piece of the sprite covers.
struct Piece {
    float At, Length;
    int32_t Source, SourceLength;
};

// The piece that begins at a point of the span.
Piece PieceAt(float at, float span, int32_t size, Seb::WrapModes wrap) {
    // The point must lie before the end of the span, so that the piece has a length and the loops
    // in Fill get on.
    float left = span - at;
    float cut = std::min(float(size), left);
    // The small addition keeps a cut of 7.9999 at 8 pixels in spite of rounding, and a cut of 0.4
    // still takes one pixel instead of none.
    int32_t pixels = std::max(1, int32_t(cut + 0.001f));
    switch (wrap) {
    case Seb::WrapModes::Repeat:
        return {at, cut, 0, pixels};
    case Seb::WrapModes::Scale:
        return {at, left, 0, size};
    case Seb::WrapModes::Clamp:
        // A size of 10 over a span of 25: ten pixels as they are, then the last one, pixel 9,
        // stretched over the other 15.
        return at == 0 ? Piece{0, cut, 0, pixels} : Piece{at, left, size - 1, 1};
    default:
        // A span of 6 shows 6 of 10 pixels unscaled; a span of 25 shows all 10 stretched over it.
        return {at, left, 0, pixels};
    }
}

// Draws sprites with the pictures given, or else those of their animation's set.
class Painter {
public:
    Painter(Graphics& g, const Seb& seb, const SebImages* images = nullptr) : g_(g), seb_(seb) {
        if (images) {
            // Given pictures take the place of the set's, which isn't even looked up then. With
            // neither, shapes are still drawn and pictures are not.
            images_.emplace(*images);
        } else if ((set_ = seb.Resource.lock())) {
            images_.emplace(set_->img, set_->CustomImages);
        }
    }

    void Draw(float x, float y, const Sprite& sprite) const {
        if (!sprite.IsVisible()) {
            return;
        }
        x += float(sprite.X);
        y += float(sprite.Y);
        float width = float(sprite.W), height = float(sprite.H);
        // Lives until the method returns, so the mode is taken back after the shapes' early
        // returns too.
        Blended blended(g_, sprite);
        switch (sprite.TexId) {
        case Sprite::TEXID_FRECT:
            return g_.FillRect(x, y, width, height, Opaque(sprite.Color));
        case Sprite::TEXID_RECT:
            return g_.DrawRect(x, y, width, height, Opaque(sprite.Color));
        case Sprite::TEXID_LINE:
            return g_.DrawLine(x, y, x + width, y + height, 1, Opaque(sprite.Color));
        }
        if (const auto& image = GetImage(sprite.TexId)) {
            int32_t flip = (sprite.ReverseU ? Graphics::FLIP_HORIZONTAL : 0) +
                           (sprite.ReverseV ? Graphics::FLIP_VERTICAL : 0);
            g_.SetFlipMode(flip);
            g_.DrawImage(image, x, y, sprite.U, sprite.V, sprite.W, sprite.H);
            // The flip mode belongs to the context and would otherwise mirror what is drawn next.
            g_.SetFlipMode(Graphics::FLIP_NONE);
        }
    }

    // Fills an area from the sprite's place on with a picture's piece or a filled rectangle.
    void Fill(float x, float y, const Sprite& sprite, float width, float height, Seb::WrapModes horizontal,
              Seb::WrapModes vertical) const {
        // A size of 0 would make tiles of length 0, and the loops below would never end.
        if (sprite.W <= 0 || sprite.H <= 0) {
            return;
        }
        x += float(sprite.X);
        y += float(sprite.Y);
        for (float top = 0; top < height;) {
            Piece row = PieceAt(top, height, sprite.H, vertical);
            for (float left = 0; left < width;) {
                Piece column = PieceAt(left, width, sprite.W, horizontal);
                DrawPiece(x, y, sprite, column, row);
                left += column.Length;
            }
            top += row.Length;
        }
    }

private:
    void DrawPiece(float x, float y, const Sprite& sprite, const Piece& column, const Piece& row) const {
        x += column.At;
        y += row.At;
        if (sprite.TexId == Sprite::TEXID_FRECT) {
            g_.FillRect(x, y, column.Length, row.Length, Opaque(sprite.Color));
        } else if (const auto& image = GetImage(sprite.TexId)) {
            g_.DrawScaledImage(image, x, y, column.Length, row.Length, sprite.U + column.Source,
                               sprite.V + row.Source, column.SourceLength, row.SourceLength);
        }
    }

    const std::shared_ptr<Image>& GetImage(int32_t texId) const {
        static const std::shared_ptr<Image> none;
        if (!images_ || texId < 0) {
            return none;
        }
        const std::shared_ptr<Image>& image = images_->Get(texId);
        // An empty place within the list is passed over in silence; only an id past its end is
        // reported.
        if (!image && texId >= int32_t(images_->Count())) {
            seb_.ReportMissingImage(texId, images_->Count());
        }
        return image;
    }

    Graphics& g_;
    const Seb& seb_;
    std::shared_ptr<ResourceManager> set_; // holds its pictures
    std::optional<SebImages> images_;
};

struct Axis {
    int32_t Sprite::*At;
    int32_t Sprite::*Size;
};
// DrawBand tells a row from a column by the address of this constant, so pass these two themselves
// and no copies.
constexpr Axis Horizontal{&Sprite::X, &Sprite::W};
constexpr Axis Vertical{&Sprite::Y, &Sprite::H};

// The parts of a band or a window. As frames, each is placed from where it will be drawn; as layers, they lie
// as in a whole picture, and their places there say nothing about the size to be drawn.
class Parts {
public:
    static Parts OfFrames(const Seb& seb, int32_t head) { return {seb, head, 0, 1, 0}; }
    static Parts OfLayers(const Seb& seb, int32_t frame, int32_t head) { return {seb, frame, head, 0, 1}; }

    // For part 4 from head 10 on, this is layer 0 of frame 14, or layer 14 of the one frame.
    Sprite operator[](int32_t i) const {
        return seb_.GetSprite(frame_ + i * frameStep_, layer_ + i * layerStep_);
    }
    bool AreLayers() const { return layerStep_ != 0; }
    const Seb& Owner() const { return seb_; }

    // Where the first, the middle and the last part begin that fill a size along an axis.
    std::array<int32_t, 3> Divide(int32_t first, int32_t last, int32_t size, const Axis& axis) const {
        Sprite head = (*this)[first], tail = (*this)[last];
        int32_t begin = head.*axis.At;
        // Example with ends of 8 and a size of 100: where the first part lies at 0, the last
        // begins at 92; where it lies at -8, the three begin at -8, 0 and 100. A size of 10 still
        // puts the last part at 8, right behind the first.
        int32_t end = begin < 0 ? size : std::max(size - tail.*axis.Size, head.*axis.Size);
        if (AreLayers()) {
            begin = std::min(begin, 0);
        } else {
            // A frame's tail has its own offset from there. A layer's tail has its place in the
            // whole picture, which would push it out by that much.
            end += tail.*axis.At;
        }
        return {begin, begin + head.*axis.Size, end};
    }
    // Where a part begins, which is the i-th of them along the axis. Between ends that hang out, a layer
    // keeps its own offset.
    int32_t Place(const Sprite& part, const std::array<int32_t, 3>& at, size_t i, const Axis& axis) const {
        // With the inside beginning at 0 and the middle layer's own X at 2, the middle is put at
        // 2; in the other cases its place in the picture is dropped.
        bool offset = AreLayers() && i == 1 && (*this)[0].*axis.At < 0;
        return at[i] + (offset ? part.*axis.At : 0);
    }

private:
    Parts(const Seb& seb, int32_t frame, int32_t layer, int32_t frameStep, int32_t layerStep)
        : seb_(seb), frame_(frame), layer_(layer), frameStep_(frameStep), layerStep_(layerStep) {}

    const Seb& seb_;
    int32_t frame_, layer_, frameStep_, layerStep_;
};

// Three parts in a row or a column. With a thickness, all are stretched to it across; -1: to that of the
// middle one.
void DrawBand(Graphics& g, float x, float y, const Parts& parts, const Axis& axis, int32_t length,
              std::optional<int32_t> thickness = {}) {
    using enum Seb::WrapModes;
    AtPoint place(g, x, y);
    Painter painter(g, parts.Owner());
    bool isRow = &axis == &Horizontal;
    const Axis& across = isRow ? Vertical : Horizontal;
    std::array<int32_t, 3> at = parts.Divide(0, 2, length, axis);
    // The middle comes first, so that the ends lie over it where they overlap.
    for (int32_t i : {1, 0, 2}) {
        Sprite part = parts[i];
        part.*axis.At = parts.Place(part, at, size_t(i), axis);
        if (parts.AreLayers()) {
            // A layer's place across the band is again that in the whole picture; the band is to
            // begin at the point, so it is dropped.
            part.*across.At = 0;
        }
        if (i != 1 && !thickness) {
            painter.Draw(x, y, part);
            continue;
        }
        float size = float(i == 1 ? at[2] - at[1] : part.*axis.Size);
        float thick = float(!thickness         ? part.*across.Size
                            : *thickness == -1 ? parts[1].*across.Size
                                               : *thickness);
        if (isRow) {
            painter.Fill(x, y, part, size, thick, Repeat, Scale);
        } else {
            painter.Fill(x, y, part, thick, size, Scale, Repeat);
        }
    }
}

// Nine parts, row by row. The rows' ends lie over the sides.
void DrawWindow(Graphics& g, float x, float y, const Parts& parts, int32_t width, int32_t height) {
    AtPoint place(g, x, y);
    Painter painter(g, parts.Owner());
    // The corner parts 0, 2 and 6 alone set the grid; the other parts are fitted to it, wherever
    // they lie themselves.
    std::array<int32_t, 3> columns = parts.Divide(0, 2, width, Horizontal);
    std::array<int32_t, 3> rows = parts.Divide(0, 6, height, Vertical);
    for (int32_t i : {3, 4, 5, 1, 0, 2, 7, 6, 8}) {
        size_t column = size_t(i % 3), row = size_t(i / 3);
        Sprite part = parts[i];
        part.X = parts.Place(part, columns, column, Horizontal);
        part.Y = parts.Place(part, rows, row, Vertical);
        if (column != 1 && row != 1) {
            painter.Draw(x, y, part);
        } else {
            painter.Fill(x, y, part, float(column == 1 ? columns[2] - columns[1] : part.W),
                         float(row == 1 ? rows[2] - rows[1] : part.H), Seb::WrapModes::Repeat,
                         Seb::WrapModes::Repeat);
        }
    }
}

float SpanOf(float given, int32_t size, Seb::WrapModes wrap) {
    // Asked before the ratio, or -1 would count as a percentage. A ratio of 50 makes a size of 40
    // a span of 20.
    if (given == -1) {
        return float(size);
    }
    return wrap == Seb::WrapModes::Ratio ? float(size) * given / 100 : given;
}

} // namespace

platform::Color Seb::GetPixel(int32_t frame, int32_t layer, int32_t x, int32_t y) const {
    Sprite sprite = GetSprite(frame, layer);
    auto set = Resource.lock();
    auto image = set ? set->GetImage(sprite.TexId) : nullptr;
    return image ? image->GetPixel(sprite.U + x, sprite.V + y) : platform::Color{0, 0, 0, 1};
}

void Seb::ReportMissingImage(int32_t texId, size_t images) const {
    // Sets the flag and asks for its old value in one step, so only the first call gets to the
    // log.
    if (!std::exchange(reportedImage_, true)) {
        Log::Info(Text(name_, u" のテクスチャIDが画像配列の範囲外を指しています。", texId, u'/', images));
    }
}

int32_t Seb::WrapFrame(int32_t frame) const {
    // The mirroring is kept apart from the round: with 5 frames, 10012 becomes 10000 + 12 % 5 =
    // 10002. Without frames the remainder would divide by 0.
    return GetMaxFrame() == 0 ? frame : frame / 10000 * 10000 + frame % 10000 % GetMaxFrame();
}

void Seb::DrawLayers(Graphics& g, float x, float y, int32_t frame, int32_t first, int32_t end,
                     const SebImages* images) const {
    AtPoint place(g, x, y);
    Painter painter(g, *this, images);
    // With -1 the end isn't looked at, so callers may pass layer + 1 = 0 for it.
    const bool all = first == -1;
    for (int32_t layer = all ? 0 : first; layer < (all ? GetLayersNum() : end); layer++) {
        painter.Draw(x, y, GetSprite(frame, layer));
    }
}

void Seb::DrawFrame(Graphics& g, float x, float y, int32_t frame, int32_t layer) const {
    DrawLayers(g, x, y, frame, layer, layer + 1);
}

void Seb::DrawFrame(Graphics& g, float x, float y, const SebImages& images, int32_t frame,
                    int32_t layer) const {
    DrawLayers(g, x, y, frame, layer, layer + 1, &images);
}

void Seb::Draw(Graphics& g, float x, float y) {
    // DrawnFrame makes the animation count as drawn, which is why this method isn't const.
    DrawFrame(g, x, y, DrawnFrame());
}

void Seb::Draw(Graphics& g, float x, float y, const SebImages& images, int32_t layer) {
    DrawFrame(g, x, y, images, DrawnFrame(), layer);
}

void Seb::Draw(Graphics& g, float x, float y, const SebImages& images, const Sprite& sprite) const {
    AtPoint place(g, x, y);
    Painter(g, *this, &images).Draw(x, y, sprite);
}

void Seb::Draw(Graphics& g, float x, float y, int32_t frame, int32_t layer) const {
    DrawFrame(g, x, y, WrapFrame(frame), layer);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t anchor) {
    DrawAnchor(g, x, y, DrawnFrame(), anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t anchor) const {
    DrawAnchor(g, x, y, frame, -1, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t layer, int32_t anchor) const {
    DrawLayersAnchor(g, x, y, WrapFrame(frame), layer, layer + 1, anchor);
}

PointF Seb::GetAnchorPosition(float x, float y, int32_t frame, int32_t anchor) const {
    Rect area = GetBRect(frame);
    // An area from -10 on and an x of 100 give 110: with the origin there, the area's left edge
    // lies at 100. Without a horizontal anchor x is passed on as it is.
    float left = anchor & Graphics::ANCHOR_HORIZONTAL ? x - float(area.X) : x;
    float top = anchor & Graphics::ANCHOR_VERTICAL ? y - float(area.Y) : y;
    auto corner = Graphics::GetAnchorPositionF(left, top, float(area.Width), float(area.Height), anchor);
    return PointF(corner.x, corner.y);
}

void Seb::DrawLayersAnchor(Graphics& g, float x, float y, int32_t frame, int32_t first, int32_t end,
                           int32_t anchor) const {
    AtPoint place(g, x, y);
    PointF origin = GetAnchorPosition(x, y, frame, anchor);
    DrawLayers(g, origin.X, origin.Y, frame, first, end);
}

void Seb::DrawRatio(Graphics& g, float x, float y, int32_t widthRatio, int32_t heightRatio,
                    int32_t frame) const {
    for (int32_t layer = 0; layer < GetLayersNum(); layer++) {
        DrawRatioLayer(g, x, y, widthRatio, heightRatio, frame, layer);
    }
}
void Seb::DrawRatioLayer(Graphics& g, float x, float y, int32_t widthRatio, int32_t heightRatio,
                         int32_t frame, int32_t layer) const {
    // Lets nothing negative through, as a product of -1 would mean the sprite's own size further
    // on.
    if (widthRatio > 0 && heightRatio > 0) {
        Sprite sprite = GetSprite(frame, layer);
        // Tiles or cuts and doesn't shrink: 50 percent of a width of 15 is 750 / 100 = 7, the left
        // 7 pixels; 200 percent is the sprite twice.
        DrawRepeatLayer(g, x, y, sprite.W * widthRatio / 100, sprite.H * heightRatio / 100, frame, layer);
    }
}
void Seb::DrawRepeat(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame) const {
    DrawRepeatLayer(g, x, y, width, height, frame, 0);
}
void Seb::DrawRepeatLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                          int32_t layer) const {
    DrawRectLayer(g, x, y, float(width), float(height), frame, layer, WrapModes::Repeat, WrapModes::Repeat);
}
void Seb::DrawRect(Graphics& g, float x, float y, float width, float height, int32_t frame,
                   WrapModes horizontal, WrapModes vertical) const {
    DrawRectLayer(g, x, y, width, height, frame, 0, horizontal, vertical);
}
void Seb::DrawRectLayer(Graphics& g, float x, float y, float width, float height, int32_t frame,
                        int32_t layer, WrapModes horizontal, WrapModes vertical) const {
    AtPoint place(g, x, y);
    Sprite sprite = GetSprite(frame, layer);
    Painter(g, *this).Fill(x, y, sprite, SpanOf(width, sprite.W, horizontal),
                           SpanOf(height, sprite.H, vertical), horizontal, vertical);
}

void Seb::DrawRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) const {
    DrawWindow(g, x, y, Parts::OfFrames(*this, head), width, height);
}
void Seb::DrawRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                        int32_t headLayer) const {
    DrawWindow(g, x, y, Parts::OfLayers(*this, frame, headLayer), width, height);
}
void Seb::DrawHorizontal(Graphics& g, float x, float y, int32_t width, int32_t head) const {
    // No thickness is given, so the ends are drawn as they are and only the middle is filled.
    DrawBand(g, x, y, Parts::OfFrames(*this, head), Horizontal, width);
}
void Seb::DrawHorizontalLayer(Graphics& g, float x, float y, int32_t width, int32_t frame,
                              int32_t headLayer) const {
    DrawBand(g, x, y, Parts::OfLayers(*this, frame, headLayer), Horizontal, width);
}
void Seb::DrawVertical(Graphics& g, float x, float y, int32_t height, int32_t head) const {
    DrawBand(g, x, y, Parts::OfFrames(*this, head), Vertical, height);
}
void Seb::DrawVerticalLayer(Graphics& g, float x, float y, int32_t height, int32_t frame,
                            int32_t headLayer) const {
    DrawBand(g, x, y, Parts::OfLayers(*this, frame, headLayer), Vertical, height);
}
void Seb::DrawHorizontalRect(Graphics& g, float x, float y, int32_t width, int32_t height,
                             int32_t head) const {
    // The height goes in as a thickness even when it is -1, so the ends are filled as well.
    DrawBand(g, x, y, Parts::OfFrames(*this, head), Horizontal, width, height);
}
void Seb::DrawHorizontalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                                  int32_t headLayer) const {
    DrawBand(g, x, y, Parts::OfLayers(*this, frame, headLayer), Horizontal, width, height);
}
void Seb::DrawVerticalRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) const {
    // In a column the height is the length and the width the thickness, hence the changed order.
    DrawBand(g, x, y, Parts::OfFrames(*this, head), Vertical, height, width);
}
void Seb::DrawVerticalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                                int32_t headLayer) const {
    DrawBand(g, x, y, Parts::OfLayers(*this, frame, headLayer), Vertical, height, width);
}

} // namespace pelta
