/*
 * Draws composite pieces on top of Paint and Graphics: framed boxes, scroll bars, a meter, and
 * pictures taken from Seb animations. Both directions of scroll bar share one routine that thinks
 * in lengths along and across the bar, and take their thumb from Paint::FindThumb. The animation
 * methods walk the layers of a frame through ForPictures and differ in how they change each sprite
 * before it is drawn. BeginTempRender and EndTempRender squeeze what is drawn between them when
 * the soft keys leave less than 240 pixels, and have to be called as a pair.
 */
#include "game/view/PaintKit.h"

#include <algorithm>

#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "game/view/GameView.h"

namespace game {

using namespace pelta;

// Boxes

void PaintKit::DrawArcRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t r) {
    // Right and bottom are the places of the last lines, so the outline covers one pixel more than
    // width and height. DrawFillArcRect passes both less 1 for that reason.
    const float left = float(x), top = float(y), right = float(x + width), bottom = float(y + height),
                round = float(r), size = 2 * round;
    g.DrawLine(left, top + round, left, bottom - round);
    g.DrawLine(right, top + round, right, bottom - round);
    g.DrawLine(left + round, top, right - round, top);
    g.DrawLine(left + round, bottom, right - round, bottom);
    // The corners end in the middle of the lines, which are a pixel wide.
    const auto corner = [&g, size](float cornerX, float cornerY, float angle) {
        g.DrawArc(cornerX, cornerY, size + 1, size + 1, angle, 90, 1);
    };
    // The angles begin at the right and run against the clock, a quarter each: 0 is the upper
    // right corner, 90 the upper left, 180 the lower left and 270 the lower right.
    corner(right - size, top, 0);
    corner(left, top, 90);
    corner(left, bottom - size, 180);
    corner(right - size, bottom - size, 270);
}

void PaintKit::DrawFillArcRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t r,
                               int32_t fill, int32_t line) {
    g.SetColor(fill);
    // The filling keeps a pixel away from the edge on every side: for x 10 and width 20 it covers
    // 11 to 28, and the line lies on 10 and 29. The line's colour stays set afterwards.
    FillArcRect(g, x + 1, y + 1, width - 2, height - 2, r);
    g.SetColor(line);
    DrawArcRect(g, x, y, width - 1, height - 1, r);
}

void PaintKit::Draw3DBox(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                         const BoxColors& colors) {
    // Light above and on the left with dark below and on the right makes the box look raised;
    // swapped colours make it look pressed in. The upright strips begin a row later because the
    // level ones already cover the corners. The face is 4 pixels smaller than the box, which
    // therefore has to be at least that large.
    const float left = float(x), top = float(y), across = float(width), down = float(height);
    g.DrawRect2(left, top, across, down, colors.outline);
    g.FillRect(left + 1, top + 1, across - 2, 1, colors.light);
    g.FillRect(left + 1, top + 2, 1, down - 4, colors.light);
    g.FillRect(left + 1, top + down - 2, across - 2, 1, colors.dark);
    g.FillRect(left + across - 2, top + 2, 1, down - 4, colors.dark);
    g.FillRect(left + 2, top + 2, across - 4, down - 4, colors.face);
}

// Scroll bars

namespace {

// Calls `fill(along, across, length, thickness, color)` for the pieces of a bar, from its beginning.
template <class F>
void DrawScroll(int32_t length, int32_t thickness, int32_t value, int32_t maximum, int32_t largeChange,
                F fill) {
    const int32_t light = Graphics::GetColorOfRGB(78, 85, 205), dark = Graphics::GetColorOfRGB(53, 23, 216);
    fill(0, 1, length - 2, 1, light);
    fill(0, 0, 1, thickness, dark);
    fill(length - 3, 0, 1, thickness, dark);
    // The maximum is the last value and not the number of rows, hence the 1. Length 100, maximum
    // 9, value 5 and largeChange 5 give a thumb from 50 that is 50 long.
    const auto thumb = Paint::FindThumb(0, length, largeChange, value, maximum + 1);
    if (!thumb) {
        return;
    }
    fill(thumb->top, 0, thumb->length, thickness, dark);
    // Lightens the four corner pixels of the thumb. With a length of 1 both ends are the same
    // pixel, which is then just painted twice.
    for (const int32_t along : {thumb->top, thumb->top + thumb->length - 1}) {
        fill(along, 0, 1, 1, light);
        fill(along, thickness - 1, 1, 1, light);
    }
}

} // namespace

void PaintKit::DrawVerticalScroll(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                  int32_t value, int32_t maximum, int32_t largeChange) {
    DrawScroll(height, width, value, maximum, largeChange,
               [&](int32_t along, int32_t across, int32_t length, int32_t thickness, int32_t color) {
                   // Along the bar is down the screen here, so length becomes the height and
                   // thickness the width.
                   g.FillRect(float(x + across), float(y + along), float(thickness), float(length), color);
               });
}

void PaintKit::DrawVerticalScroll2(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                   int32_t value, int32_t maximum, int32_t largeChange) {
    // The backdrop reaches a pixel above and below the bar, but sideways only to the right, by two
    // pixels.
    g.FillRect(float(x), float(y - 1), float(width + 2), float(height + 2),
               Graphics::GetColorOfRGB(97, 169, 255));
    DrawVerticalScroll(g, x, y, width, height, value, maximum, largeChange);
}

void PaintKit::DrawHorizontallScroll(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                     int32_t value, int32_t maximum, int32_t largeChange) {
    DrawScroll(width, height, value, maximum, largeChange,
               [&](int32_t along, int32_t across, int32_t length, int32_t thickness, int32_t color) {
                   g.FillRect(float(x + along), float(y + across), float(length), float(thickness), color);
               });
}

// Each segment is a column of four rows, filled from the bottom. With max 100 and 10 segments a
// segment is worth 10, so 25 lights two columns fully and two rows of the third. Fewer points than
// segments make the step 0, and only empty columns appear. The division drops the rest, so with
// max 105 the meter is already full at 100.
void PaintKit::DrawMeter(Graphics& g, int32_t x, int32_t y, int32_t value, int32_t max, int32_t segments,
                         bool reversed) {
    constexpr int32_t Steps = 4, Frame = int32_t(0xFF404040), Empty = int32_t(0xFF202020),
                      Full = int32_t(0xFF40FF80);
    const auto fill = [&g](int32_t left, int32_t top, int32_t width, int32_t height, int32_t color) {
        g.FillRect(float(left), float(top), float(width), float(height), color);
    };
    fill(x, y, 2 * segments + 3, 8, Graphics::BLACK);
    fill(x + 1, y + 1, 2 * segments + 1, 6, Frame);
    const int32_t step = segments > 0 ? max / segments : 0; // 0: too many segments to show anything
    // Counted in quarters of a segment. The wider type keeps the multiplication by 4 from
    // overflowing for large values. Taking the lower limit last gives 0 even for a negative max.
    int64_t left = int64_t(std::max(0, std::min(value, max))) * Steps;
    for (int32_t i = 0; i < segments; ++i, left -= Steps * int64_t(step)) {
        // Columns stand on every second pixel. Reversed, the first segment is the rightmost one
        // and the meter fills to the left.
        const int32_t column = x + 2 * (reversed ? segments - i : i + 1);
        fill(column, y + 2, 1, Steps, Empty);
        if (step > 0 && left >= step) {
            const int32_t height = int32_t(std::min<int64_t>(left / step, Steps));
            fill(column, y + 2 + Steps - height, 1, height, Full);
        }
    }
}

// Animations

void PaintKit::DrawNumber(Graphics& g, const Seb& digits, StringView header, int32_t value, StringView footer,
                          int32_t x, int32_t y, int32_t padding, int32_t anchor) {
    // Header, number and footer form one row of signs, each as wide as the first digit's sprite. A
    // sign's frame is its distance from '0', so header and footer can use what follows '9' in the
    // character set, such as ':' for frame 10, while a space only takes up room.
    const String signs = Text(header, value, footer);
    const int32_t step = digits.GetSprite(0, 0).W + padding;
    // No padding follows the last sign: three signs of 8 pixels with padding 1 are 26 wide, not
    // 27.
    x = Graphics::GetAnchorPosition(x, y, int32_t(signs.size()) * step - padding, 0, anchor).x;
    for (const char16_t sign : signs) {
        if (sign != u' ') {
            digits.DrawFrame(g, float(x), float(y), sign - u'0');
        }
        x += step;
    }
}

namespace {

// Calls `draw(sprite)` for what of the frame is a picture, from the lowest layer up.
template <class F> void ForPictures(const Seb& seb, int32_t frame, F draw, int32_t only = -1) {
    for (int32_t layer = 0; layer < seb.GetLayersNum(); ++layer) {
        const Sprite sprite = seb.GetSprite(frame, layer);
        // A negative TexId marks a layer without a picture. It would also be no index into the
        // callers' images.
        if (sprite.TexId >= 0 && (only == -1 || only == layer)) {
            draw(sprite);
        }
    }
}

void DrawSprite(Graphics& g, int32_t x, int32_t y, const Paint::Picture& image, const Sprite& sprite) {
    Paint::DrawImage(g, image, x + sprite.X, y + sprite.Y, sprite.U, sprite.V, sprite.W, sprite.H);
}

} // namespace

int32_t PaintKit::DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, std::span<const Picture> images,
                          int32_t frame, int32_t w1000, int32_t h1000, int32_t maxWidth, int32_t maxHeight) {
    int32_t right = x;
    if (w1000 < 1 || h1000 < 1) {
        return right;
    }
    ForPictures(seb, frame, [&](Sprite sprite) {
        // The factors are thousandths, and more than 1000 counts as 1000: a width of 40 at 300
        // becomes 12. As DrawSprite doesn't stretch, this cuts the picture off at the right and
        // below instead of shrinking it. The return value is the right end of what was drawn, or x
        // if nothing was.
        sprite.W = (maxWidth == -1 ? sprite.W : maxWidth) * std::min(w1000, 1000) / 1000;
        sprite.H = (maxHeight == -1 ? sprite.H : maxHeight) * std::min(h1000, 1000) / 1000;
        DrawSprite(g, x, y, At(images, sprite.TexId), sprite);
        right = std::max(right, x + sprite.X + sprite.W);
    });
    return right;
}

void PaintKit::DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, std::span<const Picture> images,
                       int32_t frame, int32_t ucnt) {
    ForPictures(seb, frame, [&](Sprite sprite) {
        // Moves on by whole sprites within the picture: with a width of 16, ucnt 2 reads 32 pixels
        // further right. This holds for every layer drawn, each by its own width.
        sprite.U += ucnt * sprite.W;
        DrawSprite(g, x, y, At(images, sprite.TexId), sprite);
    });
}

void PaintKit::DrawSebV(Graphics& g, int32_t x, int32_t y, const Seb& seb, std::span<const Picture> images,
                        int32_t frame, int32_t vcnt) {
    ForPictures(seb, frame, [&](Sprite sprite) {
        sprite.V += vcnt * sprite.H;
        DrawSprite(g, x, y, At(images, sprite.TexId), sprite);
    });
}

void PaintKit::DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Picture& image,
                       int32_t frame) {
    // The one picture serves all layers; TexId only decides here whether a layer is drawn.
    ForPictures(seb, frame, [&](const Sprite& sprite) { DrawSprite(g, x, y, image, sprite); });
}

void PaintKit::DrawSebReverse(Graphics& g, int32_t x, int32_t y, const Seb& seb, int32_t frame,
                              std::span<const Picture> images) {
    ForPictures(seb, frame, [&](Sprite sprite) {
        // Mirrors the place about x, not the picture itself: a sprite from 4 to 14 goes to -14 to
        // -4. The images have to be drawn facing the other way already.
        sprite.X = -sprite.X - sprite.W;
        DrawSprite(g, x, y, At(images, sprite.TexId), sprite);
    });
}

void PaintKit::DrawSebScale(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, const Seb& seb,
                            int32_t frame, const Rect& part, int32_t line) {
    // Holds the set of images until all layers are drawn, as the Seb itself doesn't keep it alive.
    const auto set = seb.Resource.lock();
    // For the size and each field of part, -1 stands for the sprite's own value. Unlike the
    // DrawSeb that takes w1000 and h1000, this stretches the picture, while the sprite's offsets
    // stay unscaled.
    const auto choose = [](int32_t given, int32_t own) { return given == -1 ? own : given; };
    const auto draw = [&](const Sprite& sprite) {
        Paint::DrawImage(g, Deref(set).GetImage(sprite.TexId), x + sprite.X, y + sprite.Y,
                         choose(width, sprite.W), choose(height, sprite.H), choose(part.X, sprite.U),
                         choose(part.Y, sprite.V), choose(part.Width, sprite.W),
                         choose(part.Height, sprite.H));
    };
    ForPictures(seb, frame, draw, line);
}

Rect PaintKit::GetBRectSeb(const Seb& seb, int32_t x, int32_t y) {
    const Rect area = seb.GetBRect();
    return Rect(x + area.X, y + area.Y, area.Width, area.Height);
}

// The squeezed square

namespace {

// What of its width the soft keys leave to the square.
float Room() {
    const GameView& view = GameView::GetInstance();
    // A view of 300 with soft keys of 40 on both sides leaves 220 and gives about 0.92. From 1 on
    // there is enough room and nothing is squeezed.
    return float(view.GetGameWidth() - 2 * view.GetSideSoftWidth()) / 240;
}

} // namespace

void PaintKit::BeginTempRender(Graphics& g, int32_t height) {
    const GameView& view = GameView::GetInstance();
    const float room = Room();
    if (room >= 1) {
        return;
    }
    // Taking off the origin turns a place in the view into one relative to the current origin.
    const float left = float(view.GetSideSoftWidth() - g.GetOriginX());
    // The clip is set before the scaling, so its width has to be multiplied by room here. It
    // covers the lowest rows of the view, as many as height says.
    g.ClipRect(left, float(view.GetGameHeight() - height - g.GetOriginY()), 240 * room, float(height), true);
    g.PushMatrix(Matrix::Scale(room, 1));
    g.BeginLocalCoordination(left, 0);
}

void PaintKit::EndTempRender(Graphics& g) {
    // Undone in the reverse order of BeginTempRender. The room is worked out anew, so the sizes of
    // view and soft keys must not change in between, or the pops wouldn't match the pushes.
    if (Room() < 1) {
        g.EndLocalCoordination();
        g.PopMatrix();
        g.PopClip();
    }
}

} // namespace game
