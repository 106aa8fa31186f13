/*
 * Sends touches and keys to a headless device of 720 x 840 pixels and checks what reaches the
 * forms of an application laid out for 240 x 280. Touches are given in device pixels and
 * components in layout units, so a distance of 30 pixels is 10 units. Forms place their components
 * anew in each Draw; the hook that List registers in Init counts what comes back. Input is handled
 * by frames, so a test has to run some after each touch before it looks at the counters.
 */
#include <gtest/gtest.h>

#include "framework/app/Canvas.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/core/Config.h"
#include "framework/graphics/Graphics.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "platform/engine/Texture.h"
#include "tests/shared/Empty.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

// Both kinds of value leave the low 16 bits free. They are given to a component or its option and
// come back as the type in GetTouchValue and SetTouchValue.
constexpr int32_t Row = 1, Track = 2, ListValue = 1 << 16, CursorValue = 2 << 16;

// The bar of a list of ten rows, four of which show: 10 pixels for each.
class List : public FormBase {
public:
    List() : FormBase(1) {}

    bool Init() override {
        // Registered here and not in the constructor, because shared_from_this needs a form that a
        // shared_ptr already owns.
        Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0]->RegistTouchEventHook(
            shared_from_this(), [this](const TouchEvent& event) {
                // A grid drag arrives in rows, not pixels, and already cut to the range of the
                // list, so Position needs no limit of its own.
                Position += event.type == TouchEvent::TYPE_GRID_DRAG ? event.dy : 0;
                Clicks += event.type == TouchEvent::TYPE_CLICK;
                Pinched += event.pinch;
                return event.component.id == Track;
            });
        SetSoftLabel(u"決定", u"次へ");
        return true;
    }
    void Draw(Graphics& g) override {
        TouchOption option = TouchOption::Create({10, 4});
        option.Edit().dragGridH = 10;
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(Row, 20, 10, 200, 260, ListValue, option);
    }
    int32_t GetTouchValue(int32_t type, int32_t) override { return type == ListValue ? Position : 0; }
    bool ProcessBackKey() override {
        BackKeys++;
        return true;
    }

    int32_t Position = 0, Clicks = 0, BackKeys = 0, Pinched = 0;
};

// The same list, whose bar is as long as the rows that show and lies on a track.
struct Paged : List {
    void Draw(Graphics& g) override {
        SurfaceBase& view = *SurfaceManagerBase::CurrentSurface();
        // Ties the track to the bar, so that a press beside the bar can move it.
        view.SetScrollComponent(Track, {Row});
        TouchOption option = TouchOption::Create({10, 4, CursorValue});
        // Must match the 20 units by which the bar is shifted for each row, or the bar would drift
        // away from the finger.
        option.Edit().dragGridH = 20;
        const bool held = view.CheckFirstTouch(Row); // the finger may go anywhere
        view.AddTouchComponent(Row, 100, held ? 0 : 10 + 20 * Position, 10, held ? 280 : 80, ListValue,
                               option);
        view.AddTouchComponent(Track, 0, 10, 5, 200, 0, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    }
    int32_t GetTouchValue(int32_t type, int32_t index) override {
        return type == CursorValue ? Cursor : List::GetTouchValue(type, index);
    }
    // A press on the track sets the row and the cursor from outside, so both need a way to be
    // written.
    void SetTouchValue(int32_t type, int32_t value) override {
        (type == CursorValue ? Cursor : Position) = value;
    }
    int32_t Cursor = 1;
};

struct TwoButtons : List {
    void Draw(Graphics& g) override {
        SurfaceBase& view = *SurfaceManagerBase::CurrentSurface();
        view.AddTouchComponent(Row, 0, 0, 120, 280, 0);
        view.AddTouchComponent(Row, 120, 0, 120, 280, 1);
    }
};

struct View : EmptyView {
    void Draw(Graphics& g) override {
        // Lets the forms draw in layout units whatever the size of the screen.
        g.Scale(GetScaleRatio());
        FormManagerBase::GetInstance()->Draw(g);
    }
    void RotateClear() override { Turned++; }
    int32_t Turned = 0;
};

struct Manager : SurfaceManagerBase {
    Manager() { GetSurfaceList().push_back(std::make_shared<View>()); }
    void AdjustSurfaceLayout() override {
        GetSurfaceList()[0]->SetScaleRatio(IApplication::GetScreenScale());
        GetSurfaceList()[0]->SetSize(IApplication::GetWidth(), IApplication::GetHeight());
    }
};

struct Application : IApplication {
    FormManagerBase* GetFormManager() override { return &Forms; }
    void OnCreate() override {
        SetViewport(240, 280);
        // The surface has to exist before the form is pushed, since Init of List registers its
        // hook there.
        Canvas::GetInstance().SetSurfaceManager(std::make_shared<Manager>());
        Forms.Push(FirstForm);
    }
    void OnUpdate() override { Forms.Execute(); }
    void OnDraw() override { Forms.OnDraw(); }

    FormManagerBase Forms;
    // The device creates the application through a factory, so the form is handed over in a static
    // member that is set before Open.
    static inline std::shared_ptr<List> FirstForm;
};

// What a player's finger does on a screen of 240 x 280 that is shown three times as large.
class TouchScreenTest : public platform::HomeTest {
protected:
    TouchScreenTest() {
        Application::FirstForm = list;
        device.Open([] { return std::make_unique<Application>(); });
        device.Frames(20);
    }
    void Drag(float y) {
        device.TouchDown(300, 400);
        device.Frames(2);
        device.TouchMove(300, y);
        device.Frames(2);
        device.TouchUp();
        device.Frames(2);
    }
    static View& Surface() {
        return static_cast<View&>(*Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0]);
    }
    // How much of a square around the position isn't black.
    int32_t Bright(int x, int y, int reach) {
        // Rows of the picture count from the bottom, touches from the top. A wholly lit square
        // gives (2 * reach + 1) squared, for example 841 for a reach of 14.
        auto picture = device.Picture();
        int32_t bright = 0;
        for (int py = y - reach; py <= y + reach; py++) {
            for (int px = x - reach; px <= x + reach; px++) {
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
    // 65 pixels down are 21.7 units, which makes two whole steps of 10. The next drag would be 13
    // steps but stops at 6, where the last four of the ten rows show.
    Drag(465);
    EXPECT_EQ(list->Position, 2);
    Drag(800);
    EXPECT_EQ(list->Position, 6);
    Drag(40);
    EXPECT_EQ(list->Position, 0);
}

TEST_F(TouchScreenTest, APressOnTheTrackPagesTheListAndHoldsItsBar) {
    auto paged = std::make_shared<Paged>();
    list->Push(paged);
    device.Frames(20);
    device.TouchDown(315, 450);
    device.Frames(4);
    // At row 5 the bar covers 110 to 190, with the finger at 150 in its middle. The cursor was on
    // row 1 and is pulled to the first row that shows.
    EXPECT_EQ(paged->Position, 5);
    EXPECT_EQ(paged->Cursor, 5);
    // 60 pixels up are 20 units, one step back without lifting the finger: the press that moved
    // the bar also took hold of it.
    device.TouchMove(315, 390);
    device.Frames(2);
    EXPECT_EQ(paged->Position, 4);
    device.TouchMove(315, 800);
    device.Frames(2);
    EXPECT_EQ(paged->Position, 6);
    device.TouchUp();
    device.Frames(2);
    device.Tap(315, 40); // too short to hold the bar
    device.Frames(2);
    EXPECT_EQ(paged->Position, 0);
    EXPECT_FALSE(Surface().CheckFirstTouch(Row));
}

// Some devices give each touch a number of its own.
TEST_F(TouchScreenTest, TwoFingersPinchThoughOneRests) {
    device.TouchDown(200, 400, 70);
    device.Frames(2);
    device.TouchDown(300, 400, 71);
    device.Frames(2);
    for (float x : {330, 360, 420}) {
        device.TouchMove(x, 400, 71);
        device.Frames(2);
    }
    // Counted from 330, not from 300: 90 pixels are 30 units. The pinch must not drag the list as
    // well.
    EXPECT_EQ(list->Pinched, 30); // since the second finger first moved
    EXPECT_EQ(list->Position, 0);
}

TEST_F(TouchScreenTest, TwoThumbsPressTheirButtons) {
    auto buttons = std::make_shared<TwoButtons>();
    list->Push(buttons);
    device.Frames(20);
    constexpr float Left = 100, Right = 600;
    device.TouchDown(Left, 400, 1);
    device.Frames(2);
    device.TouchUp(1); // the next one comes within the same frame, ...
    device.TouchDown(Right, 400, 2);
    device.Frames(3);
    device.TouchUp(2);
    device.Frames(3);
    EXPECT_EQ(buttons->Clicks, 2);
    device.TouchDown(Left, 400, 3);
    device.Frames(2);
    device.TouchDown(Right, 400, 4); // ... or before the first one has gone, ...
    device.Frames(2);
    device.TouchUp(3);
    device.Frames(2);
    device.TouchUp(4);
    device.Frames(2);
    // Two touches that overlap count as one click, here and in the pair below; only touches that
    // follow each other give one each.
    EXPECT_EQ(buttons->Clicks, 3);
    device.TouchDown(Left, 400, 5); // ... or with it
    device.TouchDown(Right, 400, 6);
    device.Frames(4);
    device.TouchUp(5);
    device.TouchUp(6);
    device.Frames(3);
    EXPECT_EQ(buttons->Clicks, 4);
}

TEST_F(TouchScreenTest, TouchesLandWhereTheScreenIsDrawn) {
    // The row begins at (20, 10), which is pixel (60, 30), so one pixel above that edge misses.
    // After the resize units and pixels are the same, and the edge lies at 10.
    device.Tap(61, 31);
    EXPECT_EQ(list->Clicks, 1);
    device.Tap(61, 29);
    EXPECT_EQ(list->Clicks, 1);
    device.Resize(240, 280);
    device.Frames(2);
    device.Tap(21, 11);
    EXPECT_EQ(list->Clicks, 2);
    device.Tap(21, 9);
    EXPECT_EQ(list->Clicks, 2);
}

TEST_F(TouchScreenTest, WhatWasMarkedGoesWhenTheScreenIsTurned) {
    // Only the difference counts, as the start may have turned the surface already. 700 x 840 is
    // still upright; 840 x 700 is not.
    int32_t turned = Surface().Turned;
    device.Resize(700, 840);
    device.Frames(2);
    EXPECT_EQ(Surface().Turned, turned);
    device.Resize(840, 700);
    device.Frames(2);
    EXPECT_EQ(Surface().Turned, turned + 1);
}

TEST_F(TouchScreenTest, AWindowShrinksWhatIsDesignedForALargerScreen) {
    struct Wide : List {
        void Draw(Graphics& g) override {
            SurfaceBase& view = *SurfaceManagerBase::CurrentSurface();
            // 480 units on a width of 240 are drawn at half size, so the square at 460 fills
            // pixels 690 to 720 and is 30 high. After EndWindow the same 20 units are 60 pixels
            // again.
            view.BeginWindow(g, 480, 280);
            Width = view.GetGameWidth();
            g.FillRect(460, 0, 20, 20, Graphics::WHITE);
            view.EndWindow();
            g.FillRect(0, 0, 20, 20, Graphics::WHITE);
        }
        int32_t Width = 0;
    };
    auto wide = std::make_shared<Wide>();
    list->Push(wide);
    device.Frames(20);
    EXPECT_EQ(wide->Width, 480);
    EXPECT_EQ(Bright(705, 15, 14), 29 * 29);
    EXPECT_EQ(Bright(705, 45, 14), 0);
    EXPECT_EQ(Bright(30, 30, 29), 59 * 59);
}

TEST_F(TouchScreenTest, ARippleShowsWhereTheFingerWentDown) {
    Config::TOUCH_EFFECT_FPS = 20;
    device.TouchDown(500, 600);
    device.Frames(3);
    EXPECT_GT(Bright(500, 600, 150), 1000);
    EXPECT_EQ(Bright(200, 200, 100), 0);
    // The finger is still down: the ripple ends by its own time, not by the release.
    device.Frames(10);
    EXPECT_EQ(Bright(500, 600, 150), 0);
}

TEST_F(TouchScreenTest, DevelopersSeeTheRegionsWhileTheyTouch) {
    SurfaceManagerBase::SetVisibleTouchRange(true);
    device.Frames();
    EXPECT_EQ(Bright(60, 30, 5), 0);
    device.TouchDown(500, 600);
    device.Frames(3);
    // The region starts at pixel (60, 30), so of the square from 55 to 65 and 25 to 35 just 6 x 6
    // pixels are covered.
    EXPECT_EQ(Bright(60, 30, 5), 36); // its corner
}

TEST_F(TouchScreenTest, AScreenThatWasLoadedOnAThreadIsTouchedAndHasItsSoftKeys) {
    auto next = std::make_shared<List>();
    FormManagerBase::GetInstance()->ChangeCurrentForm(next, true);
    // Taps are lost until the thread has ended and the screen is shown.
    for (int tries = 0; next->Clicks == 0 && tries < 1000; tries++) {
        device.Frames(5);
        device.Tap(300, 400);
    }
    EXPECT_EQ(next->Clicks, 1);
    EXPECT_EQ(Canvas::GetInstance().GetSoftLabelR(), u"次へ");
}

TEST_F(TouchScreenTest, OnlyTheTopScreenIsTouchedAndAskedForTheBackKey) {
    auto top = std::make_shared<List>();
    list->Push(top);
    device.Frames(3);
    auto press = [this] {
        device.Tap(300, 400);
        device.KeyDown(platform::KeyEscape);
        device.Frames(2);
        device.KeyUp(platform::KeyEscape);
        device.Frames(2);
    };
    press();
    EXPECT_EQ(top->Clicks, 1);
    EXPECT_EQ(top->BackKeys, 1);
    top->Pop();
    device.Frames(5);
    // Neither the touch hook nor the manager may keep a popped form alive.
    std::weak_ptr<List> gone = top;
    top.reset();
    EXPECT_TRUE(gone.expired());
    press();
    // Still 1 after two presses, so the first one didn't reach the covered form.
    EXPECT_EQ(list->Clicks, 1);
    EXPECT_EQ(list->BackKeys, 1);
}

} // namespace
} // namespace pelta
