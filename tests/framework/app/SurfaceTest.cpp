/*
 * Feeds made-up finger movements to touch surfaces and compares what their views are told. A
 * finger's event goes to each surface of the manager, but the handlers run later, in DoEvents.
 * There a view writes the name of each event and the id of its region into its log, and Step
 * returns the log of the first view and empties it. So one expected text is all that view heard in
 * one step, in order. Logs of further views are read directly.
 */
#include <gtest/gtest.h>

#include "framework/app/IApplication.h"
#include "framework/app/SurfaceManagerBase.h"
#include "framework/app/UIComponent.h"
#include "framework/core/Exception.h"
#include "platform/engine/InputQueue.h"
#include "tests/shared/Empty.h"

namespace pelta {
namespace {

// In the order of the numbers in TouchEvent, since the type is used as the index. A new type needs
// its name at the same place.
constexpr const char* Names[] = {"DOWN", "UP",        "ENTER",     "LEAVE",  "MOVE",        "CLICK", "LOST",
                                 "DRAG", "GRID_DRAG", "CELL_DRAG", "CANCEL", "PINCH_START", "PINCH", "ON"};

struct View : EmptyView {
    void OnTouchEvent(const TouchEvent& event) override {
        Log += (Log.empty() ? "" : " ") + std::string(Names[event.type]) + std::to_string(event.component.id);
        // The three kinds of drag have numbers in a row, and for them the distance is logged as
        // well.
        if (event.type >= TouchEvent::TYPE_DRAG && event.type <= TouchEvent::TYPE_CELL_DRAG) {
            Log += "(" + std::to_string(event.dx) + "," + std::to_string(event.dy) + ")";
        }
        // Thrown after the event has been logged, so the log shows how far the view got.
        if (event.component.id == Failing) {
            throw ArgumentException(u"handler");
        }
    }

    std::string Log;
    int32_t Failing = -1;
};

// A finger on one or more views. Each step tells what the views were told.
class SurfaceTest : public testing::Test {
protected:
    SurfaceTest() { AddView(); }

    View& AddView() {
        auto view = std::make_shared<View>();
        view->SetSize(200, 200);
        view->SetTouchRegistEnable(true);
        manager_.GetSurfaceList().push_back(view);
        return *view;
    }
    // The cast relies on AddView being what fills the list.
    View& GetView(size_t index = 0) { return static_cast<View&>(*manager_.GetSurfaceList()[index]); }
    // A region is 100 pixels high from the top of the first view, so a finger at the default y of
    // 50 is inside and x alone decides.
    void Region(int32_t id, int32_t x, int32_t width, const TouchOption& option = {}) {
        GetView().AddTouchComponent(id, x, 0, width, 100, 0, option);
    }

    void Finger(int32_t action, float x, float y = 50) {
        MotionEvent event{action, {{0, x, y}}};
        for (auto& surface : manager_.GetSurfaceList()) {
            surface->OnReceiveTouchEvent(event);
        }
    }
    void Down(float x, float y = 50) { Finger(MotionEvent::ACTION_DOWN, x, y); }
    void Move(float x, float y = 50) { Finger(MotionEvent::ACTION_MOVE, x, y); }
    void Up(float x, float y = 50) { Finger(MotionEvent::ACTION_UP, x, y); }
    std::string Step() {
        manager_.DoEvents();
        return std::exchange(GetView().Log, "");
    }

    EmptyManager manager_;
};

TEST_F(SurfaceTest, TellsWhatTheFingerDoes) {
    Region(1, 0, 100);
    // A tap over two steps, and one between two.
    Down(10);
    EXPECT_EQ(Step(), "ENTER1 ON1 DOWN1");
    EXPECT_TRUE(GetView().CheckFirstTouch(1, 0));
    // A finger that rests is told as ON in each step and as nothing else.
    EXPECT_EQ(Step(), "ON1");
    Up(24);
    // From 10 to 24 are 14 pixels, which still make a click.
    EXPECT_EQ(Step(), "CLICK1 UP1 LEAVE1 LOST1");
    EXPECT_FALSE(GetView().IsTouch());
    Down(10);
    Up(10);
    // The finger has gone again before the step looks, so there is neither ENTER nor ON, but the
    // press and the click aren't lost.
    EXPECT_EQ(Step(), "DOWN1 CLICK1 UP1 LEAVE1 LOST1");
    EXPECT_EQ(Step(), "");
    // A drag out of the region and back.
    Down(10);
    Step();
    Move(30, 45);
    // The distance is counted from where the finger came down: 30 - 10 and 45 - 50.
    EXPECT_EQ(Step(), "DRAG1(20,-5) ON1");
    Move(150);
    EXPECT_EQ(Step(), "LEAVE1 LOST1");
    // The region has lost the stroke and doesn't get it back by the finger's return: movements are
    // now told as MOVE instead of DRAG, and lifting the finger gives no CLICK.
    Move(50);
    EXPECT_EQ(Step(), "ENTER1 ON1");
    Move(60);
    EXPECT_EQ(Step(), "MOVE1 ON1");
    Up(60);
    EXPECT_EQ(Step(), "UP1 LEAVE1");
    // 15 pixels are no click.
    Down(10);
    Step();
    Up(25);
    EXPECT_EQ(Step(), "DRAG1(15,0) UP1 LEAVE1 LOST1");
}

TEST_F(SurfaceTest, TheRegionOnTopTakesTheFinger) {
    Region(1, 0, 100);
    Region(2, 0, 100);
    // A region added later lies over the earlier ones, so 2 covers 1. The lowest priority puts 3
    // below them although it comes last.
    Region(3, 0, 100, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    Down(10);
    EXPECT_EQ(Step(), "ENTER2 ON2 DOWN2");
    Up(10);
    Step();
    Region(4, 0, 100, TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY | TouchOption::FLAG_THROUGH));
    Down(10);
    EXPECT_EQ(Step(), "ENTER4 ON4 ON2 DOWN4 ENTER2 DOWN2");
    Up(10);
    Step();
    View& above = AddView();
    above.AddTouchComponent(5, 0, 0, 100, 100, 0);
    Down(10);
    // Region 5 of the view above takes the finger. Region 4 below still hears of the press, but
    // region 2, which it let the finger through to before, doesn't.
    EXPECT_EQ(Step(), "ENTER4 ON4 DOWN4");
    EXPECT_EQ(above.Log, "ENTER5 ON5 DOWN5");
}

TEST_F(SurfaceTest, CancelsAStrokeWhoseRegionsHaveGone) {
    Region(1, 0, 50);
    Region(2, 50, 50);
    Down(10);
    Step();
    GetView().ClearTouchComponent();
    Region(2, 50, 50);
    EXPECT_EQ(Step(), "CANCEL1 CANCEL1");
    // The finger is still down, but after the cancel the stroke is over for the view.
    EXPECT_EQ(Step(), "");
}

// A key that a region holds down has to come up again.
TEST_F(SurfaceTest, ARegionThatGoesFromUnderOthersHearsOfTheStrokesEnd) {
    const TouchOption through = TouchOption::Create(TouchOption::FLAG_THROUGH);
    Region(1, 0, 50);
    Region(2, 0, 50, through);
    Down(10);
    Step();
    GetView().ClearTouchComponent();
    Region(2, 0, 50, through);
    EXPECT_EQ(Step(), "ON1 ON2"); // it may come back
    Up(10);
    // Region 2 is there and gets the usual end. Region 1 is missing by now, so it gets a CANCEL in
    // place of its UP.
    EXPECT_EQ(Step(), "CLICK2 UP2 LEAVE2 LOST2 CANCEL1");
}

TEST_F(SurfaceTest, DragsInStepsAndCells) {
    Region(1, 0, 100, TouchOption::Drag(10, 0));
    // The area of 100 by 100 has 5 columns of 20 pixels and 4 rows of 25.
    TouchOption cells = TouchOption::Drag(100, 0, 100, 100, 5, 4);
    cells.Edit().dragCell.insert(cells->dragCell.end(), {1, 2}); // columns and rows 1 and 2 are one
    Region(2, 100, 100, cells);
    Down(50);
    Step();
    // 25 pixels are two whole steps of 10, and the other 5 are kept. At 79 the way is 29 and no
    // further step is full, so a plain DRAG is told. At 81 it is 31, which fills the third.
    Move(75);
    EXPECT_EQ(Step(), "GRID_DRAG1(2,0) ON1");
    Move(79);
    EXPECT_EQ(Step(), "DRAG1(29,0) ON1");
    Move(81);
    EXPECT_EQ(Step(), "GRID_DRAG1(1,0) ON1");
    Up(81);
    Step();
    Down(110, 10);
    Step();
    // Column 50 / 20 = 2 and row 60 / 25 = 2 belong to the joined cell, which counts as 1. At 199,
    // 99 column 4 and row 3 each move down by one for the joined pair, which gives 3 and 2.
    Move(150, 60);
    EXPECT_EQ(Step(), "CELL_DRAG2(1,1) ON2");
    Move(199, 99);
    EXPECT_EQ(Step(), "CELL_DRAG2(3,2) ON2");
}

TEST_F(SurfaceTest, AStrokeStaysWithItsKind) {
    Region(1, 0, 50);
    // With this flag the region doesn't take a stroke that began on another id: it gets no ENTER
    // when the finger comes over it, and no UP.
    Region(2, 50, 50, TouchOption::Create(TouchOption::FLAG_SAME_ID));
    Down(10);
    Step();
    Move(60);
    EXPECT_EQ(Step(), "LEAVE1 LOST1");
    Up(60);
    EXPECT_EQ(Step(), "");
    // A second finger ends the press, but the first one is still that of region 1.
    platform::InputQueue::FingerDown(0, 10, 50);
    platform::InputQueue::NextFrame(0.05f);
    Down(10);
    Step();
    Finger(MotionEvent::ACTION_POINTER_DOWN | 0x200, 150);
    Step();
    Step();
    Step();
    Move(60);
    EXPECT_EQ(Step(), "");
}

TEST_F(SurfaceTest, PinchesWithTwoFingers) {
    Region(1, 0, 100);
    auto fingers = [&](int32_t action, float x0, float x1) {
        GetView().OnReceiveTouchEvent({action, {{0, x0, 50}, {1, x1, 50}, {2, 0, 0}}});
    };
    Down(10);
    fingers(MotionEvent::ACTION_POINTER_DOWN, 10, 30);
    fingers(MotionEvent::ACTION_MOVE, 10, 35);
    fingers(MotionEvent::ACTION_MOVE, 10, 40);
    // The first finger stays at 10, so its drag is 0, 0. The movements of the second one are
    // gathered into one PINCH for the step, with PINCH_START before the first.
    EXPECT_EQ(Step(), "ENTER1 ON1 DOWN1 DRAG1(0,0) PINCH_START1 PINCH1");
    fingers(MotionEvent::ACTION_MOVE, 10, 90);
    EXPECT_EQ(Step(), "DRAG1(0,0) ON1 PINCH1");
    fingers(MotionEvent::ACTION_POINTER_UP | 0x200, 10, 95);
    // A stroke that was a pinch ends without CLICK and without UP.
    EXPECT_EQ(Step(), "LEAVE1 LOST1");
}

TEST_F(SurfaceTest, AHandlersErrorEndsTheStepOnAllSurfaces) {
    View& other = AddView();
    Region(1, 0, 100);
    other.AddTouchComponent(2, 0, 0, 100, 100, 0, TouchOption::Create(TouchOption::FLAG_THROUGH));
    other.Failing = 2;
    Down(10);
    EXPECT_THROW(manager_.DoEvents(), ArgumentException);
    // Read directly, since Step would call DoEvents again. The other view's error has not kept
    // this view from hearing of the press.
    EXPECT_EQ(std::exchange(GetView().Log, ""), "ENTER1 ON1 DOWN1");
    other.Failing = -1;
    other.Log.clear();
    EXPECT_EQ(Step(), "ON1"); // the press isn't told again
    EXPECT_EQ(other.Log, "ON2");
}

TEST_F(SurfaceTest, AnOptionsHandlerGetsItsEvents) {
    int32_t clicks = 0;
    auto handler = [&](const TouchEvent& event) { clicks += event.type == TouchEvent::TYPE_CLICK; };
    Region(1, 0, 100, TouchOption::Create().OnTouchEvent(handler));
    Down(10);
    Up(10);
    // The option's handler gets the events in place of the view, whose log stays empty.
    EXPECT_EQ(Step(), "");
    EXPECT_EQ(clicks, 1);
}

TEST_F(SurfaceTest, MapsTheScreenByItsScale) {
    GetView().SetLocation(100, 0);
    GetView().SetSize(320, 320);
    GetView().SetScaleRatio(133.33f);
    EXPECT_EQ(GetView().GetGameWidth(), 240);
    Region(1, 100, 10);
    // 140 / 1.3333 is 105, which lies in the region from 100 to 109. Taken without the scale it
    // would miss.
    Down(100 + 140);
    EXPECT_EQ(Step(), "ENTER1 ON1 DOWN1");
    EXPECT_EQ(GetView().lastTouchX, 105);
    EXPECT_EQ(GetView().ScreenTouchToLocal(240, 80), Point(105, 60));
    // The way back is cut to whole pixels too: 60 * 1.3333 is 79.998 and gives 79, not the 80 it
    // came from.
    EXPECT_EQ(GetView().LocalTouchToScreen(-75, 60), Point(0, 79));
    const auto onMap = [] { return SurfaceBase::GetMouseCursor(40, 20, 1, 2, 10, 5, 200); };
    EXPECT_TRUE(GetView().GetMouseCursor().IsEmpty());
    // Without a mouse the third and fourth numbers come back.
    EXPECT_EQ(onMap(), Point(1, 2));
    IApplication::SetMouseCursor({240, 80});
    EXPECT_EQ(GetView().GetMouseCursor(), Point(105, 60));
    // A scale of 200 percent halves 240, 80 to 120, 40, and 10 and 5 are taken off.
    EXPECT_EQ(onMap(), Point(110, 35));
}

TEST_F(SurfaceTest, ACancelledStrokeIsKeptFromTheSurface) {
    Region(1, 0, 100);
    Down(10);
    Step();
    // This holds for the rest of the stroke: the movement isn't told and lifting the finger gives
    // no click, but the next press is told as usual.
    GetView().touchCancelOnce = true;
    Move(60);
    EXPECT_EQ(Step(), "");
    Up(60);
    EXPECT_EQ(Step(), "LEAVE1 LOST1");
    Down(10);
    EXPECT_EQ(Step(), "ENTER1 ON1 DOWN1");
}

TEST_F(SurfaceTest, TheRightButtonTouchesOnlyWhatAsksForIt) {
    GetView().SetLocation(100, 0);
    GetView().SetScaleRatio(200);
    Region(1, 0, 50);
    Region(2, 50, 50, TouchOption::Create(TouchOption::FLAG_RIGHT_CLICK));
    // 199 is (199 - 100) / 2 = 49 on the surface, the last column of region 1. 200 is 50, where
    // region 2 begins.
    EXPECT_FALSE(manager_.CheckTouchRightComponent(199, 50));
    EXPECT_TRUE(manager_.CheckTouchRightComponent(200, 50));
}

// A list of ten rows, four of which show: 10 pixels for each.
struct ListPart : UIComponent {
    explicit ListPart(SurfaceBase& view, int32_t x) : UIComponent(u"list"), View(view), X(x) {
        Enable = true;
    }
    void OnUpdate() override {
        // Two lists share the view, so later updates add nothing and a drag goes on in the region
        // where it began.
        if (View.GetComponentLength() < 2) {
            TouchOption option = TouchOption::Drag(0, 10);
            option.Arg({10, 4});
            // Both lists use the id 1. The value has the type in its upper half and the list's x
            // in the lower one.
            View.AddTouchComponent(1, X, 0, 100, 200, 1 << 16 | X, option);
        }
        Touched = View.CheckTouch(1);
    }
    std::optional<int32_t> GetTouchValue(int32_t type, int32_t) override {
        // Asked for where the list stands. The number is what limits a drag to the rows that are
        // left.
        return type == 1 << 16 ? Position : 0;
    }
    // True passes an event on to the view, so DOWN is the one that is missing from its log.
    bool OnTouchEvent(const TouchEvent& event) override { return event.type != TouchEvent::TYPE_DOWN; }

    SurfaceBase& View;
    int32_t X, Position = 5;
    bool Touched = false;
};

TEST_F(SurfaceTest, ComponentsHaveRegionsAndValuesOfTheirOwn) {
    auto left = std::make_shared<ListPart>(GetView(), 0), right = std::make_shared<ListPart>(GetView(), 100);
    left->Update(true);
    right->Update(true);
    Down(10, 100);
    EXPECT_EQ(Step(), "ENTER1 ON1"); // the component keeps the press to itself
    left->Update(true);
    right->Update(true);
    EXPECT_TRUE(left->Touched);
    EXPECT_FALSE(right->Touched);
    // The id belongs to the regions of the components, so the view itself has no such region.
    EXPECT_FALSE(GetView().CheckTouch(1));
    // 80 pixels would be eight rows, but with four of ten showing the list ends at 10 - 4 = 6, one
    // row on from 5.
    Move(10, 180);
    EXPECT_EQ(Step(), "GRID_DRAG1(0,1) ON1"); // to the end of the list
    left.reset();
    // The drag outlives its list. It stood at 6 after the last step, so it can go back by 6 at
    // most, although the finger moves by 16 rows.
    Move(10, 20);
    EXPECT_EQ(Step(), "GRID_DRAG1(0,-6) ON1");
}

// Its region may be the same one again and again, as those of kept pictures are.
TEST_F(SurfaceTest, EachDragOfAListGoesAsFarAsItHasRowsThen) {
    auto list = std::make_shared<ListPart>(GetView(), 0);
    list->Update(true);
    for (auto [position, drag] : {std::pair(5, "GRID_DRAG1(0,1) ON1"), std::pair(1, "GRID_DRAG1(0,5) ON1")}) {
        // The limit has to come from the position at each press: from 5 one row is left, from 1
        // there are five.
        list->Position = position;
        Down(10, 100);
        Step();
        Move(10, 190);
        EXPECT_EQ(Step(), drag);
        Up(10, 190);
        Step();
    }
}

TEST_F(SurfaceTest, ARegionStaysWhereItIsWhileOthersAreAdded) {
    TouchComponent* first = GetView().AddTouchComponent(1, 0, 0, 10, 10, 0);
    for (int32_t i = 0; i < 100; i++) {
        GetView().AddTouchComponent(2, 0, 0, 10, 10, i);
    }
    // The pointer must still be good after a hundred more regions, so they may not be kept in
    // storage that moves its elements as it grows.
    first->x = 50;
    EXPECT_EQ(GetView().GetComponentId(1)->x, 50);
}

TEST(TouchOption, IsUsedAgainOnceNoRegionHasIt) {
    TouchOption kept = TouchOption::Create(4).Margin(1, 2, 3, 4);
    const TouchOption::Data* data = nullptr;
    {
        TouchOption gone = TouchOption::Create(8);
        // Only the address is kept, to be compared after the option has gone.
        data = gone.operator->();
        EXPECT_NE(data, kept.operator->());
    }
    TouchOption next = TouchOption::Create();
    // The data of the option that ended is taken again with its flag of 8 cleared, while the data
    // that kept still holds is left alone.
    EXPECT_EQ(next.operator->(), data);
    EXPECT_EQ(next->flag, 0);
    EXPECT_EQ(kept->flag, 4);
    // 12 is 8 + 4, and denying 8 takes that bit out.
    EXPECT_FALSE(TouchOption::Create(12).DenyFlag(8).Check(8));
    TouchOption copy = kept;
    // A copy can be changed without changing the option it was made from, and it keeps the other
    // settings, such as the margin.
    copy.Flag(5);
    EXPECT_EQ(kept->flag, 4);
    EXPECT_EQ(copy->margin, kept->margin);
    EXPECT_EQ(TouchOption::Create({5})->args, std::vector{5});
}

} // namespace
} // namespace pelta
