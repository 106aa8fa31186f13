// From the start of the program to the title, and on into a game.
#include <fstream>

#include "framework/app/Canvas.h"
#include "framework/resources/Image.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/screen/BootForm.h"
#include "game/screen/GameForm.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ScreenNumber.h"
#include "game/view/SubForm.h"
#include "platform/engine/Files.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Mishaps.h"

namespace game {
namespace {

// Plays the program from its start with keys, texts and taps, on records in a temporary home.
// After most keys ten steps pass, so that the next form is open before the next key or check.
class TitleTest : public Driver {
protected:
    TitleTest() { OpenTitle(); }

    void StartAgain() {
        FormManager::GetInstance().ChangeCurrentForm(std::make_shared<BootForm>());
        // Steps at least once, since the old title may still be on top when the new form is set.
        do {
            Steps();
        } while (!IsOnTop<TitleForm>());
        Steps(10);
    }
    // What the player reads when the game can't start for the first time.
    std::string Refusal() {
        // Answers are laid ready before the dialog appears, as nobody is there to give them later.
        platform::Headless::AnswerDialog(0);
        pelta::RecordStore::Setup();
        FormManager::GetInstance().ChangeCurrentForm(std::make_shared<BootForm>());
        // Frames answers false when the program has ended, as it has to after the refusal.
        while (device.Frames()) {
        }
        return platform::Headless::Shown().at(0);
    }
    void ChooseToBegin() {
        // The cursor may stand on the second entry when there is a save, so it is moved to the
        // first.
        Press(platform::KeyUp);
        Press('z');
        Steps(10);
    }
    // To the question whether to begin anew.
    void SayYes(const std::string& company) {
        platform::Headless::AnswerText(company);
        // The question opens on "no"; left is "yes".
        Press(platform::KeyLeft);
        Press('z');
        Steps(10);
    }
    // Answers how many notices the player had to read.
    int CloseNotices() {
        int notices = 0;
        for (; IsOnTop<SubForm>(); ++notices) {
            // The number runs on over several calls, so that one test's pictures don't replace
            // each other.
            Look("notice" + std::to_string(++read_));
            Press('z');
            Steps(10);
        }
        return notices;
    }
    // Looks through the whole home by the file's name. The empty path means that there is no such
    // file, which some tests expect.
    std::filesystem::path RecordFile(const std::string& name) const {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(home)) {
            if (entry.path().filename() == name) {
                return entry.path();
            }
        }
        return {};
    }
    static bool InGame() {
        // Doesn't ask for the form on top, because a talk may lie over a game that has just begun.
        return dynamic_cast<GameForm*>(FormManager::GetInstance().GetDownForm().get()) != nullptr;
    }

private:
    int read_ = 0;
};

TEST_F(TitleTest, BeginsAGameWithTheCompanysName) {
    Look("title");
    // No text means that the player closed the panel without a name.
    platform::Headless::AnswerText(std::nullopt);
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>()) << "begun without a name";
    CompanyState::Shikin = 1; // as if a game had been played

    platform::Headless::AnswerText("Pico");
    Tap(120, 158);
    Steps(10);
    EXPECT_TRUE(InGame());
    // The stored name ends in \b, which the player didn't type. Comparisons with a typed name need
    // it.
    EXPECT_EQ(CompanyState::KaishaName, u"Pico\b");
    EXPECT_EQ(CompanyState::Shikin, 5000);
    EXPECT_FALSE(IsOnTop<TitleForm>());
    LeaveTalks();
    Look("office");
}

TEST_F(TitleTest, SmallScreensAreDrawnInFullQuality) {
    const auto quality = [] { return AppData::GetInstance().sysSave_.ints[AppData::SYSSAVEI_QUALITY]; };
    OpenOffice();
    EXPECT_EQ(quality(), 0);
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<TitleForm>());
    // The window gets smaller before the next game opens, since the quality is looked at after
    // that.
    device.Resize(480, 700);
    Steps(10);
    OpenOffice();
    EXPECT_EQ(quality(), 1);
}

// The street before the company's house goes on to every edge of the window.
TEST_F(TitleTest, FillsWindowsOfEveryShape) {
    device.Painted = true;
    for (const auto& [width, height] : {std::pair{1800, 400}, {420, 1400}}) {
        device.Resize(width, height);
        Steps(3);
        Look("title-" + std::to_string(width));
        const pelta::Image picture(device.Picture());
        const int32_t bottom = GameView::GetInstance().GetHeight() - 1;
        for (const auto& [x, y] : {std::pair{0, 0}, {width - 1, 0}, {0, bottom}, {width - 1, bottom}}) {
            // White counts as a corner that no drawing has reached.
            EXPECT_NE(picture.GetARGBPixels(x, y, 1, 1).at(0), pelta::Graphics::WHITE) << x << ", " << y;
        }
    }
}

// A new language comes with the next start, and the logo with it.
TEST_F(TitleTest, TheLogoStaysWholeWhenTheLanguageChanges) {
    device.Painted = true;
    using pelta::Language;
    const auto logo = [&] { return pelta::Image(device.Picture()).GetARGBPixels(0, 0, 720, 190); };
    Press(platform::KeyEscape); // below a question it stands still
    Steps(10);
    const auto before = logo();
    // Takes whichever of the two languages isn't in use, so the change is real on every machine.
    ASSERT_TRUE(Language::SetLanguagePack(
        pelta::String(Language::Japanese() ? Language::PELTA_ENGLISH : Language::PELTA_JAPANESE),
        std::nullopt, false));
    Steps(2);
    Look("title-language");
    EXPECT_EQ(logo(), before);
}

// The notice closes when select goes down, and the title doesn't see it come up.
TEST_F(TitleTest, BeginsAGameAfterANotice) {
    Press(platform::KeyDown);
    Press('z');
    Steps(10);
    ASSERT_EQ(FlowState::ModeForm, ScreenNumber::Message) << "there is nothing to load";
    Press('z');
    Steps(10);
    // Had the title seen the key come up, it would have chosen again and another notice would be
    // on top.
    ASSERT_TRUE(IsOnTop<TitleForm>());
    Press(platform::KeyUp);
    platform::Headless::AnswerText("Pico");
    Press('z');
    Steps(10);
    EXPECT_TRUE(InGame());
}

TEST_F(TitleTest, OffersWhatWasSaved) {
    // A logged error fails a test unless it was announced like this.
    errors.Expect(u"a saved game");
    Press(platform::KeyDown);
    EXPECT_EQ(CursorState::StatusY, 1);
    OpenOffice();
    // A day that a new game doesn't start with, to recognize the loaded one by.
    ClockState::TimeDay = 77;
    Saves::Store(Saves::MANUAL);

    // A damaged save is said to be one, and the title stays.
    StartAgain();
    EXPECT_EQ(CursorState::StatusY, 1) << "the player wants to go on";
    const pelta::Bytes save = pelta::RecordStore::ReadRecord(0, 1);
    // Cut to its first 1000 bytes. The whole record is kept in `save` and written back below.
    pelta::RecordStore::WriteRecord(0, 1, std::span(save).first(1000));
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<SubForm>());
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>());

    pelta::RecordStore::WriteRecord(0, 1, save);
    // The program isn't started again: the title has to read the record when it is chosen, not
    // rely on what it found before.
    Press('z');
    Steps(10);
    EXPECT_TRUE(InGame());
    EXPECT_EQ(ClockState::TimeDay, 77);
    EXPECT_EQ(CompanyState::KaishaName, u"Pico\b");
}

TEST_F(TitleTest, AsksBeforeANewGameReplacesTheSuspendedOne) {
    OpenOffice();
    Saves::AutoSave();
    StartAgain();
    ChooseToBegin();
    ASSERT_EQ(FlowState::ModeForm, ScreenNumber::Message);
    Look("begin");
    Press('z'); // "no" is chosen
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    EXPECT_EQ(FlowState::ModeForm, 0);

    // The cursor still stands on the new game, so select asks the same question again.
    Press('z');
    Steps(10);
    SayYes("Mio");
    EXPECT_TRUE(InGame());
    EXPECT_EQ(CompanyState::KaishaName, u"Mio\b");
}

// The question makes room for the panel while that is already open.
TEST_F(TitleTest, KeepsItsSoftKeysWhenNoNewGameIsBegun) {
    const auto quit = [] { return pelta::Canvas::GetInstance().GetSoftLabelR(); };
    OpenOffice();
    Saves::AutoSave();
    StartAgain();
    ChooseToBegin();
    Press(platform::KeyLeft);
    platform::Headless::AnswerText(std::nullopt);
    // Says yes to the question and then gives no name, so both close and the title is left with
    // its own label.
    Press('z');
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    EXPECT_EQ(quit(), u"終了");
}

// A panel that nobody expects would fail the test.
TEST_F(TitleTest, ForgetsKeysThatWereHeldWhenAQuestionCame) {
    device.KeyDown('z');
    Steps(2);
    Press(platform::KeyEscape);
    ASSERT_TRUE(IsOnTop<SubForm>());
    // The key went down on the title and comes up in the question, where it must not count as an
    // answer.
    device.KeyUp('z');
    Steps(10);
    Press('z'); // "no" is chosen
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

TEST_F(TitleTest, EndsWhenThePlayerSaysSo) {
    Press(platform::KeyEscape);
    Steps(10);
    Look("end");
    Press('z'); // "no" is chosen
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    Press(platform::KeyEscape);
    Steps(10);
    Press(platform::KeyLeft);
    Press('z');
    // Steps answers false because the program has ended.
    EXPECT_FALSE(Steps(10));
}

// Only the settings are lost; the start and the games aren't.
TEST_F(TitleTest, StartsWithDamagedSettings) {
    errors.Expect(u"the system record");
    OpenOffice();
    Saves::Store(Saves::MANUAL);
    // Record 0 has the settings, and three bytes are too few for them. The games lie in records of
    // their own and are found without it.
    pelta::RecordStore::WriteRecord(0, 0, pelta::Bytes{1, 2, 3});
    StartAgain();
    EXPECT_EQ(Saves::KirokuLoadGame, 1);
    EXPECT_EQ(Saves::KirokuLoadGameName, u"Pico\b");
    // The volume that holds when no settings could be read.
    EXPECT_EQ(Saves::SoundVolume[0], 3);
}

// A save that can't be loaded isn't a missing one: it may be all that is left of many years.
TEST_F(TitleTest, KeepsASuspendedGameThatCantBeLoaded) {
    errors.Expect(u"a saved game");
    errors.Expect(u"a record of the older version");
    OpenOffice();
    const pelta::Bytes stored(2000, 7);
    // The file of the automatic save is replaced directly, behind the back of the record store.
    // Its bytes are kept to compare with later.
    platform::ReplaceFile(RecordFile("0002"), stored);
    StartAgain();
    EXPECT_EQ(CloseNotices(), 1);
    EXPECT_EQ(CursorState::StatusY, 1) << "the player wants to go on";
    Press('z');
    Steps(10);
    EXPECT_EQ(CloseNotices(), 1) << "it can't be loaded now either";
    ASSERT_TRUE(IsOnTop<TitleForm>());

    ChooseToBegin();
    ASSERT_EQ(FlowState::ModeForm, ScreenNumber::Message);
    Look("begin-beside-unreadable");
    Press('z'); // "no" is chosen
    Steps(10);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    Press('z');
    Steps(10);
    SayYes("Mio");
    ASSERT_TRUE(InGame());
    EXPECT_EQ(platform::ReadWholeFile(RecordFile("0002")), stored) << "nothing is saved yet";
    // The first save has to put the unreadable file aside before it writes. The second finds a
    // good one and must neither make another copy nor replace the first.
    Saves::AutoSave();
    Saves::AutoSave();
    EXPECT_EQ(platform::ReadWholeFile(RecordFile("0002_aside")), stored);
    EXPECT_EQ(RecordFile("0002_aside2"), "");
    LeaveTalks();
    StartAgain();
    // The record can be read again, so the start has nothing to report.
    EXPECT_EQ(CloseNotices(), 0);
    EXPECT_EQ(Saves::KirokuLoadAutoName, u"Mio\b");
}

// The disk was away for a moment when the program began.
TEST_F(TitleTest, LooksAgainBeforeItAsksAboutASaveThatCantBeRead) {
    errors.Expect(u"a saved game");
    errors.Expect(u"a record of the older version");
    OpenOffice();
    Saves::Store(Saves::MANUAL);
    Saves::AutoSave();
    const auto file = RecordFile("0002");
    const auto sound = platform::ReadWholeFile(file);
    // The file is bad only while the program starts and good again before the player chooses, so
    // what the start found out no longer holds.
    const auto start = [&] {
        platform::ReplaceFile(file, pelta::Bytes(2000, 7));
        StartAgain();
        EXPECT_EQ(CloseNotices(), 1);
        platform::ReplaceFile(file, sound.value());
    };
    start();
    Press('z');
    Steps(10);
    Press(platform::KeyDown); // to the player's own save, which has the same
    Press('z');
    Steps(10);
    EXPECT_TRUE(InGame());
    EXPECT_EQ(FlowState::ModeForm, 0);

    start();
    platform::Headless::AnswerText("Mio"); // at once
    // SayYes isn't needed: the name is asked for without a question first.
    ChooseToBegin();
    EXPECT_EQ(CompanyState::KaishaName, u"Mio\b");
    Saves::AutoSave();
    // The file could be read in the end, so there was no reason to put it aside.
    EXPECT_EQ(RecordFile("0002_aside"), "");
}

// As where the game was once started as root: all else can be written.
TEST_F(TitleTest, LeavesAloneWhatItMayNotRead) {
    if (getuid() != 0) {
        GTEST_SKIP() << "only root can give a file away";
    }
    errors.Expect(u"the system record");
    errors.Expect(u"a saved game");
    errors.Expect(u"a record of the older version");
    OpenOffice();
    Saves::Store(Saves::MANUAL);
    const auto settings = RecordFile("0000"), save = RecordFile("0001");
    const auto before = platform::ReadWholeFile(settings), game = platform::ReadWholeFile(save);
    for (const auto& file : {settings, save}) {
        // The files now belong to another user. Root would still be able to read them, hence the
        // ordinary rights below.
        ASSERT_EQ(chown(file.c_str(), platform::Nobody, platform::Nobody), 0);
    }
    {
        // Holds to the end of the block; the checks after it read the files as root again.
        const platform::OrdinaryRights player;
        StartAgain();
        EXPECT_EQ(CloseNotices(), 2) << "settings and records, and the game";
        // This call has to return quietly although the settings can't be written, while SaveSystem
        // tells its caller.
        Saves::SaveSystemData();
        EXPECT_THROW(AppData::GetInstance().SaveSystem(), pelta::IOException) << "who has paid has to know";
        ChooseToBegin();
        SayYes("Mio");
        ASSERT_TRUE(InGame());
        // Saving succeeds although the old file can't be read: moving a file takes rights to its
        // folder, not to the file itself.
        Saves::GameSave();
        EXPECT_EQ(FlowState::ModeCaption, MessageNumber::Saved);
    }
    EXPECT_EQ(platform::ReadWholeFile(settings), before);
    // The old game is there under its new name with the same bytes, and the settings were left as
    // they were.
    EXPECT_EQ(platform::ReadWholeFile(RecordFile("0001_aside")), game);
    LeaveTalks();
    StartAgain();
    EXPECT_EQ(CloseNotices(), 0);
    EXPECT_EQ(Saves::KirokuLoadGame, 1);
}

TEST_F(TitleTest, SaysThatTheDiskIsFull) {
    errors.Expect(u"NoRoomException");
    // Without any records this is a first start, which has to write before it can go on.
    pelta::RecordStore(0).RemoveAllRecord();
    const platform::FullDisk full(0);
    EXPECT_NE(Refusal().find("There is no room left to save the game.\nFree some"), std::string::npos);
}

TEST_F(TitleTest, SaysWhichFolderCantBeMade) {
    errors.Expect(u"IOException");
    // An ordinary file takes the place of a folder, so nothing can be made below it, whatever
    // rights the user has.
    std::ofstream(home / "file");
    // Set before Refusal, which sets up the record store again and so looks for the new place.
    setenv("GAME_HOME", (home / "file/folder").c_str(), 1);
    const std::string words = Refusal();
    EXPECT_NE(words.find("Check this folder"), std::string::npos) << words;
    EXPECT_NE(words.find(home / "file/folder"), std::string::npos) << words;
}

} // namespace
} // namespace game
