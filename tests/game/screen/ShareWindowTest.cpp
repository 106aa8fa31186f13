/*
 * Opens the question whether to share a picture, answers it with keys and lets the player leave
 * the game and come back. The outcome is read from the count of shares and from what Saves knows
 * of the stored games. ComeBack has to follow a yes before either is checked.
 */
#include "game/screen/ShareWindow.h"

#include "framework/bridge/AnalyticsTracker.h"
#include "framework/storage/PlayerPrefs.h"
#include "game/menus/ScreensForm.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

using namespace pelta;

class ShareWindowTest : public Driver {
protected:
    ShareWindowTest() {
        // A loopback address, set before the program starts, keeps the reports on this machine.
        AnalyticsTracker::COLLECT_SERVER = u"http://127.0.0.1:1/";
        OpenTitle();
        OpenOffice();
    }
    void Ask(int32_t type) {
        FormManager::GetInstance().Push(ShareWindow::MakeShareWindow(type));
        Steps(10);
    }
    // The player is in another application for two seconds, and the game stands still.
    void ComeBack() {
        FormManager::GetInstance().SetPause(true);
        // Waits until the tracker has stored the share, which has to happen during the pause.
        // Resuming earlier could get ahead of it.
        WaitFor([] { return PlayerPrefs::GetString(u"_AnalyticsTracker").find(u"share") != String::npos; });
        FormManager::GetInstance().SetPause(false);
    }
    static int32_t Shares() {
        return AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_PELTAKUN_TWITTED];
    }
};

TEST_F(ShareWindowTest, TakesThePictureWhenThePlayerSaysYes) {
    Ask(1);
    Look("share");
    Press('z'); // "no" is chosen
    Steps(10);
    EXPECT_TRUE(IsOnTop<GameForm>());

    Ask(1);
    // Moves from "no" to "yes".
    Press(platform::KeyLeft);
    Press('z');
    const int32_t hour = ClockState::TimeHour;
    Steps(5);
    EXPECT_TRUE(IsOnTop<GameForm>()) << "the key that said yes acts in the office";
    EXPECT_NE(ClockState::TimeHour, hour) << "the game doesn't go on";
    ComeBack();
    EXPECT_EQ(Shares(), 1);
    EXPECT_EQ(Saves::KirokuLoadGame, 1);
}

TEST_F(ShareWindowTest, LeavesAnotherCompanysSaveAlone) {
    // The manual save is written under another company's name, and the own name is put back before
    // the question is asked.
    const String own = std::exchange(CompanyState::KaishaName, u"Mio\b");
    Saves::Store(Saves::MANUAL);
    CompanyState::KaishaName = own;
    Ask(0);
    Press(platform::KeyLeft);
    Press('z');
    Steps(5);
    ComeBack();
    EXPECT_EQ(Saves::KirokuLoadGameName, u"Mio\b");
    // The own game went to the automatic save instead, so the other company's is still there.
    EXPECT_EQ(Saves::KirokuLoadAutoName, own);
}

// What a screen still has to do would be missing from the save.
TEST_F(ShareWindowTest, DoesntSaveInTheMiddleOfAScreen) {
    Press(platform::KeyRightShift);
    Steps(5);
    ASSERT_TRUE(IsOnTop<ScreensForm>());
    // The same keys as in the other tests say yes here, but the question lies over the menu and
    // not over the office.
    Ask(0);
    Press(platform::KeyLeft);
    Press('z');
    Steps(5);
    ComeBack();
    EXPECT_TRUE(IsOnTop<ScreensForm>()) << "the menu comes back";
    EXPECT_EQ(Shares(), 0);
    EXPECT_EQ(Saves::KirokuLoadGame, 0);
}

} // namespace
} // namespace game
