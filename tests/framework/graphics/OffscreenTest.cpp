/*
 * Checks pictures that are drawn off the screen and then shown on it. An Offscreen is made from a
 * callback for dynamic content, one for static content that is kept between frames, one for its
 * layout, and a density. Most tests create one, let Show run frames that paint its picture, and
 * read pixels with At in layout units, whatever the density. Others change the transform, layout,
 * blur or source pictures in between and show it again. Callbacks capture locals by reference, so
 * these must live as long as the offscreen may call them.
 */
#include "framework/graphics/Offscreen.h"

#include "framework/app/Canvas.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/graphics/MeshManager.h"
#include "tests/framework/graphics/Targets.h"
#include "tests/shared/Empty.h"

namespace pelta {
namespace {

class OffscreenTest : public TargetsTest {
protected:
    // Draws the offscreen's picture onto the screen, in two frames.
    void Show(const std::shared_ptr<Offscreen>& offscreen, const Scene& scene = nullptr) {
        // Without a scene the offscreen must not be null, as its picture is drawn at the origin;
        // with one it isn't touched here.
        painter->scene = scene ? scene : [&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); };
        device.Frames(2);
        // The scene refers to this call's parameters and often to the caller's locals, so it must
        // not stay behind for a later frame.
        painter->scene = nullptr;
        picture = Image::Make(device.Picture());
    }
    static Offscreen::Layout Whole() { return {Size, Size}; }
    // White, behind all else.
    static bool DrawBackground(Graphics& g, Offscreen&) {
        g.GetMeshManager().SetDepth(0, true);
        g.FillRect(0, 0, Size, Size, Graphics::WHITE);
        return true;
    }
    // The file of a plain picture.
    static Bytes Picture(int32_t color) { return Plain(color)->GetTexture2D()->EncodePng(); }
};

TEST_F(OffscreenTest, ClippedContentLiesOverWhatIsKept) {
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen&) {
            g.SetClipEnable(true);
            g.SetClip(10, 10, 20, 20);
            g.FillRect(0, 0, Size, Size, Graphics::RED);
            // The second clip replaces the first. Were they intersected, nothing would be left of
            // the blue, as 10 to 30 and 50 to 70 don't meet.
            g.SetClip(50, 10, 20, 20);
            g.FillRect(0, 0, Size, Size, Graphics::BLUE);
            return true;
        },
        DrawBackground, Whole, 0, 1);
    Show(offscreen);
    EXPECT_EQ(At(15, 15), 0xFF0000);
    EXPECT_EQ(At(40, 15), 0xFFFFFF);
    EXPECT_EQ(At(55, 15), 0x0000FF);
    EXPECT_EQ(At(80, 80), 0xFFFFFF);
}

// The greater depth is in front, whichever callback drew it: blue at 10 hides the red at 5 and is
// hidden by the red at 15. At (30, 5) there is no blue, as it is 20 wide, so the red at 5 shows.
TEST_F(OffscreenTest, DepthDecidesBetweenKeptAndDynamicContent) {
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen&) {
            g.SetDepth(5);
            g.FillRect(0, 0, 40, 10, Graphics::RED);
            g.SetClipEnable(true); // what was gathered is drawn
            g.SetClip(0, 0, Size, 40);
            g.SetDepth(15);
            g.FillRect(0, 20, 40, 10, Graphics::RED);
            return true;
        },
        [](Graphics& g, Offscreen&) {
            g.SetDepth(10);
            g.FillRect(0, 0, 20, Size, Graphics::BLUE);
            return true;
        },
        Whole, 0, 1);
    Show(offscreen);
    EXPECT_EQ(At(5, 5), 0x0000FF) << "behind";
    EXPECT_EQ(At(30, 5), 0xFF0000);
    EXPECT_EQ(At(5, 25), 0xFF0000) << "before";
}

// The kept content is gathered for one density, and moves with its transform.
TEST_F(OffscreenTest, KeptContentFollowsTheDensityAndItsTransform) {
    int32_t width = Size;
    auto offscreen = Offscreen::CreateOffscreen(
        nullptr,
        [](Graphics& g, Offscreen& self) {
            // Both widths count texture pixels, so at density 2 they are twice the layout's, while
            // the callback goes on drawing in layout units.
            EXPECT_EQ(g.GetTargetWidth(), self.GetWidth());
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            g.FillRect(10, 10, 10, 10, Graphics::RED);
            return true;
        },
        [&] {
            return Offscreen::Layout{width, Size};
        },
        0, 2);
    Show(offscreen);
    EXPECT_EQ(offscreen->GetWidth(), 2 * Size);
    EXPECT_EQ(At(19, 19), 0xFF0000);
    EXPECT_EQ(At(21, 21), 0xFFFFFF);

    // Moves the square from 10..20 to 40..50 across and 30..40 down. The two points checked are
    // just inside opposite corners.
    offscreen->SetStaticsTransform(30, 20, 0, 1, 1);
    Show(offscreen);
    EXPECT_EQ(At(41, 31), 0xFF0000);
    EXPECT_EQ(At(49, 39), 0xFF0000);
    offscreen->SetStaticsTransform(0, 0, 0, 1, 1);

    // One more than half the limit: with a limit of 4096 the width is 2049, which doubled would be
    // 4098. The density then drops to 1, so the height becomes Size instead of 2 * Size, and the
    // square must still appear at its old place.
    width = platform::Texture::MaxSize() / 2 + 1;
    // The layout callback reads the changed width when it is asked again here.
    Offscreen::UpdateLayouts();
    Show(offscreen);
    EXPECT_EQ(offscreen->GetHeight(), Size) << "there is no room for more";
    EXPECT_EQ(At(19, 19), 0xFF0000);
    EXPECT_EQ(At(21, 21), 0xFFFFFF);
}

// In pixels of the texture, whose y runs upwards.
TEST_F(OffscreenTest, AMatrixMovesTheContentsAsItIs) {
    const Offscreen::RenderMethod square = [](Graphics& g, Offscreen&) {
        g.FillRect(10, 10, 10, 10, Graphics::RED);
        return true;
    };
    // The same move as 30 right and 20 down in layout units: at density 2 it is 60 and 40 pixels,
    // and down is negative.
    const platform::Matrix4 moved = platform::Matrix4::Translate(2 * 30, -2 * 20, 0);
    const struct {
        bool dynamic;
        std::function<void(Offscreen&)> move;
    } cases[] = {{false, [&](Offscreen& offscreen) { offscreen.SetStaticsTransform(moved); }},
                 {false, [&](Offscreen& offscreen) { offscreen.SetMultiStaticsTransform(0, moved); }},
                 {true, [&](Offscreen& offscreen) { offscreen.SetDynamicsTransform(moved); }}};
    for (const auto& c : cases) {
        // The square goes into the content that the case moves, and the other callback is null.
        auto offscreen = Offscreen::CreateOffscreen(c.dynamic ? square : nullptr,
                                                    c.dynamic ? nullptr : square, Whole, 0, 2);
        c.move(*offscreen);
        Show(offscreen);
        // The old place must be empty, so a second copy of the square would be noticed.
        EXPECT_NE(At(15, 15), 0xFF0000) << &c - cases;
        EXPECT_EQ(At(41, 31), 0xFF0000) << &c - cases;
        EXPECT_EQ(At(49, 39), 0xFF0000) << &c - cases;
    }
}

// A texture's side isn't always a whole number of times the density.
TEST_F(OffscreenTest, ADenserPictureIsAsLargeAsItsLayout) {
    auto offscreen = Offscreen::CreateOffscreen(DrawBackground, nullptr, Whole, 0, 3);
    Show(offscreen);
    // The far corner is the first pixel to go missing if the picture came out smaller than its
    // layout.
    EXPECT_EQ(At(Size - 1, Size - 1), 0xFFFFFF);

    // Doesn't fit any texture. The largest square would take gigabytes, so it is a row.
    constexpr int32_t Most = 1000;
    const auto row = [] { return Offscreen::Layout{Size, 1}; };
    offscreen = Offscreen::CreateOffscreen(DrawBackground, nullptr, row, 0, Most);
    // The requested density is still reported, though a row of Size * 1000 pixels exceeds the
    // texture limit. Altering kept content must then get by without a callback, too.
    EXPECT_EQ(offscreen->Density(), Most);
    EXPECT_NO_THROW(offscreen->RenderAlterStatics(nullptr));
}

// A record covers what is drawn between BeginMeshRecord and EndMeshRecord. The blue square lies
// between two recordings and so stays when they are deleted.
TEST_F(OffscreenTest, WhatWasRecordedCanBeTakenOutOfKeptContent) {
    MeshRecord record;
    auto offscreen = Offscreen::CreateOffscreen(
        nullptr,
        [&](Graphics& g, Offscreen&) {
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            g.BeginMeshRecord();
            g.FillRect(10, 10, 10, 10, Graphics::RED);
            record = g.EndMeshRecord();
            g.FillRect(30, 10, 10, 10, Graphics::BLUE);
            g.BeginMeshRecord();
            g.FillRect(50, 10, 10, 10, Graphics::RED);
            // Joins the second piece to the first, so that a single Delete removes both red
            // squares.
            record.Combine(g.EndMeshRecord());
            return true;
        },
        Whole, 0, 1);
    Show(offscreen);
    EXPECT_EQ(At(15, 15), 0xFF0000);
    EXPECT_TRUE(record.Delete());
    Show(offscreen);
    EXPECT_EQ(At(15, 15), 0xFFFFFF);
    EXPECT_EQ(At(35, 15), 0x0000FF);
    EXPECT_EQ(At(55, 15), 0xFFFFFF);
    // Another piece takes its place, again and again.
    for (float x : {60.0f, 70.0f, 80.0f}) {
        // Adds to the kept content without drawing the rest anew. Each round deletes the red
        // square of the round before and records its own, so of 60, 70 and 80 only the last is
        // left. The blue ones aren't recorded and pile up.
        offscreen->RenderAlterStatics([&](Graphics& g, Offscreen&) {
            record.Delete();
            g.BeginMeshRecord();
            g.FillRect(x, 10, 10, 10, Graphics::RED);
            record = g.EndMeshRecord();
            g.FillRect(x, 30, 10, 10, Graphics::BLUE);
            return true;
        });
    }
    Show(offscreen);
    EXPECT_EQ(At(65, 15), 0xFFFFFF);
    EXPECT_EQ(At(75, 15), 0xFFFFFF);
    EXPECT_EQ(At(85, 15), 0xFF0000);
    for (int x : {65, 75, 85}) {
        EXPECT_EQ(At(x, 35), 0x0000FF) << x;
    }
    // RenderStatics runs the static callback, which assigns a new record to the variable. The copy
    // keeps the one that belongs to the former content.
    MeshRecord old = record;
    offscreen->RenderStatics();
    EXPECT_FALSE(old.Delete()) << "the content is another one";
    offscreen->Dispose();
    EXPECT_FALSE(record.Delete()) << "there is none";
}

// What the callbacks were made with must outlast them, too.
TEST_F(OffscreenTest, CanEndInAnyOfItsCallbacks) {
    for (std::string_view where : {"layout", "static", "dynamic"}) {
        std::shared_ptr<Offscreen> offscreen;
        bool ends = false;
        // Ends the offscreen from within the callback named by the loop. The name is a captured
        // copy and is read after the offscreen has gone, so the captures must still be alive until
        // the callback returns.
        auto pass = [&, name = std::string(where) + " callback"](std::string_view here) {
            if (ends && here == where && offscreen) {
                offscreen->Dispose();
                offscreen.reset();
            }
            return !name.empty();
        };
        auto draw = [pass](Graphics& g, std::string_view here) {
            // Ending comes before the fill, so the callback goes on drawing after its offscreen
            // has been disposed.
            bool drew = pass(here);
            g.FillRect(0, 0, 10, 10, Graphics::RED);
            return drew;
        };
        offscreen = Offscreen::CreateOffscreen([draw](Graphics& g, Offscreen&) { return draw(g, "dynamic"); },
                                               [draw](Graphics& g, Offscreen&) { return draw(g, "static"); },
                                               [pass] {
                                                   pass("layout");
                                                   return Whole();
                                               },
                                               0, 1);
        // Held back until now, so that calls made while the offscreen is being created don't end
        // it.
        ends = true;
        Offscreen::UpdateLayouts();
        device.Frames(2);
        // The pointer is null only if the callback in question really ran and ended the offscreen.
        EXPECT_FALSE(offscreen) << where;
    }
}

TEST_F(OffscreenTest, PicturesOfKeptContentStayLoaded) {
    // This local hides the fixture's picture, which Show overwrites with the screen's contents.
    auto picture = Image::Make(Picture(Graphics::RED));
    int drawn = 0;
    auto offscreen = Offscreen::CreateOffscreen([](Graphics&, Offscreen& self) { return self.IsEmpty(); },
                                                [&](Graphics& g, Offscreen&) {
                                                    drawn++;
                                                    g.DrawImage(picture, 0, 0);
                                                    return true;
                                                },
                                                Whole, 0, 1);
    // Five frames follow, more than the two after which an unused picture may be unloaded. The
    // static callback runs just once, so its kept content alone must count as use.
    Image::SetSourceImageValidateFrames(2);
    for (int i = 0; i < 5; i++) {
        Config::checkCount++;
        device.Frames();
        Image::UnuseExpirationImages();
    }
    EXPECT_TRUE(picture->GetImage());
    EXPECT_EQ(drawn, 1);
    // The blue picture takes the variable first and the red one is disposed after that, so the
    // callback, which reads the variable by reference, finds the new one when it runs again.
    std::exchange(picture, Image::Make(Picture(Graphics::BLUE)))->Dispose();
    Show(offscreen);
    EXPECT_EQ(At(5, 5), 0x0000FF) << "drawn anew";
    EXPECT_EQ(drawn, 2);
}

TEST_F(OffscreenTest, DynamicContentIsAskedForAgainWhenItsPictureHasGone) {
    auto picture = Plain(Graphics::RED);
    auto offscreen = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen& self) {
            g.DrawImage(picture, 0, 0);
            // True only while there is no content yet, so the offscreen isn't reported as changed
            // each time it is asked.
            return self.IsEmpty();
        },
        nullptr, Whole, 0, 1);
    Show(offscreen);
    std::exchange(picture, Plain(Graphics::BLUE))->Dispose();
    Show(offscreen);
    EXPECT_EQ(At(5, 5), 0x0000FF);
}

// The damaged offscreen throws from its dynamic callback, yet the other one is drawn before the
// error leaves Frames.
TEST_F(OffscreenTest, AnErrorInOneKeepsNoOtherFromItsTurn) {
    int drawn = 0;
    int32_t width = 32;
    auto damaged = Offscreen::CreateOffscreen(
        [](Graphics&, Offscreen&) -> bool { throw InvalidOperationException(u"damaged"); }, nullptr,
        [&] { return width == 32 ? Whole() : throw InvalidOperationException(u"damaged"); }, 0, 1);
    auto other = Offscreen::CreateOffscreen([&](Graphics&, Offscreen&) { return ++drawn > 0; }, nullptr,
                                            [&] {
                                                return Offscreen::Layout{width, 32};
                                            },
                                            1, 1);
    EXPECT_THROW(device.Frames(), InvalidOperationException);
    EXPECT_EQ(drawn, 1);
    // From here on the damaged layout callback throws as well. UpdateLayouts isn't expected to
    // pass that on, and must still give the other offscreen its new width.
    width = 64;
    Offscreen::UpdateLayouts();
    EXPECT_EQ(other->GetWidth(), 64);
}

TEST_F(OffscreenTest, StaticContentCanBeDrawnFromWithinTheDynamicOne) {
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen& self) {
            self.Clear(0);
            // Nested drawing: the static content is painted in the middle of the dynamic callback.
            // Afterwards the outer Graphics must be current again, or the following fill would go
            // elsewhere. The clearing comes first, as it would wipe out the static content.
            self.RenderStatics();
            EXPECT_EQ(Graphics::GetCurrent(), &g);
            g.FillRect(0, 0, 40, 40, Graphics::RED);
            return true;
        },
        DrawBackground, Whole, 0, 1);
    Show(offscreen);
    EXPECT_EQ(At(20, 20), 0xFF0000);
    EXPECT_EQ(At(60, 20), 0xFFFFFF);
}

TEST_F(OffscreenTest, TextsOfAPictureFollowItOntoTheScreen) {
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen&) {
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            g.SetColor(Graphics::RED);
            g.DrawString(u"■■", 10, 10);
            return true;
        },
        nullptr, Whole, 0, 1);
    Show(offscreen, [&](Graphics& g) {
        // A point p of the picture lands at 20 + 2 * p across and 2 * p down. The points checked
        // are thus (16, 16), inside the first character, and (16, 25), below the text.
        g.DrawScaledImage(offscreen->GetImage(), 20, 0, 2 * Size, 2 * Size, 0, 0, Size, Size);
    });
    EXPECT_EQ(At(20 + 32, 32), 0xFF0000) << "twice as large, as the picture is";
    EXPECT_EQ(At(20 + 32, 50), 0xFFFFFF);
}

// Texts and regions were drawn once, at twice the size, and are shown with each picture that the dynamic
// content makes.
TEST_F(OffscreenTest, TextsAndTouchRegionsOfKeptContentMoveWithIt) {
    auto views = std::make_shared<EmptyManager>();
    views->GetSurfaceList().push_back(std::make_shared<EmptyView>());
    SurfaceBase& view = *views->GetSurfaceList()[0];
    // The static callback adds a touch region to this view, so the view is part of an installed
    // manager.
    Canvas::GetInstance().SetSurfaceManager(views);
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen&) {
            g.SetColor(Graphics::BLUE);
            g.DrawString(u"■■", 10, 60);
            return true;
        },
        [&](Graphics& g, Offscreen&) {
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            g.SetColor(Graphics::RED);
            g.DrawString(u"■■", 10, 10);
            view.AddTouchComponent(7, 10, 10, 24, 12, 0)->SetPaint(1, 2);
            return true;
        },
        Whole, 0, 2);
    for (int32_t moved : {0, 20}) {
        offscreen->SetStaticsTransform(float(moved), 0, 0, 1, 1);
        // Empties the view before each round. In the second one the region can only come from the
        // kept content, as its callback doesn't run again.
        view.ClearTouchComponent();
        view.SetTouchRegistEnable(true);
        Show(offscreen, [&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 5, 0); });
        EXPECT_EQ(At(5 + moved + 16, 16), 0xFF0000) << moved;
        EXPECT_EQ(At(5 + 16, 66), 0x0000FF) << moved;
        ASSERT_EQ(view.GetComponentLength(), 1);
        const TouchComponent& region = view.GetComponent(0);
        // The picture's position, the transform and the region's own place add up: x is 5 + 0 + 10
        // = 15, then 5 + 20 + 10 = 35. The dynamic text takes no part in the transform and stays
        // where it is.
        EXPECT_EQ(Rect(region.x, region.y, region.width, region.height), Rect(5 + moved + 10, 10, 24, 12));
        EXPECT_EQ(region.paintX, 1);
    }
}

// The edge between red and white is at x = 32, so a blur tints the white at 33. The points at 5
// and 100 are far from it and must keep their colours after many frames, which they wouldn't if a
// blurred picture were blurred over and over. Once switched off, the sharp edge must be back.
TEST_F(OffscreenTest, ABlurStaysUntilItIsSwitchedOff) {
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen& self) {
            g.FillRect(0, 0, Size, Size, Graphics::WHITE);
            g.FillRect(0, 0, 32, Size, Graphics::RED);
            return self.IsEmpty();
        },
        nullptr, Whole, 0, 1);
    for (bool blur : {true, false}) {
        offscreen->SetBlur(blur);
        Show(offscreen);
        device.Frames(10);
        Show(offscreen);
        EXPECT_EQ(At(5, 50), 0xFF0000);
        EXPECT_EQ(At(33, 50) != 0xFFFFFF, blur) << "the edge";
        EXPECT_EQ(At(100, 50), 0xFFFFFF);
    }
}

// What is translucent on an empty picture looks as if it had been drawn onto the screen.
TEST_F(OffscreenTest, SoftEdgesKeepTheirColour) {
    auto draw = [](Graphics& g, Offscreen&) {
        // Alpha 0x80 is about half, so over white the green part is 192 * 0.5 + 255 * 0.5, or
        // 0xDF, and the blue part 0x9F. If alpha were applied once on the empty picture and again
        // on the screen, green would sink to about 175.
        g.FillRect(10, 10, 20, 20, int32_t(0x80FFC040));
        return true;
    };
    auto offscreen = Offscreen::CreateOffscreen(draw, nullptr, Whole, 0, 1);
    auto image = Image::CreateImage(Size, Size, Image::Format::ARGB32);
    // The same content drawn into a plain image must blend just like that of the offscreen.
    Offscreen::Render(image, draw);
    Show(offscreen, [&](Graphics& g) {
        g.FillRect(0, 0, Size, Size, Graphics::WHITE);
        g.DrawImage(offscreen->GetImage(), 0, 0);
        g.DrawImage(image, 50, 0);
    });
    EXPECT_TRUE(Near(At(20, 20), 0xFFDF9F));
    EXPECT_TRUE(Near(At(70, 20), 0xFFDF9F));
}

TEST_F(OffscreenTest, APictureDrawnAnewHasLostItsOldTexts) {
    auto image = Image::CreateImage(Size, Size, Image::Format::ARGB32);
    const auto kept = image->GetGraphics();
    // Two ways to draw an image anew: through Offscreen::Render, and through a Graphics that is
    // held on to and painted with again.
    const std::function<void(const Scene&)> ways[] = {
        [&](const Scene& scene) {
            Offscreen::Render(image, [&](Graphics& g, Offscreen& offscreen) {
                EXPECT_EQ(offscreen.GetWidth(), Size);
                scene(g);
                return true;
            });
        },
        [&](const Scene& scene) {
            Canvas::GetInstance().BeginPaint(*kept, -1);
            scene(*kept);
            kept->Finish();
            Canvas::GetInstance().EndPaint(*kept);
        },
    };
    for (const auto& draw : ways) {
        // The second pass covers everything in white and writes elsewhere. A text left over from
        // the first would still show at (16, 16).
        for (float x : {10.0f, 60.0f}) {
            draw([&](Graphics& g) {
                g.FillRect(0, 0, Size, Size, Graphics::WHITE);
                g.SetColor(Graphics::RED);
                g.DrawString(u"■", x, 10);
            });
        }
        Show(nullptr, [&](Graphics& g) { g.DrawImage(image, 0, 0); });
        EXPECT_EQ(At(16, 16), 0xFFFFFF);
        EXPECT_EQ(At(66, 16), 0xFF0000);
    }
}

TEST_F(OffscreenTest, APictureCanBeResizedWhileItIsDrawnOn) {
    // Uses the fixture's picture, so that At reads from it.
    picture = Image::CreateImage(20, 20);
    const auto g = picture->GetGraphics();
    g->FillRect(5, 5, 5, 5, Graphics::RED);
    // Happens between the fill and Finish. The contents must keep their size: stretched to twice
    // the width, the square would cover 10 to 20 and leave (7, 7) white.
    picture->Resize(40, 20);
    g->Finish();
    EXPECT_EQ(At(7, 7), 0xFF0000);
    EXPECT_EQ(At(17, 7), 0xFFFFFF);
    picture->Dispose();
    // A disposed picture can't be drawn on and is refused with an exception.
    EXPECT_THROW(Offscreen::Render(picture, [](Graphics&, Offscreen&) { return true; }),
                 NullReferenceException);
}

} // namespace
} // namespace pelta
