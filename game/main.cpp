#include "platform/engine/Application.h"
#include "platform/engine/Gui.h"
#include "platform/engine/Screen.h"

namespace {

// Shows that the ground holds, until the game's own application stands on it.
class TestCard : public platform::Application {
    void Gui(const platform::GuiEvent& event) override {
        if (event.type == platform::GuiEvent::Type::Repaint) {
            float width = float(platform::Screen::Width()), height = float(platform::Screen::Height());
            platform::Gui::Fill({0, 0, width, height}, {0.2f, 0.45f, 0.7f, 1});
            platform::Gui::Label({width / 2 - 128, height / 2 - 16, width, 32}, u"ゲーム会社を作ろう", {nullptr, 32, platform::FontStyle::Normal, {1, 1, 1, 1}});
        }
    }
};

} // namespace

int main() {
    return platform::Run({"ゲーム会社"}, [] { return std::make_unique<TestCard>(); });
}
