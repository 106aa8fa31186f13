/*
 * Draws animations into a 24 x 24 picture and reads its upper left corner back as letters, one for
 * a pixel. A test lists sprites by layer and key frame; Animation turns them into file bytes,
 * parses these into a Seb and ties it to the fixture's set, which holds two small textures. Draw
 * then runs a lambda on a fresh Graphics and returns rows to compare. Blending, positions and
 * depths are compared as numbers instead. Calls that name an animation by number need it in
 * set->seb first.
 */
#include <gtest/gtest.h>

#include "framework/graphics/Graphics.h"
#include "framework/resources/DepthInfo.h"
#include "framework/resources/Image.h"
#include "framework/resources/RenderContents.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "platform/engine/Display.h"
#include "tests/shared/SebFile.h"

namespace pelta {
namespace {

using enum Seb::WrapModes;

// Read in both directions, by ColorOf and by Draw, so letters and colours must both stay unique.
// '.' is the black that Draw clears to.
constexpr struct {
    char letter;
    uint32_t color;
} Colors[] = {{'R', 0xFFFF0000}, {'G', 0xFF00FF00}, {'B', 0xFF0000FF}, {'C', 0xFF00FFFF}, {'M', 0xFFFF00FF},
              {'Y', 0xFFFFFF00}, {'W', 0xFFFFFFFF}, {'a', 0xFF800000}, {'b', 0xFF008000}, {'.', 0xFF000000}};

// The letter must be in the table: for another one find_if returns the end, which is dereferenced
// here.
int32_t ColorOf(char letter) {
    return int32_t(std::find_if(std::begin(Colors), std::end(Colors), [&](auto& c) {
                       return c.letter == letter;
                   })->color);
}

// Draws into a small picture, whose pixels are then read as letters.
class SebDrawTest : public testing::Test {
protected:
    using Rows = std::vector<std::string>;

    void SetUp() override {
        platform::Display::Open("test", 64, 64, false);
        target = Image::CreateImage(24, 24, Image::Format::ARGB32);
        set = std::make_shared<ResourceManager>();
        // Texture 0: three pixels side by side; texture 1: two rows of two.
        set->img = {Picture({"RGB"}), Picture({"RG", "BW"})};
    }

    // The first row sets the width, so there must be one, and the others must be as long.
    static std::shared_ptr<Image> Picture(const Rows& rows) {
        int32_t width = int32_t(rows[0].size()), height = int32_t(rows.size());
        auto image = Image::CreateImage(width, height, Image::Format::ARGB32);
        std::vector<int32_t> pixels;
        for (const std::string& row : rows) {
            std::transform(row.begin(), row.end(), std::back_inserter(pixels), ColorOf);
        }
        image->SetARGBPixels(0, 0, width, height, pixels);
        image->Apply();
        return image;
    }

    // The outer list holds layers, the inner one the keys of a layer. Resource has to be set after
    // parsing, as TexId 0 and 1 find their pictures there.
    std::shared_ptr<Seb> Animation(int frames, const std::vector<std::vector<SebKey>>& layers) {
        auto seb = std::make_shared<Seb>(SebFile(frames, layers).data);
        seb->Resource = set;
        return seb;
    }

    // What the upper left corner of the picture shows.
    template <class F> Rows Draw(int width, int height, F method) {
        target->Clear(Graphics::BLACK);
        {
            Graphics g(target);
            method(g);
        }
        std::vector<int32_t> pixels = target->GetARGBPixels(0, 0, width, height);
        // A colour that isn't in the table stays '?', so a wrong blend can't pass as background.
        Rows rows(size_t(height), std::string(size_t(width), '?'));
        for (size_t i = 0; i < pixels.size(); i++) {
            for (auto [letter, color] : Colors) {
                if (int32_t(color) == pixels[i]) {
                    rows[i / size_t(width)][i % size_t(width)] = letter;
                }
            }
        }
        return rows;
    }

    static Sprite Fill(char letter, int x, int y, int width, int height) {
        return {
            .TexId = Sprite::TEXID_FRECT, .W = width, .H = height, .X = x, .Y = y, .Color = ColorOf(letter)};
    }

    std::shared_ptr<Image> target;
    std::shared_ptr<ResourceManager> set;
};

// Frame 0 is a yellow square with texture 1 at (1, 1) on it; texture 99 isn't in the set and
// leaves no trace. Frame 1 shows the lower row of texture 1, BW, turned round to WB on cyan.
TEST_F(SebDrawTest, DrawsTheLayersOfAFrame) {
    auto seb = Animation(2, {{{0, Fill('Y', 0, 0, 4, 4)}, {1, Fill('C', 0, 0, 4, 4)}},
                             {{0, {.TexId = 1, .W = 2, .H = 2, .X = 1, .Y = 1}},
                              {1, {.TexId = 1, .V = 1, .W = 2, .H = 1, .ReverseU = true}}},
                             {{0, {.TexId = 99, .W = 4, .H = 4}}}});
    const Rows first = {"YYYY", "YRGY", "YBWY", "YYYY"}, second = {"WBCC", "CCCC", "CCCC", "CCCC"};
    EXPECT_EQ(Draw(4, 4, [&](Graphics& g) { seb->Draw(g, 0, 0); }), first);
    // Draw wraps the frame number: 13 modulo 2 is frame 1. DrawFrame below doesn't, so its frame 2
    // is empty.
    EXPECT_EQ(Draw(4, 4, [&](Graphics& g) { seb->Draw(g, 0, 0, 13); }), second);
    // 10000 on top of a frame number mirrors it at the origin. The square then covers x -4 to 0,
    // so it is drawn at 4.
    EXPECT_EQ(Draw(4, 4, [&](Graphics& g) { seb->Draw(g, 4, 0, 10002); }),
              (Rows{"YYYY", "YGRY", "YWBY", "YYYY"}));
    EXPECT_EQ(Draw(2, 2, [&](Graphics& g) { seb->Draw(g, -1, -1, 0, 1); }), (Rows{"RG", "BW"}));
    EXPECT_EQ(Draw(2, 1, [&](Graphics& g) { seb->DrawFrame(g, 0, 0, 2); }), (Rows{".."}));
    // By what the whole frame covers, though only one layer is drawn.
    auto anchored = Draw(4, 4, [&](Graphics& g) {
        // The frame covers 4 x 4, so with its lower right corner at (4, 3) the origin is (0, -1),
        // and layer 1 with its offset lands at (1, 0).
        seb->DrawAnchor(g, 4, 3, 0, 1, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
    });
    EXPECT_EQ(anchored, (Rows{".RG.", ".BW.", "....", "...."}));
    set->seb = {seb};
    EXPECT_EQ(set->GetSebAnchorPosition(4, 3, 0, 0, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM),
              PointF(0, -1));
}

// Animations have their origin at the point, but by its number in a set, an animation begins where its frame
// does.
TEST_F(SebDrawTest, WithoutAnAnchorAFrameBeginsAtThePoint) {
    auto seb = Animation(1, {{{0, Fill('R', -5, 3, 10, 6)}}});
    set->seb = {seb};
    // To begin at (100, 50), a frame that covers 10 x 6 from (-5, 3) needs its origin at (100 + 5,
    // 50 - 3). Anchored right it moves 10 further left, to 95; centred both ways, by half its size
    // to (100, 44).
    const struct {
        int32_t anchor;
        PointF origin;
    } cases[] = {{0, {105, 47}},
                 {Graphics::ANCHOR_TOP, {105, 47}},
                 {Graphics::ANCHOR_RIGHT, {95, 47}},
                 {Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, {100, 44}}};
    for (const auto& c : cases) {
        EXPECT_EQ(set->GetSebAnchorPosition(100, 50, 0, 0, c.anchor), c.origin) << c.anchor;
    }
    EXPECT_EQ(seb->GetAnchorPosition(100, 50, 0, 0), PointF(100, 50));
    const Rows corner = {"....", ".RRR", ".RRR"};
    EXPECT_EQ(Draw(4, 3, [&](Graphics& g) { set->DrawSebAnchor(g, 1, 1, 0, 0); }), corner);
    EXPECT_EQ(Draw(4, 3, [&](Graphics& g) { set->DrawSebAnchor(g, 1, 1, 0, 0, 0, 0); }), corner);
    EXPECT_EQ(Draw(4, 3, [&](Graphics& g) { set->RenderSebAnchor(g, 1, 1, 0, 0, 0); }), corner);
    EXPECT_EQ(Draw(4, 3, [&](Graphics& g) { set->RenderSebAnchor(g, 1, 1, 0, 0, 0, 0, 0); }), corner);
    // Here the origin is at (1, 1), so the rectangle begins in row 1 + 3 = 4, below the three rows
    // that are read.
    EXPECT_EQ(Draw(4, 3, [&](Graphics& g) { set->RenderSeb(g, 1, 1, 0, 0, 0); }),
              (Rows{"....", "....", "...."}));
}

// On blue, a strength of 0x80 gives red 128 and blue 127 when mixed (1), leaves blue at 255 when
// added (2), and takes blue down to 127 when subtracted (3). The context's ratio multiplies: 128 /
// 255 twice is about a quarter, hence 0x40 and 0xBF.
TEST_F(SebDrawTest, BlendsAsStrongAsItsColourAndTheContext) {
    const struct {
        int blend;
        uint32_t color;
        int ratio; // of the context
        int32_t expected;
    } cases[] = {{1, 0x80FF0000, 255, 0x80007F},
                 {2, 0x80FF0000, 255, 0x8000FF},
                 {3, 0x800000FF, 255, 0x00007F},
                 {1, 0x80FF0000, 128, 0x4000BF}};
    for (const auto& c : cases) {
        auto seb = Animation(1, {{{0,
                                   {.TexId = Sprite::TEXID_FRECT,
                                    .W = 4,
                                    .H = 4,
                                    .Blend = c.blend,
                                    .Color = int32_t(c.color)}}}});
        target->Clear(Graphics::BLUE);
        {
            Graphics g(target);
            g.SetRenderMode(Graphics::OP_REPL, c.ratio, 0);
            seb->Draw(g, 0, 0);
        }
        int32_t pixel = target->GetARGBPixels(1, 1, 1, 1)[0];
        // Blue, green and red are compared one by one, with room for rounding; alpha isn't
        // checked.
        for (int shift : {0, 8, 16}) {
            EXPECT_NEAR(pixel >> shift & 255, c.expected >> shift & 255, 2)
                << c.blend << ' ' << c.ratio << " at " << shift;
        }
    }
}

TEST_F(SebDrawTest, FillsAnArea) {
    auto seb = Animation(1, {{{0, {.TexId = 0, .W = 3, .H = 1}}}});
    auto empty = Animation(1, {{{0, {.TexId = 0, .W = 0, .H = 1}}}});
    // A size of -1 means the animation's own, and 0 draws nothing. Clamp goes on with the last
    // pixel. Magnify stretches to 6, but at 2 it cuts off instead of shrinking. Ratio takes a
    // percentage: 200 of 3 pixels makes 6.
    const struct {
        Seb::WrapModes wrap;
        float width;
        const char* expected;
    } cases[] = {{Repeat, 7, "RGBRGBR."},  {Repeat, -1, "RGB....."}, {Repeat, 0, "........"},
                 {Magnify, 2, "RG......"}, {Magnify, 6, "RRGGBB.."}, {Scale, 6, "RRGGBB.."},
                 {Ratio, 200, "RRGGBB.."}, {Clamp, 7, "RGBBBBB."},   {Clamp, 2, "RG......"}};
    for (const auto& c : cases) {
        EXPECT_EQ(Draw(8, 1, [&](Graphics& g) { seb->DrawRect(g, 0, 0, c.width, -1, 0, c.wrap, Repeat); }),
                  Rows{c.expected})
            << int(c.wrap) << ' ' << c.width;
        EXPECT_EQ(Draw(8, 1, [&](Graphics& g) { empty->DrawRect(g, 0, 0, 8, 1, 0, c.wrap, Repeat); }),
                  Rows{"........"});
    }
    auto square = Animation(1, {{{0, {.TexId = 1, .W = 2, .H = 2}}}});
    EXPECT_EQ(Draw(4, 3, [&](Graphics& g) { square->DrawRect(g, 0, 0, 4, 3, 0, Clamp, Clamp); }),
              (Rows{"RGGG", "BWWW", "BWWW"}));
    // Percentages here as well, but repeated and not stretched: 150 of 2 makes 3 columns, 200
    // makes 4 rows.
    EXPECT_EQ(Draw(4, 4, [&](Graphics& g) { square->DrawRatio(g, 0, 0, 150, 200, 0); }),
              (Rows{"RGR.", "BWB.", "RGR.", "BWB."}));
}

// A window as it is drawn in one picture, 4 x 4 with corners of one pixel, and as frames that each begin at
// their corner.
TEST_F(SebDrawTest, PutsWindowsAndBandsTogether) {
    const std::string letters = "RGBCMYWab";
    // Builds the nine parts as keys 0 to 8 of one layer, or as nine layers with a key at frame 0.
    // Part i is in column i % 3 and row i / 3, and at serves both directions: part 5, Y, is in
    // column 2, row 1.
    auto parts = [&](std::array<int, 3> at, bool asFrames) {
        const std::array<int, 3> size = {1, 2, 1};
        std::vector<std::vector<SebKey>> layers(asFrames ? 1 : 9);
        for (int i = 0; i < 9; i++) {
            Sprite part = Fill(letters[size_t(i)], at[size_t(i % 3)], at[size_t(i / 3)], size[size_t(i % 3)],
                               size[size_t(i / 3)]);
            layers[size_t(asFrames ? 0 : i)].push_back({asFrames ? i : 0, part});
        }
        return Animation(9, layers);
    };
    const struct {
        const char* name;
        std::array<int, 3> at;
        // With hangsOut the first column and row begin at -1, so the border lies around the area
        // passed to the call and not within it.
        bool asFrames, hangsOut;
    } cases[] = {{"layers", {0, 1, 3}, false, false},
                 {"layers around the inside", {-1, 0, 2}, false, true},
                 {"frames", {0, 0, 0}, true, false},
                 {"frames around the inside", {-1, 0, 0}, true, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        auto seb = parts(c.at, c.asFrames);
        float corner = c.hangsOut ? 1 : 0;
        auto window = [&](int width, int height) {
            return Draw(6, 5, [&](Graphics& g) {
                // Without its border a window of 5 x 4 is an area of 3 x 2 at (1, 1), which must
                // give the same rows.
                int w = c.hangsOut ? width - 2 : width, h = c.hangsOut ? height - 2 : height;
                c.asFrames ? seb->DrawRect(g, corner, corner, w, h, 0)
                           : seb->DrawRectLayer(g, corner, corner, w, h, 0, 0);
            });
        };
        EXPECT_EQ(window(5, 4), (Rows{"RGGGB.", "CMMMY.", "CMMMY.", "Waaab.", "......"}));
        // The ends use up both columns, so nothing of the middle column is drawn.
        EXPECT_EQ(window(2, 4), (Rows{"RB....", "CY....", "CY....", "Wb....", "......"}));
        auto row = Draw(6, 2, [&](Graphics& g) {
            int width = c.hangsOut ? 3 : 5;
            // Parts that hang out have a Y of -1. The call for frames then gets y 1 and the one
            // for layers y 0, yet both must land in row 0.
            c.asFrames ? seb->DrawHorizontal(g, corner, corner, width, 0)
                       : seb->DrawHorizontalLayer(g, corner, 0, width, 0, 0);
        });
        EXPECT_EQ(row[0], "RGGGB.");
    }
    auto layers = parts({0, 1, 3}, false);
    EXPECT_EQ(Draw(6, 3, [&](Graphics& g) { layers->DrawHorizontalRectLayer(g, 0, 0, 5, 2, 0, 0); }),
              (Rows{"RGGGB.", "RGGGB.", "......"}));
    // Narrower than its ends.
    EXPECT_EQ(Draw(4, 1, [&](Graphics& g) { layers->DrawHorizontalLayer(g, 0, 0, 1, 0, 0); }),
              (Rows{"RB.."}));
    // Between ends that hang out, the middle has an offset of its own.
    auto apart = Animation(
        1, {{{0, Fill('R', -1, 0, 1, 1)}}, {{0, Fill('G', 1, 0, 2, 1)}}, {{0, Fill('B', 4, 0, 1, 1)}}});
    // R lands at 1 - 1 = 0 and B at the end of the width, 1 + 4 = 5. The middle begins at its own
    // offset, 1 + 1 = 2, and reaches up to B, which leaves column 1 empty.
    EXPECT_EQ(Draw(7, 1, [&](Graphics& g) { apart->DrawHorizontalLayer(g, 1, 0, 4, 0, 0); }),
              (Rows{"R.GGGB."}));
    // A transform acts on the window as a whole.
    auto scaled = Draw(10, 8, [&](Graphics& g) {
        // The point isn't scaled: the window starts at column 2, not 4, while its 4 x 3 pixels
        // become 8 x 6.
        g.PushMatrix(Matrix::Scale(2, 2));
        layers->DrawRectLayer(g, 2, 0, 4, 3, 0, 0);
    });
    EXPECT_EQ(scaled, (Rows{"..RRGGGGBB", "..RRGGGGBB", "..CCMMMMYY", "..CCMMMMYY", "..WWaaaabb",
                            "..WWaaaabb", "..........", ".........."}));
}

// A TEXID_HIDERECT sprite opens a group of the layers after it and gives its depth. Layers 1, 3
// and 5 thus form three groups, the first without a marker and so without a depth.
TEST_F(SebDrawTest, SortsGroupsOfLayersByDepth) {
    auto marker = [](int y, int height) {
        return Sprite{.TexId = Sprite::TEXID_HIDERECT, .W = 10, .H = height, .X = 4, .Y = y};
    };
    auto seb = Animation(1, {{},
                             {{0, Fill('R', 0, 0, 3, 1)}},
                             {{0, marker(40, 1)}},
                             {{0, Fill('G', 1, 0, 3, 1)}},
                             {{0, marker(0, 20)}},
                             {{0, Fill('B', 2, 0, 3, 1)}}});
    const std::vector<DepthInfo>& groups = seb->GetDepthInfo(0);
    ASSERT_EQ(groups.size(), 3u);
    EXPECT_EQ(groups[0].Start, 1);
    EXPECT_EQ(groups[0].Length, 1);
    EXPECT_FALSE(groups[0].Depth);
    // The marker one pixel high gives its Y, 40; the one 20 high gives its lower edge, 20. X is
    // the marker's middle, 4 + 10 / 2.
    EXPECT_EQ(groups[1].Depth, 40);
    EXPECT_EQ(groups[1].X, 9);
    EXPECT_EQ(groups[2].Depth, 20);
    // The rectangle is a pixel larger than the 3 x 1 sprite in both directions.
    EXPECT_EQ(groups[1].GetBoundingRect(10, 20), Rect(11, 20, 4, 2));
    EXPECT_TRUE(seb->GetDepthInfo(1).empty());
    // Smaller depths are drawn first, so B with 20 goes beneath G with 40. In the order of the
    // layers the row would be RGBBB.
    EXPECT_EQ(Draw(5, 1, [&](Graphics& g) { seb->Render(g, PointF(0, 0), 0.f, 0); }), Rows{"RGGGB"});
}

// A TEXID_HIDELINE sprite stands for two lines from (X, Y): to (X + U, Y + V) = (13, 24) and to (X
// + W, Y + H) = (15, 20).
TEST_F(SebDrawTest, LinesTellTheDepthOfAGroup) {
    auto seb = Animation(
        1, {{{0, {.TexId = Sprite::TEXID_HIDELINE, .U = 3, .V = 4, .W = 5, .H = 0, .X = 10, .Y = 20}}},
            {{0, Fill('R', 2, 0, 6, 4)}}});
    const DepthInfo plain = seb->GetDepthInfo(0).at(0);
    EXPECT_EQ(plain.DepthLines, (std::vector<DepthInfo::Line>{{10, 20, 13, 24}, {10, 20, 15, 20}}));
    EXPECT_EQ(plain.Depth, 10);
    // Mirroring negates the x of the lines. The expected depth is their smallest x both times: 10
    // before, -15 after.
    seb->Reverse(true, false);
    const DepthInfo mirrored = seb->GetDepthInfo(0).at(0);
    EXPECT_EQ(mirrored.DepthLines, (std::vector<DepthInfo::Line>{{-10, 20, -13, 24}, {-10, 20, -15, 20}}));
    EXPECT_EQ(mirrored.Depth, -15);
    EXPECT_EQ(mirrored.GetBoundingRect(0, 0), Rect(-8, 0, 7, 5));
}

TEST_F(SebDrawTest, ContentsCallTheirMethodAtThePoint) {
    RectF area;
    RenderContents contents([&](Graphics&, const RectF& a) { area = a; }, Rect(1, 2, 3, 4));
    // Draw just supplies a Graphics here; its rows don't matter.
    Draw(1, 1, [&](Graphics& g) { contents.Draw(g, 10, 20); });
    EXPECT_EQ(area, RectF(11, 22, 3, 4));
}

TEST_F(SebDrawTest, AGroupsDepthCountsFromTheScenes) {
    const Sprite foot{.TexId = Sprite::TEXID_HIDERECT, .W = 4, .H = 20};
    auto seb = Animation(2, {{{0, Fill('R', 0, 0, 1, 1)}, {1, Fill('G', 0, 0, 1, 1)}}});
    auto marked = Animation(1, {{{0, foot}}, {{0, Fill('R', 0, 0, 1, 1)}}});
    set->seb = {seb};
    // Static, so it acts on other animations too; the end of the test sets it back to 0.
    Seb::DefaultDepth = 7;
    const PointF place(0, 2, 2);
    const DepthInfo group = marked->GetDepthInfo(0).at(0);
    // The depth of the point, 2, or the argument 5 in its place, is added to the group's own: 7 by
    // default, 20 from the marker. NAN leaves the point's depth in force, and a 0 after the frame
    // replaces the default. Calls by number in the set don't add the 7.
    const struct {
        std::function<void(Graphics&)> render;
        float depth;
        const char* row;
    } cases[] = {
        {[&](Graphics& g) { seb->Render(g, place, 1); }, 2 + 7, "G"},
        {[&](Graphics& g) { seb->Render(g, place, 5.f, 1); }, 5 + 7, "G"},
        {[&](Graphics& g) { seb->Render(g, place, NAN, 0); }, 2 + 7, "R"},
        {[&](Graphics& g) { seb->Render(g, place, NAN, 0, 0); }, 2, "R"},
        {[&](Graphics& g) { marked->Render(g, place, 5.f, 0, group); }, 5 + 20, "R"},
        {[&](Graphics& g) { set->RenderSeb(g, 0, 0, 5, 0); }, 5, "R"},
        {[&](Graphics& g) { set->RenderSeb(g, 0, 0, 5, 0, 1); }, 5, "G"},
        {[&](Graphics& g) { set->RenderSebAnchor(g, 0, 0, 5, 0, 1, 0); }, 5, "G"},
    };
    for (const auto& c : cases) {
        float depth = 0;
        EXPECT_EQ(Draw(1, 1,
                       [&](Graphics& g) {
                           c.render(g);
                           depth = g.GetDepth();
                       }),
                  Rows{c.row});
        EXPECT_EQ(depth, c.depth) << &c - cases;
    }
    // The second argument is a factor: 7 * 2 = 14. The third replaces the default, 3 * 2 = 6, but
    // a marker goes before it, 20 * 2 = 40. With 20 as the fourth, the marker's 20 gives way to
    // the default again.
    EXPECT_EQ(seb->GetDepthInfo(0, 2).at(0).Depth, 14);
    EXPECT_EQ(seb->GetDepthInfo(0, 2, 3).at(0).Depth, 6);
    EXPECT_EQ(marked->GetDepthInfo(0, 2, 3).at(0).Depth, 40);
    EXPECT_EQ(marked->GetDepthInfo(0, 2, 3, 20).at(0).Depth, 6);
    Seb::DefaultDepth = 0;
}

TEST_F(SebDrawTest, DrawsWithOtherPictures) {
    auto seb = Animation(2, {{{0, {.TexId = 0, .W = 2, .H = 1}}, {1, {.TexId = 1, .W = 2, .H = 1}}}});
    // Found by TexId. From the set both frames would show RG, so a call that ignored these lists
    // would fail.
    const SebImages::List images = {Picture({"WC"}), Picture({"MY"})};
    // Goes before the list for its number: texture 1 shows BB, not MY.
    const SebImages::CustomList custom = {{1, Picture({"BB"})}};
    EXPECT_EQ(Draw(2, 1, [&](Graphics& g) { seb->Draw(g, 0, 0, images); }), Rows{"WC"});
    EXPECT_EQ(Draw(2, 1, [&](Graphics& g) { seb->DrawFrame(g, 0, 0, images, 1); }), Rows{"MY"});
    EXPECT_EQ(Draw(2, 1, [&](Graphics& g) { seb->DrawFrame(g, 0, 0, {images, custom}, 1, 0); }), Rows{"BB"});
    EXPECT_EQ(Draw(2, 1, [&](Graphics& g) { seb->Draw(g, 0, 0, images, seb->GetSprite(1, 0)); }), Rows{"MY"});
}

} // namespace
} // namespace pelta
