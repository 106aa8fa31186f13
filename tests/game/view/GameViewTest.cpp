// What touches do on the game's screens, by kinds of regions.
#include "game/view/TouchEffectManager.h"
#include "tests/game/view/SurfaceTest.h"

namespace game {
namespace {

using namespace pelta;
using View = GameView;

// The tests add regions while Show draws, touch the screen and read what reached the form: keys as
// bits, values by their type, and the key held at the moment.
class GameViewTest : public SurfaceTest {};

TEST_F(GameViewTest, ATapPressesOrSets) {
    constexpr int32_t Row3 = View::VALUE_STATUSY | 3, Left = Canvas::KEY_LEFT, Select = Canvas::KEY_SELECT;
    struct Case {
        int32_t Kind, Value;
        TouchOption Option;
        int32_t Keys;
        std::map<int32_t, int32_t> Values;
    };
    // A region's value is either a key or a type joined with a number: Row3 sets VALUE_STATUSY to
    // 3, and a joined -2 comes back as -2. The kind decides whether a key is pressed too, so Row3
    // gives select in a list but nothing more in ID_OVER. Keys in the option replace the key of
    // the value, and ExtendValues sets further values with the same tap.
    const Case cases[] = {
        {View::ID_KEYCLICK, 0, {}, Select, {}},
        {View::ID_KEYCLICK, View::KEYID_LEFT, {}, Left, {}},
        {View::ID_KEYCLICK, Row3, {}, 0, {{View::VALUE_STATUSY, 3}}},
        {View::ID_KEYCLICK, View::Join(View::VALUE_SCROLL, -2), {}, 0, {{View::VALUE_SCROLL, -2}}},
        {View::ID_KEYDOWN, View::KEYID_SOFT2, {}, Canvas::KEY_SOFT2, {}},
        {View::ID_KEYUP, View::KEYID_LEFT, TouchOption::Create().Keys(Canvas::KEY_5), Canvas::KEY_5, {}},
        {View::ID_TITLEMENU, 2, {}, Select, {{View::VALUE_SELMENU, 2}}},
        {View::ID_DLGCMD, Row3, {}, Select, {{View::VALUE_STATUSY, 3}}},
        {View::ID_LIST,
         Row3,
         TouchOption::Create().ExtendValues({View::VALUE_YESNOX | 1}),
         Select,
         {{View::VALUE_STATUSY, 3}, {View::VALUE_YESNOX, 1}}},
        {View::ID_MAINMENU, Row3, {}, Select, {{View::VALUE_STATUSY, 3}}},
        {View::ID_PLUS, View::KEYID_RIGHT, {}, Canvas::KEY_RIGHT, {}},
        {View::ID_DLGPAGE, View::KEYID_LEFT, {}, Left, {}},
        {View::ID_ARROWPRESS, View::KEYID_LEFT, {}, Left, {}},
        {View::ID_ARROWPRESS_L, Row3, {}, Left, {{View::VALUE_STATUSY, 3}}},
        {View::ID_NEXT, View::KEYID_RIGHT, {}, Canvas::KEY_RIGHT, {}},
        {View::ID_OVER, Row3, {}, 0, {{View::VALUE_STATUSY, 3}}},
        {View::ID_NO, Row3, {}, 0, {{View::VALUE_STATUSY, 3}}},
        {View::ID_CAMERA, 0, {}, 0, {}},
    };
    for (const Case& c : cases) {
        Show([&](Graphics& g) { View::AddTouch(g, c.Kind, 100, 100, 40, 20, c.Value, c.Option); });
        Tap(120, 110);
        EXPECT_EQ(form->keys, c.Keys) << &c - cases;
        EXPECT_EQ(form->values, c.Values) << &c - cases;
        EXPECT_EQ(form->held, 0) << &c - cases;
    }
}

TEST_F(GameViewTest, ValuesAreJoined) {
    // The type may be given as its bare number, 2 for VALUE_SELECT, or in its place in the upper
    // half, where a number already joined to it is dropped. The new number is cut to 16 bits, so
    // -2 becomes 0xFFFE and can't spill into the type.
    const struct {
        int32_t Type, Number, Value;
    } cases[] = {{View::VALUE_SELECT, 3, View::VALUE_SELECT | 3},
                 {2, 3, View::VALUE_SELECT | 3},
                 {View::VALUE_SELECT | 9, 3, View::VALUE_SELECT | 3},
                 {View::VALUE_SELECT, -2, View::VALUE_SELECT | 0xFFFE}};
    for (const auto& c : cases) {
        EXPECT_EQ(View::Join(c.Type, c.Number), c.Value) << &c - cases;
    }
}

TEST_F(GameViewTest, RipplesDriftToWhereTheArrowPoints) {
    // ID_ARROWPRESS and ID_DLGPAGE take the direction from their key. The _L and _R kinds carry a
    // value without direction, so there the kind itself decides.
    const struct {
        int32_t Kind, Value;
        float Speed;
    } cases[] = {{View::ID_ARROWPRESS, View::KEYID_LEFT, -10},
                 {View::ID_DLGPAGE, View::KEYID_RIGHT, 10},
                 {View::ID_ARROWPRESS_L, View::VALUE_STATUSX, -10},
                 {View::ID_ARROWPRESS_R, View::VALUE_STATUSX, 10}};
    for (const auto& c : cases) {
        Show([&](Graphics& g) { View::AddTouch(g, c.Kind, 100, 100, 40, 20, c.Value); });
        Tap(120, 110);
        // Stops the test here, since back() on an empty container is undefined.
        ASSERT_FALSE(TouchEffectManager::GetInstance().effects.empty()) << &c - cases;
        EXPECT_EQ(TouchEffectManager::GetInstance().effects.back().vx_, c.Speed) << &c - cases;
    }
}

TEST_F(GameViewTest, AKeyIsHeldForAsLongAsTheFinger) {
    Show([](Graphics& g) { View::AddTouch(g, View::ID_KEYPRESS, 100, 100, 40, 20, View::KEYID_UP); });
    Drag({{120, 110}});
    EXPECT_EQ(form->held, Canvas::KEY_UP);
    // Drag leaves the finger down until Lift, so the key is let go because (20, 20) is outside the
    // region and not because the touch ended.
    Drag({{120, 110}, {20, 20}});
    EXPECT_EQ(form->held, 0) << "it slid off";
    Lift();
}

// The first tap marks a row, the second one opens it; a tap elsewhere takes the marker away.
TEST_F(GameViewTest, RowsThatAreMarkedFirst) {
    constexpr int32_t Row = View::VALUE_STATUSY;
    Show([](Graphics& g) {
        for (int32_t i = 0; i < 3; i++) {
            // The rows start at 40, 60 and 80 and are 16 high, so a tap at 68 hits row 1, one at
            // 88 hits row 2, and 200 is below them all.
            View::AddTouch(g, View::ID_SLIST, 100, 40 + 20 * i, 80, 16, Row | i,
                           TouchOption::Create(TouchOption::FLAG_MARKER));
        }
    });
    Tap(120, 68);
    EXPECT_TRUE(View::CheckMarker(View::ID_SLIST, Row | 1));
    EXPECT_EQ(form->values[Row], 1);
    EXPECT_EQ(form->keys, 0);
    Tap(120, 200);
    EXPECT_FALSE(View::CheckMarker(View::ID_SLIST, Row | 1));
    Tap(120, 68);
    // Row 1 is marked at this point, so the first tap on row 2 just moves the marker. The next one
    // on the same row presses select.
    Tap(120, 88);
    EXPECT_EQ(form->keys, 0);
    Tap(120, 88);
    EXPECT_EQ(form->keys, Canvas::KEY_SELECT);
    EXPECT_EQ(form->values[Row], 2);
}

// First is the topmost row shown and Cursor the chosen one. Both live in the form's values and are
// read again when the list is drawn, so the rows follow a scroll.
class ListTest : public SurfaceTest {
protected:
    static constexpr int32_t First = View::VALUE_FORMY, Cursor = View::VALUE_STATUSY;
    // Four of so many rows, with their bar.
    void ShowList(int32_t rows) {
        Show([this, rows](Graphics& g) {
            for (int32_t i = 0; i < std::min(rows, 4); i++) {
                View::AddTouch(g, View::ID_SLIST, 100, 60 + 20 * i, 60, 20,
                               Cursor | (form->values[First] + i));
            }
            View::AddTouch(g, View::ID_VSCROLLBAR, 180, 60, 5, 80, First,
                           TouchOption::Create({rows, 4, Cursor}));
        });
    }
};

TEST_F(ListTest, ItsBarIsDraggedWithinItsRows) {
    ShowList(12);
    form->values[Cursor] = 2;
    // The cursor keeps its distance to the first row while the bar is dragged, here 2.
    Drag({{182, 70}, {182, 80}, {160, 100}}); // the finger may leave the bar
    EXPECT_GT(form->values[First], 2);
    EXPECT_EQ(form->values[Cursor], form->values[First] + 2);
    Lift();
    // Far below the bar, the first row stops at 12 - 4 = 8, so that the last four rows fill the
    // list. Far above, it stops at 0.
    Drag({{182, 100}, {182, 230}, {182, 232}});
    EXPECT_EQ(form->values[First], 8);
    Lift();
    Drag({{182, 130}, {182, 5}, {182, 2}});
    EXPECT_EQ(form->values[First], 0);
    Lift();
}

TEST_F(ListTest, AFingerBesideTheRowsScrollsThem) {
    ShowList(7);
    // The rows end at 140, so the finger goes from the last row to below them. Scrolling stops at
    // 7 - 4 = 3 with the cursor on row 6, the last one; the drag above the rows brings both back
    // to 0.
    Drag({{120, 130}, {120, 180}, {120, 182}}, 8);
    EXPECT_EQ(form->values[First], 3);
    EXPECT_EQ(form->values[Cursor], 6);
    Lift();
    Drag({{120, 70}, {120, 20}, {120, 22}}, 12);
    EXPECT_EQ(form->values[First], 0);
    EXPECT_EQ(form->values[Cursor], 0);
    Lift();
    ShowList(3); // needs no bar
    Drag({{182, 70}, {182, 120}});
    EXPECT_EQ(form->values[First], 0);
    Lift();
}

TEST_F(GameViewTest, SlidersAndSwipes) {
    Show([](Graphics& g) {
        View::AddTouch(g, View::ID_TRACKBAR, 60, 40, 120, 20, View::VALUE_BGMVOL,
                       TouchOption::Drag(60, 40, 120, 20, 6, 1));
        View::AddTouch(g, View::ID_CONCEPT, 60, 100, 120, 20, View::VALUE_STATUSX | 1,
                       TouchOption::Drag(20, 0));
    });
    // The slider follows the finger even when it ends at y 120, well below the region.
    Drag({{62, 50}, {100, 50}, {178, 120}});
    EXPECT_EQ(form->values[View::VALUE_BGMVOL], 5);
    Lift();
    // 25 to the left is more than the 20 given to Drag, so this counts as a swipe: it presses left
    // and sets the region's value.
    Drag({{100, 110}, {75, 110}});
    Lift();
    EXPECT_EQ(form->keys, Canvas::KEY_LEFT);
    EXPECT_EQ(form->values[View::VALUE_STATUSX], 1);
}

// A drag on the bottom bar turns its pages and doesn't open them.
TEST_F(GameViewTest, TheBottomBarTurnsAndOpens) {
    const auto bar = [](Graphics& g) {
        View::AddTouch(g, View::ID_BOTTOMBAR, 0, 199, 240, 41, 0, TouchOption::Drag(0, 10));
    };
    Show(bar);
    // Each way is 11, just over the 10 given to Drag, so one touch turns the page twice, there and
    // back. Select must not be among the keys.
    Drag({{120, 230}, {120, 219}, {120, 230}});
    Lift();
    EXPECT_EQ(form->keys, Canvas::KEY_UP | Canvas::KEY_DOWN);
    EXPECT_EQ(form->pressed, 2);
    Tap(120, 220);
    // The keys of the drag are still set, so just the bit of select is compared.
    EXPECT_EQ(form->keys & Canvas::KEY_SELECT, Canvas::KEY_SELECT);

    Drag({{120, 230}, {120, 219}});
    const auto talk = std::make_shared<MyFormBase>(4); // opens meanwhile
    // The finger is lifted while another form is on top. The drag begun before must not linger, or
    // the tap after Pop wouldn't open the bar.
    FormManager::GetInstance().Push(talk);
    device.Frames(12, Step);
    Lift();
    talk->Pop();
    device.Frames(12, Step);
    form->keys = 0;
    Tap(120, 220);
    EXPECT_EQ(form->keys, Canvas::KEY_SELECT);
}

// Buttons can be touched from around them, but each has its own half of the space between two.
TEST_F(GameViewTest, NeighboursShareTheSpaceBetween) {
    struct Case {
        Rect Other, First, Second; // as they can be touched
    };
    // A region alone grows by 10 on each side, from 20 to 40. With a neighbour at 130 the gap from
    // 120 to 130 is split at 125, which leaves 35 for each. Two at the same place are split at
    // 110, and the later one gets the left half. At 215 the region would reach 245 but is cut at
    // 240.
    const Case cases[] = {
        {{130, 100, 20, 20}, {90, 90, 35, 40}, {125, 90, 35, 40}}, // beside it
        {{100, 130, 20, 20}, {90, 90, 40, 35}, {90, 125, 40, 35}}, // below it
        {{100, 100, 20, 20}, {110, 90, 20, 40}, {90, 90, 20, 40}}, // at the same place
        {{215, 100, 20, 20}, {90, 90, 40, 40}, {205, 90, 35, 40}}, // apart; the view ends
    };
    for (const Case& c : cases) {
        std::array<Rect, 2> areas;
        Show([&](Graphics& g) {
            TouchComponent* first = View::AddTouch(g, View::ID_TITLEMENU, 100, 100, 20, 20, 1);
            TouchComponent* second =
                View::AddTouch(g, View::ID_TITLEMENU, c.Other.X, c.Other.Y, c.Other.Width, c.Other.Height, 2);
            auto area = [](const TouchComponent& r) { return Rect(r.x, r.y, r.width, r.height); };
            // Both are measured after the second was added, because adding it also takes space
            // from the first.
            areas = {area(*first), area(*second)};
        });
        EXPECT_EQ(areas[0], c.First) << &c - cases;
        EXPECT_EQ(areas[1], c.Second) << &c - cases;
    }
}

// What scrolls a list from beside it leaves a dialog's rows alone.
TEST_F(GameViewTest, ADialogKeepsItsRows) {
    std::array<Rect, 2> areas;
    Show([&](Graphics& g) {
        View::AddTouch(g, View::ID_DLGSEL, 100, 100, 40, 20, View::VALUE_SELECT); // from 98 to 125
        const auto scroll = [&](int32_t y, int32_t value) {
            const TouchComponent& region = *View::AddTouch(g, View::ID_VSCROLLBTN, 100, y, 40, 50, value);
            return Rect(region.x, region.y, region.width, region.height);
        };
        // One button overlaps the row from above and one from below. The first, from 60 to 110, is
        // cut at 98 and keeps 38; the second, from 110 to 160, starts at 125 and keeps 35.
        areas = {scroll(60, View::VALUE_SCROLL | 1), scroll(110, View::VALUE_SCROLL)};
    });
    EXPECT_EQ(areas[0], Rect(100, 60, 40, 38));
    EXPECT_EQ(areas[1], Rect(100, 125, 40, 35));
}

} // namespace
} // namespace game
