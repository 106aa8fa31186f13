/*
 * Plays touches and keys on a headless device and checks what reaches the screens of a small
 * application. The device is 720 x 840 and the viewport 240 x 280, so three device pixels make one
 * screen pixel. Manager passes that scale to View, which draws the current form with it. List adds
 * its touch region in each Draw and counts in its hook what comes back. Events take effect as
 * frames run, so the tests let some pass after each step.
 */
#include <gtest/gtest.h>

#include "framework/app/Config.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/SurfaceManagerBase.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "platform/engine/Texture.h"
#include "tests/platform/engine/TemporaryHome.h"

namespace pelta {
namespace {

constexpr int32_t Row = 1, ListValue = 1 << 16;

// The bar of a list of ten rows, four of which show: 10 pixels for each.
class List : public FormBase {
public:
    List() : FormBase(1) {}

    bool Init() override {
        Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0]->RegistTouchEventHook(
            shared_from_this(), [this](const TouchEvent& event) {
                // Only drags move the list; dy counts in rows here, as dragGridH is 10 pixels.
                Position += event.type == TouchEvent::TYPE_GRID_DRAG ? event.dy : 0;
                Clicks += event.type == TouchEvent::TYPE_CLICK;
                Pinched += event.pinch;
                return false;
            });
        SetSoftLabel(u"決定", u"次へ");
        return true;
    }
    void Draw(Graphics& g) override {
        TouchOption option = TouchOption::Create({10, 4});
        option->dragGridH = 10;
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(Row, 20, 10, 200, 260, ListValue, option);
    }
    // Tells the framework where the bar stands, so that a drag starts from the present row. Other
    // types have the value 0.
    int32_t GetTouchValue(int32_t type, int32_t) override { return type == ListValue ? Position : 0; }
    bool ProcessBackKey() override {
        BackKeys++;
        return true;
    }

    int32_t Position = 0, Clicks = 0, BackKeys = 0, Pinched = 0;
};

struct View : SurfaceBase {
    void Draw(Graphics& g) override {
        g.Scale(GetScaleRatio());
        FormManagerBase::GetInstance()->Draw(g);
    }
    void OnTouchEvent(const TouchEvent&) override { Events++; }
    bool IsGameSurface() const override { return true; }
    int32_t Events = 0;
};

struct Manager : SurfaceManagerBase {
    Manager() { GetSurfaceList().push_back(std::make_shared<View>()); }
    void AdjustSurfaceLayout() override {
        // The scale and the size are set together from the application, so that drawing and
        // touches still agree after a Resize.
        GetSurfaceList()[0]->SetScaleRatio(IApplication::GetScreenScale());
        GetSurfaceList()[0]->SetSize(IApplication::GetWidth(), IApplication::GetHeight());
    }
};

struct Application : IApplication {
    FormManagerBase* GetFormManager() override { return &Forms; }
    void OnCreate() override {
        SetViewport(240, 280);
        Canvas::GetInstance().SetSurfaceManager(std::make_shared<Manager>());
        Forms.Push(FirstForm);
    }
    void OnUpdate() override { Forms.Execute(); }
    void OnDraw() override { Forms.OnDraw(); }

    FormManagerBase Forms;
    // Static because the device's factory makes the application without arguments; the fixture
    // puts the form here beforehand.
    static inline std::shared_ptr<List> FirstForm;
};

// What a player's finger does on a screen of 240 x 280 that is shown three times as large.
class TouchScreenTest : public platform::HomeTest {
protected:
    TouchScreenTest() {
        // Has to come before Open, since OnCreate pushes this form.
        Application::FirstForm = list;
        device.Open([] { return std::make_unique<Application>(); });
        device.Frames(20);
    }
    void Tap(float x, float y) {
        device.TouchDown(x, y);
        device.Frames();
        device.TouchUp();
        device.Frames(2);
    }
    // Moves the finger from y 400 to the given y, in device pixels. The frames between the steps
    // let the press, the move and the release be seen one by one.
    void Drag(float y) {
        device.TouchDown(300, 400);
        device.Frames(2);
        device.TouchMove(300, y);
        device.Frames(2);
        device.TouchUp();
        device.Frames(2);
    }
    // How much of a square around the position isn't black.
    int32_t Bright(int x, int y, int reach) {
        auto picture = device.Picture();
        int32_t bright = 0;
        for (int py = y - reach; py <= y + reach; py++) {
            for (int px = x - reach; px <= x + reach; px++) {
                // GetPixel counts rows from the bottom while touches count from the top, so y 600
                // of 840 is row 239.
                platform::Color32 color = picture->GetPixel(px, picture->Height() - 1 - py);
                bright += color.r || color.g || color.b;
            }
        }
        return bright;
    }

    std::shared_ptr<List> list = std::make_shared<List>();
    platform::Headless device{720, 840};
};

TEST_F(TouchScreenTest, ABarIsDraggedAsFarAsItsListGoes) {
    // 65 device pixels are 21 and a bit on the screen, which makes two whole rows.
    Drag(465);
    EXPECT_EQ(list->Position, 2);
    // 400 device pixels would be 13 rows, but with four of ten rows showing the last position is
    // 6.
    Drag(800);
    EXPECT_EQ(list->Position, 6);
    // 12 rows up from 6 would pass the start, so the list stops at 0.
    Drag(40);
    EXPECT_EQ(list->Position, 0);
}

TEST_F(TouchScreenTest, TwoFingersPinchThoughOneRests) {
    device.TouchDown(200, 400);
    device.Frames(2);
    device.TouchDown(300, 400, 1);
    device.Frames(2);
    // The first move, to 330, only sets the starting distance. From there to 420 are 90 device
    // pixels, or 30 on the screen.
    for (float x : {330, 360, 420}) {
        device.TouchMove(x, 400, 1);
        device.Frames(2);
    }
    EXPECT_EQ(list->Pinched, 30); // since the second finger first moved
    EXPECT_EQ(list->Position, 0);
}

TEST_F(TouchScreenTest, TouchesLandWhereTheScreenIsDrawn) {
    Tap(61, 31);
    EXPECT_EQ(list->Clicks, 1);
    // The region begins at (20, 10) on the screen, which is (60, 30) on the device, so y 29 is
    // just above it and the count stays.
    Tap(61, 29);
    EXPECT_EQ(list->Clicks, 1);
    // At this size the scale is 1, and the same corner lies at (20, 10) on the device.
    device.Resize(240, 280);
    device.Frames(2);
    Tap(21, 11);
    EXPECT_EQ(list->Clicks, 2);
    Tap(21, 9);
    EXPECT_EQ(list->Clicks, 2);
}

TEST_F(TouchScreenTest, ARippleShowsWhereTheFingerWentDown) {
    Config::TOUCH_EFFECT_FPS = 20;
    device.TouchDown(500, 600);
    device.Frames(3);
    EXPECT_GT(Bright(500, 600, 150), 1000);
    // The ripple belongs to the place of the touch; the rest of the screen stays black.
    EXPECT_EQ(Bright(200, 200, 100), 0);
    device.Frames(10);
    EXPECT_EQ(Bright(500, 600, 150), 0);
}

TEST_F(TouchScreenTest, DevelopersSeeTheRegionsWhileTheyTouch) {
    SurfaceManagerBase::SetVisibleTouchRange(true);
    device.Frames();
    EXPECT_EQ(Bright(60, 30, 5), 0);
    device.TouchDown(500, 600);
    device.Frames(3);
    // The square covers 55 to 65 by 25 to 35. The region starts at (60, 30), so 6 x 6 of its
    // pixels lie within.
    EXPECT_EQ(Bright(60, 30, 5), 36); // its corner
}

TEST_F(TouchScreenTest, AScreenThatWasLoadedOnAThreadIsTouchedAndHasItsSoftKeys) {
    auto next = std::make_shared<List>();
    FormManagerBase::GetInstance()->ChangeCurrentForm(next, true);
    // Loading goes on beside the frames, so this waits a millisecond per try and gives up after
    // 1000; the checks below then fail instead of the test hanging.
    for (int tries = 0; !next->IsAlive() && tries < 1000; tries++) {
        device.Frames();
        usleep(1000);
    }
    device.Frames(5);
    Tap(300, 400);
    EXPECT_EQ(next->Clicks, 1);
    EXPECT_EQ(Canvas::GetInstance().GetSoftLabelR(), u"次へ");
}

TEST_F(TouchScreenTest, OnlyTheTopScreenIsTouchedAndAskedForTheBackKey) {
    auto top = std::make_shared<List>();
    list->Push(top);
    device.Frames(3);
    auto press = [this] {
        Tap(300, 400);
        device.KeyDown(platform::KeyEscape);
        device.Frames(2);
        device.KeyUp(platform::KeyEscape);
        device.Frames(2);
    };
    press();
    EXPECT_EQ(top->Clicks, 1);
    EXPECT_EQ(top->BackKeys, 1);
    top->Pop();
    // The frames let the popped screen be let go before its last owner here is reset.
    device.Frames(5);
    std::weak_ptr<List> gone = top;
    top.reset();
    // Expires only if neither the form manager nor the touch hook still holds the screen.
    EXPECT_TRUE(gone.expired());
    press();
    // One click and one key in all, so the lower screen got nothing while it was covered.
    EXPECT_EQ(list->Clicks, 1);
    EXPECT_EQ(list->BackKeys, 1);
}

} // namespace
} // namespace pelta
