/*
 * Checks whether a screen or one of its components gets a press of the select key. The screen's
 * update passes the frame on to its components first and then looks for a pulse itself, while a
 * modal panel looks for one in its own update. Both add what they find to counters, and comparing
 * these after a press tells who had the focus.
 */
#include "framework/app/UIComponent.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// A screen with components that take the keys from it.
class KeyFocusTest : public ScreensTest {
protected:
    struct Panel : UIComponent {
        Panel() : UIComponent(u"panel") {
            Enable = true;
            KeyInputMode = KeyInputModes::Modal;
        }
        void OnUpdate() override { Presses += Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT); }
        int Presses = 0;
    };

    KeyFocusTest() {
        screen->OnUpdate = [this] {
            for (const auto& component : screen->Components()) {
                component->Update(true);
            }
            presses += canvas.CheckKeyPulse(Canvas::KEY_SELECT);
            return true;
        };
        device.Frames(5);
    }
    std::shared_ptr<Panel> Add(const std::shared_ptr<Screen>& form, UIComponent::DisplayModes mode,
                               int32_t layer) {
        auto panel = std::make_shared<Panel>();
        form->AddComponent(panel, mode, layer);
        return panel;
    }
    void Press() { device.Press(platform::KeyReturn, 0.05); }

    Canvas& canvas = Canvas::GetInstance();
    std::shared_ptr<Screen> screen = Push("first");
    int presses = 0;
};

TEST_F(KeyFocusTest, AModalComponentTakesTheKeysAndGivesThemBack) {
    // The key goes down for the screen and up for the panel. That release may neither count as a
    // press of the panel nor spoil the next press.
    device.KeyDown(platform::KeyReturn);
    device.Frames(2, 0.05);
    EXPECT_EQ(presses, 1);
    auto panel = Add(screen, UIComponent::DisplayModes::Form, 0);
    device.Frames(2, 0.05);
    device.KeyUp(platform::KeyReturn); // while the panel has the focus
    device.Frames(2, 0.05);
    Press();
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(panel->Presses, 1);
    panel->SetVisible(false);
    Press();
    EXPECT_EQ(presses, 2);
    EXPECT_EQ(panel->Presses, 1);
}

TEST_F(KeyFocusTest, TheHighestComponentHasTheKeys) {
    using enum UIComponent::DisplayModes;
    // Of two panels on layer 999 the one added later wins, and the one on layer 2 gets nothing.
    auto low = Add(screen, Form, 2), first = Add(screen, Form, 999), second = Add(screen, Form, 999);
    Press();
    EXPECT_EQ((std::array{low->Presses, first->Presses, second->Presses}), (std::array{0, 0, 1}));
    // A Float component on layer 0 beats a Form one on 999, so the mode counts before the layer.
    auto floating = Add(screen, Float, 0);
    Press();
    EXPECT_EQ(second->Presses, 1);
    EXPECT_EQ(floating->Presses, 1);
}

} // namespace
} // namespace pelta
