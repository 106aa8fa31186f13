/*
 * Draws a small four-coloured picture in several ways and checks which of its colours land on
 * which pixels. The fixture paints the picture once. The tests then hand Draw a scene for a target
 * and read the result back with At, so a test's At calls refer to its latest Draw. They cover a
 * scaled cell, a cell at a fractional position, a sector and a repeated fill.
 */
#include "tests/framework/graphics/Targets.h"

namespace pelta {
namespace {

constexpr int32_t Red = 0xFF0000, Green = 0x00FF00, Blue = 0x0000FF, Black = 0;

// Four cells of 4 x 4 pixels: red and green, blue and white.
class ImageDrawingTest : public TargetsTest {
protected:
    // The sheet exists by now, as member initializers run before this body. The fourth cell is
    // never filled and keeps the white of Clear.
    ImageDrawingTest() {
        sheet->Clear(Graphics::WHITE);
        Graphics g(sheet);
        g.FillRect(0, 0, 4, 4, Graphics::RED);
        g.FillRect(4, 0, 4, 4, Graphics::LIME);
        g.FillRect(0, 4, 4, 4, Graphics::BLUE);
        g.Finish();
    }
    std::shared_ptr<Image> sheet = Image::CreateImage(8, 8, Image::Format::ARGB32);
};

// The checked pixels lie on the cell's last row and column, which border blue and green. At size
// 40 the last pixel's centre falls at 39.5 / 40 * 4 = 3.95 in the sheet, past the last red texel's
// centre at 3.5, so unrestricted bilinear filtering would mix in the neighbour.
TEST_F(ImageDrawingTest, AnEnlargedCellShowsNothingOfItsNeighbours) {
    for (auto filter : {Image::Filter::Point, Image::Filter::Bilinear}) {
        sheet->SetFilterMode(filter);
        for (Target target : Targets) {
            for (int32_t size : {4, 13, 40}) {
                Draw(target, [&](Graphics& g) {
                    g.FillRect(0, 0, Size, Size, Graphics::BLACK);
                    g.DrawScaledImage(sheet, 10, 10, float(size), float(size), 0, 0, 4, 4);
                });
                for (int32_t at : {10, 10 + size / 2, 10 + size - 1}) {
                    EXPECT_TRUE(Near(At(at, 10 + size - 1), Red)) << int(target) << " " << size << " " << at;
                    EXPECT_TRUE(Near(At(10 + size - 1, at), Red)) << int(target) << " " << size << " " << at;
                }
            }
        }
    }
}

TEST_F(ImageDrawingTest, ACellDrawnBetweenWholePixelsShowsNothingOfItsNeighbours) {
    sheet->SetFilterMode(Image::Filter::Bilinear);
    for (Target target : Targets) {
        for (float size : {4.f, 3.f}) {
            for (float part : {.2f, .4f, .6f, .8f}) {
                Draw(target, [&](Graphics& g) {
                    // Red like the cell itself, so a partly covered edge pixel stays red and
                    // another colour can only come from a neighbouring cell.
                    g.FillRect(0, 0, Size, Size, Graphics::RED);
                    g.DrawScaledImage(sheet, 10 + part, 10 + part, size, size, 0, 0, 4, 4);
                });
                // One pixel more than the cell can touch on either side: it begins at 10.2 at the
                // earliest and ends at 14.8 at the latest.
                for (int32_t x = 9; x < 16; x++) {
                    for (int32_t y = 9; y < 16; y++) {
                        ASSERT_TRUE(Near(At(x, y), Red))
                            << int(target) << " " << size << " " << part << " at " << x << " " << y;
                    }
                }
            }
        }
    }
}

TEST_F(ImageDrawingTest, AnArcShowsASectorOfThePicture) {
    struct Case {
        float start, arc;
        int32_t rightTop, leftTop, leftBottom, rightBottom;
    };
    // Angle 0 points right and positive arcs run anticlockwise: 90 and 180 go from the top over
    // the left to the bottom, so red and blue show. A negative arc runs the other way, and one
    // beyond a full turn, such as -500, shows the whole picture.
    const Case cases[] = {
        {0, 90, Green, Black, Black, Black},     {90, -90, Green, Black, Black, Black},
        {90, 180, Black, Red, Blue, Black},      {-90, 180, Green, Black, Black, 0xFFFFFF},
        {30, 360, Green, Red, Blue, 0xFFFFFF},   {0, 0.05f, Black, Black, Black, Black},
        {180, -500, Green, Red, Blue, 0xFFFFFF},
    };
    for (Target target : Targets) {
        for (const Case& c : cases) {
            Draw(target, [&](Graphics& g) {
                g.FillRect(0, 0, Size, Size, Graphics::BLACK);
                g.DrawImageArc(sheet, 20, 20, c.start, c.arc);
            });
            EXPECT_EQ((std::array{At(26, 21), At(21, 21), At(21, 26), At(26, 26)}),
                      (std::array{c.rightTop, c.leftTop, c.leftBottom, c.rightBottom}))
                << int(target) << " " << c.start << " " << c.arc;
        }
    }
    // Within one side of the picture it is a triangle.
    Draw(Target::Screen, [&](Graphics& g) {
        g.FillRect(0, 0, Size, Size, Graphics::BLACK);
        // The centre is (40, 40) and the sector spans -30 to 30 degrees. (58, 25) lies at about 38
        // degrees, just outside.
        g.DrawImageArc(Plain(Graphics::RED, 40, 40), 20, 20, -30, 60);
    });
    EXPECT_EQ(At(58, 40), Red);
    EXPECT_EQ(At(58, 25), Black);
    EXPECT_EQ(At(38, 40), Black);
}

TEST_F(ImageDrawingTest, APictureFillsAnAreaAgainAndAgain) {
    for (Target target : Targets) {
        Draw(target, [&](Graphics& g) {
            g.FillRect(0, 0, Size, Size, Graphics::BLACK);
            // The area is 30 x 12 at (10, 10). The shift of 4 makes it begin with the sheet's
            // green column 4, while -8 is a full height and changes nothing.
            g.DrawImageRepeat(sheet, 10, 10, 4, -8, 30, 12);
        });
        for (int32_t x = 0; x < 30; x++) {
            EXPECT_EQ(At(10 + x, 11), (x + 4) % 8 < 4 ? Red : Green) << int(target) << " " << x;
            EXPECT_EQ(At(10 + x, 20), (x + 4) % 8 < 4 ? Red : Green) << int(target) << " " << x;
        }
        EXPECT_EQ(At(40, 11), Black);
        EXPECT_EQ(At(14, 22), Black);
    }
}

} // namespace
} // namespace pelta
