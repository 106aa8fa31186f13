// Planning a game in the real program, by keys and touches.
#include "game/media/Pictures.h"
#include "game/state/CompanyState.h"
#include "game/state/EventState.h"
#include "game/state/FlowState.h"
#include "game/state/GameState.h"
#include "game/state/GenreState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Square.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

// Driver runs the program and sends it keys and touches. The state classes are bases so that the
// tests can read and set the program's own fields by their bare names.
class PlanningTest : public Driver,
                     public CompanyState,
                     public CursorState,
                     public FlowState,
                     public GenreState,
                     public ProjectState {
protected:
    // In which nobody says anything.
    void OpenQuietOffice() {
        OpenTitle();
        OpenOffice();
        // An event that is still waiting could open a conversation over the screen under test.
        EventState::EventMode.Fill(0);
        EventState::EventMax = 0;
        ModeForm = ModeMenu = 0;
        // Minus one stands for no sequel, as 0 would be the number of a game.
        KikakuSeries = -1;
    }
    // From one place of the square to another within a single step.
    void Swipe(int fromX, int toX, int y) {
        const GameView& view = GameView::GetInstance();
        const game::Square square = game::Square::Get();
        const float scale = view.GetScaleRatio() / 100;
        // Turns a place on the square into a device coordinate. The ratio is in percent: at 300,
        // with the view at 0 and the square at 10, place 40 lies at (10 + 40) * 3 = 150.
        const auto x = [&](int place) { return float(view.GetX()) + float(square.X() + place) * scale; };
        const float top = float(view.GetY()) + float(square.Y() + y) * scale;
        device.TouchDown(x(fromX), top);
        // The steps in between let the program see the press, the move and the release one after
        // the other.
        Steps(2);
        device.TouchMove(x(toX), top);
        Steps(2);
        device.TouchUp();
        Steps(2);
    }
};

TEST_F(PlanningTest, LeadsFromTheProposalToTheDevelopment) {
    OpenQuietOffice();
    // The counts checked after the swipes start from nothing, so they come from the swipes alone.
    HoukouPoint.Fill(0);
    ZyanruEnabled[0] = ZyanruEnabled[1] = ZyanruEnabled[2] = 2;
    KikakuZyanru = StatusY = 0;
    Shikin = 50'000;
    Pictures::ShowEvent(7);
    ModeForm = ScreenNumber::NewGame;
    Steps(10);
    Look("proposal");

    Tap(120, 119); // the genre's row
    EXPECT_EQ(ModeForm, ScreenNumber::PagedList);
    Steps(10);
    Look("genres");
    // Rows are 16 high and begin at 93, so this is 7 below the top of the third row, which holds
    // genre 2.
    Tap(80, 93 + 16 * 2 + 7);
    EXPECT_EQ(ModeForm, ScreenNumber::PagedList) << "the first tap shows how well it suits the content";
    Tap(80, 93 + 16 * 2 + 7);
    EXPECT_EQ(ModeForm, ScreenNumber::NewGame);
    EXPECT_EQ(KikakuZyanru, 2);
    Steps(10);

    Tap(120, 204);
    EXPECT_EQ(ModeForm, ScreenNumber::DirectionPoints);
    Steps(10);
    // A point is 8 wide. The finger goes 42 to the right, which makes five whole points with 2 to
    // spare; the next swipe goes 18 to the left and takes two back.
    Swipe(40, 40 + 8 * 5 + 2, 85 + 32 + 5); // the second bar
    EXPECT_EQ(HoukouPoint[1], 5);
    Swipe(80, 80 - 8 * 2 - 2, 85 + 32 + 5);
    EXPECT_EQ(HoukouPoint[1], 3);
    EXPECT_EQ(HoukouPointNow, HoukouPointMax - 3);
    Look("directions");
    Tap(184, 221);
    EXPECT_EQ(ModeForm, ScreenNumber::Conversation);
    EXPECT_EQ(KikakuSigotoNow, 1);
}

TEST_F(PlanningTest, NamesAFinishedGameAndShipsIt) {
    OpenQuietOffice();
    KikakuSigotoNow = 100;
    KikakuMode = Project::FinishedGame;
    StatusX = 1;
    ModeForm = ScreenNumber::Project;
    Steps(10);
    // The answer has to be ready before the tap that asks for the title.
    platform::Headless::AnswerText("Pico 2");
    Tap(84, 204);
    Steps(5);
    EXPECT_EQ(pelta::ToUtf8(GameState::GameTitle[0]).substr(0, 6), "Pico 2");
    EXPECT_EQ(ModeForm, ScreenNumber::Project);
    Look("finished");
    Steps(20);
    // The tap has left the cursor on the title's button, so Right reaches the one that ships the
    // game.
    Press(platform::KeyRight);
    Press('z');
    EXPECT_EQ(ModeForm, ScreenNumber::MagazineReview);
    EXPECT_EQ(GameState::GameEnabled[0], MarketStage::Announced);
}

} // namespace
} // namespace game
