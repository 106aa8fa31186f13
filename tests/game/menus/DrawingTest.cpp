/*
 * Opens a list of screens one after another inside a real form and checks that each draws without
 * an exception. Viewer stands in for the game's form and draws whatever screen ModeForm names, so
 * the test changes screens by setting ModeForm and CursorState::FormX between two frames. It goes
 * through them in two languages, without awards and with nine of each, and counts what was drawn
 * to the end.
 */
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
    // Steps the screen before drawing it, as far as it has a Step. Exceptions are caught here, so
    // one broken screen is reported with its number and the rest still get their turn. drawn grows
    // only when both calls came through.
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
    using enum ScreenNumber::Number;
    // Each pair is a screen's number and the page for FormX. MarketResearch appears three times,
    // once for each of its pages.
    static constexpr std::pair<int32_t, int32_t> Screens[] = {
        {NewGame, 0},        {Conversation, 0},    {Message, 0},        {Project, 0},
        {MagazineReview, 0}, {ProductDetails, 0},  {Event, 0},          {MarketResearch, 0},
        {MarketResearch, 1}, {MarketResearch, 2},  {Article, 0},        {ShopQueue, 0},
        {ItemList, 0},       {PolicyChoice, 0},    {Sequel, 0},         {FanChange, 0},
        {Trophies, 0},       {DirectionPoints, 0}, {FanGenerations, 0}, {OwnConsolePlan, 0},
        {OwnConsoleDone, 0}};
    const auto viewer = std::make_shared<Viewer>();
    // Has to be set before the viewer becomes the current form, since the viewer draws the screen
    // that ModeForm names from its first frame on.
    FlowState::ModeForm = ScreenNumber::Message;
    FormManager::GetInstance().ChangeCurrentForm(viewer);
    device.Frames(12, 0.05);
    // In front of :: the name means the class, although using enum also brings in a screen called
    // NewGame.
    NewGame::NewGamePara();
    // Two languages, two counts of awards and 21 entries make 84 drawings.
    for (const StringView language : {u"ja-JP", u"en-US"}) {
        Speak(language);
        for (const int32_t wins : {0, 9}) {
            AwardState::TaisyoZyusyoMax.Fill(wins);
            for (const auto& [number, page] : Screens) {
                FlowState::ModeForm = number;
                CursorState::FormX = page;
                // If the frame drew nothing or the screen threw, drawn is unchanged and the check
                // names the screen.
                const int32_t before = viewer->drawn;
                device.Frames(1, 0.05);
                EXPECT_GT(viewer->drawn, before) << number;
            }
        }
    }
}

} // namespace
} // namespace game
