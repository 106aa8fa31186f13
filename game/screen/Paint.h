#pragma once

#include "framework/core/Rect.h"
#include "framework/graphics/Graphics.h"
#include "game/screen/Pictures.h"

namespace game {

// What all screens of the game are drawn with. Places are pixels of the square of 240 x 240 that lies in the
// middle of the view; a string's place is its baseline.
struct Paint {
    using Picture = Pictures::Picture;

    static void FillRect(pelta::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height);
    static void FillRect2(pelta::Graphics& g, int32_t x, int32_t y, int32_t width,
                          int32_t height); // cut corners
    // A part of a picture, as large as it is or stretched.
    static void DrawImage(pelta::Graphics& g, const Picture& image, int32_t x, int32_t y, int32_t sourceX,
                          int32_t sourceY, int32_t width, int32_t height);
    static void DrawImage(pelta::Graphics& g, const Picture& image, int32_t x, int32_t y, int32_t width,
                          int32_t height, int32_t sourceX, int32_t sourceY, int32_t sourceWidth,
                          int32_t sourceHeight);
    // Modes: 0 from x on, 1 up to x, -1 around x.
    static void DrawString(pelta::Graphics& g, pelta::StringView text, int32_t x, int32_t y,
                           int32_t mode = 0);
    static void DrawStringS(pelta::Graphics& g, pelta::StringView text, int32_t x, int32_t y,
                            int32_t mode = 0); // small

    // Somebody in one of the poses 0 to 41.
    static void DrawHuman(pelta::Graphics& g, int32_t x, int32_t y, int32_t face, int32_t body, int32_t pose,
                          bool shadow = true);
    static const Picture& Hardware(int32_t number); // a console's picture, loaded when it's first asked for

    // A window in the middle, `top` below it, and the white box inside.
    static void DrawWindow(pelta::Graphics& g, int32_t width, int32_t height, int32_t top,
                           pelta::StringView title);
    static void DrawBox(pelta::Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom);
    // A bar beside a list: the rows that show, the first of them, and all. The thumb's top and
    // height; none when all rows show.
    static std::optional<std::pair<int32_t, int32_t>> DrawScrollBarY(pelta::Graphics& g, int32_t x, int32_t y,
                                                                     int32_t height, int32_t shown,
                                                                     int32_t first, int32_t rows, bool held);
    // An entry of a menu, with a bar behind it while it's chosen. The place where it can be touched.
    static pelta::Rect DrawCommand(pelta::Graphics& g, pelta::StringView text, int32_t x, int32_t y,
                                   int32_t anchor, bool active, int32_t margin = 1);
    static void DrawMenu(pelta::Graphics& g, std::span<const pelta::String> items, int32_t x, int32_t y,
                         int32_t row,
                         int32_t width);     // the second list of the main menu
    static void DrawFan(pelta::Graphics& g); // the frame of the fans' table
    static void DrawEvent(pelta::Graphics& g, int32_t x, int32_t y,
                          int32_t kind); // the moving picture of an event

    static pelta::String JG_hon(int32_t copies);          // copies with their unit
    static const pelta::String& MakerName(int32_t maker); // -1: the company itself
};

} // namespace game
