#pragma once

#include "framework/core/Rect.h"
#include "framework/graphics/Graphics.h"

namespace game {

// What the friends' screen and the shop draw their windows with. Colours are 0xAARRGGBB; the last one used
// stays set.
struct WindowKit {
    using Graphics = pelta::Graphics;

    static void FillRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color);
    // Boxes with frames of one pixel each, from the outside in; the last colour fills.
    static void FillRect2(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2);
    static void FillRect3(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2, int32_t color3);
    static void FillRect4(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2, int32_t color3, int32_t color4);
    // A framed box, shaded at its right and its bottom.
    static void FillRectShadow(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                               int32_t color1, int32_t color2, int32_t color3);
    // Outlines, which are a pixel wider and higher than their size.
    static void DrawRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color);
    static void DrawRect2(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2);
    static void DrawRect3(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                          int32_t color2, int32_t color3);
    static void DrawObi(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, int32_t color1,
                        int32_t color2); // a band with lines above and below
    static void DrawLine(Graphics& g, int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t color);
    static void DrawDotLine(Graphics& g, int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t color);
    // A ground from one colour above towards another one below, in bands of four rows.
    static void DrawGradation(Graphics& g, int32_t dx, int32_t dy, int32_t sx, int32_t sy, int32_t w,
                              int32_t h, int32_t sr, int32_t sg, int32_t sb, int32_t dr, int32_t dg,
                              int32_t db);

    // A text that can be chosen, with a bar behind it while it is. Answers where it can be touched.
    static pelta::Rect DrawCommand(Graphics& g, pelta::StringView str, int32_t x, int32_t y, int32_t anchor,
                                   bool active, int32_t margin = 1);
    // Such a text over a bar of a width of its own, around x.
    static pelta::Rect DrawCommandBar(Graphics& g, pelta::StringView str, int32_t x, int32_t y, int32_t w,
                                      int32_t anchor, bool active);
};

} // namespace game
