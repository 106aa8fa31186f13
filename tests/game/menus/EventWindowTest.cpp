/*
 * Follows an event's window from its text to its consequence. EventScreen::Show or a follow-up
 * opens it, steps let time pass, and Select turns the page or closes it. What an event takes,
 * costs or leads to is set in EventActionMode and takes effect when the last page is closed. The
 * window, the fans' screen and the company share static state, so each test writes what it needs
 * there and reads the results from the same place.
 */
#include "game/menus/EventWindow.h"

#include "game/catalogue/NewGame.h"
#include "game/menus/FanChange.h"
#include "game/menus/FollowUps.h"
#include "game/sim/EventScreen.h"
#include "game/state/CompanyState.h"
#include "game/state/GrowthState.h"
#include "game/state/OfficeState.h"
#include "game/state/ProjectState.h"
#include "tests/game/menus/ScreenTest.h"

using namespace pelta;

namespace game {
namespace {

class EventWindowTest : public ScreenTest, protected EventWindow, protected FanState {
protected:
    // Steps the event's window itself, whichever screen is open.
    static void Frames(int32_t count) {
        for (; count > 0; --count) {
            EventWindow::Step();
        }
    }
    // A page takes Select only after 17 steps, so this reads exactly one page and turns it as
    // early as possible.
    static void Read() {
        Frames(17);
        Press(Select);
    }
};

TEST_F(EventWindowTest, EveryPageCanBeReadBeforeItTurns) {
    // Each | ends a line, and the four lines fill two pages. After 16 steps Select is still
    // ignored and after 17 it turns the page. The wait then begins again, so a Select straight
    // after the turn doesn't close the window.
    EventScreen::Show(u"いち|に|さん|よん", EventScreen::Idea);
    Frames(16);
    Press(Select);
    EXPECT_EQ(KaiwaPage, 0);
    Frames(1);
    Press(Select);
    EXPECT_EQ(KaiwaPage, 1);
    Press(Select);
    EXPECT_EQ(ModeForm, ScreenNumber::Event);
    Read();
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(EventWindowTest, HasRoomForLongTitles) {
    EventScreen::Show(u"販売中のドラゴンマシン大冒険２が|ネット上で話題になってます!!",
                      EventScreen::GoodNews);
    EXPECT_EQ(KaiwaLine[0], u"販売中のドラゴンマシン大冒険２が");
    EXPECT_EQ(KaiwaLine[1], u"ネット上で話題になってます!!");
}

TEST_F(EventWindowTest, TakesBackWhatFailedAndClosesAtOnce) {
    // The two actions take the same 6 points from different places: LosePoints from the chosen
    // one, 40 - 6 = 34, and LoseBugs from the last, 10 - 6 = 4.
    ProjectState::KikakuPara = {50, 40, 30, 20, 10};
    GrowthState::ChosenMode = 1;
    GrowthState::ChosenPoint = 6;
    for (const int32_t action : {EventScreen::LosePoints, EventScreen::LoseBugs}) {
        EventScreen::Show(u"失敗", EventScreen::BadNews);
        EventActionMode = action;
        Read();
        EXPECT_EQ(ModeForm, 0) << action;
    }
    EXPECT_EQ(ProjectState::KikakuPara[1], 34);
    EXPECT_EQ(ProjectState::KikakuPara[4], 4);
}

TEST_F(EventWindowTest, MovesToALargerOffice) {
    NewGame::NewGamePara();
    CompanyState::Shikin = 8000;
    // The answer is "no" first and "yes" second, 0 being "yes". Only the second may cost anything,
    // so 6000 of the 8000 are gone at the end and not more.
    for (const int32_t no : {1, 0}) {
        FollowUps::Run(FollowUps::OfferMove);
        EventYesNo = no;
        Read();
    }
    EXPECT_EQ(CompanyState::KaishaOffice, 1);
    EXPECT_EQ(SoundBGM, 1) << "the music is still the old office's";
    EXPECT_EQ(CompanyState::Shikin, 2000);
    EXPECT_EQ(Listen(), u"新しい事務所に引っ越しました。");
    Read();
    EXPECT_EQ(ModeForm, 0);
}

// Fans that come or go are shown before whatever the event leads to.
TEST_F(EventWindowTest, ShowsChangedFansAndThenGoesOn) {
    // Both ends of the range are tried: 995 + 20 stops at 999, and 3 - 20 stops at 0.
    GameZinko[2][1] = 995;
    GameZinko[0][0] = 3;
    ZinkoHenka[2][1] = 20;
    ZinkoHenka[0][0] = -20;
    EventScreen::Show(u"記事", EventScreen::GoodNews);
    EventActionMode = EventScreen::LeaveLicence;
    Read();
    EXPECT_EQ(ModeForm, ScreenNumber::FanChange);
    // Select is pressed after each of 61 steps and must change nothing; the 62nd step is the first
    // after which it counts. Only then are the changes added and cleared, and the event's own
    // consequence, the consoles, opens.
    for (int32_t frame = 0; frame < 61; ++frame) {
        FanChange::Step();
        Press(Select);
    }
    EXPECT_EQ(GameZinko[2][1], 995);
    FanChange::Step();
    Press(Select);
    EXPECT_EQ(GameZinko[2][1], 999);
    EXPECT_EQ(GameZinko[0][0], 0);
    EXPECT_EQ(ZinkoHenka[0][0], 0);
    EXPECT_EQ(ModeForm, ScreenNumber::ConsoleDetails);
}

} // namespace
} // namespace game
