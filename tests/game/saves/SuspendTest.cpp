// What the next start finds, however the game has ended.
#include "framework/storage/RecordStore.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/state/CompanyState.h"
#include "game/state/ScreenNumber.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Mishaps.h"

namespace game {
namespace {

class SuspendTest : public Driver, protected CompanyState, protected FlowState {
protected:
    SuspendTest() {
        OpenTitle();
        OpenOffice();
        Saves::AutoSave();
    }
    // An entry of the main menu, and of its list.
    void Choose(int32_t entry, int32_t row) {
        Press(platform::KeyRightShift);
        MoveTo(CursorState::MenuSubY, entry);
        MoveTo(CursorState::StatusY, row);
    }
    void MoveTo(const int32_t& cursor, int32_t row) {
        while (cursor != row && Steps()) {
            Press(platform::KeyDown);
        }
        Press('z');
    }
    void LookForPeople() {
        Choose(1, 2);
        Press('z'); // in the cheapest way
        ASSERT_EQ(ModeForm, ScreenNumber::Conversation) << "the secretary begins at once";
        ASSERT_LT(Shikin, 5000);
    }
    void PlanGame() {
        Choose(0, 0);
        while (ModeForm != ScreenNumber::NewGame && Steps()) {
            Press('z');
        }
        MoveTo(CursorState::StatusY, 4);
        ASSERT_EQ(ModeForm, ScreenNumber::DirectionPoints);
        ASSERT_LT(Shikin, 5000);
    }
    // By the window's own button, or a signal.
    void CloseWindow() {
        platform::RequestQuit();
        ASSERT_FALSE(Steps());
    }
    // The funds with which the player goes on.
    static int32_t Resume() {
        Saves::LookForGames();
        EXPECT_EQ(Saves::KirokuLoadAuto, 1);
        Shikin = -1;
        EXPECT_TRUE(Saves::GameLoad(Saves::AUTOMATIC));
        return Shikin;
    }
};

TEST_F(SuspendTest, KeepsWhatWasDoneInTheMenu) {
    LookForPeople();
    LeaveTalks();
    const int32_t funds = Shikin;
    Choose(4, 4);
    ASSERT_EQ(ModeCaption, MessageNumber::EndGame);
    Press(platform::KeyLeft);
    Press('z');
    EXPECT_FALSE(Steps());
    EXPECT_EQ(Resume(), funds);
}

TEST_F(SuspendTest, KeepsItWhenTheWindowIsClosedOverATalkAboutIt) {
    LookForPeople();
    const int32_t funds = Shikin;
    CloseWindow();
    EXPECT_EQ(Resume(), funds);
}

// The game isn't planned yet, but its cost has left the funds.
TEST_F(SuspendTest, KeepsTheLastSaveWhileAGameIsBeingPlanned) {
    PlanGame();
    CloseWindow();
    EXPECT_EQ(Resume(), 5000);
}

TEST_F(SuspendTest, KeepsTheLastSaveAfterAVisit) {
    Saves::Store(Saves::MANUAL);
    Saves::Visit(pelta::RecordStore::ReadRecord(0, SaveStore::MANUAL));
    Shikin = 4000;
    CloseWindow();
    EXPECT_EQ(Resume(), 5000);
}

TEST_F(SuspendTest, KeepsTheLastSaveAfterAnError) {
    errors.Expect(u"disk");
    Shikin = 4000;
    platform::Headless::AnswerDialog(0);
    pelta::Deref(pelta::IApplication::GetCurrentApp()).Error(std::runtime_error("disk"));
    EXPECT_FALSE(Steps(5));
    EXPECT_EQ(Resume(), 5000);
}

// The next start offers what the player has saved last, however the program ends afterwards.
TEST_F(SuspendTest, KeepsWhatWasSavedByHand) {
    Shikin = 4900;
    Press(platform::KeyLeftShift);
    ASSERT_EQ(ModeCaption, MessageNumber::Saved);
    Press('z');
    PlanGame();
    CloseWindow();
    EXPECT_EQ(Resume(), 4900);
    EXPECT_FALSE(Saves::IsSuspendedAhead());
}

TEST_F(SuspendTest, EndsWithAFullDisk) {
    errors.Expect(u"the automatic save");
    errors.Expect(u"NoRoomException");
    Shikin = 4000;
    {
        const platform::FullDisk full(0);
        CloseWindow();
    }
    EXPECT_EQ(Resume(), 5000);
}

} // namespace
} // namespace game
