/*
 * Draws window parts from flat fills and lines a pixel wide, taking whole numbers and handing
 * floats to Graphics. The framed boxes are nested: each draws its outer frame and leaves the rest,
 * one pixel further in, to the box with one frame fewer, down to FillRect. Fills cover exactly
 * their size and outlines a pixel more, which is why the boxes give DrawRect their size less one.
 */
#include "game/online/WindowKit.h"

#include "game/view/Paint.h"

namespace game {

using namespace pelta;

void WindowKit::FillRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color) {
    g.SetColor(color);
    g.FillRect(float(x), float(y), float(width), float(height));
}

void WindowKit::FillRect2(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2) {
    // A box 10 wide at x = 0 gets its frame in columns 0 and 9, and the fill takes the 8 columns
    // from 1 to 8.
    DrawRect(g, x, y, width - 1, height - 1, color1);
    FillRect(g, x + 1, y + 1, width - 2, height - 2, color2);
}

void WindowKit::FillRect3(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2, int32_t color3) {
    DrawRect(g, x, y, width - 1, height - 1, color1);
    FillRect2(g, x + 1, y + 1, width - 2, height - 2, color2, color3);
}

void WindowKit::FillRect4(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2, int32_t color3, int32_t color4) {
    DrawRect(g, x, y, width - 1, height - 1, color1);
    FillRect3(g, x + 1, y + 1, width - 2, height - 2, color2, color3, color4);
}

void WindowKit::FillRectShadow(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                               int32_t color1, int32_t color2, int32_t color3) {
    // The last column and row inside the frame: for x = 0 and a width of 10 the frame is at 9 and
    // the shade at 8.
    const int32_t right = x + width - 2, bottom = y + height - 2;
    DrawRect(g, x, y, width - 1, height - 1, color1);
    DrawLine(g, x + 1, bottom, right, bottom, color2);
    DrawLine(g, right, y + 1, right, bottom, color2);
    // Three less, for two sides of the frame and one of shade: columns 1 to 7 of 10.
    FillRect(g, x + 1, y + 1, width - 3, height - 3, color3);
}

void WindowKit::DrawRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color) {
    g.SetColor(color);
    g.DrawRect(float(x), float(y), float(width), float(height));
}

void WindowKit::DrawRect2(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2) {
    DrawRect(g, x, y, width, height, color1);
    // One pixel further in on both sides takes 2 off the size: an outline from 0 to 9 is followed
    // by one from 1 to 8.
    DrawRect(g, x + 1, y + 1, width - 2, height - 2, color2);
}

void WindowKit::DrawRect3(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2, int32_t color3) {
    DrawRect2(g, x, y, width, height, color1, color2);
    DrawRect(g, x + 2, y + 2, width - 4, height - 4, color3);
}

void WindowKit::DrawObi(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                        int32_t color2) {
    FillRect(g, x, y, width, 1, color1);
    FillRect(g, x, y + 1, width, height - 2, color2);
    FillRect(g, x, y + height - 1, width, 1, color1);
}

void WindowKit::DrawLine(Graphics& g, int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t color) {
    g.SetColor(color);
    g.DrawLine(float(x1), float(y1), float(x2), float(y2));
}

void WindowKit::DrawDotLine(Graphics& g, int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t color) {
    g.SetColor(color);
    // Dashes step along x alone: from 0 to 7 they begin at 0, 3 and 6. Nothing is drawn unless x2
    // is greater than x1.
    for (int32_t x = x1; x < x2; x += 3) {
        g.DrawLine(float(x), float(y1), float(x + 1), float(y2));
    }
}

void WindowKit::DrawGradation(Graphics& g, int32_t dx, int32_t dy, int32_t sx, int32_t sy, int32_t w,
                              int32_t h, int32_t sr, int32_t sg, int32_t sb, int32_t dr, int32_t dg,
                              int32_t db) {
    constexpr int32_t Band = 4;
    if (w < 1 || h < 1) {
        return;
    }
    const int32_t begin[] = {sr, sg, sb}, end[] = {dr, dg, db};
    double step[3], now[3];
    for (int i = 0; i < 3; ++i) {
        // The one more keeps the divisor above 0 for low areas. From 0 to 250 over 96 rows a step
        // is 250 / 25 = 10, and the last of the 24 bands has 230, a step before the end colour.
        step[i] = double(end[i] - begin[i]) / (h / Band + 1);
        // Begins as if sy rows had been drawn already, in whole bands: 8 rows are two steps.
        now[i] = begin[i] + step[i] * (sy / Band);
    }
    for (int32_t row = 0; row < h; row += Band) {
        for (double& channel : now) {
            channel = std::clamp(channel, 0.0, 255.0);
        }
        // The last band is cut to what is left: 10 rows become 4, 4 and 2.
        FillRect(g, dx, dy + row, w, std::min(Band, h - row),
                 Graphics::GetColorOfRGB(int32_t(now[0]), int32_t(now[1]), int32_t(now[2])));
        for (int i = 0; i < 3; ++i) {
            now[i] += step[i];
        }
    }
}

Rect WindowKit::DrawCommand(Graphics& g, StringView str, int32_t x, int32_t y, int32_t anchor, bool active,
                            int32_t margin) {
    return Paint::DrawCommand(g, str, x, y, anchor, active, margin);
}

Rect WindowKit::DrawCommandBar(Graphics& g, StringView str, int32_t x, int32_t y, int32_t w, int32_t anchor,
                               bool active) {
    const int32_t height = g.GetFont().GetHeight();
    const auto place =
        Graphics::GetAnchorPositionF(float(x), float(y), g.StringWidthF(str), float(height), anchor);
    // The bar is centred on x whatever the anchor says, which moves the text alone sideways; the
    // height follows the text, with a pixel above and below. For x = 100 and w = 60 it goes from
    // 70 to 130.
    const Rect bar(x - w / 2, int32_t(place.y) - 1, w, height + 2);
    if (active) {
        g.FillRect(float(bar.X), place.y - 1, float(w), float(bar.Height),
                   Graphics::GetColorOfRGB(175, 175, 255));
    }
    g.DrawString(str, place.x, place.y);
    return bar;
}

} // namespace game
