#include "game/catalogue/NewGame.h"
#include "game/state/AwardState.h"
#include "game/state/CursorState.h"
#include "game/view/FormManager.h"
#include "game/view/MyFormBase.h"
#include "tests/game/menus/ScreenTest.h"
#include "tests/shared/Speak.h"

using namespace pelta;

namespace game {
namespace {

// Shows the open screen, and notes what goes wrong.
struct Viewer : MyFormBase {
    Viewer() : MyFormBase(2) {}
    void Draw(Graphics& g) override {
        const auto square = PushSquare(g);
        const Screen& screen = Deref(FindScreen(FlowState::ModeForm));
        try {
            if (screen.Step) {
                screen.Step();
            }
            screen.Draw(g);
            ++drawn;
        } catch (const std::exception& error) {
            ADD_FAILURE() << "screen " << screen.Number << ", page " << CursorState::FormX << ": "
                          << error.what();
        }
    }
    int32_t drawn = 0;
};

// With nothing released, won or on sale yet, and with more than there is room for.
TEST_F(ScreenTest, EveryScreenCanBeSeenFromTheFirstDayOn) {
    static constexpr std::pair<int32_t, int32_t> Screens[] = {
        {13, 0}, {14, 0}, {15, 0}, {17, 0}, {22, 0}, {23, 0}, {25, 0}, {32, 0}, {32, 1}, {32, 2}, {35, 0},
        {37, 0}, {40, 0}, {41, 0}, {45, 0}, {49, 0}, {50, 0}, {51, 0}, {53, 0}, {55, 0}, {57, 0}};
    const auto viewer = std::make_shared<Viewer>();
    FlowState::ModeForm = 15;
    FormManager::GetInstance().ChangeCurrentForm(viewer);
    device.Frames(12, 0.05);
    NewGame::NewGamePara();
    for (const StringView language : {u"ja-JP", u"en-US"}) {
        Speak(language);
        for (const int32_t wins : {0, 9}) {
            AwardState::TaisyoZyusyoMax.Fill(wins);
            for (const auto& [number, page] : Screens) {
                FlowState::ModeForm = number;
                CursorState::FormX = page;
                const int32_t before = viewer->drawn;
                device.Frames(1, 0.05);
                EXPECT_GT(viewer->drawn, before) << number;
            }
        }
    }
}

} // namespace
} // namespace game
