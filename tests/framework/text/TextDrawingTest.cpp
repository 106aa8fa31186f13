/*
 * Draws tagged texts onto a Paper and checks the pixels: the rectangle that was painted and the
 * colours at single points. Before each test the fixture speaks Japanese and registers a picture
 * of two frames, red and then blue, so that one pixel tells which frame was drawn. Some tests use
 * the static TextLayout::Draw, others keep a layout and draw it again after the window or the
 * language has changed.
 */
#include <gtest/gtest.h>

#include "framework/bridge/PeltaPlugin.h"
#include "framework/resources/Seb.h"
#include "framework/text/Pictograph.h"
#include "framework/text/TextContents.h"
#include "framework/text/TextLayout.h"
#include "tests/framework/text/Paper.h"
#include "tests/shared/SebFile.h"

namespace pelta {
namespace {

constexpr int32_t Red = int32_t(0xFFFF0000), Blue = int32_t(0xFF0000FF);

class TextDrawingTest : public testing::Test {
protected:
    Paper paper;

    void SetUp() override {
        Speak(u"ja-JP");
        // Two frames: a red and a blue square.
        std::vector<SebKey> keys = {{0, {.TexId = Sprite::TEXID_FRECT, .W = 12, .H = 12, .Color = Red}},
                                    {1, {.TexId = Sprite::TEXID_FRECT, .W = 12, .H = 12, .Color = Blue}}};
        TextLayout::AddPictograph(u"square", {.Seb = std::make_shared<Seb>(SebFile(2, {keys}).data)});
    }
    void Draw(StringView text, int32_t anchor = Graphics::TopLeft) {
        paper.Draw([&](Graphics& g) { TextLayout::Draw(g, text, 100, 100, Graphics::BLACK, anchor); });
    }
};

TEST_F(TextDrawingTest, PutsPicturesBetweenTheLetters) {
    struct Case {
        StringView text;
        Rect square;
        int32_t color;
    };
    // The fields after the name are the frame, the wait and an offset: 3 and -4 move the square
    // from (100, 100) to (103, 96). The space is 6 wide, hence 106, and size 1 doubles 12 to 24.
    // Frame 7 becomes the last one and frame -7 the first.
    const Case cases[] = {
        {u"<pic=square>", {100, 100, 12, 12}, Red},
        {u" <pic=square,1>", {106, 100, 12, 12}, Blue},
        {u"<pic=square,,,3,-4>", {103, 96, 12, 12}, Red},
        {u"<si=1><pic=square>", {100, 100, 24, 24}, Red},
        // Frames that the animation doesn't have.
        {u"<pic=square,7>", {100, 100, 12, 12}, Blue},
        {u"<pic=square,-7,x>", {100, 100, 12, 12}, Red},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(ToUtf8(c.text));
        Draw(c.text);
        EXPECT_EQ(paper.Painted(), c.square);
        EXPECT_EQ(paper.At(c.square.X + 5, c.square.Y + 5), c.color);
    }
    paper.Draw([&](Graphics& g) {
        TextLayout::SetPictographVisible(false);
        TextLayout::Draw(g, u"<pic=square>", 100, 100, Graphics::BLACK, Graphics::TopLeft);
    });
    EXPECT_EQ(paper.Painted(), Rect());
}

TEST_F(TextDrawingTest, PlaysPicturesOneFrameForEachWait) {
    EXPECT_EQ(TextLayout::AddPictograph(u"quick", {.Wait = 0}).Wait, 1);
    std::vector<int32_t> colors;
    for (int i = 0; i < 5; i++) {
        // With ∞ the picture plays by itself, and 2 holds each frame for two drawings. The fifth
        // drawing is red again because the animation starts over after its last frame.
        Draw(u"<pic=square,∞,2>");
        colors.push_back(paper.At(105, 105));
    }
    EXPECT_EQ(colors, (std::vector<int32_t>{Red, Red, Blue, Blue, Red}));
}

TEST_F(TextDrawingTest, StaysInItsBox) {
    constexpr StringView text = u"<po=r>会社を<br>大きくしよう";
    auto draw = [&](float height) {
        paper.Draw([&](Graphics& g) {
            TextLayout layout(false, false);
            layout.SetSize(60, height);
            layout.SetText(text);
            layout.Flush();
            layout.Draw(g, 100, 100, 3);
        });
        return paper.Painted();
    };
    // A single line of 12 from 100 would end near 112, so paint below 120 shows the second line. A
    // box 15 high has room for one line, and nothing may be painted outside 100 to 115.
    EXPECT_GT(draw(100).Bottom(), 120);
    EXPECT_LE(draw(15).Bottom(), 115);
    EXPECT_GE(draw(15).Top(), 100);
}

TEST_F(TextDrawingTest, ScalesAsOneThing) {
    Draw(u"会<co=ff0000>社");
    Rect plain = paper.Painted();
    paper.Draw([&](Graphics& g) {
        g.PushMatrix(Matrix::Scale(2, 2));
        TextLayout::Draw(g, u"会<co=ff0000>社", 100, 100, Graphics::BLACK, Graphics::TopLeft);
    });
    EXPECT_NEAR(paper.Painted().Width, plain.Width * 2, 2);
    // The point (100, 100) stays where it is and the distance from it doubles: a left edge at 101
    // would move to 102.
    EXPECT_NEAR(paper.Painted().X - 100, (plain.X - 100) * 2, 2);
}

TEST_F(TextDrawingTest, FitsAgainInAnotherWindowAndLanguage) {
    TextLayout layout(true, false);
    layout.SetSize(60, 30);
    layout.SetText(u"会社を大きくして、いちばん売れるゲームを作りましょう。");
    layout.Flush();
    int32_t size = layout.GetRenderingFontSize();
    platform::Display::Resize(Paper::Width * 2, Paper::Height * 2);
    paper.Draw([&](Graphics& g) {
        PeltaPlugin::UpdateAppSize();
        layout.Draw(g, 100, 100);
    });
    EXPECT_LE(layout.GetHeight(), 31);
    EXPECT_NEAR(layout.GetRenderingFontSize(), size, 1);

    Speak(u"en-US");
    // GetText still gives the Japanese source, so it can be the key here. The short translation
    // goes back to the full size of 12, and it counts as shown to its end without another Flush.
    Language::SetTextTable({{layout.GetText(), u"Go!"}});
    paper.Draw([&](Graphics& g) { layout.Draw(g, 100, 100); });
    EXPECT_EQ(layout.GetRenderingFontSize(), 12);
    EXPECT_TRUE(layout.IsEnd());
}

// A text that was put together isn't in any table, but its parts are; nothing of it may overlap.
TEST_F(TextDrawingTest, TranslatesPartsBeforeItPlacesThem) {
    Speak(u"en-US");
    Language::SetTextTable({{u"売", u"Selling■"}});
    paper.Draw([&](Graphics& g) {
        for (bool fontTexture : {false, true}) {
            g.PushFontTexture(fontTexture);
            TextLayout::Draw(g, u"<co=0000ff>売</co>\n<co=FF0000>売</co>■", 10, fontTexture ? 100 : 10,
                             Graphics::BLACK, Graphics::TopLeft);
            g.PopFontTexture();
        }
    });
    for (int32_t top : {10, 100}) {
        // Finds the rightmost red pixel and the leftmost black one. The rows from top + 10 to top
        // + 23 cover the second line, and the blue of the first line counts for neither.
        int32_t red = 0, black = Paper::Width;
        for (int32_t y = top + 10; y < top + 24; y++) {
            for (int32_t x = 0; x < Paper::Width; x++) {
                int32_t color = paper.At(x, y);
                red = color == Red ? std::max(red, x) : red;
                black = color == Graphics::BLACK ? std::min(black, x) : black;
            }
        }
        // An untranslated 売 of 12 pixels would end near 22, so red beyond 40 means that the longer
        // translation was drawn. The black ■ has to begin after it.
        EXPECT_GT(red, 40) << top;
        EXPECT_GT(black, red) << top;
    }
}

TEST_F(TextDrawingTest, OutlinesColouredTextsInOneColour) {
    using Draw = void (*)(Graphics&);
    for (Draw draw : {Draw([](Graphics& g) { g.DrawStringBold2(u"<co=ff0000>■</co>", 100, 100, Blue); }),
                      Draw([](Graphics& g) { g.DrawTextBold(u"<co=ff0000>■</co>", 100, 100, 50, Blue); })}) {
        Graphics::SetOutlineWidth(2);
        paper.Draw(draw);
        Rect painted = paper.Painted();
        // One pixel in from the left lies within the outline of 2, which keeps the colour of the
        // argument. The tag colours the inside only.
        EXPECT_EQ(paper.At(painted.X + 1, painted.Y + painted.Height / 2), Blue);
        EXPECT_EQ(paper.At(painted.X + painted.Width / 2, painted.Y + painted.Height / 2), Red);
    }
}

// Loading another language's font empties the cache.
TEST_F(TextDrawingTest, TakesAnotherLanguageWhileItDraws) {
    for (StringView code : {u"ja-JP", u"th-TH", u"ja-JP"}) {
        Speak(code);
        Draw(u"<co=0000ff>会社</co>です");
        EXPECT_GT(paper.Painted().Width, 30);
    }
}

TEST_F(TextDrawingTest, ContentsTakeTheirColourAndThenTheirSize) {
    const TextContents contents{u"■", Red, 24};
    paper.Draw([&](Graphics& g) { contents.Draw(g, 100, 100, Graphics::TopLeft); });
    EXPECT_EQ(paper.At(112, 112), Red);
    EXPECT_GT(paper.Painted().Width, 12);
}

} // namespace
} // namespace pelta
