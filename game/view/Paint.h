#pragma once

#include "framework/core/Rect.h"
#include "framework/graphics/Graphics.h"
#include "game/media/Pictures.h"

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
    static void DrawHand(pelta::Graphics& g, int32_t x, int32_t y); // points to the left, at what is chosen
    // Icons: one of a project's values (fun, creativity, graphics, sound and bugs), the company's research
    // data, and the secretary, who explains things.
    static void DrawParameter(pelta::Graphics& g, int32_t para, int32_t x, int32_t y);
    static void DrawResearchData(pelta::Graphics& g, int32_t x, int32_t y);
    static void DrawSecretary(pelta::Graphics& g, int32_t x, int32_t y);
    static void DrawProgress(pelta::Graphics& g, int32_t percent, int32_t x, int32_t y); // a bar
    enum Side : int32_t { BeginsAt, EndsAt, CentredAt = -1 }; // which side of a text lies at x
    static void DrawString(pelta::Graphics& g, pelta::StringView text, int32_t x, int32_t y,
                           int32_t side = BeginsAt);
    // Draws a text in a small font.
    static void DrawStringS(pelta::Graphics& g, pelta::StringView text, int32_t x, int32_t y,
                            int32_t side = BeginsAt);

    // Somebody in one of the poses 0 to 41. Faces 40 and 41 are pictures 34 and 35; with 32, 33 and 40, heads
    // of other shapes sit right on the body.
    static void DrawHuman(pelta::Graphics& g, int32_t x, int32_t y, int32_t face, int32_t body, int32_t pose,
                          bool shadow = true);
    // A console's picture, found when it's first asked for. The five newest are kept.
    static const Picture& Hardware(int32_t number);

    // A window in the middle, `top` below it, and the white box inside.
    static void DrawWindow(pelta::Graphics& g, int32_t width, int32_t height, int32_t top,
                           pelta::StringView title);
    static void DrawBox(pelta::Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom);
    // A bar beside a list: the rows that show, the first of them, and all. Its thumb, if there is room for
    // one.
    struct Thumb {
        int32_t top, length;
        bool operator==(const Thumb&) const = default;
    };
    static std::optional<Thumb> FindThumb(int32_t top, int32_t length, int32_t shown, int32_t first,
                                          int32_t rows);
    static std::optional<Thumb> DrawScrollBarY(pelta::Graphics& g, int32_t x, int32_t y, int32_t height,
                                               int32_t shown, int32_t first, int32_t rows, bool held);
    // An entry of a menu, with a bar behind it while it's chosen. The place where it can be touched.
    static pelta::Rect DrawCommand(pelta::Graphics& g, pelta::StringView text, int32_t x, int32_t y,
                                   int32_t anchor, bool active, int32_t margin = 1,
                                   const pelta::TextFormat& format = {});
    // The second list of the main menu, which unfolds in three frames. Its rows can be touched.
    static void DrawMenu(pelta::Graphics& g, std::span<const pelta::String> items, int32_t x, int32_t y,
                         int32_t row, int32_t width);
    // The frame of the fans' table: men and women by age.
    static void DrawFan(pelta::Graphics& g);
    // An event's picture (EventScreen::Picture), 200 x 80, with what moves in it.
    static void DrawEvent(pelta::Graphics& g, int32_t x, int32_t y, int32_t kind);

    static pelta::String JG_hon(int32_t copies); // copies with their unit
};

} // namespace game
