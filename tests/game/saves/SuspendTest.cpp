// What the next start finds, however the game has ended.
#include "framework/storage/RecordStore.h"
#include "game/menus/ScreensForm.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/sim/Chance.h"
#include "game/sim/EventQueue.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/GameState.h"
#include "game/state/GrowthState.h"
#include "game/state/ProjectState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/ShopState.h"
#include "game/state/StaffState.h"
#include "game/state/TalkState.h"
#include "game/view/Keys.h"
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
    // Sends the first employee to the first training.
    void Train() {
        Choose(1, 0);
        Press('z');
        Press('z');
        ASSERT_EQ(ModeForm, ScreenNumber::Training);
        ASSERT_EQ(CursorState::FormPageNow, TrainingPage::Result);
    }
    void Watch() {
        while (!Saves::CanBeSuspended()) {
            Keys::Press(GameKey::Select);
            ASSERT_TRUE(Steps());
        }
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

// It gives what it would have given, once, and the one before it isn't lost either.
TEST_F(SuspendTest, FinishesATraining) {
    Train();
    Watch();
    const int32_t syain = StaffState::SyainIndex;
    Press('z'); // again
    ASSERT_EQ(CursorState::FormPageNow, TrainingPage::Result);
    const int32_t funds = Shikin;
    Ints<5> trained = StaffState::SyainEduPara[syain];
    for (int32_t ability = 0; ability < 4; ++ability) {
        trained[ability] += GrowthState::LevelUpData[ability];
    }
    ASSERT_NE(trained, StaffState::SyainEduPara[syain]);
    CloseWindow();
    EXPECT_EQ(Resume(), funds);
    EXPECT_EQ(StaffState::SyainEduPara[syain], trained);
}

// Whether the program ends in the middle or somebody watches, the same is saved.
TEST_F(SuspendTest, RunsToItsEndWhatWasBegunInTheMenu) {
    const struct {
        const char* Name;
        int32_t Entry, Row, Presses, Screen;
    } cases[] = {
        {"a training", 1, 0, 2, ScreenNumber::Training},
        {"a level", 1, 1, 1, ScreenNumber::LevelUp},
        {"an advertisement", 2, 0, 1, ScreenNumber::Conversation},
        {"an item", 2, 1, 2, ScreenNumber::SoloWork},
    };
    KaishaData = 39; // at 40, the secretary explains it
    GameState::GameMax = 1;
    ShopState::ItemHave[0] = 1;
    ProjectState::KikakuMode = Project::Game;
    ProjectState::KikakuSigotoNow = 1;
    ProjectState::KikakuSigotoMax = 1000;
    Saves::Store(Saves::MANUAL);
    for (const auto& each : cases) {
        pelta::Bytes saved[2];
        for (const bool watched : {false, true}) {
            ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL));
            Chance::Rnd.SetSeed(1);
            Steps(10);
            Choose(each.Entry, each.Row);
            for (int32_t press = 0; press < each.Presses; ++press) {
                Press('z');
            }
            ASSERT_EQ(ModeForm, each.Screen) << each.Name;
            ASSERT_FALSE(Saves::CanBeSuspended()) << each.Name;
            if (watched) {
                Watch();
            } else {
                ScreensForm::RunToEnd();
                EXPECT_TRUE(Saves::CanBeSuspended()) << each.Name;
                Steps(); // the office goes on in the step that closes the last screen
            }
            saved[watched] = GameBlock::Write();
        }
        EXPECT_EQ(saved[0], saved[1]) << each.Name;
    }
}

// "Yes" is chosen, and costs money.
TEST_F(SuspendTest, AnswersNoQuestionForThePlayer) {
    EventQueue::AddEvent(EventQueue::MoveHint);
    Steps(2);
    while (ModeForm == ScreenNumber::Conversation) {
        Press('z');
    }
    ASSERT_EQ(ModeForm, ScreenNumber::Event);
    ASSERT_EQ(EventState::EventYesNo, 0);
    ScreensForm::RunToEnd();
    EXPECT_EQ(ModeForm, ScreenNumber::Event);
    EXPECT_EQ(Shikin, 5000);
}

// Else the title would warn of losing a game that is saved.
TEST_F(SuspendTest, TakesNoLookAtAScreenForADecision) {
    const auto look = [this](int32_t entry, int32_t row) {
        ClockState::TimeHour = 0; // no week ends
        Choose(entry, row);
        while (ScreensForm::IsNeeded() && Steps()) {
            Press(ModeForm == ScreenNumber::Conversation ? int('z') : int(platform::KeyRightShift));
        }
        Steps();
    };
    look(0, 0); // the first proposal is explained
    Saves::AutoSave();
    const pelta::Bytes saved = pelta::RecordStore::ReadRecord(0, SaveStore::AUTOMATIC);
    static constexpr int32_t rows[] = {2, 4, 3, 4}; // of the menu's entries before the system's
    for (int32_t entry = 0; entry < std::ssize(rows); ++entry) {
        for (int32_t row = 0; row < rows[entry]; ++row) {
            look(entry, row);
            ASSERT_TRUE(pelta::RecordStore::ReadRecord(0, SaveStore::AUTOMATIC) == saved)
                << "entry " << entry << ", row " << row;
        }
    }
}

// In the middle of an event no game can be saved.
TEST_F(SuspendTest, KeepsWhatWasDoneInTheMenuBeforeAnEvent) {
    LookForPeople();
    LeaveTalks();
    const int32_t funds = Shikin;
    EventQueue::AddEvent(EventQueue::ItemSeller);
    while (ModeForm != ScreenNumber::ItemSeller && Steps()) {
        Press('z');
    }
    CloseWindow();
    EXPECT_EQ(Resume(), funds);
}

// The game isn't planned yet, but its cost has left the funds.
TEST_F(SuspendTest, KeepsWhatWasThereBeforeAGameIsPlanned) {
    Shikin = 4900;
    PlanGame();
    CloseWindow();
    EXPECT_EQ(Resume(), 4900);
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
    EventQueue::AddEvent(EventQueue::MoveHint);
    Steps(2);
    ASSERT_EQ(ModeForm, ScreenNumber::Conversation); // nothing is saved while somebody talks
    CloseWindow();
    EXPECT_EQ(Resume(), 4900);
    EXPECT_FALSE(Saves::IsSuspendedAhead());
}

TEST_F(SuspendTest, SaysBeforeTheEndThatTheGameCantBeSaved) {
    errors.Expect(u"the automatic save");
    errors.Expect(u"NoRoomException");
    const auto ask = [this] {
        Choose(4, 4);
        const int32_t question = ModeCaption;
        Press('z'); // "no" is chosen
        Steps(3);
        EXPECT_EQ(ModeForm, 0);
        return question;
    };
    // On a keyboard, the office has a question of its own.
    const auto askByKey = [this] {
        platform::Headless::AnswerDialog(1);
        Press(platform::KeyEscape);
        Steps(3);
        return platform::Headless::Shown().back();
    };
    std::string warning;
    Shikin = 4000;
    {
        const platform::FullDisk full(0);
        EXPECT_EQ(ask(), MessageNumber::EndUnsaved);
        warning = askByKey();
    }
    EXPECT_EQ(ask(), MessageNumber::EndGame) << "the player has made room";
    EXPECT_NE(askByKey(), warning);
    EXPECT_EQ(Resume(), 4000);
}

// In a corner, where it is soon forgotten.
TEST_F(SuspendTest, SaysEachMonthThatTheDiskIsFull) {
    errors.Expect(u"the automatic save");
    errors.Expect(u"NoRoomException");
    const platform::FullDisk full(0);
    std::string weeks;
    for (ClockState::TimeDay = 18; ClockState::TimeDay < 28; ++ClockState::TimeDay) {
        TalkState::MessageTime.Fill(0);
        Saves::AutoSave();
        weeks += TalkState::MessageTime[0] > 0 ? '!' : '.';
    }
    EXPECT_EQ(weeks, "!.!...!...");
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
