/*
 * Draws small scenes through Graphics and checks the colours of chosen pixels, or compares whole
 * pictures. A test hands its scene to Draw together with a target, then reads the outcome with At
 * or from the shared picture, so readings belong after the Draw call they are about. Many scenes
 * run on several targets, because pieces drawn at once and pieces gathered first must look alike.
 * Other tests read names, corners and counters from Log and Config. Font scale, outline width,
 * logging and counters are set statically and so reach beyond one Graphics.
 */
#include <random>

#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/ShaderBuilder.h"
#include "platform/engine/Shader.h"
#include "tests/framework/graphics/Targets.h"

namespace pelta {
namespace {

using GraphicsTest = TargetsTest;

TEST_F(GraphicsTest, EveryModeGivesItsPixelsOnEveryTarget) {
    constexpr int32_t Red = Graphics::RED, Blue = Graphics::BLUE, White = Graphics::WHITE;
    // The area is filled with below, then color is drawn on it with the operator and the two
    // ratios, which run from 0 to 255. What is expected has no alpha.
    struct Case {
        int32_t below, color, op, src, dst, blend, blendColor, expected;
    };
    // Ratios scale the channels. Red at 128 on blue at 127 gives 0x80 and 0x7F, so 0x80007F; at
    // 100 and 100 both come to 0x64. Subtracting blue at 128 from white leaves 255 - 128 = 0x7F in
    // the blue channel. The blend colour 0x80FF0000 draws white halfway to red, and BLEND_LIGHT
    // multiplies, so white turns into the light's own colour.
    const Case cases[] = {
        {Blue, White, Graphics::OP_REPL, 255, 0, 0, 0, 0xFFFFFF},
        {Blue, White, Graphics::OP_REPL, 128, 0, 0, 0, 0x808080}, // darker, but still opaque
        {Blue, Red, Graphics::OP_ADD, 128, 127, 0, 0, 0x80007F},  // a mix
        {Blue, Red, Graphics::OP_ADD, 128, 128, 0, 0, 0x80007F},  // the same, as old screens ask for it
        {Blue, Red, Graphics::OP_ADD, 255, 255, 0, 0, 0xFF00FF},
        {Blue, Red, Graphics::OP_ADD, 100, 100, 0, 0, 0x640064}, // in two passes
        {Blue, Red, Graphics::OP_ADD, 0, 255, 0, 0, 0x0000FF},   // nothing
        {White, Blue, Graphics::OP_SUB, 255, 255, 0, 0, 0xFFFF00},
        {White, Blue, Graphics::OP_SUB, 128, 255, 0, 0, 0xFFFF7F},
        {Blue, White, Graphics::OP_REPL, 255, 0, Graphics::BLEND_COLOR, int32_t(0x80FF0000), 0xFF7F7F},
        {Blue, White, Graphics::OP_REPL, 255, 0, Graphics::BLEND_LIGHT, int32_t(0xFF804020), 0x804020},
        {Blue, int32_t(0x80FF0000), Graphics::OP_REPL, 255, 0, 0, 0, 0x80007F}, // translucent by itself
    };
    for (Target target : Targets) {
        for (const Case& c : cases) {
            // A filled rectangle and a picture of the same colour have to come out alike, though
            // they are drawn by different calls.
            for (bool image : {false, true}) {
                std::shared_ptr<Image> drawn = Plain(c.color);
                Draw(target, [&](Graphics& g) {
                    g.FillRect(0, 0, Size, Size, c.below);
                    g.SetRenderMode(c.op, c.src, c.dst);
                    g.SetBlendMode(c.blend, c.blendColor);
                    if (image) {
                        g.DrawScaledImage(drawn, 8, 8, 32, 32, 0, 0, 8, 8);
                    } else {
                        g.FillRect(8, 8, 32, 32, c.color);
                    }
                });
                // The piece covers 8 to 39 both ways, so 20 lies within it and 60 is untouched.
                EXPECT_TRUE(Near(At(20, 20), c.expected))
                    << "target " << int(target) << " case " << &c - cases << " image " << image;
                EXPECT_TRUE(Near(At(60, 60), c.below)) << "beside it";
            }
        }
    }
}

TEST_F(GraphicsTest, ThousandsOfPiecesOfTwoPicturesKeepTheirOrder) {
    auto red = Plain(Graphics::RED), green = Plain(Graphics::GREEN);
    // Both alpha types must keep the order, whether or not the pictures are treated as
    // see-through.
    for (int32_t alphaType : {Image::ALPHATYPE_OPAQUE, Image::ALPHATYPE_TRANSPARENT}) {
        red->SetAlphaType(alphaType);
        green->SetAlphaType(alphaType);
        for (Target target : Targets) {
            Draw(target, [&](Graphics& g) {
                for (int i = 0; i < 16000; i++) {
                    // The picture changes with each piece, so none can be joined with its
                    // neighbour without breaking the order. 16000 pieces make 160 rows of 100,
                    // which is four sweeps over 40 lines.
                    g.DrawImage(i % 2 ? green : red, float(i % 100), float(i / 100 % 40));
                }
            });
            for (int x = 0; x < 99; x++) {
                ASSERT_TRUE(Near(At(x, 39), x % 2 ? 0x008000 : 0xFF0000))
                    << "target " << int(target) << " at " << x;
            }
        }
    }
}

// The edges of soft pictures are blended with what is behind them, the rest of them hides it.
TEST_F(GraphicsTest, SoftPicturesHideWhatIsDrawnBehindThemLater) {
    auto front = Plain(Graphics::RED, 20, 20), behind = Plain(Graphics::BLUE, 40, 40);
    // The upper four rows become half translucent while the rest stays opaque, so one picture has
    // both kinds of pixels.
    front->Clear(0, 0, 20, 4, int32_t(0x80FF0000));
    behind->Clear(0, 0, 40, 4, int32_t(0x800000FF));
    for (Target target : {Target::Gathered, Target::Offscreen}) {
        Draw(target, [&](Graphics& g) {
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            // The greater depth is nearer. The red picture is drawn first and still has to hide
            // the blue one where it is opaque, as at (20, 20). At (5, 2) a soft row of the blue
            // picture lies on white, and 255 * (1 - 128 / 255) gives 0x7F for red and green.
            g.SetDepth(20);
            g.DrawImage(front, 10, 10);
            g.SetDepth(10);
            g.DrawImage(behind, 0, 0);
        });
        EXPECT_EQ(At(20, 20), 0xFF0000);
        EXPECT_EQ(At(5, 20), 0x0000FF);
        EXPECT_TRUE(Near(At(5, 2), 0x7F7FFF));
    }
}

TEST_F(GraphicsTest, TheLogTellsWhereEachPieceLies) {
    auto picture = Plain(Graphics::RED);
    picture->SetName(u"dot");
    Log::StartLogMesh();
    Draw(Target::Gathered, [&](Graphics& g) {
        g.FillRect(0, 0, Size, Size, Graphics::WHITE);
        g.SetDepth(20);
        g.DrawImage(picture, 10, 20);
    });
    const std::vector<Log::MeshLog>& corners = Log::EndLogMesh();
    // Each of the two pieces leaves four corners in the order of drawing, so entry 0 belongs to
    // the background and entry 4 is the picture's first corner.
    ASSERT_EQ(corners.size(), 8u);
    EXPECT_EQ(corners[4].Image, u"dot");
    EXPECT_EQ(corners[4].X, 10);
    EXPECT_EQ(corners[4].Y, 20);
    EXPECT_LT(corners[4].Z, corners[0].Z) << "nearer";
}

TEST_F(GraphicsTest, TheLogNamesAndCountsWhatIsDrawnAtOnce) {
    auto picture = Plain(Graphics::RED);
    picture->SetName(u"dot");
    Config::COUNT_ENABLE = true;
    Log::StartLogDrawCall();
    Draw(Target::Screen, [&](Graphics& g) {
        // Set to zero within the scene, so that nothing counted before it gets into the sums.
        Config::drawShapeCount = Config::drawImageCount = Config::drawImageArea = 0;
        g.FillRect(0, 0, 5, 5);
        g.DrawRect(0, 0, 5, 5);
        g.DrawLine(0, 0, 5, 5, 1);
        g.DrawArc(0, 0, 5, 5, 0, 90, 1);
        g.FillArc(0, 0, 5, 5, 0, 90);
        g.FillTriangle(0, 0, 5, 5, 0, 5);
        g.DrawImage(picture, 10, 20);
        g.DrawImage(Plain(Graphics::RED), 10, 20);
        g.GLClear(false, true, false, -1);
    });
    std::string names;
    // The names come sorted and once each. Shapes carry a star, pictures their own name, and a
    // picture that was given none is called unknown.
    for (const auto& [name, count] : Log::EndLogDrawCall()) {
        names += ToUtf8(name) + ",";
    }
    EXPECT_EQ(names,
              "* DrawArc,* DrawLine,* DrawRect,* FillArc,* FillRect,* FillTriangle,* GLClear,dot,unknown,");
    EXPECT_EQ(At(10, 20), 0x000000) << "cleared";
    // The six shapes and the two pictures are counted, the clearing is not. The area is that of
    // two pictures of 8 by 8.
    EXPECT_EQ(Config::drawShapeCount, 6);
    EXPECT_EQ(Config::drawImageCount, 2);
    EXPECT_NEAR(Config::drawImageArea, 2 * 8 * 8, 2);
}

TEST_F(GraphicsTest, AShaderOfTheGamesOwnTakesTheGeneratedOnesPlace) {
    using enum ShaderBuilder::NameBits;
    const uint32_t bits = NAMEBIT_SETCLIP | NAMEBIT_MASKMODE;
    // The name has to be the one that these two bits lead to, or GetShader would not find this
    // shader and would return another.
    const auto own = platform::Shader::Create("Pelta/Mask/Shape", {});
    EXPECT_EQ(ShaderBuilder::GetShader(bits), own);
}

TEST(Font, ACopyHasTheScaleThatIsAskedForNow) {
    // Both fonts are made before the scale changes. A copy of the first goes from 12 to 12 * 0.85
    // = 10.2, cut to 10, while the one made in pixels keeps its 20.
    const Font font, fixed = font.InPixels(20);
    Font::SetScale(85);
    EXPECT_EQ(Font(font).GetHeight(), 10);
    EXPECT_EQ(Font(fixed).GetHeight(), 20);
}

// The shadow of a boxed text lies above it and to its left.
TEST_F(GraphicsTest, ABoxedTextHasItsShadowAtTheUpperLeft) {
    Graphics::SetOutlineWidth(6);
    Draw(Target::Screen, [&](Graphics& g) {
        g.FillRect(0, 0, Size, Size, Graphics::BLACK);
        g.PushFont(30);
        g.SetColor(Graphics::LIME);
        g.DrawTextShadow(u"■", 40, 40, 60, Graphics::RED);
    });
    // Finds a row that holds the colour: the topmost if last is false, since the search stops
    // after the first hit, or else the lowest. It is -1 if the colour is nowhere. At gives no
    // alpha, so the colour's own is masked off.
    const auto first = [&](int32_t color, bool last) {
        int32_t found = -1;
        for (int32_t y = 0; y < Size && (found < 0 || last); y++) {
            for (int32_t x = 0; x < Size; x++) {
                found = At(x, y) == (color & 0xFFFFFF) ? y : found;
            }
        }
        return found;
    };
    // The shadow begins higher by just the outline width and must not reach out below the text.
    EXPECT_EQ(first(Graphics::RED, false), first(Graphics::LIME, false) - 6);
    EXPECT_LE(first(Graphics::RED, true), first(Graphics::LIME, true));
}

TEST_F(GraphicsTest, TheLogTellsThePictureOfEachCall) {
    auto picture = Plain(Graphics::RED);
    picture->SetName(u"dot");
    Log::StartLogDrawCall();
    Draw(Target::Gathered, [&](Graphics& g) { g.DrawImage(picture, 10, 20); });
    // On a gathered target the picture's name follows other text after a colon, so only the end of
    // the entry is compared.
    EXPECT_TRUE(std::ranges::any_of(Log::EndLogDrawCall(),
                                    [](const auto& call) { return call.first.ends_with(u" : dot"); }));
}

TEST_F(GraphicsTest, AtOneDepthTheLaterPictureCoversTheEarlier) {
    auto red = Plain(Graphics::RED), blue = Plain(Graphics::BLUE);
    for (Target target : Targets) {
        Draw(target, [&](Graphics& g) {
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            // The first red piece lies apart and tempts the gathering to draw both red ones
            // together. The second would then come before the blue one and vanish under it at x =
            // 6, where blue (0 to 7) and red (4 to 11) overlap.
            for (auto& [image, x] : {std::pair(red, 50.0f), {blue, 0.0f}, {red, 4.0f}}) {
                g.SetDepth(10);
                g.DrawImage(image, x, 0);
            }
        });
        EXPECT_EQ(At(2, 2), 0x0000FF) << "target " << int(target);
        EXPECT_EQ(At(6, 2), 0xFF0000) << "target " << int(target);
    }
}

TEST_F(GraphicsTest, AHigherLayerLiesBeforeEverythingBelow) {
    Draw(Target::Gathered, [&](Graphics& g) {
        // Within one layer the depth of 20 would win over 10. The layer counts first, so red stays
        // in front although blue is both deeper in number and drawn later.
        g.GetMeshManager().SetDepthLayer(2);
        g.SetDepth(10);
        g.FillRect(0, 0, 20, 20, Graphics::RED);
        g.GetMeshManager().SetDepthLayer(0);
        g.SetDepth(20);
        g.FillRect(0, 0, 40, 20, Graphics::BLUE);
    });
    EXPECT_EQ(At(10, 10), 0xFF0000);
    EXPECT_EQ(At(30, 10), 0x0000FF);
}

// On the screen every piece is drawn at once, in its turn.
TEST_F(GraphicsTest, WhatIsGatheredLooksAsIfDrawnAtOnce) {
    std::vector<std::shared_ptr<Image>> images;
    for (uint32_t color : {0xFFFF0000, 0x80008000, 0xFF0000FF, 0x40FFFF00u, 0xC0800080, 0xFFFFFFFF}) {
        images.push_back(Plain(int32_t(color), 16, 16));
        // The size is read after the push, so the first, third and fifth picture get the soft
        // corner and the others the hole.
        images.back()->Clear(0, 0, 8, 8, images.size() % 2 ? 0x60000000 : 0); // soft, or a hole
    }
    auto scene = [&](Graphics& g) {
        g.FillRect(0, 0, Size, Size, Graphics::GRAY);
        // Made anew with a fixed seed in each run of the scene, so every target gets the same 400
        // pieces in the same places.
        std::minstd_rand random(7);
        constexpr RenderMode Modes[] = {{}, {Graphics::OP_ADD, 100, 100}, {Graphics::OP_SUB, 90, 255}};
        for (int i = 0; i < 400; i++) {
            float x = float(random() % Size) - 8, y = float(random() % Size) - 8;
            // Of eight pieces in a row the second adds, the third subtracts and the other six are
            // plain. That gives runs that can be joined as well as changes that must break them.
            const RenderMode& mode = Modes[i % 8 < 3 ? i % 8 : 0];
            g.SetRenderMode(mode.Operator, mode.SrcRatio, mode.DstRatio);
            // One of seven results lies past the last picture and stands for a rectangle.
            if (size_t picture = random() % (images.size() + 1); picture < images.size()) {
                g.DrawImage(images[picture], x, y);
            } else {
                constexpr int32_t Colors[] = {0x60FFFFFF, Graphics::TEAL, 0}; // the last one can't be seen
                g.FillRect(x, y, 20, 10, Colors[i % 3]);
            }
        }
    };
    // The screen's result is the measure for the three other targets.
    Draw(Target::Screen, scene);
    std::vector<int32_t> expected = picture->GetARGBPixels(0, 0, Size, Size);
    for (Target target : {Target::Gathered, Target::Offscreen, Target::Picture}) {
        Draw(target, scene);
        std::vector<int32_t> pixels = picture->GetARGBPixels(0, 0, Size, Size);
        for (size_t i = 0; i < pixels.size(); i++) {
            ASSERT_TRUE(Near(pixels[i], expected[i]))
                << "target " << int(target) << " at " << i % Size << ", " << i / Size;
        }
    }
}

TEST_F(GraphicsTest, ClipsHoldUntilTheyArePopped) {
    for (Target target : {Target::Screen, Target::Gathered, Target::Offscreen}) {
        Draw(target, [&](Graphics& g) {
            g.SetClipEnable(true);
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            g.PushClip(10, 10, 50, 50);
            // Cuts the clip of 10 to 59 down to x from 30 to 59 and y from 10 to 29. The last
            // argument makes it a push of its own, which is why two pops follow.
            g.ClipRect(30, 0, 100, 30, true);
            g.FillRect(0, 0, Size, Size, Graphics::RED);
            g.PopClip();
            // After one pop the first clip holds again, so of this rectangle only x from 10 to 59
            // and y from 40 to 59 is seen. After the second pop nothing is cut off.
            g.FillRect(0, 40, Size, Size, Graphics::BLUE);
            g.PopClip();
            g.FillRect(100, 100, 5, 5, Graphics::LIME);
        });
        const std::tuple<int, int, int32_t> pixels[] = {
            {29, 20, 0xFFFFFF}, {30, 10, 0xFF0000},  {59, 29, 0xFF0000}, {60, 20, 0xFFFFFF},
            {40, 30, 0xFFFFFF}, {40, 9, 0xFFFFFF},   {10, 59, 0x0000FF}, {9, 50, 0xFFFFFF},
            {30, 60, 0xFFFFFF}, {102, 102, 0x00FF00}};
        for (auto [x, y, color] : pixels) {
            EXPECT_TRUE(Near(At(x, y), color)) << "target " << int(target) << " at " << x << ", " << y;
        }
    }
}

TEST_F(GraphicsTest, AMirroredClipShowsItsArea) {
    Draw(Target::Screen, [](Graphics& g) {
        g.PushMatrix(Matrix::Scale(-1, 1));
        // The mirror acts about the clip's own place, x = 60, so its 40 pixels run to the left and
        // it shows 20 to 59. It must outlast the matrix that is popped next.
        g.SetClip(60, 0, 40, 60);
        g.PopMatrix();
        g.FillRect(0, 0, Size, Size, Graphics::RED);
    });
    EXPECT_EQ(At(20, 5), 0xFF0000);
    EXPECT_EQ(At(59, 59), 0xFF0000);
    EXPECT_NE(At(19, 5), 0xFF0000);
    EXPECT_NE(At(60, 5), 0xFF0000);
}

TEST_F(GraphicsTest, DepthsHoldWhenTheClipChangesAndEndWithTheirBracket) {
    Draw(Target::Screen, [](Graphics& g) {
        // Set outside the bracket, so it must not count inside. If the white ground took the depth
        // 30, it would hide the red and blue pieces.
        g.SetDepth(30);
        g.BeginGLRender(true);
        g.FillRect(0, 0, Size, Size, Graphics::WHITE);
        g.SetDepth(20);
        // The new clip comes between two pieces at set depths. Red at 20 must still cover blue at
        // 10 where they overlap, from x = 20 to 39.
        g.SetClip(0, 0, 100, 100);
        g.FillRect(0, 0, 40, 40, Graphics::RED);
        g.SetDepth(10);
        g.FillRect(20, 0, 40, 40, Graphics::BLUE);
        g.EndGLRender(false);
        // A new bracket starts without a depth. Were the 10 still in force, the red piece would
        // hide the blue one at depth 5.
        g.BeginGLRender(true);
        g.FillRect(0, 60, 40, 40, Graphics::RED);
        g.SetDepth(5);
        g.FillRect(20, 60, 40, 40, Graphics::BLUE);
        g.EndGLRender(false);
    });
    EXPECT_EQ(At(30, 10), 0xFF0000);
    EXPECT_EQ(At(50, 10), 0x0000FF);
    EXPECT_EQ(At(30, 70), 0x0000FF) << "no depth was set for what lies behind";
}

TEST_F(GraphicsTest, AMatrixMovesWhatWasGatheredInItsBracket) {
    Draw(Target::Screen, [](Graphics& g) {
        g.FillRect(0, 0, Size, Size, Graphics::WHITE);
        g.SetCameraDepth(30'000); // by two steps, over which nothing is lost
        g.BeginGLRender(true);
        // The scale comes first and makes 20 by 20 of the 10 by 10 square. The matrix counts y
        // upwards, so -10 moves it down, and it covers x from 40 to 59 and y from 10 to 29.
        g.SetGLMatrix(platform::Matrix4::Translate(40, -10, 0) * platform::Matrix4::Scale(2, 2, 1));
        g.FillRect(0, 0, 10, 10, Graphics::RED);
        g.EndGLRender(false);
        g.BeginGLRender(true);
        // The matrix ended with its bracket, so this square stays in the corner at its own size.
        g.FillRect(0, 0, 10, 10, Graphics::BLUE);
        g.EndGLRender(false);
    });
    EXPECT_EQ(At(40, 10), 0xFF0000);
    EXPECT_EQ(At(59, 29), 0xFF0000);
    EXPECT_EQ(At(60, 30), 0xFFFFFF);
    EXPECT_EQ(At(9, 9), 0x0000FF);
}

TEST_F(GraphicsTest, FiguresMakeAClipOrCutIt) {
    for (Target target : {Target::Screen, Target::Gathered, Target::Offscreen}) {
        for (bool cut : {false, true}) {
            Draw(target, [&](Graphics& g) {
                g.SetClipEnable(true);
                g.FillRect(0, 0, Size, Size, Graphics::WHITE);
                g.SetColor(0); // can't be seen, and has nothing to say about the clip that is cut
                // What is drawn up to SetFigureClipEnd shapes the clip and isn't shown. With true
                // only the figure's area lets later pieces through; with false the figure is the
                // hole, and the white ground stays visible there.
                g.SetFigureClipBegin(!cut);
                g.SetFigureClipMode(!cut);
                g.FillRect(20, 20, 10, 10, Graphics::BLACK);
                g.SetFigureClipEnd();
                g.FillRect(0, 0, Size, Size, Graphics::RED);
                // Switches the clip off for one piece without losing it. This matters when the
                // figure is the clip, as (60, 60) lies outside it.
                g.PushClipEnable(false);
                g.FillRect(60, 60, 5, 5, Graphics::LIME);
                g.PopClipEnable();
                g.ClearFigureClip();
                g.FillRect(0, 0, 5, 5, Graphics::BLUE);
            });
            EXPECT_TRUE(Near(At(25, 25), cut ? 0xFFFFFF : 0xFF0000))
                << "target " << int(target) << " cut " << cut;
            EXPECT_TRUE(Near(At(40, 40), cut ? 0xFF0000 : 0xFFFFFF))
                << "target " << int(target) << " cut " << cut;
            EXPECT_TRUE(Near(At(62, 62), 0x00FF00));
            EXPECT_TRUE(Near(At(2, 2), 0x0000FF));
        }
    }
}

// Two pixels show where a picture's left and upper edges went.
TEST_F(GraphicsTest, TransformsActOnEachThingAboutItsOwnPlace) {
    auto image = Plain(Graphics::WHITE, 10, 10);
    // The blue row is written second and takes the corner that both edges share, so the tests look
    // at the middle of the edges.
    image->SetARGBPixels(0, 0, 1, 10, std::vector<int32_t>(10, Graphics::RED));
    image->SetARGBPixels(0, 0, 10, 1, std::vector<int32_t>(10, Graphics::BLUE));
    image->Apply();
    struct Case {
        const char* name;
        Scene draw;
        int leftX, leftY, topX, topY; // a pixel of either edge
    };
    // The picture covers 20 to 29 by 30 to 39 when drawn plainly. Mirrored, its red left edge goes
    // to x = 29; turned left, that edge becomes the bottom at y = 39 and the blue one goes to x =
    // 20.
    const Case cases[] = {
        {"plain", [&](Graphics& g) { g.DrawImage(image, 20, 30); }, 20, 35, 25, 30},
        {"mirrored",
         [&](Graphics& g) {
             g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
             g.DrawImage(image, 20, 30);
         },
         29, 35, 25, 30},
        {"upside down",
         [&](Graphics& g) {
             g.SetFlipMode(Graphics::FLIP_VERTICAL);
             g.DrawImage(image, 20, 30);
         },
         20, 35, 25, 39},
        {"turned left",
         [&](Graphics& g) {
             g.SetFlipMode(Graphics::FLIP_ROTATE_LEFT);
             g.DrawImage(image, 20, 30);
         },
         25, 39, 20, 35},
        {"scaled",
         [&](Graphics& g) {
             // Scaling keeps the picture's corner at (20, 30) and only doubles its size; the place
             // itself is not multiplied.
             g.PushMatrix(Matrix::Scale(2, 2));
             g.DrawImage(image, 20, 30);
         },
         20, 40, 30, 30},
        {"moved as a whole",
         [&](Graphics& g) {
             g.PushMatrix(Matrix::Scale(2, 2));
             // Here the matrix acts about (20, 30) for all that is drawn inside, so the offset of
             // 5 doubles and the corner lands at (30, 40).
             g.BeginLocalCoordination(20, 30);
             g.DrawImage(image, 5, 5);
             g.EndLocalCoordination();
         },
         30, 50, 40, 40},
        {"origin and scale",
         [&](Graphics& g) {
             g.Scale(200);
             // The origin is added before the scale is applied: (5 + 5) * 2 = 20 and (10 + 5) * 2
             // = 30.
             g.SetOrigin(5, 10);
             g.DrawImage(image, 5, 5);
         },
         20, 40, 30, 30},
        {"mirrored and stretched",
         [&](Graphics& g) {
             g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
             // One source column becomes four pixels wide and one row two high, so the mirrored
             // red edge lies at x from 56 to 59.
             g.DrawScaledImage(image, 20, 30, 40, 20, 0, 0, 10, 10);
         },
         58, 40, 30, 31},
        {"as triangles",
         [&](Graphics& g) {
             const Graphics::PolygonVertex corners[] = {
                 {20, 30, 0, 0}, {30, 30, 10, 0}, {30, 40, 10, 10}, {20, 40, 0, 10}};
             g.DrawPolygons(image, corners, {}, std::array<uint32_t, 6>{0, 1, 2, 0, 2, 3});
         },
         20, 35, 25, 30},
        {"half clipped and mirrored",
         [&](Graphics& g) {
             g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
             // Cuts away what lies left of x = 25 on the target, after the mirroring. The half
             // with the red edge remains.
             g.SetImageClip(25, 0, 50, 50);
             g.DrawImage(image, 20, 30);
         },
         29, 35, 27, 30},
    };
    for (Target target : Targets) {
        for (const Case& c : cases) {
            Draw(target, [&](Graphics& g) {
                g.FillRect(0, 0, Size, Size, Graphics::BLACK);
                c.draw(g);
            });
            EXPECT_TRUE(Near(At(c.leftX, c.leftY), 0xFF0000)) << c.name << " on target " << int(target);
            EXPECT_TRUE(Near(At(c.topX, c.topY), 0x0000FF)) << c.name << " on target " << int(target);
        }
    }
}

TEST_F(GraphicsTest, APictureInPiecesLooksLikeTheWhole) {
    auto whole = Plain(0, 16, 16), pieces = Plain(0, 16, 16);
    std::minstd_rand random(5);
    // Two blocks above each other, of two pieces each.
    Bytes map{16, 8, 1, 2};
    for (int16_t piece = 0; piece < 4; piece++) {
        int16_t x = piece % 2 * 8, y = piece / 2 * 8;
        std::vector<int32_t> pixels(64);
        std::generate(pixels.begin(), pixels.end(), [&] { return int32_t(random() | 0xFF000000); });
        whole->SetARGBPixels(x, y, 8, 8, pixels);
        // The same pixels go to the diagonally opposite quarter, so this picture looks right only
        // if the map puts its pieces back.
        pieces->SetARGBPixels(8 - x, 8 - y, 8, 8, pixels);
        if (x == 0) {
            // A block starts with the number of its pieces.
            map.push_back(2);
        }
        // Seven numbers of 16 bits, highest byte first, so -1 is FF FF. The first place counts
        // from the piece's own block, hence 0 even in the lower one; the second is where the piece
        // is stored. The plus turns x into an int, as the list needs a single type.
        for (int v : {-1, +x, 0, 8 - x, 8 - y, 8, 8}) {
            map.insert(map.end(), {uint8_t(v >> 8), uint8_t(v)});
        }
    }
    whole->Apply();
    pieces->Apply();
    pieces->LoadOptimize(map, nullptr);
    using Way = void (*)(Graphics & g, const std::shared_ptr<Image>& image);
    const std::pair<const char*, Way> ways[] = {
        {"plain", [](Graphics& g, auto& image) { g.DrawImage(image, 20, 30); }},
        {"upside down",
         [](Graphics& g, auto& image) {
             g.SetFlipMode(Graphics::FLIP_VERTICAL);
             g.DrawImage(image, 20, 30);
         }},
        {"a part, mirrored and stretched",
         [](Graphics& g, auto& image) {
             g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
             // The part runs from x = 3 to 14 and so crosses the seam between two pieces at 8,
             // while it is stretched by different factors.
             g.DrawScaledImage(image, 20, 30, 48, 10, 3, 9, 12, 5);
         }},
        {"of another standard size",
         [](Graphics& g, auto& image) {
             // Changes the picture itself, which the other ways and targets use again, so it is
             // set back after drawing.
             image->SetStandardResolution(32, 48);
             g.DrawImage(image, 20, 30);
             image->SetStandardResolution(0, 0);
         }},
        {"enlarged", [](Graphics& g, auto& image) {
             g.PushMatrix(Matrix::Scale(3, 3));
             g.SetImageClip(24, 30, 8, 12);
             g.DrawImage(image, 20, 30);
         }}};
    for (auto [name, draw] : ways) {
        for (Target target : Targets) {
            auto pixels = [&](const std::shared_ptr<Image>& image) {
                Draw(target, [&](Graphics& g) {
                    g.FillRect(0, 0, Size, Size, Graphics::WHITE);
                    draw(g, image);
                });
                return picture->GetARGBPixels(0, 0, Size, Size);
            };
            // Compared exactly: a seam, a gap or a shift by one pixel would count as a failure.
            EXPECT_TRUE(pixels(whole) == pixels(pieces)) << name << " on target " << int(target);
        }
    }
}

TEST_F(GraphicsTest, AForcedShaderDrawsInAnyMode) {
    auto gray = platform::Shader::Create(
        "test gray", {.depthTest = platform::Compare::Always, .stages = platform::TextureStages::Grayscale});
    auto blue = Plain(Graphics::BLUE);
    for (Target target : Targets) {
        Draw(target, [&](Graphics& g) {
            // While it is set, this shader takes the place of the one for the mode. Pure blue
            // becomes 255 / 3 = 0x55 in all channels, with no trace of the ratio of 100. Setting
            // null brings the usual shaders back.
            g.SetMaterial(gray);
            g.SetRenderMode(Graphics::OP_ADD, 100, 100);
            g.DrawImage(blue, 0, 0);
            g.SetMaterial(nullptr);
            g.SetRenderMode();
            g.DrawImage(blue, 10, 0);
        });
        EXPECT_TRUE(Near(At(4, 4), 0x555555)) << "target " << int(target);
        EXPECT_TRUE(Near(At(14, 4), 0x0000FF)) << "target " << int(target);
    }
}

TEST_F(GraphicsTest, ASmallScreenStandsInTheMiddleOfADarkenedOne) {
    for (float scale : {100.0f, 200.0f}) {
        Draw(Target::Screen, [&](Graphics& g) {
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            g.Scale(scale);
            // An origin set beforehand must not push the small screen out of the middle.
            g.SetOrigin(7, 7);
            g.Screen(20, 10);
            g.FillRect(0, 0, Size, Size, Graphics::RED);
        });
        // With the scale at 100 the screen of 20 by 10 covers x from 54 to 73 and y from 59 to 68,
        // so 74 and 69 are the first pixels beside it. At 200 these are 84 and 74.
        int right = int(64 + scale / 10), bottom = int(64 + scale / 20);
        EXPECT_TRUE(Near(At(right - 1, bottom - 1), 0xFF0000));
        EXPECT_TRUE(Near(At(127 - right + 1, 127 - bottom + 1), 0xFF0000));
        for (auto [x, y] :
             {std::pair(right, 64), std::pair(64, bottom), std::pair(0, 0), std::pair(127, 127)}) {
            // White ground at half its brightness shows that all four sides were darkened and that
            // the later red fill stayed inside.
            EXPECT_TRUE(Near(At(x, y), 0x7F7F7F)) << "at " << x << ", " << y;
        }
    }
}

TEST_F(GraphicsTest, ShapesCoverThePixelsOfAPhone) {
    struct Case {
        const char* name;
        Scene draw;
        std::vector<std::array<int, 2>> in, out;
    };
    // Angles start at the right and run against the clock, so 90 to 180 is the upper left quarter
    // and -90 leads to the lower right. A frame of width 9 reaches from 10 to 19, one pixel more
    // than a filled box. Too large a radius is limited by the box, a ring of width 0 is still
    // visible, and negative sizes run up and left from the given corner.
    const Case cases[] = {
        {"frame",
         [](Graphics& g) { g.DrawRect(10, 10, 9, 9); },
         {{10, 10}, {19, 19}, {10, 15}, {15, 19}},
         {{11, 11}, {20, 15}, {18, 18}, {9, 10}}},
        {"level line", [](Graphics& g) { g.DrawLine(5, 5, 10, 5); }, {{5, 5}, {10, 5}}, {{11, 5}, {5, 6}}},
        {"slanted line",
         [](Graphics& g) { g.DrawLine(0, 0, 40, 40, 4); },
         {{20, 20}, {21, 20}},
         {{26, 20}, {20, 26}}},
        {"quarter",
         [](Graphics& g) { g.FillArc(20, 20, 40, 40, 90, 90); },
         {{38, 38}, {30, 30}},
         {{42, 38}, {38, 42}, {21, 21}}},
        {"backward quarter",
         [](Graphics& g) { g.FillArc(20, 20, 40, 40, 0, -90); },
         {{42, 42}, {50, 50}},
         {{38, 42}, {42, 38}}},
        {"ring",
         [](Graphics& g) { g.DrawArc(20, 20, 40, 40, 0, 360, 5); },
         {{22, 40}, {57, 40}, {40, 57}},
         {{40, 40}, {27, 40}}},
        {"round box",
         [](Graphics& g) { g.FillRoundRect(10, 10, 40, 20, 5); },
         {{30, 10}, {10, 20}, {49, 20}, {30, 29}},
         {{10, 10}, {49, 29}, {50, 20}}},
        {"round box with too large a radius",
         [](Graphics& g) { g.FillRoundRect(10, 10, 40, 20, 50); },
         {{30, 10}, {11, 20}, {48, 20}},
         {{11, 11}, {48, 28}, {9, 20}, {50, 20}}},
        {"round box at twice its size",
         [](Graphics& g) {
             // The box grows about its own corner to 10 to 49, and its radius doubles along with
             // it.
             g.PushMatrix(Matrix::Scale(2, 2));
             g.FillRoundRect(10, 10, 20, 20, 5);
         },
         {{30, 10}, {10, 30}, {49, 30}, {30, 49}, {30, 30}},
         {{10, 10}, {49, 49}, {50, 30}}},
        {"thinnest ring",
         [](Graphics& g) { g.DrawArc(20, 20, 40, 40, 0, 360, 0); },
         {{20, 40}, {59, 40}},
         {{22, 40}, {19, 40}}},
        {"ring from its lower right corner",
         [](Graphics& g) { g.DrawArc(80, 80, -60, -60, 0, 360, 1); },
         {{19, 50}, {80, 50}},
         {{50, 50}}},
        {"triangle",
         [](Graphics& g) { g.FillTriangle(10, 10, 50, 10, 10, 50); },
         {{12, 12}, {25, 25}},
         {{35, 35}}},
    };
    for (const Case& c : cases) {
        for (Target target : {Target::Screen, Target::Gathered}) {
            Draw(target, [&](Graphics& g) {
                g.FillRect(0, 0, Size, Size, Graphics::WHITE);
                g.SetColor(Graphics::RED);
                c.draw(g);
            });
            for (auto [x, y] : c.in) {
                EXPECT_EQ(At(x, y), 0xFF0000) << c.name << " at " << x << ", " << y;
            }
            for (auto [x, y] : c.out) {
                EXPECT_EQ(At(x, y), 0xFFFFFF) << c.name << " at " << x << ", " << y;
            }
        }
    }
}

TEST_F(GraphicsTest, TheDevicesOwnTextsLieWhereOthersDo) {
    for (Target target : {Target::Screen, Target::Gathered}) {
        for (bool texture : {false, true}) {
            Draw(target, [&](Graphics& g) {
                g.FillRect(0, 0, Size, Size, Graphics::WHITE);
                // Places and letters double: the first letter starts at (10, 10) and is about 24
                // pixels high, so (22, 22) is its middle. The second ends at (100, 100), which
                // puts its middle at (88, 88).
                g.Scale(200);
                g.PushFontTexture(texture);
                g.SetColor(Graphics::RED);
                g.DrawString(u"■", 5, 5);
                g.SetColor(0x80FF0000);
                g.DrawString(u"■", 50, 50, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
            });
            EXPECT_TRUE(Near(At(22, 22), 0xFF0000)) << "target " << int(target) << " texture " << texture;
            EXPECT_TRUE(Near(At(88, 88), 0xFF7F7F)) << "target " << int(target) << " texture " << texture;
            EXPECT_EQ(At(40, 22), 0xFFFFFF);
            EXPECT_EQ(At(104, 88), 0xFFFFFF);
        }
    }
}

TEST_F(GraphicsTest, TextsOfAnOffscreenLookAsIfDrawnOntoTheScreen) {
    struct Case {
        const char* name;
        Scene draw;
        int32_t fontScale = 100; // of the language pack
    };
    // Being constexpr, it can be used in the lambdas below without a capture.
    constexpr int32_t BottomRight = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM;
    const Case cases[] = {
        {"scaled",
         [](Graphics& g) {
             g.PushMatrix(Matrix::Scale(2, 2));
             g.DrawString(u"■", 20, 30);
         }},
        {"stretched",
         [](Graphics& g) {
             g.PushMatrix(Matrix::Scale(1, 2));
             g.DrawString(u"■", 60, 60, BottomRight);
         }},
        {"translucent",
         [](Graphics& g) {
             g.SetRenderMode(Graphics::OP_ADD, 64);
             g.DrawString(u"■", 20, 30);
         }},
        {"clipped",
         [](Graphics& g) {
             g.SetClipEnable(true);
             g.SetClip(25, 35, 10, 3);
             g.DrawString(u"■■", 20, 30);
         }},
        {"in smaller letters", [](Graphics& g) { g.DrawString(u"■", 20, 30); }, 75},
        {"in smaller letters, from below", [](Graphics& g) { g.DrawString2(u"■", 60, 60, BottomRight); }, 75},
    };
    for (const Case& c : cases) {
        // Set before either target is drawn, so that both use letters of the same size.
        Font::SetScale(c.fontScale);
        std::vector<std::vector<int32_t>> pixels;
        for (Target target : {Target::Screen, Target::Offscreen}) {
            Draw(target, [&](Graphics& g) {
                g.FillRect(0, 0, Size, Size, Graphics::WHITE);
                c.draw(g);
            });
            pixels.push_back(picture->GetARGBPixels(0, 0, Size, Size));
        }
        EXPECT_TRUE(pixels[0] == pixels[1]) << c.name;
        // Two empty pictures would be equal as well, so at least one pixel must differ from the
        // white ground.
        EXPECT_NE(std::ranges::count(pixels[0], Graphics::WHITE), Size * Size) << c.name;
    }
}

TEST_F(GraphicsTest, EndStateBringsBackWhatWasPushedSince) {
    Graphics g;
    // Pushed before the state begins, so EndState must leave it alone: the origin is 1 afterwards,
    // neither 5 nor 0.
    g.PushOrigin(1, 2, false);
    g.BeginState();
    g.PushOrigin(5, 5, false);
    g.PushClip(0, 0, 5, 5);
    g.PushFont(30);
    g.PushRenderMode(Graphics::OP_ADD, 1, 2);
    g.PushMatrix(Matrix::Scale(2, 2));
    g.PushBlendMode(Graphics::BLEND_COLOR, 1);
    // None of the six pushes above has a pop of its own; this one call has to undo them all,
    // whatever their kind.
    g.EndState();
    EXPECT_EQ(g.GetOriginX(), 1);
    EXPECT_EQ(g.GetClip().Width, Size);
    EXPECT_EQ(g.GetFont().GetHeight(), 12);
    EXPECT_EQ(g.GetRenderMode(), RenderMode());
    EXPECT_FALSE(g.CheckLocalMatrix());
    EXPECT_EQ(g.GetBlendMode(), Graphics::BLEND_NONE);
    // 4 is not a known blend mode and is refused.
    EXPECT_THROW(g.SetBlendMode(4, 0), ArgumentException);
}

} // namespace
} // namespace pelta
