/*
 * Paints the basic pieces that screens are made of: rectangles, parts of pictures, texts, windows,
 * boxes, scroll bars and menu entries. Callers give whole pixels, which become floats just before
 * they reach Graphics. Icons are cut from one shared picture, imgMain, at fixed places. Console
 * pictures are the exception to otherwise stateless drawing: Hardware loads them on demand and
 * remembers which ones to drop. Fill leaves its colour set in Graphics, so the order of drawing
 * matters to whatever uses the current colour next.
 */
#include "game/view/Paint.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/text/TextLayout.h"
#include "game/state/Amounts.h"
#include "game/state/CompanyState.h"
#include "game/state/ConsoleState.h"
#include "game/view/MyFormBase.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t BaseLine = 12; // below the top of a text
constexpr int32_t SmallFont = 10;

void Fill(Graphics& g, int32_t color, int32_t x, int32_t y, int32_t width, int32_t height) {
    g.SetColor(color);
    Paint::FillRect(g, x, y, width, height);
}

int32_t Rgb(int32_t r, int32_t g, int32_t b) {
    return Graphics::GetColorOfRGB(r, g, b);
}

// Gives nothing for a side that isn't in the enum, and DrawString then draws nothing.
std::optional<int32_t> Anchor(int32_t side) {
    switch (side) {
    case Paint::BeginsAt:
        return Graphics::ANCHOR_LEFT;
    case Paint::EndsAt:
        return Graphics::ANCHOR_RIGHT;
    case Paint::CentredAt:
        return Graphics::ANCHOR_CENTER;
    }
    return std::nullopt;
}

} // namespace

void Paint::FillRect(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    // Callers that subtract a border may arrive at a negative size, which is skipped here.
    if (width >= 0 && height >= 0) {
        g.FillRect(float(x), float(y), float(width), float(height));
    }
}

void Paint::FillRect2(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    if (width < 0 || height < 0) {
        return;
    }
    // How far the corners are cut in, and from which row on.
    static constexpr std::pair<int32_t, int32_t> Small[] = {{1, 0}, {0, 1}},
                                                 Large[] = {{5, 0}, {3, 1}, {2, 2}, {1, 3}, {0, 5}};
    const bool small = width < 16 || height < 16;
    // Rectangles laid over each other, each wider but lower than the one before, make the corners.
    // At 20 x 20 they go from 10 x 20 over 14 x 18, 16 x 16 and 18 x 14 to 20 x 10. A shape only
    // one pixel wide loses its first rectangle, whose width would be -1, and keeps the second.
    for (const auto& [side, row] : small ? std::span<const std::pair<int32_t, int32_t>>(Small) : Large) {
        FillRect(g, x + side, y + row, width - 2 * side, height - 2 * row);
    }
}

void Paint::DrawImage(Graphics& g, const Picture& image, int32_t x, int32_t y, int32_t sourceX,
                      int32_t sourceY, int32_t width, int32_t height) {
    g.DrawImage(image, float(x), float(y), sourceX, sourceY, width, height);
}

// Here the size on the screen comes before the place in the picture, while the overload without
// stretching has the source place first. All are plain integers, so the compiler won't notice a
// mix-up.
void Paint::DrawImage(Graphics& g, const Picture& image, int32_t x, int32_t y, int32_t width, int32_t height,
                      int32_t sourceX, int32_t sourceY, int32_t sourceWidth, int32_t sourceHeight) {
    g.DrawScaledImage(image, float(x), float(y), float(width), float(height), sourceX, sourceY, sourceWidth,
                      sourceHeight);
}

void Paint::DrawHand(Graphics& g, int32_t x, int32_t y) {
    DrawImage(g, Pictures::imgMain, x, y, 66, 0, 16, 10);
}

void Paint::DrawParameter(Graphics& g, int32_t para, int32_t x, int32_t y) {
    // The icons lie side by side, 18 pixels apart: para 0 begins at 132 and para 4 at 204. The
    // number isn't checked.
    DrawImage(g, Pictures::imgMain, x, y, 132 + 18 * para, 111, 18, 18);
}

void Paint::DrawResearchData(Graphics& g, int32_t x, int32_t y) {
    DrawImage(g, Pictures::imgMain, x, y, 132, 129, 18, 18);
}

void Paint::DrawSecretary(Graphics& g, int32_t x, int32_t y) {
    DrawImage(g, Pictures::imgMain, x, y, 189, 0, 27, 21);
}

void Paint::DrawProgress(Graphics& g, int32_t percent, int32_t x, int32_t y) {
    DrawImage(g, Pictures::imgMain, x, y, 134, 148, 52, 8);
    // Two percent make a pixel, so 45 fills 22 of the 50 pixels inside the frame. The clamp keeps
    // values such as 130 from reading past the bar's picture.
    DrawImage(g, Pictures::imgMain, x + 1, y, 135, 156, std::clamp(percent, 0, 100) / 2, 8);
}

void Paint::DrawString(Graphics& g, StringView text, int32_t x, int32_t y, int32_t side) {
    if (const auto anchor = Anchor(side)) {
        g.DrawString(text, float(x), float(y - BaseLine), *anchor);
    }
}

void Paint::DrawStringS(Graphics& g, StringView text, int32_t x, int32_t y, int32_t side) {
    // The result needs a name: it restores the font when it dies, and an unnamed one would do so
    // before the text is drawn. BaseLine stays 12 at this size too.
    const auto small = MyFormBase::PushFontSize(g, SmallFont);
    DrawString(g, text, x, y, side);
}

const Paint::Picture& Paint::Hardware(int32_t number) {
    // The consoles whose pictures are kept, oldest first. The running office lets go of all of them.
    static constinit Table<int32_t, 5> loaded{-1, -1, -1, -1, -1};
    // A reference to the slot itself, so the caller's picture becomes empty once the console is
    // dropped. Asking for a loaded picture doesn't make it newer; the order is that of loading.
    Picture& picture = Pictures::imgHard[number];
    if (!picture) {
        // A number can still be listed though its picture is gone. It then takes its old place
        // again, and no other console has to go.
        int32_t* place = std::ranges::find(loaded, number);
        if (place == loaded.end()) {
            place = loaded.begin();
            if (*place != -1) {
                Pictures::imgHard[*place] = nullptr;
            }
        }
        *place = number;
        // Moves the new number to the end: with 1, 2, 3, 4, 5 loaded, asking for 6 drops 1 and
        // leaves 2, 3, 4, 5, 6.
        std::rotate(place, place + 1, loaded.end());
        picture = Pictures::Hardware(number);
    }
    return picture;
}

void Paint::DrawWindow(Graphics& g, int32_t width, int32_t height, int32_t top, StringView title) {
    constexpr int32_t TitleHeight = 16, StripWidth = 120;
    const int32_t left = 120 - width / 2;
    // From here on top is the upper edge instead of a shift: for a height of 160, a shift of 0
    // becomes 40.
    top += 120 - height / 2;
    // Painted from the outside in, each layer covering the middle of the one before, so that only
    // the rims of the first two remain.
    Fill(g, Rgb(70, 84, 79), left - 2, top - 2, width + 5, height + 4);
    Fill(g, Rgb(160, 177, 240), left - 1, top - 1, width + 2, height + 1);
    Fill(g, Rgb(240, 242, 250), left, top, width, height - 1);
    Fill(g, Rgb(146, 173, 213), left, top + TitleHeight, width + 1, 1);
    // The title's background is a strip of 120 pixels, repeated and cut at the end: a width of 200
    // takes 120 and then 80.
    for (int32_t x = 0; x < width; x += StripWidth) {
        DrawImage(g, Pictures::imgMain, left + x, top, 0, 52, std::min(StripWidth, width - x), TitleHeight);
    }
    // Leaves 18 pixels free on either side, but never less than 80 for the title, even in a narrow
    // window.
    const int32_t titleWidth = std::max(width - 36, 80);
    TextLayout::Draw(g, title, float(120 - titleWidth / 2), float(top + 2), float(titleWidth), 12,
                     Rgb(0, 0, 100), 0, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    // Whatever is drawn next with the current colour would otherwise get that of the line below
    // the title.
    g.SetColor(Graphics::BLACK);
}

void Paint::DrawBox(Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom) {
    Fill(g, Graphics::WHITE, left, top, right - left, bottom - top);
    g.DrawRect(float(left + 1), float(top + 1), float(right - left - 3), float(bottom - top - 3),
               Rgb(202, 212, 244));
    // Corners of the window's colour, with a rounded piece each.
    constexpr int32_t Size = 4;
    const int32_t farX = right - Size, farY = bottom - Size;
    const struct {
        int32_t x, y, sourceX, sourceY;
    } corners[] = {{left, top, 8, 0}, {farX, top, 12, 0}, {farX, farY, 12, 4}, {left, farY, 8, 4}};
    // These come last because they cover the square corners of the outline.
    for (const auto& corner : corners) {
        Fill(g, Rgb(240, 242, 250), corner.x, corner.y, Size, Size);
        DrawImage(g, Pictures::imgMain, corner.x, corner.y, corner.sourceX, corner.sourceY, Size, Size);
    }
}

// With a length of 100, 5 of 20 rows shown and 10 before them, the thumb begins 50 down and is 25
// long. Raising rows to at least shown and 1 avoids a division by 0 and lets a short list fill the
// bar. Past the end the thumb is cut: with 18 rows before, it begins at 90 and is 10 long. If less
// than a pixel is left, there is none.
std::optional<Paint::Thumb> Paint::FindThumb(int32_t top, int32_t length, int32_t shown, int32_t first,
                                             int32_t rows) {
    rows = std::max({rows, shown, 1});
    const int32_t before = length * first / rows;
    const Thumb thumb{top + before, std::min(length * shown / rows, length - before)};
    return thumb.length < 1 ? std::nullopt : std::optional(thumb);
}

std::optional<Paint::Thumb> Paint::DrawScrollBarY(Graphics& g, int32_t x, int32_t y, int32_t height,
                                                  int32_t shown, int32_t first, int32_t rows, bool held) {
    const auto fill = [&g](int32_t left, int32_t upper, int32_t width, int32_t high, int32_t color) {
        g.FillRect(float(left), float(upper), float(width), float(high), color);
    };
    height = std::max(height - 1, 1);
    fill(x, y, 5, height, Rgb(216, 230, 255));
    const std::optional<Thumb> thumb = FindThumb(y, height, shown, first, rows);
    if (thumb) {
        const int32_t color = held ? Rgb(47, 246, 95) : Rgb(121, 160, 255);
        fill(x, thumb->top, 5, thumb->length, Rgb(161, 210, 255));
        // The middle columns run the full length and the outer ones leave out both ends, so the
        // paler colour below shows at the four corners. A thumb of one pixel would give a length
        // of -1 without the max.
        fill(x + 1, thumb->top, 3, thumb->length, color);
        fill(x, thumb->top + 1, 5, std::max(thumb->length - 2, 0), color);
    }
    return thumb;
}

Rect Paint::DrawCommand(Graphics& g, StringView text, int32_t x, int32_t y, int32_t anchor, bool active,
                        int32_t margin, const TextFormat& format) {
    const float width = g.StringWidthF(format, text);
    const int32_t height = g.GetFont().GetHeight();
    const auto place = Graphics::GetAnchorPositionF(float(x), float(y), width, float(height), anchor);
    if (active) {
        // The text is drawn through the format, which can shift it in other languages than
        // Japanese. The bar is filled without the format and has to be moved by the same amount.
        const bool moves = !Language::Japanese();
        const int32_t right = moves ? ToInt(format.GetX(float(x)) - float(x)) : 0;
        const int32_t down = moves ? ToInt(format.GetY(float(y)) - float(y)) : 0;
        g.FillRect(place.x - float(margin - right), place.y - 1 + float(down), width + float(2 * margin),
                   float(height + 2), Rgb(175, 175, 255));
    }
    g.DrawString(format, text, place.x, place.y);
    return Rect(int32_t(place.x) - margin, int32_t(place.y) - 1, int32_t(width) + 2 * margin, height + 2);
}

String Paint::JG_hon(int32_t copies) {
    return Amounts::YEN(u"本", copies);
}

} // namespace game
