/*
 * Draws with WindowKit and Paint into small pictures and compares the pixels. Boxes and lines
 * become rows of letters, so that an expected picture can be read in the source; gradations are
 * read as one column of grey values, and commands are checked by the rectangles they return or by
 * single pixels. Where pixels are read, Graphics::Finish() has to come first.
 */
#include "game/online/WindowKit.h"

#include <gtest/gtest.h>

#include "framework/resources/Image.h"
#include "game/view/Paint.h"
#include "platform/engine/Headless.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/Speak.h"

namespace game {
namespace {

using namespace pelta;

class WindowKitTest : public testing::Test {
protected:
    static constexpr int32_t Red = Graphics::RED, Green = Graphics::LIME, Blue = Graphics::BLUE,
                             White = Graphics::WHITE;

    // Rows of what is drawn, with a letter for each of these colours.
    static std::string Draw(const std::function<void(Graphics& g)>& scene, int32_t width, int32_t height) {
        auto picture = Image::CreateImage(width, height, Image::Format::ARGB32);
        picture->Clear(Graphics::BLACK);
        Graphics g(picture);
        scene(g);
        g.Finish();
        std::string rows;
        for (int32_t y = 0; y < height; ++y) {
            for (const int32_t pixel : picture->GetARGBPixels(0, y, width, 1)) {
                // Whatever isn't one of the four colours becomes a dot, the black ground as well
                // as a wrong shade.
                rows += pixel == Red     ? 'r'
                        : pixel == Green ? 'g'
                        : pixel == Blue  ? 'b'
                        : pixel == White ? 'w'
                                         : '.';
            }
            rows += '\n';
        }
        return rows;
    }

    ErrorsFail errors;
    platform::Headless device{64, 64};
};

TEST_F(WindowKitTest, FramesAndFillsBoxes) {
    // The pictures are 8 by 6. The fills take a width and a height, so 5 rows leave the sixth
    // empty, and the 7 of FillRect4 lose their last red row at the edge. DrawRect2 with 7 and 5
    // reaches column 7 and row 5, one more each way, and DrawDotLine takes both ends of its line.
    const struct {
        std::function<void(Graphics& g)> Scene;
        const char* Rows;
    } cases[] = {
        {[](Graphics& g) { WindowKit::FillRect2(g, 0, 0, 8, 5, Red, Green); },
         "rrrrrrrr\nrggggggr\nrggggggr\nrggggggr\nrrrrrrrr\n........\n"},
        {[](Graphics& g) { WindowKit::FillRect3(g, 0, 0, 8, 6, Red, Green, Blue); },
         "rrrrrrrr\nrggggggr\nrgbbbbgr\nrgbbbbgr\nrggggggr\nrrrrrrrr\n"},
        {[](Graphics& g) { WindowKit::FillRect4(g, 0, 0, 8, 7, Red, Green, Blue, White); },
         "rrrrrrrr\nrggggggr\nrgbbbbgr\nrgbwwbgr\nrgbbbbgr\nrggggggr\n"},
        {[](Graphics& g) { WindowKit::FillRectShadow(g, 0, 0, 8, 5, Red, Green, Blue); },
         "rrrrrrrr\nrbbbbbgr\nrbbbbbgr\nrggggggr\nrrrrrrrr\n........\n"},
        {[](Graphics& g) { WindowKit::DrawRect2(g, 0, 0, 7, 5, Red, Green); },
         "rrrrrrrr\nrggggggr\nrg....gr\nrg....gr\nrggggggr\nrrrrrrrr\n"},
        {[](Graphics& g) { WindowKit::DrawObi(g, 1, 1, 6, 4, Red, Green); },
         "........\n.rrrrrr.\n.gggggg.\n.gggggg.\n.rrrrrr.\n........\n"},
        {[](Graphics& g) { WindowKit::DrawDotLine(g, 0, 1, 7, 1, Red); },
         "........\nrr.rr.rr\n........\n........\n........\n........\n"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Draw(c.Scene, 8, 6), c.Rows) << &c - cases;
    }
}

TEST_F(WindowKitTest, AGradationStopsShortOfItsEnd) {
    const auto colors = [](int32_t height, int32_t end) {
        auto picture = Image::CreateImage(1, 12, Image::Format::ARGB32);
        picture->Clear(Graphics::WHITE);
        Graphics g(picture);
        WindowKit::DrawGradation(g, 0, 0, 0, 0, 1, height, 0, 0, 0, end, end, end);
        g.Finish();
        std::vector<int32_t> column;
        for (int32_t pixel : picture->GetARGBPixels(0, 0, 1, 12)) {
            // The three channels run from 0 to the same end, so the lowest byte is enough to read
            // the grey.
            column.push_back(pixel & 0xFF);
        }
        return column;
    };
    using Column = std::vector<int32_t>;
    // Four rows share a shade, and each shade is a third of the way further: 0, 85, 170. The third
    // band breaks off after two rows, at the height of 10; the 255 below is the white ground.
    EXPECT_EQ(colors(10, 255), Column({0, 0, 0, 0, 85, 85, 85, 85, 170, 170, 255, 255}));
    // A third of 900 is 300, which is cut to 255.
    EXPECT_EQ(colors(10, 900), Column({0, 0, 0, 0, 255, 255, 255, 255, 255, 255, 255, 255})); // held
    EXPECT_EQ(colors(2, 255), Column({0, 0, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255}));
    // A negative height draws nothing. The parentheses make twelve values of 255, where braces
    // would make a list of two.
    EXPECT_EQ(colors(-1, 255), Column(12, 255));
}

// The bar's place is where the command can be touched, chosen or not.
TEST_F(WindowKitTest, ACommandLiesOnItsBar) {
    for (const bool active : {false, true}) {
        Rect place, bar;
        const std::string rows = Draw(
            [&](Graphics& g) {
                g.SetColor(Graphics::BLACK);
                place = WindowKit::DrawCommand(g, u"OK", 30, 10, Graphics::ANCHOR_CENTER, active, 3);
                // Centred on 30 and 50 wide, the bar starts at 30 - 25 = 5. Its top lies one above
                // the given 10.
                bar = WindowKit::DrawCommandBar(g, u"OK", 30, 10, 50, Graphics::ANCHOR_CENTER, active);
                EXPECT_EQ(g.GetColor(), Graphics::BLACK);
            },
            60, 40);
        EXPECT_EQ(place.Y, 9);
        EXPECT_NEAR(place.X + place.Width / 2, 30, 1);
        EXPECT_EQ(bar.ToString(), Rect(5, 9, 50, place.Height).ToString());
    }
}

TEST_F(WindowKitTest, ACommandMovesWithItsBarOutsideOfJapan) {
    const struct {
        StringView Language;
        // The format asks for 5 to the right and 3 down, so 9 + 5 = 14 and 9 + 3 = 12. In Japanese
        // it has no effect.
        int32_t X, Y; // the bar's corner
    } cases[] = {{u"ja-JP", 9, 9}, {u"en-US", 14, 12}};
    for (const auto& c : cases) {
        Speak(c.Language);
        auto picture = Image::CreateImage(60, 40, Image::Format::ARGB32);
        Graphics g(picture);
        const Rect place =
            Paint::DrawCommand(g, u"OK", 10, 10, Graphics::TopLeft, true, 1, TextFormat::Create(u",+5,+3"));
        g.Finish();
        const int32_t bar = Graphics::GetColorOfRGB(175, 175, 255);
        EXPECT_EQ(picture->GetARGBPixels(c.X, c.Y, 1, 1).at(0), bar) << ToUtf8(c.Language);
        // The pixels to the left and above must differ, or the bar would merely cover the point
        // instead of starting there.
        EXPECT_NE(picture->GetARGBPixels(c.X - 1, c.Y, 1, 1).at(0), bar) << ToUtf8(c.Language);
        EXPECT_NE(picture->GetARGBPixels(c.X, c.Y - 1, 1, 1).at(0), bar) << ToUtf8(c.Language);
        EXPECT_EQ(place.X, 9);
    }
}

} // namespace
} // namespace game
