/*
 * Sends mouse moves, buttons and wheel notches to a screen with touch areas and looks at the
 * events that come back. The areas are registered while the screen is drawn, so a new OnDraw or
 * surface needs frames before it counts. The touch callback fills shared fields: clicks and holds
 * by area, and one sum of the pinching.
 */
#include "platform/engine/InputQueue.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using platform::InputQueue;

// What only a mouse can do on a screen of two halves, of which the left one asks for the right button.
class MouseTest : public ScreensTest {
protected:
    struct Map : View {
        // With this mode the wheel pinches what it is over.
        int32_t GetMouseWheelMode() const override { return 2; }
    };

    MouseTest() {
        screen->OnDraw = [this](Graphics&) {
            Regist(0, 0, 120, TouchOption::FLAG_RIGHT_CLICK);
            Regist(1, 120, 120, 0);
        };
        device.Frames(15);
    }
    void Regist(int32_t id, int32_t x, int32_t width, int32_t flag) {
        auto touched = [this, id](const TouchEvent& event) {
            clicks[size_t(id)] += event.type == TouchEvent::TYPE_CLICK;
            pinched += event.pinch;
            // A hold lasts from the down until the touch is lost or cancelled. Other events, a
            // click among them, leave it as it was.
            const bool ends = event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL;
            held[size_t(id)] = event.type == TouchEvent::TYPE_DOWN || (held[size_t(id)] && !ends);
        };
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(
            id, x, 0, width, 280, 0, TouchOption::Create(flag).OnTouchEvent(touched));
    }
    void Click(float x, int button) {
        InputQueue::MouseMoved(x, 100);
        // Three frames pass after the down and after the up, so the two don't fall into the same
        // frame.
        for (bool down : {true, false}) {
            InputQueue::MouseButton(button, down);
            if (button == 0) { // is a finger
                down ? InputQueue::FingerDown(-1, x, 100) : InputQueue::FingerUp(-1);
            }
            device.Frames(3);
        }
    }

    std::shared_ptr<Screen> screen = Push("screen");
    std::array<int, 2> clicks{};
    std::array<bool, 2> held{};
    int32_t pinched = 0;
};

TEST_F(MouseTest, TheRightButtonTouchesWhatAsksForIt) {
    Click(60, 1);
    EXPECT_EQ(clicks, (std::array{1, 0}));
    // The right half was registered without the flag, so the right button does nothing there.
    Click(180, 1);
    EXPECT_EQ(clicks, (std::array{1, 0}));
}

TEST_F(MouseTest, TheWheelPinchesOnAMap) {
    Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0] = std::make_shared<Map>();
    screen->OnDraw = [this](Graphics&) { Regist(0, 0, 240, 0); };
    device.Frames(3);
    for (float notches : {1, 1, -1}) {
        device.Wheel(notches);
        device.Frames(3);
    }
    // A notch is worth 200 and its direction counts: 200 + 200 - 200 = 200. The sum isn't reset,
    // so the notch further down brings it to 400.
    EXPECT_EQ(pinched, 200);
    EXPECT_EQ(Canvas::GetInstance().GetKeyState(), 0);
    Click(60, 0); // ends it
    EXPECT_EQ(clicks[0], 1);
    device.Wheel(1);
    // However long the wheel's press is left alone, it must add neither a click nor more pinching.
    device.Frames(60);
    EXPECT_EQ(pinched, 400);
    EXPECT_EQ(clicks[0], 1);
}

// Else the key that a region holds would stay down.
TEST_F(MouseTest, AFingerElsewhereEndsThePressOfTheWheel) {
    Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0] = std::make_shared<Map>();
    device.Frames(3);
    device.Wheel(1);
    device.Frames(3);
    EXPECT_TRUE(held[0]);
    Click(180, 0);
    EXPECT_FALSE(held[0]);
    // The press on the left was broken off and is no click; the finger's own touch on the right is
    // one.
    EXPECT_EQ(clicks, (std::array{0, 1}));
}

TEST_F(MouseTest, TheMousePointsUntilSomethingElseIsUsed) {
    EXPECT_TRUE(IApplication::GetMouseCursor().IsEmpty());
    InputQueue::MouseMoved(60, 100);
    device.Frames(2);
    EXPECT_EQ(IApplication::GetMouseCursor(), Point(60, 100));
    device.KeyDown('1');
    device.Frames(2);
    EXPECT_TRUE(IApplication::GetMouseCursor().IsEmpty());
}

} // namespace
} // namespace pelta
