/*
 * Draws balloons made of a small green frame and a purple tail, and compares the rectangle of
 * changed pixels with one worked out by hand. Draw is given the point that is spoken from; the
 * balloon stands above it, beginning 15 pixels to its left and 30 above. The later tests put
 * masks, clips, images and matrices between the balloon and the screen, and expect the same
 * numbers cut or scaled.
 */
#include "framework/text/Balloon.h"

#include <gtest/gtest.h>

#include "framework/resources/Seb.h"
#include "tests/framework/text/Paper.h"
#include "tests/shared/SebFile.h"

namespace pelta {
namespace {

constexpr int32_t Frame = int32_t(0xFF00C000), TailColor = int32_t(0xFFC000C0);

// Green pieces of 4 x 4 pixels, and a tail of 3 x 4.
std::shared_ptr<Seb> FrameAnimation() {
    std::vector<SebKey> keys;
    for (int32_t piece = 0; piece < 9; piece++) {
        keys.push_back({piece, {.TexId = Sprite::TEXID_FRECT, .W = 4, .H = 4, .Color = Frame}});
    }
    // The tail is piece 9, after the frame's 0 to 8, and has another color so that a single pixel
    // tells which of them was drawn.
    keys.push_back({9, {.TexId = Sprite::TEXID_FRECT, .W = 3, .H = 4, .X = 4, .Y = 2, .Color = TailColor}});
    return std::make_shared<Seb>(SebFile(10, {keys}).data);
}

class BalloonTest : public testing::Test {
protected:
    Paper paper;

    void SetUp() override { Speak(u"ja-JP"); }
    static Balloon Make() {
        Balloon balloon(u"", Balloon::COLOR_BLUE);
        balloon.SetSeb(FrameAnimation());
        balloon.SetSpace(10, 10, 10, 10);
        return balloon;
    }
};

// Without text, two corners of 4 pixels and 20 of space make 28 by 28: from 85 to 113, and from 70 to 98.
TEST_F(BalloonTest, StandsOverItsPoint) {
    Balloon balloon = Make();
    paper.Draw([&](Graphics& g) { balloon.Draw(g, 100, 100); });
    EXPECT_EQ(paper.Painted(), Rect(85, 70, 28, 30));
    EXPECT_EQ(paper.At(85, 70), Frame);
    EXPECT_EQ(paper.At(112, 97), Frame);
    EXPECT_EQ(paper.At(100, 99), TailColor);

    balloon.SetTail(false);
    balloon.SetScale(2);
    paper.Draw([&](Graphics& g) { balloon.Draw(g, 100, 100); });
    // Twice the distances from the point: 100 - 2 * 15 is 70 and 100 - 2 * 30 is 40. Without the
    // tail the lowest 2 * 2 rows above the point stay white, so the height is 56 and not 60.
    EXPECT_EQ(paper.Painted(), Rect(70, 40, 56, 56));
}

TEST_F(BalloonTest, TilesAPieceFromThePointOn) {
    const Seb piece(
        SebFile(1, {{{0, {.TexId = Sprite::TEXID_FRECT, .W = 4, .H = 4, .X = 2, .Y = -3, .Color = Frame}}}})
            .data);
    // Pieces of 4 fill the width of 10 with the last one cut, and -1 stands for the piece's own
    // height. The piece's offset of 2 and -3 must not move the result.
    paper.Draw([&](Graphics& g) { Balloon::DrawRepeat(g, 100, 100, 10, -1, piece, 0); });
    EXPECT_EQ(paper.Painted(), Rect(100, 100, 10, 4));
}

TEST_F(BalloonTest, MakesWayForMasks) {
    struct Case {
        Rect mask, painted;
    };
    // A mask across the whole width or height cuts that side off: rows 60 to 80 leave 80 to 100 of
    // the balloon. Where the rest would be no rectangle, as with a hole or a missing corner,
    // nothing is drawn at all.
    const Case cases[] = {
        {{80, 60, 40, 20}, {85, 80, 28, 20}},  // its upper part
        {{80, 60, 20, 60}, {100, 70, 13, 30}}, // its left part
        {{95, 75, 5, 5}, {}},                  // inside
        {{80, 60, 10, 20}, {}},                // a corner
        {{10, 60, 20, 60}, {85, 70, 28, 30}},  // beside it
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(ToUtf8(c.mask.ToString()));
        Balloon balloon = Make();
        balloon.AddMask(c.mask.X, c.mask.Y, c.mask.Width, c.mask.Height);
        paper.Draw([&](Graphics& g) { balloon.Draw(g, 100, 100); });
        EXPECT_EQ(paper.Painted(), c.painted);
    }
}

TEST_F(BalloonTest, FollowsTheImageThatItWasDrawnOn) {
    auto image = Image::CreateImage(60, 60, Image::Format::ARGB32);
    Balloon balloon = Make();
    {
        Graphics g(image);
        balloon.Draw(g, 30, 40);
    }
    paper.Draw([&](Graphics& g) { g.DrawScaledImage(image, 50, 50, 120, 120, 0, 0, 60, 60); });
    EXPECT_EQ(paper.Painted(), Rect(50 + 2 * 15, 50 + 2 * 10, 56, 60));

    // The mask comes after the balloon and still counts. Of the balloon's rows 10 to 40 in the
    // image those from 20 on are left, 40 pixels at double size.
    Graphics(image).MaskBalloon(0, 0, 60, 20);
    paper.Draw([&](Graphics& g) { g.DrawScaledImage(image, 50, 50, 120, 120, 0, 0, 60, 60); });
    EXPECT_EQ(paper.Painted(), Rect(50 + 2 * 15, 50 + 2 * 20, 56, 40));
}

TEST_F(BalloonTest, KeepsToTheImageClipOfWhereItWasDrawn) {
    auto image = Image::CreateImage(120, 120, Image::Format::ARGB32);
    {
        Graphics g(image);
        g.SetOrigin(10, 0);
        g.SetImageClip(10, 20, 30, 100);
        Make().Draw(g, 20, 40);
    }
    paper.Draw([&](Graphics& g) { g.DrawImage(image, 0, 0); });
    // The origin moves balloon and clip alike: the balloon covers 15 to 43 by 10 to 40, the clip
    // begins at 20 by 20, and 23 by 20 pixels remain.
    EXPECT_EQ(paper.Painted(), Rect(20, 20, 23, 20));
}

TEST_F(BalloonTest, StandsOverItsPointOnAnImageToo) {
    auto image = Image::CreateImage(120, 120, Image::Format::ARGB32);
    auto draw = [](Graphics& g) {
        g.PushMatrix(Matrix::Scale(2, 2));
        Make().Draw(g, 60, 70);
    };
    paper.Draw(draw);
    // The matrix doubles the size of the balloon but not its point: 60 - 2 * 15 is 30 and 70 - 2 *
    // 30 is 10.
    EXPECT_EQ(paper.Painted(), Rect(30, 10, 56, 60));
    {
        Graphics g(image);
        draw(g);
    }
    paper.Draw([&](Graphics& g) { g.DrawImage(image, 0, 0); });
    EXPECT_EQ(paper.Painted(), Rect(30, 10, 56, 60));
}

TEST_F(BalloonTest, ShrinksLongTexts) {
    int32_t size = 0;
    Balloon balloon(u"会社を大きくしてください", Balloon::COLOR_BLUE);
    // This function runs within Draw, so the font that it finds set is the one chosen for the
    // text.
    balloon.SetSpace(0, 0, 0, 0, [&](Graphics& g, float, const RectangleF&, const RectangleF&, int32_t) {
        size = g.GetFont().GetSize();
    });
    balloon.SetWidthMax(90);
    paper.Draw([&](Graphics& g) { balloon.Draw(g, 100, 100); });
    // Twelve characters as wide as the font's size take 84 at 7 and 96 at 8. A width of 10 holds
    // them at no size, and the text stops shrinking at 5.
    EXPECT_EQ(size, 7);
    balloon.SetWidthMax(10);
    paper.Draw([&](Graphics& g) { balloon.Draw(g, 100, 100); });
    EXPECT_EQ(size, 5);
}

} // namespace
} // namespace pelta
