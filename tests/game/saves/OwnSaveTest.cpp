// The save that the player makes: what it replaces, and what is said of it.
#include <fstream>
#include <iterator>

#include "framework/storage/RecordStore.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/state/ClockState.h"
#include "game/state/CompanyState.h"
#include "game/state/ScreenNumber.h"
#include "game/state/TalkState.h"
#include "platform/engine/Files.h"
#include "tests/shared/Driver.h"
#include "tests/shared/SourceFolder.h"

namespace game {
namespace {

using pelta::RecordStore;
using pelta::String;

class OwnSaveTest : public Driver, protected CompanyState, protected FlowState {
protected:
    OwnSaveTest() {
        OpenTitle();
        OpenOffice();
    }
    // The player's own save holds a company in some week; the game that is played is Pico in its 20th.
    static void Keep(const String& company, int32_t week) {
        const String own = std::exchange(KaishaName, company);
        ClockState::TimeDay = week;
        Saves::Store(Saves::MANUAL);
        KaishaName = own;
        ClockState::TimeDay = 20;
        ClockState::TimeHour = 0;
    }
    void Save(bool byMenu = false) {
        if (!byMenu) {
            return Press(platform::KeyLeftShift);
        }
        CursorState::MenuSubY = 4;
        Press(platform::KeyRightShift);
        Press('z');
        Press('z');
    }
    void SayYes() {
        Press(platform::KeyLeft);
        Press('z');
    }
    void ExpectInOffice() {
        Steps(3);
        EXPECT_EQ(ModeForm, 0);
        EXPECT_EQ(ModeMenu, 0);
    }
    // Says no if there is a question.
    bool SavesUnasked() {
        Save();
        const int32_t message = ModeCaption;
        Press('z');
        ExpectInOffice();
        return message == MessageNumber::Saved;
    }
    std::filesystem::path RecordFile(const std::string& name) const {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(home)) {
            if (entry.path().filename() == name) {
                return entry.path();
            }
        }
        return {};
    }
    // Nothing can take the record's place any more: a folder is there, which can't be put aside either.
    void Block(const std::string& record) const {
        const std::string file = RecordFile(record);
        std::filesystem::remove(file);
        std::filesystem::create_directories(file + "/folder");
        std::ofstream(file + ".damaged");
        for (int number = 2; number <= 100; ++number) {
            std::ofstream(file + ".damaged" + std::to_string(number));
        }
    }
};

TEST_F(OwnSaveTest, AsksBeforeItReplacesAnotherCompanyOrALaterWeek) {
    struct Case {
        const char* Name;
        String Company;
        int32_t Week;
        bool Asks;
    };
    const Case cases[] = {{"as far", KaishaName, 20, false},
                          {"a later week", KaishaName, 21, true},
                          {"another company", u"Mio\b", 13, true}};
    for (const Case& c : cases) {
        for (const bool byMenu : {false, true}) {
            SCOPED_TRACE(c.Name);
            Keep(c.Company, c.Week);
            const pelta::Bytes before = RecordStore::ReadRecord(0, SaveStore::MANUAL);
            Save(byMenu);
            ASSERT_EQ(ModeForm, ScreenNumber::Message);
            ASSERT_EQ(ModeCaption, c.Asks ? MessageNumber::ReplaceSave : MessageNumber::Saved);
            Press('z'); // "no" is chosen
            ExpectInOffice();
            if (!c.Asks) {
                continue;
            }
            EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::MANUAL), before);
            Save(byMenu);
            Tap(88, 161);
            EXPECT_EQ(ModeCaption, MessageNumber::ReplaceSave) << "a double click isn't an answer";
            SayYes();
            EXPECT_EQ(ModeCaption, MessageNumber::Saved);
            EXPECT_EQ(Saves::KirokuLoadGameName, KaishaName);
            Press('z');
            ExpectInOffice();
        }
    }
}

// The title offers the same name each time.
TEST_F(OwnSaveTest, KnowsACompanyFromAnotherOneOfItsName) {
    EXPECT_TRUE(SavesUnasked());
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<TitleForm>());
    Steps(10);
    OpenOffice();
    EXPECT_FALSE(SavesUnasked());
    ++ClockState::TimeDay;
    EXPECT_FALSE(SavesUnasked()) << "the other one would be lost as much as before";

    // The next start goes on with the suspended game.
    Saves::AutoSave();
    Saves::LookForGames();
    ASSERT_TRUE(Saves::GameLoad(Saves::AUTOMATIC));
    EXPECT_FALSE(SavesUnasked());
    Save();
    SayYes();
    Press('z');
    ExpectInOffice();
    ++ClockState::TimeDay;
    EXPECT_TRUE(SavesUnasked());
}

TEST_F(OwnSaveTest, GoesOnWithTheFirstVersionsSaves) {
    std::ifstream file(pelta::SourceFolder(__FILE__) / "../play/company.save", std::ios::binary);
    RecordStore::WriteRecord(0, SaveStore::MANUAL, pelta::Bytes{std::istreambuf_iterator(file), {}});
    Saves::LookForGames();
    EXPECT_FALSE(SavesUnasked()) << "it's another company";
    ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL));
    EXPECT_TRUE(SavesUnasked());
    Saves::LookForGames();
    EXPECT_TRUE(SavesUnasked());
}

TEST_F(OwnSaveTest, AsksNothingDuringAVisit) {
    Keep(u"Mio\b", 50);
    Saves::Visit(RecordStore::ReadRecord(0, SaveStore::MANUAL));
    KaishaName = u"Pico\b";
    Save();
    EXPECT_EQ(ModeCaption, MessageNumber::Visiting);
}

// What couldn't be read when the program began may be sound by now. What still can't is kept beside the new
// save, and nothing is lost.
TEST_F(OwnSaveTest, LooksAgainAtOneThatCouldntBeRead) {
    errors.Expect(u"a saved game");
    Keep(u"Mio\b", 13);
    const std::filesystem::path file = RecordFile("0001");
    const auto sound = platform::ReadWholeFile(file);
    const pelta::Bytes damaged(2000, 7);
    platform::ReplaceFile(file, damaged);
    Saves::LookForGames();
    platform::ReplaceFile(file, sound.value());
    Save();
    EXPECT_EQ(ModeCaption, MessageNumber::ReplaceSave);
    Press('z');
    ExpectInOffice();

    platform::ReplaceFile(file, damaged);
    Saves::LookForGames();
    Save();
    EXPECT_EQ(ModeCaption, MessageNumber::Saved);
    EXPECT_EQ(platform::ReadWholeFile(RecordFile("0001_aside")), damaged);
}

// The player has gone on without it, and was told that it stays.
TEST_F(OwnSaveTest, ReplacesNoSuspendedGameThatCanBeReadAgain) {
    errors.Expect(u"a saved game");
    Saves::AutoSave();
    const std::filesystem::path file = RecordFile("0002");
    const auto sound = platform::ReadWholeFile(file);
    platform::ReplaceFile(file, pelta::Bytes(2000, 7));
    Saves::LookForGames();
    platform::ReplaceFile(file, sound.value());
    ++ClockState::TimeDay;
    Saves::AutoSave();
    EXPECT_EQ(platform::ReadWholeFile(RecordFile("0002_aside")), sound);
}

// The game is saved when its own record is.
TEST_F(OwnSaveTest, SaysThatItIsThereWhateverElseStorageRefuses) {
    errors.Expect(u"the records");
    errors.Expect(u"the automatic save");
    errors.Expect(u"IOException");
    Block("0000");
    Save();
    EXPECT_EQ(ModeCaption, MessageNumber::Saved);
    Press('z');
    ExpectInOffice();
    EXPECT_EQ(TalkState::MessageTime[0], 0) << "nothing is wrong with the automatic save";

    Block("0002");
    Save();
    EXPECT_EQ(ModeCaption, MessageNumber::Saved);
    EXPECT_GT(TalkState::MessageTime[0], 0) << "the automatic save isn't there";
}

} // namespace
} // namespace game
