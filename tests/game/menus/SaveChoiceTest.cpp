/*
 * Runs the program through the choice between the suspended game and the player's own save. The
 * two saves get different days and the running clock a third one, so TimeDay tells which save was
 * loaded, or that none was. Taking the player's save needs a further yes when the suspended game
 * differs in more than the clock. A damaged save must leave the state as it was and the choice
 * usable.
 */
#include "game/menus/SaveChoice.h"

#include "framework/core/Config.h"
#include "framework/storage/RecordStore.h"
#include "game/menus/ScreensForm.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/SubForm.h"
#include "tests/shared/Driver.h"

namespace game {
namespace {

// Both saves exist, and the player is asked which one to load.
class SaveChoiceTest : public Driver, protected SaveChoice {
protected:
    SaveChoiceTest() {
        OpenTitle();
        OpenOffice();
        // Day 50 goes into the player's save and day 77 into the suspended game. Day 1 is in
        // neither, so it stays until something is loaded.
        ClockState::TimeDay = 50;
        Saves::Store(Saves::MANUAL);
        ClockState::TimeDay = 77;
        Saves::AutoSave();
        ClockState::TimeDay = 1;
        FormManager::GetInstance().ChangeCurrentForm(std::make_shared<TitleForm>());
        Steps(10);
        Press('z');
        Steps(10);
    }
    // Saves the suspended game with the player's own one, which has less where `spent` isn't 0, and opens the
    // choice again.
    void SaveBoth(int32_t spent) {
        Saves::Store(Saves::MANUAL);
        // The money goes down between the two saves, so the loss is in the suspended game alone.
        // With 0 the saves differ just in the clock.
        CompanyState::Shikin -= spent;
        ClockState::TimeHour += 5; // from the save to the end of the program
        Saves::AutoSave();
        FormManager::GetInstance().ChangeCurrentForm(std::make_shared<TitleForm>());
        // An earlier round may have left a question or the choice open; the check below has to see
        // a choice that was opened anew.
        ModeForm = 0;
        Steps(10);
        Press('z');
        Steps(10);
        // A failed assertion leaves this helper but not the test that called it.
        ASSERT_EQ(ModeForm, ScreenNumber::SaveChoice);
    }
    void SayYes() {
        ASSERT_EQ(ModeForm, ScreenNumber::Message) << "the suspended game is years ahead";
        // The question starts on "no", and "yes" is to the left of it.
        Press(platform::KeyLeft);
        Press('z');
        Steps(10);
    }
    static bool InGame() {
        // The cast gives null for another kind of form and for no form, so both count as not being
        // in the game.
        return dynamic_cast<GameForm*>(FormManager::GetInstance().GetDownForm().get()) != nullptr;
    }
};

TEST_F(SaveChoiceTest, LoadsTheChosenOne) {
    ASSERT_EQ(ModeForm, ScreenNumber::SaveChoice);
    Look("saves");
    // The cursor starts on the suspended game; the player's own save is below it.
    Press(platform::KeyDown);
    Press('z');
    Press('z'); // "no" is chosen
    EXPECT_EQ(ModeForm, ScreenNumber::SaveChoice);
    Press('z');
    SayYes();
    EXPECT_TRUE(InGame());
    EXPECT_EQ(ClockState::TimeDay, 50);
    Steps(10);
    EXPECT_EQ(ModeForm, 0);
}

TEST_F(SaveChoiceTest, AsksWhereTheSuspendedGameHasMore) {
    SaveBoth(100);
    Press(platform::KeyDown);
    Press('z');
    EXPECT_EQ(ModeForm, ScreenNumber::Message) << "something was bought";
    // Both saves are written anew with the reduced money, so they agree on it again.
    SaveBoth(0);
    Press(platform::KeyDown);
    Press('z');
    EXPECT_TRUE(InGame()) << "only the clock has gone on";
}

// The player can take the other save.
TEST_F(SaveChoiceTest, ADamagedOneLeavesTheChoiceOpen) {
    // The failed load is reported as an error, which would fail the test if it weren't announced
    // first.
    errors.Expect(u"a saved game");
    pelta::RecordStore::WriteRecord(0, SaveStore::AUTOMATIC, pelta::Bytes{1, 2, 3});
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<SubForm>());
    // Three bytes are no saved game. The load has to give up before it changes the running state.
    EXPECT_EQ(ClockState::TimeDay, 1) << "half loaded";
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<ScreensForm>());
    Look("saves-unreadable");
    Tap(120, 167); // marks it
    Tap(120, 167);
    SayYes();
    EXPECT_TRUE(InGame());
    EXPECT_EQ(ClockState::TimeDay, 50);
}

TEST_F(SaveChoiceTest, DevelopersCanDeleteThemAll) {
    pelta::Config::DEBUG = true;
    Steps(2);
    device.Tap(90, 750, 0.05); // the left soft key
    Steps(10);
    ASSERT_TRUE(IsOnTop<SubForm>());
    Press(platform::KeyLeft);
    Press('z');
    // Steps returns false once the program has ended, which the deletion brings about.
    EXPECT_FALSE(Steps(10)) << "the program goes on";
    // The flags were set before the deletion, so the storage has to be searched again.
    Saves::LookForGames();
    EXPECT_EQ(KirokuLoadGame, 0);
    EXPECT_EQ(KirokuLoadAuto, 0);
}

} // namespace
} // namespace game
