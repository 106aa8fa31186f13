/*
 * Checks what reaches the window when a screen is painted. The fixture's screen fills itself with
 * blue and then runs onTop, which a test sets before it lets a frame pass and reads pixels.
 */
#include "framework/core/Config.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

constexpr int32_t Blue = 0x3366AA;

// A screen that is blue all over.
class PaintTest : public ScreensTest {
protected:
    PaintTest() {
        // The fill is larger than the windows used here, and onTop is still empty during the
        // constructor's frames. BLACK adds the opaque alpha that Blue lacks.
        screen->OnDraw = [this](Graphics& g) {
            g.FillRect(0, 0, 2000, 2000, Graphics::BLACK | Blue);
            if (onTop) {
                onTop(g);
            }
        };
        device.Frames(3);
    }
    std::shared_ptr<Screen> screen = Push("screen");
    std::function<void(Graphics&)> onTop;
};

TEST_F(PaintTest, AWindowIsFilledAsSoonAsItIsResized) {
    device.Resize(500, 400);
    device.Frames(2);
    for (auto [x, y] : {std::pair(0, 0), std::pair(499, 0), std::pair(0, 399), std::pair(499, 399)}) {
        EXPECT_EQ(Pixel(x, y), Blue) << x << " " << y;
    }
}

TEST_F(PaintTest, APaintThatBeginsAgainGoesOnFromWhatThereIs) {
    onTop = [](Graphics& g) {
        // Beginning inside a running paint returns the same Graphics and clears nothing, so the
        // blue stays.
        EXPECT_EQ(&Canvas::GetInstance().BeginPaint(), &g);
        g.FillRect(50, 50, 10, 10, Graphics::RED);
    };
    device.Frames();
    EXPECT_EQ(Pixel(10, 10), Blue);
    EXPECT_EQ(Pixel(55, 55), 0xFF0000);
}

TEST_F(PaintTest, DevelopersSeeTheFormsWithTheirSoftKeys) {
    // Runs in both frames, so DEBUG alone decides whether the form is listed.
    onTop = [](Graphics& g) { Canvas::GetInstance().DrawDebugForm(g); };
    device.Frames();
    EXPECT_EQ(Pixel(10, 114), Blue);
    Config::DEBUG = true;
    device.Frames();
    EXPECT_NE(Pixel(10, 114), Blue);
    EXPECT_EQ(Pixel(10, 140), Blue); // there is one form
}

} // namespace
} // namespace pelta
