#pragma once

#include <span>

#include "game/view/Paint.h"

namespace pelta {
class Seb;
}

namespace game {

// What Paint doesn't have of the kit that all of this maker's games are drawn with: more boxes, bars and
// digits, and animations in other ways than their own. This game's screens need little of it.
struct PaintKit {
    using Graphics = pelta::Graphics;
    using Seb = pelta::Seb;
    using Picture = Paint::Picture;

    // Boxes with round corners, in the current colour. The outline covers a pixel more than its size says.
    static void DrawArcRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t r);
    static void FillArcRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t r) {
        g.FillRoundRect(float(x), float(y), float(width), float(height), float(r));
    }
    static void DrawFillArcRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t r,
                                int32_t fill, int32_t line);
    // A box that stands out, lit from the upper left.
    struct BoxColors {
        int32_t outline, face, light, dark;
    };
    static void Draw3DBox(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                          const BoxColors& colors);

    // Scroll bars that can't be touched; GameView has those that can. `maximum` is the last value, and
    // `largeChange` how many values show at once.
    static void DrawVerticalScroll(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                   int32_t value, int32_t maximum, int32_t largeChange);
    static void DrawVerticalScroll2(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                    int32_t value, int32_t maximum, int32_t largeChange); // on a blue ground
    static void DrawHorizontallScroll(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                                      int32_t value, int32_t maximum, int32_t largeChange);

    // A gauge of columns, two pixels apart, that fill one after the other in four steps; from the right, if
    // reversed.
    static void DrawMeter(Graphics& g, int32_t x, int32_t y, int32_t value, int32_t max,
                          int32_t segments = 40, bool reversed = false);

    // A number with other signs before and after it, all drawn by an animation whose frames show the signs
    // from '0' on. A space stays free. Only the horizontal part of the anchor counts.
    static void DrawNumber(Graphics& g, const Seb& digits, pelta::StringView header, int32_t value,
                           pelta::StringView footer, int32_t x, int32_t y, int32_t padding, int32_t anchor);

    // These draw the pictures of an animation's frame, without its shapes, from a list in which the frame
    // names them by their numbers.

    // Only the upper left of each picture, as a gauge fills: in thousandths of its size, or of the one given.
    // Answers how far the pictures reach to the right.
    static int32_t DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, std::span<const Picture> images,
                           int32_t frame, int32_t w1000, int32_t h1000, int32_t maxWidth = -1,
                           int32_t maxHeight = -1);
    // Other cells of the sheets: so many to the right of the frame's own, or below them.
    static void DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, std::span<const Picture> images,
                        int32_t frame, int32_t ucnt);
    static void DrawSebV(Graphics& g, int32_t x, int32_t y, const Seb& seb, std::span<const Picture> images,
                         int32_t frame, int32_t vcnt);
    // Takes every picture from the same sheet, whatever its number.
    static void DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Picture& image,
                        int32_t frame);
    // The pictures change sides, but aren't mirrored themselves.
    static void DrawSebReverse(Graphics& g, int32_t x, int32_t y, const Seb& seb, int32_t frame,
                               std::span<const Picture> images);

    // Stretches an animation's pictures, which come from its own set, to one size, and can show another part
    // of their sheets. -1 stands for each picture's own measure. With `line`, only that layer is drawn.
    static constexpr pelta::Rect OwnPart{-1, -1, -1, -1};
    static void DrawSebScale(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, const Seb& seb,
                             int32_t frame, const pelta::Rect& part = OwnPart, int32_t line = -1);
    // What the whole animation covers when it is drawn there.
    static pelta::Rect GetBRectSeb(const Seb& seb, int32_t x, int32_t y);

    // One of the `max` equal parts of a span, which have a padding between them.
    struct Span {
        int32_t start, end;
        bool operator==(const Span&) const = default;
    };
    static constexpr Span GetEvenlyDivisionArea(int32_t left, int32_t right, int32_t padding, int32_t index,
                                                int32_t max) {
        const int32_t each = max == 0 ? 0 : (right - left - padding * (max - 1)) / max;
        const int32_t start = left + index * (padding + each);
        return {start, start + each};
    }
    // Whether a point lies inside a rectangle, not on its edge, and whether two rectangles at least touch.
    static constexpr bool ColRect(int32_t x, int32_t y, int32_t left, int32_t top, int32_t right,
                                  int32_t bottom) {
        return left < x && x < right && top < y && y < bottom;
    }
    static constexpr bool ColRect(int32_t left1, int32_t top1, int32_t right1, int32_t bottom1, int32_t left2,
                                  int32_t top2, int32_t right2, int32_t bottom2) {
        return right1 >= left2 && bottom1 >= top2 && right2 >= left1 && bottom2 >= top1;
    }

    // Until EndTempRender, the square's lowest rows are squeezed into what the soft keys beside them leave of
    // a narrow view, and nothing else is drawn on. Where there is room for all, nothing changes.
    static void BeginTempRender(Graphics& g, int32_t height);
    static void EndTempRender(Graphics& g);
};

} // namespace game
