/*
 * Draws the library's built-in animations, signs and windows into a small picture and compares
 * pixels, since the exact look matters less than whether it changes, repeats or stays blank. The
 * fixture opens a device and loads the library, and Drawn gives each test the pixels of one
 * drawing. Time is moved by hand, through Config::checkCount for expiry and through
 * platform::Clock for the turning sign. The link test also sends touches through a manager to see
 * which page is opened.
 */
#include "framework/resources/Peltalib.h"

#include <gtest/gtest.h>

#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Config.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/Seb.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Empty.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

class PeltalibTest : public platform::HomeTest {
protected:
    static constexpr int32_t Size = 200;

    // The device is a member and so is made before this body runs, which means that Load finds it
    // open.
    PeltalibTest() { Peltalib::Load(); }

    // The pixels of what is drawn about the middle of a white picture.
    template <class F> static std::vector<int32_t> Drawn(F draw) {
        // Drawings may reach to the left of and above their position, so the origin is moved to
        // the middle, at 100, 100. Finish comes before the pixels are read, so that they hold all
        // that was drawn.
        auto image = Image::CreateImage(Size, Size, Image::Format::ARGB32);
        image->Clear(Graphics::WHITE);
        Graphics g(image);
        g.SetOrigin(Size / 2, Size / 2);
        draw(g);
        g.Finish();
        return image->GetARGBPixels(0, 0, Size, Size);
    }
    static std::vector<int32_t> Blank() {
        return Drawn([](Graphics&) {});
    }

    platform::Headless device{240, 280};
};

TEST_F(PeltalibTest, EveryAnimationShowsSomethingAndComesBackAfterItExpired) {
    for (int32_t index = Peltalib::BUTTON_LANGUAGE; index <= Peltalib::RIGHT_CLICK; index++) {
        auto draw = [&](Graphics& g) { Peltalib::seb(index)->Draw(g, 0, 0, 0); };
        std::vector<int32_t> seen = Drawn(draw);
        EXPECT_NE(seen, Blank()) << index;
        // Raising the count by 41 ages the pictures as 41 frames without drawing would. The second
        // drawing has to load again whatever expired and must match the first one pixel for pixel.
        Config::checkCount += 41;
        Image::UnuseExpirationImages();
        EXPECT_EQ(Drawn(draw), seen) << index;
    }
    const auto& ripple = Peltalib::img(Peltalib::IMG_TOUCH_EFFECT);
    EXPECT_EQ(ripple->StandardWidth(), 80);
    EXPECT_EQ(ripple->StandardHeight(), 80);
}

TEST_F(PeltalibTest, TheConnectionsSignTurnsTenTimesASecond) {
    auto after = [](double seconds) {
        platform::Clock::Advance(seconds);
        return Drawn([](Graphics& g) { Peltalib::DrawConnectingAnim(g, 0, 0, true); });
    };
    // The clock stands still from here on, so only the calls of after move it and the steps fall
    // on exact times.
    platform::Clock::Hold(1'700'000'000'000);
    std::vector<int32_t> first = after(0);
    EXPECT_EQ(after(0.099), first);
    std::vector<int32_t> second = after(0.001);
    EXPECT_NE(second, first);
    // These 1.25 seconds are 12 steps and half of another, and 12 steps bring the sign round to
    // the same picture.
    EXPECT_EQ(after(1.25), second);
    EXPECT_NE(after(0.05), second); // what was left of the last step counts
    // Counting on from step 14 by 101 would give step 115, which is no full turn. After so long a
    // pause the sign is expected at its first picture instead.
    EXPECT_EQ(after(10.1), first);
}

TEST_F(PeltalibTest, ATouchsRingGrowsAndFades) {
    auto ring = [](int32_t frame, int32_t maxFrame) {
        std::vector<int32_t> pixels =
            Drawn([&](Graphics& g) { Peltalib::DrawTouchEffect(g, 0, 0, frame, maxFrame); });
        return std::count_if(pixels.begin(), pixels.end(),
                             [](int32_t pixel) { return pixel != Graphics::WHITE; });
    };
    EXPECT_GT(ring(0, 10), 0);
    EXPECT_GT(ring(5, 10), ring(0, 10));
    EXPECT_EQ(ring(10, 10), 0);
    // A length of 0 must not spoil the calculation: frame 0 still shows the ring at its start, and
    // frame 1 is already past the end.
    EXPECT_EQ(ring(0, 0), ring(0, 10));
    EXPECT_EQ(ring(1, 0), 0);
}

TEST_F(PeltalibTest, ALinkOpensItsPage) {
    struct View : EmptyView {
        void Draw(Graphics& g) override { Peltalib::DrawPrivacyPolicy(g, 150, 40, Graphics::ANCHOR_RIGHT); }
    };
    EmptyManager manager;
    auto view = std::make_shared<View>();
    view->SetSize(240, 240);
    manager.GetSurfaceList().push_back(view);
    platform::Browser browser(home);
    Config::SITE_SERVER = u"https://site.example/";
    Config::PID = 8;
    // Touch areas are registered while the view draws, between BeginTouchRegist and
    // EndTouchRegist. The link must therefore be drawn once before a finger can hit it.
    auto draw = [&](Graphics& g) {
        manager.ClearTouchComponent();
        manager.BeginTouchRegist(g);
        manager.Draw(g);
        manager.EndTouchRegist(g);
    };
    // The event only reaches the view here, and DoEvents then lets the manager act on it.
    auto finger = [&](int32_t action) {
        view->OnReceiveTouchEvent({action, {{0, 140, 45}}});
        manager.DoEvents();
    };
    std::vector<int32_t> released = Drawn(draw);
    finger(MotionEvent::ACTION_DOWN);
    EXPECT_NE(Drawn(draw), released);
    finger(MotionEvent::ACTION_UP);
    EXPECT_TRUE(browser.Opened().starts_with("https://site.example/priv.html?pid=8"));
}

TEST_F(PeltalibTest, WithoutTheSetNothingIsDrawn) {
    // Window must still give an object that can be called, and its drawing must leave the picture
    // white.
    Peltalib::resource = nullptr;
    EXPECT_EQ(Drawn([](Graphics& g) {
                  Peltalib::DrawConnectingAnim(g, 0, 0, true);
                  Peltalib::Window()->DrawRectLayer(g, 0, 0, 50, 50, 0, 0);
              }),
              Blank());
    EXPECT_FALSE(Peltalib::img(3));
}

} // namespace
} // namespace pelta
