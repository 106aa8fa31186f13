/*
 * Puts components on the forms of a headless device and reads from a log, and from pixels of the
 * picture, what was updated, drawn and disposed of and in which order. In these tests a form
 * reaches its own components through the functions set as its OnDraw and OnUpdate, while floating
 * ones are drawn after the screens. Touch regions are registered during drawing, so they depend on
 * which screen is being drawn. The later tests cover the lookup of components, a list moved by a
 * finger, and a component that keeps its picture in an offscreen.
 */
#include "framework/app/UIComponent.h"

#include "framework/graphics/Offscreen.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using DisplayModes = UIComponent::DisplayModes;

class ComponentTest : public ScreensTest {
protected:
    // Fills its place, and can be touched there.
    struct Box : UIComponent {
        Box(std::string& log, StringView name, int32_t color) : UIComponent(name), Log(log), Color(color) {
            SetPosition(10, 10, 20, 20);
        }
        void OnDraw(Graphics& g, float x, float y, float width, float height) override {
            g.FillRect(x, y, width, height, Color);
            SurfaceManagerBase::CurrentSurface()->AddTouchComponent(7, int32_t(x), int32_t(y), 20, 20, 0);
            Log += " " + ToUtf8(Name);
            Drawn();
            // The error leaves an origin pushed. If it weren't taken back, whatever is drawn next
            // would be shifted by 500 pixels and miss the point that the test looks at.
            if (Fails) {
                g.PushOrigin(500, 500, false);
                throw ArgumentException(u"a component");
            }
        }
        void OnUpdate() override {
            Log += " update-" + ToUtf8(Name);
            Updated();
        }
        void OnDispose() override { Log += " dispose-" + ToUtf8(Name); }

        std::string& Log;
        int32_t Color;
        bool Fails = false;
        // They start as functions that do nothing, because calling an empty std::function throws.
        std::function<void()> Updated = [] {}, Drawn = [] {};
    };

    std::shared_ptr<Box> MakeBox(StringView name, int32_t color = Graphics::RED) {
        auto box = std::make_shared<Box>(log, name, color);
        box->Enable = true;
        return box;
    }
    // Counts the touch regions that the first surface holds after the last frame.
    static int32_t Regions() {
        return Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0]->GetComponentLength();
    }
};

TEST_F(ComponentTest, ScreensDrawTheirOwnAndTheFloatingOnesComeOnTop) {
    auto below = Push("below"), top = Push("top");
    for (const auto& form : {below, top}) {
        // The plain pointer is deliberate: a shared one inside the form's own function would keep
        // the form alive for ever.
        form->OnDraw = [form = form.get()](Graphics& g) { form->DrawComponents(g); };
        form->OnUpdate = [form = form.get()] {
            form->UpdateComponents();
            return true;
        };
    }
    auto own = MakeBox(u"own"), over = MakeBox(u"over", Graphics::LIME), child = MakeBox(u"child");
    below->AddComponent(own, DisplayModes::Form);
    own->AddComponent(child, DisplayModes::Form);
    own->AddComponent(over, DisplayModes::Float); // goes to the form
    top->AddComponent(MakeBox(u"top"), DisplayModes::Form);
    // It was added to own but belongs to the form that own is on. The other form finds it as well,
    // though it doesn't find own.
    EXPECT_EQ(over->Form(), below.get());
    EXPECT_EQ(top->GetComponent(u"over"), over);
    EXPECT_EQ(top->GetComponent(u"own"), nullptr);

    // The first frames also log the start of the screens, so their text is dropped.
    Frames(2);
    // Just the top screen is updated, but both are drawn, from the bottom up. The floating box
    // comes last although it belongs to the lower form.
    EXPECT_EQ(Frames(), "update top, update-top draw below, own child draw top, top over");
    EXPECT_EQ(Pixel(15, 15), Graphics::LIME & 0xFFFFFF);
    // Four boxes were drawn, and the two regions are those of top and over.
    EXPECT_EQ(Regions(), 2); // those of the screen below can't be touched
    EXPECT_TRUE(own->Enable);

    // An error ends what is drawn of the screen, and nothing else.
    own->Fails = true;
    EXPECT_EQ(Frames(), "update top, update-top draw below, own draw top, top over");
    EXPECT_EQ(Pixel(15, 15), Graphics::LIME & 0xFFFFFF);
    // The exception must not leave the failed component behind as the current one.
    EXPECT_EQ(UIComponent::Current(), nullptr);
    over->SetVisible(false);
    top->Pop();
    Frames();
    // The error hasn't cost the component its place. Once it stops throwing, it and its child are
    // updated and drawn as before.
    own->Fails = false;
    EXPECT_EQ(Frames(), "update below, update-own update-child draw below, own child");
}

TEST_F(ComponentTest, AScreenDrawsTheLayersThatItAsksFor) {
    auto form = Push("form");
    for (int32_t layer : {3, 1, 2}) {
        auto box = form->AddComponent(MakeBox(ToUtf16(std::to_string(layer))), DisplayModes::Form, layer);
        // A form doesn't count as a parent, but another component does.
        EXPECT_EQ(box->Parent(), nullptr);
        EXPECT_EQ(box->AddComponent(MakeBox(u"child"), DisplayModes::Manual)->Parent(), box.get());
    }
    form->OnDraw = [form = form.get()](Graphics& g) {
        // One number draws that layer alone, two draw all from the first to the second, and none
        // draws everything. Within a call the order is that of adding and not of the layers: 2,
        // then 3 2, then 3 1 2. The children are missing from the log, as Manual leaves their
        // drawing to the parent's code.
        form->DrawComponents(g, 2);
        form->DrawComponents(g, 2, 3);
        form->DrawComponents(g);
    };
    Frames(2);
    EXPECT_EQ(Frames(), "update form, draw form, 2 3 2 3 1 2");
}

// Also after one of its components was drawn into an offscreen, which always takes their regions.
TEST_F(ComponentTest, AScreenBelowCantBeTouched) {
    auto below = Push("below");
    auto own = std::make_shared<UIComponent>(u"own");
    below->AddComponent(own, DisplayModes::Manual);
    auto render = [&](Graphics& g, Offscreen&) { return own->Draw(g), true; };
    auto layout = [] { return Offscreen::Layout{40, 40}; };
    auto offscreen = Offscreen::CreateOffscreen(render, {}, layout, 0, 1);
    // The offscreen is rendered first on purpose. If it left the surface taking regions, region 8
    // would be kept and found at the end.
    below->OnDraw = [&](Graphics&) {
        offscreen->Render();
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(8, 50, 50, 20, 20, 0);
    };
    Push("top");
    Frames(2);
    EXPECT_EQ(Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0]->GetComponentId(8), nullptr);
}

TEST_F(ComponentTest, GoesWithTheLastThatHoldsIt) {
    auto a = Make("a"), b = Make("b");
    auto box = MakeBox(u"box"), child = MakeBox(u"child");
    a->AddComponent(box);
    b->AddComponent(box);
    box->AddComponent(child);
    // The second call finds nothing to remove and must not use up the hold of the other form. The
    // box therefore stays alive, and its child now names b as its form.
    a->RemoveComponent(box);
    a->RemoveComponent(box);
    EXPECT_EQ(log, "");
    EXPECT_EQ(child->Form(), b.get());
    // The child goes before its parent. Both objects still exist here through the test's own
    // pointers, so being held by a container is what decides.
    b.reset();
    EXPECT_EQ(log, " dispose-child dispose-box");
    EXPECT_EQ(child->Form(), nullptr);
    EXPECT_TRUE(box->IsDispose());
    EXPECT_THROW(a->AddComponent(std::shared_ptr<UIComponent>()), NullReferenceException);
}

// At once, though its screen or parent is just going through all of them.
TEST_F(ComponentTest, GoesWhenAnotherOneLetsGoOfIt) {
    auto form = Push("form");
    form->OnDraw = [&](Graphics& g) { form->DrawComponents(g); };
    form->OnUpdate = [&] {
        form->UpdateComponents();
        return true;
    };
    auto parent = MakeBox(u"parent");
    form->AddComponent(parent);
    constexpr bool FromLast = true; // as a screen updates them
    const struct {
        IComponentContainer& holder;
        DisplayModes mode;
        // Says whether the removal happens during the update or the drawing, so that one loop
        // covers both.
        std::function<void()> Box::*hook;
        // Left out in the cases below it is false, which stands for going from the first to the
        // last.
        bool order;
    } cases[] = {{*form, DisplayModes::Form, &Box::Updated, FromLast},
                 {*form, DisplayModes::Form, &Box::Drawn},
                 {*form, DisplayModes::Float, &Box::Drawn},
                 {*parent, DisplayModes::Form, &Box::Updated},
                 {*parent, DisplayModes::Form, &Box::Drawn}};
    for (const auto& c : cases) {
        auto remover = MakeBox(u"remover"), removed = MakeBox(u"removed");
        // The remover must be reached before the one that it removes. It is added second where the
        // container goes backwards, and first elsewhere.
        c.holder.AddComponent(c.order == FromLast ? removed : remover, c.mode);
        c.holder.AddComponent(c.order == FromLast ? remover : removed, c.mode);
        // Both take part in ordinary frames before the function is set, so the removal hits a
        // container that already works with them.
        Frames(2);
        (*remover).*c.hook = [&] { c.holder.RemoveComponent(removed); };
        const std::string frame = Frames(), gone = " dispose-removed";
        // The search goes on behind the text of the disposal, which holds the name itself. After
        // that the name may not turn up again, so the component is neither updated nor drawn in
        // the rest of the frame.
        EXPECT_NE(frame.find(gone), frame.npos) << frame;
        EXPECT_EQ(frame.find("removed", frame.find(gone) + gone.size()), frame.npos) << frame;
        // The remover's function refers to variables of this turn of the loop, so it must not be
        // called in a later one.
        c.holder.RemoveComponent(remover);
    }
}

TEST_F(ComponentTest, AreFoundByNameAndClass) {
    // Adds nothing, so that it differs from Box by its type alone.
    struct Badge : Box {
        using Box::Box;
    };
    auto a = Push("a"), b = Push("b");
    auto box = MakeBox(u"x");
    auto badge = std::make_shared<Badge>(log, u"x", 0), over = std::make_shared<Badge>(log, u"over", 0);
    a->AddComponent(badge);
    a->AddComponent(box);
    b->AddComponent(over, DisplayModes::Float);
    // Both components on this form are named x, and the one added first is found.
    EXPECT_EQ(a->GetComponent(u"x"), badge);
    // The template also takes derived classes and so stops at the badge. With typeid the class
    // must match exactly, which passes over the badge and, two lines down, rules out the floating
    // one.
    EXPECT_EQ(a->GetComponent<Box>(), badge);
    EXPECT_EQ(a->GetComponent(typeid(Box)), box);
    EXPECT_EQ(a->GetComponent(typeid(Box), u"over"), nullptr);
    EXPECT_EQ(a->GetComponents<Badge>().size(), 2u) << "one floats over all screens";
    EXPECT_EQ(a->GetComponent<Badge>(u"over"), over);
    EXPECT_EQ(b->GetComponent<Box>(u"x"), nullptr);
}

// Rows of 20 pixels, of which five show. A finger moves them, and selects one by a tap.
struct ComponentListTest : ComponentTest {
    struct Row : Box {
        using Box::Box;
        void OnDraw(Graphics& g, float x, float y, float width, float height) override {
            g.FillRect(x, y, width, height, Color);
            SurfaceManagerBase::CurrentSurface()->AddTouchComponent(
                8, int32_t(x), int32_t(y), int32_t(width), int32_t(height), Color,
                TouchOption::Create(TouchOption::FLAG_THROUGH)); // the list is dragged by its rows
        }
        bool OnTouchEvent(const TouchEvent& event) override {
            Log += event.type == TouchEvent::TYPE_CLICK ? " click-" + ToUtf8(Name) : "";
            return false;
        }
    };
    struct List : UIComponent {
        List() : UIComponent(u"list") { SetPosition(20, 20, 100, 100); }
        void OnDraw(Graphics& g, float x, float y, float width, float height) override {
            // The list registers its own region before it draws the rows, whose regions then lie
            // over it.
            SurfaceManagerBase::CurrentSurface()->AddTouchComponent(7, int32_t(x), int32_t(y), int32_t(width),
                                                                    int32_t(height), 0);
            g.PushClip(x, y, width, height);
            for (const auto& row : Components()) {
                // Row i stands at y + 20 * i - Scroll. Rows outside the list are drawn as well,
                // and the clip cuts them off.
                row->Draw(g, x, y - float(Scroll), width, 20);
                y += 20;
            }
            g.PopClip();
        }
        bool OnTouchEvent(const TouchEvent& event) override {
            if (event.type == TouchEvent::TYPE_DOWN) {
                // A drag gives the way from where the finger went down, so it has to be taken from
                // the position at that moment and not from the current one.
                begin_ = Scroll;
            } else if (event.type == TouchEvent::TYPE_DRAG) {
                // Eight rows of 20 make 160, and 100 of them show, so Scroll stays within 0 and
                // 60. The clamp needs at least the five rows that fill the list, since its upper
                // bound may not lie below 0.
                Scroll = std::clamp(begin_ - event.dy, 0, int32_t(Components().size()) * 20 - 100);
            }
            return false;
        }
        int32_t Scroll = 0;

    private:
        int32_t begin_ = 0;
    };

    static constexpr int32_t Colors[] = {Graphics::RED,  Graphics::LIME, Graphics::BLUE, Graphics::YELLOW,
                                         Graphics::AQUA, Graphics::GRAY, Graphics::NAVY, Graphics::TEAL};

    ComponentListTest() {
        auto form = Push("form");
        form->OnDraw = [form = form.get()](Graphics& g) { form->DrawComponents(g); };
        form->AddComponent(list);
        list->Enable = true;
        for (int32_t color : Colors) {
            // The name is the number of rows already there, 0 to 7, by which a click can be told.
            auto row = std::make_shared<Row>(log, ToUtf16(std::to_string(list->Components().size())), color);
            row->Enable = true;
            // The list draws its rows itself, at places that depend on Scroll.
            list->AddComponent(row, DisplayModes::Manual);
        }
        device.Frames(12);
    }

    std::shared_ptr<List> list = std::make_shared<List>();
};

TEST_F(ComponentListTest, ScrollsUnderAFinger) {
    EXPECT_EQ(Pixel(50, 30), Graphics::RED & 0xFFFFFF);
    // The finger goes from 110 up to 70, so dy ends at -40 and Scroll at 40. That is two rows, and
    // the third colour, blue, is now on top.
    device.TouchDown(50, 110);
    device.Frames(2);
    for (float y : {100.0f, 80.0f, 70.0f}) {
        device.TouchMove(50, y);
        device.Frames(2);
    }
    device.TouchUp();
    device.Frames(3);
    EXPECT_EQ(list->Scroll, 40);
    EXPECT_EQ(Pixel(50, 30), Graphics::BLUE & 0xFFFFFF);
    // Row 7 begins at 20 + 140 - 40 = 120, exactly where the list ends, so without the clip it
    // would cover this point.
    EXPECT_EQ(Pixel(50, 130), 0) << "the next row is cut off";
    log.clear();
    // The tap is 30 pixels below the list's top, and with the 40 scrolled away that makes 70,
    // which lies in row 3.
    device.Tap(50, 50);
    EXPECT_NE(log.find(" click-3"), std::string::npos) << log;
    // The rows are still enabled themselves, but a disabled list silences them too.
    list->Enable = false;
    device.Frames(2);
    log.clear();
    device.Tap(50, 50);
    EXPECT_EQ(log.find(" click"), std::string::npos) << log;
}

// A red ground that is kept, and a bar in the component's colour that changes.
TEST_F(ComponentTest, KeepsAPictureOfItself) {
    struct Chart : UIComponent {
        explicit Chart(std::string& log) : UIComponent(u"chart"), Log(log) { SetPosition(10, 10, 40, 40); }
        void OnDraw(Graphics& g, float x, float y, float, float) override {
            g.DrawImage(Offscreen.GetImage(), x, y);
        }
        // The parameter needs "pelta::", because the component's member Offscreen hides the class
        // of that name.
        void OnStaticRender(Graphics& g, pelta::Offscreen&) override {
            Log += " static";
            g.FillRect(10, 0, 10, 40, Graphics::RED);
        }
        void OnDynamicRender(Graphics& g, pelta::Offscreen&) override {
            Log += " dynamic";
            g.FillRect(0, 0, 10, 40, ForeColor);
        }
        std::string& Log;
    };
    auto form = Push("form");
    form->OnDraw = [form = form.get()](Graphics& g) { form->DrawComponents(g); };
    auto chart = std::make_shared<Chart>(log);
    // Enabling alone creates no picture. It also takes a container that holds the component.
    chart->Offscreen.SetEnable(true);
    EXPECT_EQ(chart->Offscreen.Object(), nullptr) << "nothing holds it";
    chart->BackColor = Graphics::WHITE;
    chart->ForeColor = Graphics::BLUE;
    form->AddComponent(chart);
    Frames(3);
    // The chart begins at 10, so these points lie 5, 15 and 35 pixels inside it: in the bar, on
    // the red strip, and where nothing but the back colour was laid.
    EXPECT_EQ(Pixel(15, 15), Graphics::BLUE & 0xFFFFFF);
    EXPECT_EQ(Pixel(25, 15), Graphics::RED & 0xFFFFFF);
    EXPECT_EQ(Pixel(45, 15), Graphics::WHITE & 0xFFFFFF);
    // On the top screen the bar is drawn in each frame, while the ground stays as it was.
    EXPECT_EQ(Frames(), "update form, dynamic draw form,");
    // The component is still drawn, but from the picture as it last was.
    chart->RenderEnable = false;
    EXPECT_EQ(Frames(), "update form, draw form,");
    chart->RenderEnable = true;

    // Under another screen, the picture is drawn anew only when it is told to.
    Push("top");
    Frames();
    EXPECT_EQ(Frames(), "update top, draw form, draw top,");
    chart->ForeColor = Graphics::LIME;
    // A Refresh made under the lock is lost and not put off: nothing is drawn anew after the lock
    // is released either. The flag is shared by all components, so it has to be reset at once.
    UIComponent::RefreshLock = true;
    chart->Refresh();
    UIComponent::RefreshLock = false;
    EXPECT_EQ(Frames(), "update top, draw form, draw top,");
    // Renders the ground as well as the bar, so the new colour shows at last.
    chart->Refresh();
    EXPECT_EQ(Frames(), "update top, static dynamic draw form, draw top,");
    EXPECT_EQ(Pixel(15, 15), Graphics::LIME & 0xFFFFFF);
    // The form was the last to hold the chart, so its picture is released, though the chart itself
    // lives on.
    form->RemoveComponent(chart);
    EXPECT_EQ(chart->Offscreen.Object(), nullptr);
}

} // namespace
} // namespace pelta
