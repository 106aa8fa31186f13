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
            if (Fails) {
                g.PushOrigin(500, 500, false);
                throw ArgumentException(u"a component");
            }
        }
        void OnUpdate() override { Log += " update-" + ToUtf8(Name); }
        void OnDispose() override { Log += " dispose-" + ToUtf8(Name); }

        std::string& Log;
        int32_t Color;
        bool Fails = false;
    };

    std::shared_ptr<Box> MakeBox(StringView name, int32_t color = Graphics::RED) {
        auto box = std::make_shared<Box>(log, name, color);
        box->Enable = true;
        return box;
    }
    static int32_t Regions() {
        return Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0]->GetComponentLength();
    }
};

TEST_F(ComponentTest, ScreensDrawTheirOwnAndTheFloatingOnesComeOnTop) {
    auto below = Push("below"), top = Push("top");
    for (const auto& form : {below, top}) {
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
    EXPECT_EQ(over->Form(), below.get());
    EXPECT_EQ(top->GetComponent(u"over"), over);
    EXPECT_EQ(top->GetComponent(u"own"), nullptr);

    Frames(2);
    EXPECT_EQ(Frames(), "update top, update-top draw below, own child draw top, top over");
    EXPECT_EQ(Pixel(15, 15), Graphics::LIME & 0xFFFFFF);
    EXPECT_EQ(Regions(), 2); // those of the screen below can't be touched
    EXPECT_TRUE(own->Enable);

    // An error ends what is drawn of the screen, and nothing else.
    own->Fails = true;
    EXPECT_EQ(Frames(), "update top, update-top draw below, own draw top, top over");
    EXPECT_EQ(Pixel(15, 15), Graphics::LIME & 0xFFFFFF);
    EXPECT_EQ(UIComponent::Current(), nullptr);
    over->SetVisible(false);
    top->Pop();
    Frames();
    own->Fails = false;
    EXPECT_EQ(Frames(), "update below, update-own update-child draw below, own child");
}

// Also after one of its components was drawn into an offscreen, which always takes their regions.
TEST_F(ComponentTest, AScreenBelowCantBeTouched) {
    auto below = Push("below");
    auto own = std::make_shared<UIComponent>(u"own");
    below->AddComponent(own, DisplayModes::Manual);
    auto render = [&](Graphics& g, Offscreen&) { return own->Draw(g), true; };
    auto layout = [] { return Offscreen::Layout{40, 40}; };
    auto offscreen = Offscreen::CreateOffscreen(render, {}, layout, 0, 1);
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
    a->RemoveComponent(box);
    a->RemoveComponent(box);
    EXPECT_EQ(log, "");
    EXPECT_EQ(child->Form(), b.get());
    b.reset();
    EXPECT_EQ(log, " dispose-child dispose-box");
    EXPECT_EQ(child->Form(), nullptr);
    EXPECT_TRUE(box->IsDispose());
}

} // namespace
} // namespace pelta
