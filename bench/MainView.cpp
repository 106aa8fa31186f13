// What the main screen costs while the game runs.
#include "game/screen/MainView.h"

#include "bench/support/Frames.h"
#include "game/app/Main.h"
#include "game/catalogue/NewGame.h"
#include "game/media/Pictures.h"
#include "game/media/Resources.h"
#include "game/state/InfoState.h"
#include "game/state/SalesState.h"
#include "game/state/TalkState.h"
#include "game/view/FormManager.h"
#include "game/view/MyFormBase.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Office.h"

namespace game {
namespace {

// Lets the form manager show the main view alone: the form adds nothing of its own to the drawing.
struct Screen : MyFormBase {
    Screen() : MyFormBase(2) {}
    void Draw(pelta::Graphics& g) override { MainView::Draw(g); }
};

// The large office with all seats taken, two notices, and a game in the shops.
void FillOffice() {
    NewGame::NewGamePara();
    FlowState::GameStart = 1;
    CompanyState::KaishaOffice = 2;
    Layout::CallHikkosi(2);
    Pictures::ShowOffice(2);
    // Staff 0 is left out. BringIn stands last in the condition, so it is called only for staff
    // that pass both checks before it.
    for (int32_t staff = 1; staff < StaffState::SyainMax; ++staff) {
        if (StaffState::SyainEnabled[staff] == 1 && StaffState::SyainSyurui[staff] == 0 &&
            People::BringIn(staff)) {
            // Desk and person point to each other, so both entries must be written together and
            // with the same index.
            StaffState::SyainMyDesk[staff] = StaffState::ZisyaIndex;
            OfficeState::DeskSyain[StaffState::ZisyaIndex] = staff;
        }
    }
    Office::Ticks(1500); // until they sit at their desks
    // Set after the 1500 ticks, which therefore can't use up the notices' time.
    for (int32_t notice : {0, 1}) {
        TalkState::MessageText[notice] = u"新しいジャンルを覚えた";
        TalkState::MessageTime[notice] = 50;
        TalkState::MessageMaxTime[notice] = 80;
        TalkState::MessageGraph[notice] = 1;
    }
    InfoState::InfoMax = 1;
    InfoState::InfoMode[0] = 1;
    SalesState::HanbaiGame[0] = 0;
    SalesState::HanbaiWeekly[0].Fill(800);
    SalesState::HanbaiChart[0].Fill(12);
    GameState::GameTitle[0] = u"ゲーム";
    GameState::GameEnabled[0] = 2;
}

// At 30 frames a second, 5 % of a core are 1.7 ms.
void LargeOffice(benchmark::State& state) {
    platform::Headless device;
    device.Open([] { return std::make_unique<Main>(); });
    device.Frames();
    Resources::LoadCom();
    Resources::LoadGame();
    Pictures::Load();
    FillOffice();
    // The form is changed once the office is full; twelve frames then pass before anything is
    // measured.
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<Screen>());
    device.Frames(12, 0.05);

    const auto frame = [&] { device.Frames(1, 1.0 / 30); };
    MeasureFrames(state, frame);
    // Counted in a single frame after the 43 that MeasureFrames runs, so allocations of the first
    // frames don't appear. The counter takes in all threads.
    const size_t before = allocations;
    frame();
    state.counters["allocations"] = double(allocations - before);
    // Shows how many people the figure stands for: a run with fewer would look faster without
    // being so.
    state.counters["people"] = double(std::ranges::count(PeopleState::HumanEnabled, 1));
}
FRAME_BENCHMARK(LargeOffice);

} // namespace
} // namespace game
