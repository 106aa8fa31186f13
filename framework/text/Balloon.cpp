/*
 * Draws a balloon above a point: a frame of tiled pieces, a text with an optional shadow, and
 * decorations at its sides. On the GUI, Draw goes straight to DrawScaled; on an image, DrawOnImage
 * records a copy, whose DrawScaled runs when the image is shown. DrawScaled chooses the font, has
 * Measure lay out the balloon around the point as origin, and has VisibleArea cut it by the clip
 * and the masks before anything is drawn. Clip and masks must therefore be in the coordinates that
 * the given matrix starts from.
 */
#include "framework/text/Balloon.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/RenderTasks.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/text/FittingSize.h"
#include "framework/text/Language.h"
#include "framework/text/TextLayout.h"
#include "framework/text/TextTag.h"

namespace pelta {
namespace {

// The frame animation's frames.
enum Part { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight, Tail };

// What a balloon may reach beyond its frame, with its decorations.
constexpr float Surroundings = 200;
constexpr int32_t SmallestFont = 5;

RectangleF Intersection(const RectangleF& a, const RectangleF& b) {
    RectangleF out{std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
                   std::min(a.bottom, b.bottom)};
    // Areas that don't meet give an empty one, not a negative size: 0 to 10 and 20 to 30 give left
    // 20 and right 10, and left becomes 10.
    out.left = std::min(out.left, out.right);
    out.top = std::min(out.top, out.bottom);
    return out;
}

// What of an image may show a balloon; none: all of it.
std::optional<Rect> ClipOn(const Graphics& g) {
    if (g.IsClipEnable()) {
        return g.GetClip();
    }
    const std::optional<RectF>& clip = g.GetImageClip();
    // A NaN in any of the four makes the sum NaN, so one test finds it; such a clip counts as
    // none.
    if (!clip || std::isnan(clip->X + clip->Y + clip->Width + clip->Height)) {
        return std::nullopt;
    }
    const RectangleF area = g.GetTransRect(clip->X, clip->Y, clip->Width, clip->Height);
    return Rect(ToInt(area.left), ToInt(area.top), ToInt(area.Width()), ToInt(area.Height()));
}

// Fitting the font and laying out the balloon both measure with this, so they agree on the width
// of a text with tags.
int32_t TextWidth(const Font& font, StringView text) {
    return HasTags(text) ? TextLayout::StringWidth(font, text) : font.StringWidth(text);
}

bool Spans(float begin, float end, float edge) {
    return begin <= edge && edge <= end;
}

// Takes the mask's area from the balloon's. Answers false where no side of the balloon stays free.
bool MakeWay(RectangleF& body, RectangleF& visible, const RectangleF& mask) {
    bool isLeft = mask.right < body.left, isRight = body.right < mask.left;
    bool isAbove = mask.bottom < body.top, isBelow = body.bottom < mask.top;
    if (isLeft || isRight || isAbove || isBelow) {
        // Beside the balloon, a mask only limits what reaches beyond the frame; off a corner, not even that.
        if (isLeft + isRight + isAbove + isBelow == 1) {
            // Each limit only ever tightens: with visible.left at -200, a mask that ends at -30
            // moves it to -30, and a later one that ends at -50 changes nothing.
            visible.left = isLeft ? std::max(visible.left, mask.right) : visible.left;
            visible.right = isRight ? std::min(visible.right, mask.left) : visible.right;
            visible.top = isAbove ? std::max(visible.top, mask.bottom) : visible.top;
            visible.bottom = isBelow ? std::min(visible.bottom, mask.top) : visible.bottom;
        }
        return true;
    }
    bool left = Spans(mask.left, mask.right, body.left), right = Spans(mask.left, mask.right, body.right);
    bool top = Spans(mask.top, mask.bottom, body.top), bottom = Spans(mask.top, mask.bottom, body.bottom);
    // A mask that spans three edges leaves one strip free. For a body from 0 to 100 across and 0
    // to 40 down, a mask from -10 to 110 and 30 to 60 spans left, right and bottom, so the body
    // now ends at 30. Four edges cover it all; two or fewer, as at a corner or across the middle,
    // leave no single strip, and the balloon is hidden.
    if (left + right + top + bottom != 3) {
        return false;
    }
    if (!bottom) {
        body.top = visible.top = mask.bottom;
    } else if (!top) {
        body.bottom = visible.bottom = mask.top;
    } else if (!left) {
        body.right = visible.right = mask.left;
    } else {
        body.left = visible.left = mask.right;
    }
    return true;
}

} // namespace

Balloon::Balloon(StringView text, int32_t color)
    : text_(text), textColor_(color), seb_(Peltalib::Balloon()) {}

String Balloon::Text() const {
    return Language::LT(text_, u"");
}

void Balloon::SetShadow(bool show, int32_t color) {
    isShadow_ = show;
    shadowColor_ = color;
}

void Balloon::SetSpace(int32_t left, int32_t right, int32_t top, int32_t bottom, BalloonRender render) {
    leftSpace_ = left;
    rightSpace_ = right;
    topSpace_ = top;
    bottomSpace_ = bottom;
    render_ = std::move(render);
    // Decorations of an earlier call go, as their widths no longer match the spaces.
    left_ = right_ = {};
}

void Balloon::SetSpace(std::shared_ptr<pelta::Seb> left, int32_t leftFrame, std::shared_ptr<pelta::Seb> right,
                       int32_t rightFrame, int32_t top, int32_t bottom, BalloonRender render) {
    // One unit more than the image keeps it off the text; without an image there is no space at
    // all.
    int32_t leftWidth = left ? left->GetBRect(leftFrame).Width + 1 : 0;
    int32_t rightWidth = right ? right->GetBRect(rightFrame).Width + 1 : 0;
    // Has to come before the decorations are set, because it empties both.
    SetSpace(leftWidth, rightWidth, top, bottom, std::move(render));
    left_ = {std::move(left), leftFrame};
    right_ = {std::move(right), rightFrame};
}

void Balloon::AddMask(int32_t x, int32_t y, int32_t width, int32_t height) {
    masks_.push_back({float(x), float(y), float(x + width), float(y + height)});
}

void Balloon::SetClip(float x, float y, float width, float height) {
    clip_ = RectangleF{x, y, x + width, y + height};
}

void Balloon::Draw(Graphics& g, float x, float y) {
    Draw(g, x, y, Matrix());
}

void Balloon::Draw(Graphics& g, float x, float y, const Matrix& matrix) {
    if (g.IsGUI()) {
        DrawScaled(g, x, y, scale_, matrix);
    } else {
        DrawOnImage(g, x, y);
    }
    // Counts calls of Draw, not time. A copy recorded on an image was taken before this step and
    // keeps its number however often it is shown.
    frame_++;
}

// The image keeps a copy, which is drawn over it wherever the image is shown.
void Balloon::DrawOnImage(Graphics& g, float x, float y) const {
    // Taken before RenderMatrix is set up, so the clip is reckoned with the context as the caller
    // left it.
    const std::optional<Rect> clip = ClipOn(g);
    Graphics::RenderMatrix there(g, x, y);
    // The copy is as large as this context draws it.
    constexpr float Width = 60, Height = 20;
    RectangleF area = g.GetTransRect(0, 0, Width, Height);
    // Later changes to this balloon's text, clip or masks don't reach the copy, and the recorded
    // function keeps it alive.
    auto copy = std::make_shared<Balloon>(*this);
    // The smaller ratio counts: if 60 by 20 comes out as 120 by 30, the ratios are 2 and 1.5, and
    // the copy is scaled by 1.5.
    copy->scale_ *= std::min(area.Width() / Width, area.Height() / Height);
    if (clip) {
        copy->SetClip(float(clip->X), float(clip->Y), float(clip->Width), float(clip->Height));
    }
    auto point = g.GetTransPoint(x, y);
    g.Recorded().Balloons.push_back(
        {point.x, point.y,
         [copy, point](Graphics& screen, float left, float top, float zoom) {
             // The clip and the masks are areas of the image.
             Matrix place =
                 Matrix::Translate(-point.x, -point.y).PostScale(zoom, zoom).PostTranslate(left, top);
             // The scales multiply: a copy at 1.5 on an image shown at zoom 2 is drawn at 3. The
             // matrix takes the balloon's point on the image to left and top, so a mask edge 10 to
             // its right lands 20 to the right of left.
             copy->DrawScaled(screen, left, top, copy->scale_ * zoom, place);
         },
         1, copy});
}

void Balloon::DrawScaled(Graphics& g, float x, float y, float scale, const Matrix& matrix) const {
    // The shared pointer has to live to the end of the method, since text is only a view of its
    // string.
    std::shared_ptr<const String> shared = Language::SharedText(text_, true);
    StringView text = *shared;
    g.PushMatrix(Matrix::Scale(scale, scale));
    g.BeginLocalCoordination(x, y);
    const float room = scale * float(widthMax_);
    g.PushFont(room > 0 ? FittingSize(g.GetFont(), text, fontSize_, SmallestFont, room, TextWidth)
                        : fontSize_);
    // Undoes the three pushes in reverse order, also on the early return below and when drawing
    // throws.
    Finally restore([&] {
        g.PopFont();
        g.EndLocalCoordination();
        g.PopMatrix();
    });
    Measures m = Measure(TextWidth(g.GetFont(), text));
    Matrix inner = matrix;
    // Clip and masks are brought to the balloon's own units: with x at 100 and a scale of 2, an
    // edge that the matrix puts at 140 becomes 20.
    std::optional<RectangleF> area =
        VisibleArea(m, inner.PostTranslate(-x, -y).PostScale(1 / scale, 1 / scale), scale);
    if (!area) {
        return;
    }
    g.ClipRect(area->left, area->top, area->Width(), area->Height(), true);
    // Declared after restore and so run before it: the clip goes before the font and the matrix
    // do.
    Finally unclip([&] { g.PopClip(); });
    DrawFrame(g, m);
    // A font of size 9 sits at TextTop; one that was fitted down to 5 moves 2 units lower, which
    // keeps it in the middle of the line.
    DrawText(g, text, float(m.Left + m.LeftCorner + leftSpace_) - m.Side,
             float(m.TextTop) + float(9 - g.GetFont().GetSize()) * 0.5f);
    DrawSides(g, m);
}

// Measures in the balloon's own units with the full font size, without scale_ or the fitting to
// widthMax_. Left is negative, so its opposite is compared with Right.
int32_t Balloon::Reach(Graphics& g) const {
    g.PushFont(fontSize_);
    const Finally restore([&g] { g.PopFont(); });
    const Measures m = Measure(TextWidth(g.GetFont(), *Language::SharedText(text_, true)));
    return std::max(-m.Left, m.Right);
}

Balloon::Measures Balloon::Measure(int32_t textWidth) const {
    Measures m;
    if (seb_) {
        m.LeftCorner = seb_->GetBRect(TopLeft).Width;
        m.RightCorner = seb_->GetBRect(TopRight).Width;
        m.UpperCorner = seb_->GetBRect(TopLeft).Height;
        m.LowerCorner = seb_->GetBRect(BottomLeft).Height;
    }
    // Even and never negative: a text of 50 gives 46, one of 51 gives 48, and one of 0 gives 0.
    // What is missing is shared out in Side, 2 for the text of 50, by which the text reaches into
    // the corners on both sides.
    int32_t inner = std::max((textWidth - 3) / 2 * 2, 0);
    int32_t width = m.LeftCorner + inner + m.RightCorner + leftSpace_ + rightSpace_;
    // With corners of 8 and an inner width of 46, the width is 62, and the balloon goes from -32
    // to 30.
    m.Left = -(width / 2) - 1;
    m.Right = m.Left + width;
    // The tail takes the last two rows.
    m.Bottom = -2;
    m.Top = m.Bottom - (m.UpperCorner + m.LowerCorner + topSpace_ + bottomSpace_);
    m.TextTop = m.Top + 4 + topSpace_;
    m.Side = float(textWidth - inner) * 0.5f;
    return m;
}

// What the clip and the masks leave, none when they hide the balloon. The matrix brings them into its own
// coordinates.
std::optional<RectangleF> Balloon::VisibleArea(const Measures& m, const Matrix& matrix, float scale) const {
    // Only two opposite corners are mapped, which is enough for a matrix that moves and scales.
    auto convert = [&](RectangleF area) {
        matrix.MapPoints(area.left, area.top);
        matrix.MapPoints(area.right, area.bottom);
        return area;
    };
    // With a tail the body reaches down to the point itself, so a mask over the tail alone touches
    // it too.
    RectangleF body{float(m.Left), float(m.Top), float(m.Right), isTail_ ? 0 : float(m.Bottom)};
    float around = Surroundings * scale;
    RectangleF visible{body.left - around, body.top - around, body.right + around, body.bottom + around};
    if (clip_) {
        visible = Intersection(visible, convert(*clip_));
        // The body is cut to the clip first, so masks are judged by what still shows of the
        // balloon.
        body = Intersection(body, visible);
    }
    bool hidden = false;
    for (const RectangleF& mask : masks_) {
        // Each mask meets the body that the ones before it left, so their order can matter. The
        // body serves this test alone; the frame isn't laid out again, only clipped to the visible
        // area.
        hidden |= !MakeWay(body, visible, convert(mask));
    }
    return hidden ? std::nullopt : std::optional(visible);
}

void Balloon::DrawRepeat(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                         const pelta::Seb& seb, int32_t frame) {
    const Rect sprite = seb.GetBRect(frame, 0);
    // Taking off the sprite's own offset puts its upper left corner at x and y.
    seb.DrawRepeat(g, float(x - sprite.X), float(y - sprite.Y), width, height, frame);
}

void Balloon::DrawFrame(Graphics& g, const Measures& m) const {
    if (!seb_) {
        return;
    }
    // The corners are drawn whole and the edges fill the gaps between them; an edge passes -1 for
    // the direction in which it isn't stretched.
    int32_t left = m.Left + m.LeftCorner, right = m.Right - m.RightCorner;
    int32_t top = m.Top + m.UpperCorner, bottom = m.Bottom - m.LowerCorner;
    auto whole = [&](int32_t x, int32_t y, Part part) { seb_->Draw(g, float(x), float(y), part); };
    auto tiled = [&](int32_t x, int32_t y, int32_t width, int32_t height, Part part) {
        DrawRepeat(g, x, y, width, height, *seb_, part);
    };
    whole(m.Left, m.Top, TopLeft);
    tiled(left, m.Top, right - left, -1, Top);
    whole(right, m.Top, TopRight);
    tiled(m.Left, top, -1, bottom - top, Left);
    tiled(left, top, right - left, bottom - top, Centre);
    tiled(right, top, -1, bottom - top, Right);
    whole(m.Left, bottom, BottomLeft);
    tiled(left, bottom, right - left, -1, Bottom);
    whole(right, bottom, BottomRight);
    // Comes last, so that the tail lies over the bottom edge.
    if (isTail_) {
        whole(-5, -6, Tail);
    }
}

void Balloon::DrawText(Graphics& g, StringView text, float x, float y) const {
    auto draw = [&](StringView t, float top) {
        if (HasTags(t)) {
            g.DrawString2(t, x, top);
        } else {
            g.DrawString(t, x, top);
        }
    };
    if (isShadow_) {
        bool pictures = TextLayout::IsPictographVisible();
        // The shadow pass leaves out pictographs, and the next step but one takes out colour tags,
        // which would override the shadow's colour. The old setting is back at the end of this
        // block, before the text itself is drawn.
        TextLayout::SetPictographVisible(false);
        Finally restore([&] { TextLayout::SetPictographVisible(pictures); });
        g.SetColor(shadowColor_);
        String plain = TextLayout::RemoveColorTag(text);
        draw(plain, y + 0.5f);
        // A second pass halfway between shadow and text thickens the shadow; weak devices are
        // spared it.
        if (!PeltaPlugin::IsWeakDrawDevice()) {
            draw(plain, y + 0.25f);
        }
    }
    g.SetColor(textColor_);
    draw(text, y);
}

void Balloon::DrawSides(Graphics& g, const Measures& m) const {
    float textTop = float(m.TextTop), fontHeight = float(g.GetFont().GetHeight());
    // Side widens the span beyond the inner edges of the corners, so that the left space begins
    // where DrawText's text would begin without it.
    float left = float(m.Left + m.LeftCorner) - m.Side, right = float(m.Right - m.RightCorner) + m.Side;
    auto draw = [&](const Decoration& side, float x) {
        if (side.Seb) {
            Rect area = side.Seb->GetBRect(side.Frame);
            // Centres the image on the line of text: with a font height of 10 and an image 16
            // high, it starts 3 above the text's top.
            side.Seb->Draw(g, x - float(area.X),
                           textTop - float(area.Y) + (fontHeight - float(area.Height)) * 0.5f, side.Frame,
                           -1);
        }
    };
    draw(left_, left);
    // The space is one unit wider than the image, so a width of 12 and a space of 13 start it at
    // right - 12, and it ends exactly at right.
    draw(right_, right - float(rightSpace_) + 1);
    if (render_) {
        float top = float(m.Top + m.UpperCorner - 4), bottom = float(m.Bottom - m.LowerCorner + 5);
        // The callback draws inside the same clip and scale, and gets the two side spaces as areas
        // that reach a little into the upper and lower corners' rows.
        render_(g, textTop, {left, top, left + float(leftSpace_), bottom},
                {right - float(rightSpace_), top, right, bottom}, frame_);
    }
}

} // namespace pelta
