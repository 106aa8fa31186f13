// Saves on their way to the support and back.
#include <mutex>

#include "framework/core/PeltaException.h"
#include "framework/online/Servers.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/Language.h"
#include "game/media/Pictures.h"
#include "game/media/Resources.h"
#include "game/online/NetSystem.h"
#include "game/online/SaveUpload.h"
#include "game/online/SpForm.h"
#include "game/online/SupportData.h"
#include "game/saves/AppData.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/screen/GameForm.h"
#include "game/state/CompanyState.h"
#include "game/state/KeyState.h"
#include "game/view/SubForm.h"
#include "tests/shared/Driver.h"
#include "tests/shared/WebServer.h"

namespace game {
namespace {

using namespace pelta;

// Sends saves to a local server that collects the pieces as they come, so that a test can join
// them and compare them with the records.
class SupportTest : public Driver {
protected:
    SupportTest() {
        Config::SITE_SERVER = u"http://site/";
        OpenTitle();
        Config::HTTPS = Config::POST_MARK = false;
        Servers::SUPPORT = ToUtf16(server.url + "/");
    }
    static void Open(std::shared_ptr<SpForm> form) { FormManager::GetInstance().Push(std::move(form)); }
    // Leaves both a manual and an automatic save behind.
    void SaveGame() {
        OpenOffice();
        Saves::Store(Saves::MANUAL);
        Saves::AutoSave();
    }
    static void Damage(int32_t record) {
        const auto path = std::filesystem::path(std::getenv("GAME_HOME"));
        for (const auto& file : std::filesystem::recursive_directory_iterator(path)) {
            if (file.path().filename() == ToUtf8(RecordStore::GetFileName(0, record))) {
                std::fstream stream(file.path(), std::ios::in | std::ios::out | std::ios::binary);
                // Overwrites the last byte, so the length stays right and only the content is
                // spoilt. Opening for reading as well keeps the rest, which writing alone would
                // cut off.
                stream.seekp(-1, std::ios::end);
                stream.put('x');
            }
        }
        // Makes sure that the damage is noticed, as the tests would prove nothing otherwise.
        ASSERT_THROW(RecordStore::ReadRecord(0, record), IllegalFileException);
    }

    // What has come, by the file's name and its piece's number; one is refused the first time.
    std::vector<std::pair<std::string, std::string>> pieces;
    // The name of a piece to turn away, such as "save&index=0". Empty means that none is.
    std::string refused;
    std::string script; // to which the last one came

private:
    std::string Answer(const std::string& request) {
        // The 6 is the length of "&file=". The name runs up to the date and so includes the index.
        const size_t file = request.find("&file=") + 6, date = request.find("&date=");
        const std::string piece = request.substr(file, date - file);
        script = request.substr(0, file - 6);
        if (piece == refused) {
            // Forgotten at once, so the same piece is taken when it is sent again. A refused piece
            // isn't recorded.
            refused.clear();
            return platform::WebServer::Reply("NG\n1\nfull");
        }
        pieces.emplace_back(piece, request.substr(request.find("\r\n\r\n") + 4));
        return platform::WebServer::Reply("OK");
    }

protected:
    // Declared after the fields that Answer uses, so they exist before the first request and the
    // server is gone before they are.
    platform::WebServer server{[this](const std::string& request) { return Answer(request); }};
};

// The support wants the damaged save most of all. The records are in one piece, or in several.
TEST_F(SupportTest, SendsADamagedSaveWithAllOthers) {
    errors.Expect(u"a saved game");
    SaveGame();
    Damage(SaveStore::MANUAL);
    AppData::GetInstance().sysSave_.strs[AppData::SYSSAVES_ERROR] = u"what happened";
    AppData::GetInstance().SaveSystem();
    // Packed after the damage and after the settings were stored, so it is what the form has to
    // send, byte for byte.
    const Bytes expected = SupportData::Pack(SupportData::ALL).Data;
    Saves::LookForGames();
    for (const StringView language : {Language::PELTA_ENGLISH, Language::PELTA_JAPANESE}) {
        Language::SetLanguagePack(String(language), std::nullopt, true);
        Open(std::make_shared<SpForm>(FormatException(u"a rule")));
        Steps(5);
        // The first character of the language's name is left out of the picture's name.
        Look("support-" + ToUtf8(language.substr(1)));
        Press(platform::KeyRightShift);
        Steps(5);
    }
    // The info goes through and the first piece of the save doesn't, so just one piece has arrived
    // when the question comes.
    refused = "save&index=0";
    Open(std::make_shared<SpForm>(FormatException(u"a rule")));
    Steps(5);
    Press(platform::KeyDown); // below the automatic save
    Press('z');
    Steps(5);
    ASSERT_TRUE(IsOnTop<SubForm>());
    Look("support-question");
    Press('z');
    Look("support-sending");
    WaitFor<SubForm>(); // whether to try again
    ASSERT_EQ(pieces.size(), 1u);
    // Agrees to try again. The sending goes on from the refused piece, as the info doesn't appear
    // a second time below.
    platform::Headless::AnswerDialog(0);
    Press('z');
    WaitFor([] { return !IsOnTop<SpForm>() && !IsOnTop<SubForm>(); });
    EXPECT_EQ(pieces[0].first, "info&index=0");
    EXPECT_NE(pieces[0].second.find("\nver254\nerr=what happened\nsave1\nfailed-read[IllegalFile"),
              std::string::npos)
        << pieces[0].second;
    std::string sent;
    for (size_t i = 1; i < pieces.size(); ++i) {
        EXPECT_EQ(pieces[i].first, "save&index=" + std::to_string(i - 1));
        // Each piece but the last is full. Taking 1 off before the remainder and adding it after
        // makes a last piece that is just full count as 51,200 and not 0: a parcel of 102,400
        // gives 51,199 + 1, one of 60,000 gives 8,800.
        EXPECT_EQ(pieces[i].second.size(),
                  i + 1 < pieces.size() ? 51'200 : (expected.size() - 1) % 51'200 + 1);
        sent += pieces[i].second;
    }
    EXPECT_EQ(sent, std::string(expected.begin(), expected.end()));
    // Without this an empty parcel would pass the comparison above.
    EXPECT_NE(expected.size(), 0u);
}

// After a start that failed there are neither pictures nor settings, and nothing but this screen.
TEST_F(SupportTest, WorksAloneAndLeavesTheSettingsAsTheyWere) {
    AppData& data = AppData::GetInstance();
    data.sysSave_.ints[AppData::SYSSAVEI_CURRENCY] = 1;
    data.sysSave_.strs[AppData::SYSSAVES_ERROR] = u"what happened";
    data.SaveSystem();
    // Puts the settings in memory back to their defaults while the stored ones stay. A form that
    // simply saved those in memory would overwrite the player's.
    data.InitSystemSaveData();
    Resources::resCom_ = nullptr;
    Pictures::imgMain = nullptr;
    FormManager::GetInstance().ChangeCurrentForm(std::make_shared<SpForm>());
    Steps(12);
    Press(platform::KeyUp); // all records
    Press('z');
    Steps(5);
    platform::Headless::AnswerDialog(0);
    Press('z');
    while (device.Frames(1, 0.0001)) { // the program ends with its last screen
        std::this_thread::yield();
    }
    // The info and a single piece, since the records are small here.
    EXPECT_EQ(pieces.size(), 2u);
    Property stored = SaveStore::NewSystemRecord();
    stored.Load(RecordStore::ReadRecord(0, SaveStore::SYSTEM));
    // The stored currency has survived, and only the error text, which has now been sent, is
    // cleared.
    EXPECT_EQ(stored.ints[AppData::SYSSAVEI_CURRENCY], 1);
    EXPECT_EQ(stored.strs[AppData::SYSSAVES_ERROR], u"");
}

// The way of the first version: both records, each after its length. A piece that fails can be sent again.
TEST_F(SupportTest, SendsSettingsAndSaveAsTheFirstVersionDid) {
    SaveGame();
    NetSystem::SAVE_SERVER = ToUtf16(server.url + "/");
    refused = "save&index=0";
    KeyState::ScratchpadKeyDown = 1;
    Press('z');
    Steps(5);
    Look("upload-waiting");
    Press('z');
    Look("upload-sending");
    // The answers are laid ready in the order in which the dialogs come: first whether to try
    // again after the refusal, then the one after it.
    platform::Headless::AnswerDialog(0);
    platform::Headless::AnswerDialog(0);
    WaitFor<GameForm>();
    ASSERT_GE(pieces.size(), 2u);
    EXPECT_EQ(pieces[0].second, ToUtf8(Text(CompanyState::KaishaName, u"\ndev=", Config::GetPlatform(),
                                            u"\nver254\nユーザーによる送信")));
    EXPECT_EQ(script, "POST /SB/game/R5wnQe2b/spout/qj8/save.php?uid=1&sid=RW36&qj=8&ver=254");
    Bytes expected;
    for (const int32_t record : {SaveStore::SYSTEM, SaveStore::MANUAL}) {
        const Bytes content = RecordStore::ReadRecord(0, record);
        const size_t size = content.size();
        // The length is in four bytes, the lowest first, and the last is 0 for records of this
        // size: 51,300 becomes 100, 200, 0, 0, as 200 * 256 + 100 is 51,300.
        expected.insert(expected.end(), {uint8_t(size), uint8_t(size >> 8), uint8_t(size >> 16), 0});
        expected.insert(expected.end(), content.begin(), content.end());
    }
    std::string sent;
    // The piece at 0 is the info, so the save begins at 1.
    for (size_t i = 1; i < pieces.size(); ++i) {
        sent += pieces[i].second;
    }
    EXPECT_EQ(sent, std::string(expected.begin(), expected.end()));
}

TEST_F(SupportTest, ForgetsTheErrorsOnlyOnceTheSaveHasArrived) {
    SaveGame();
    Damage(SaveStore::MANUAL);
    SaveUpload::URL = ToUtf16(server.url + "/");
    // A reference to the live setting, so it shows what each upload does to it. In this test the
    // name hides the fixture's own errors.
    const String& errors = AppData::GetInstance().sysSave_.strs[AppData::SYSSAVES_ERROR];
    AppData::GetInstance().sysSave_.strs[AppData::SYSSAVES_ERROR] = u"what happened";
    for (const bool again : {false, true}) {
        // Set anew in each round, as Answer forgets it after one refusal. The first round then
        // gives up and the text stays; the second tries again, arrives and clears it.
        refused = "info&index=0";
        FormManager::GetInstance().Push(SaveUpload::OfSave(u"a note"));
        Steps(5);
        platform::Headless::AnswerDialog(again ? 0 : 1);
        platform::Headless::AnswerDialog(0);
        Press('z');
        WaitFor<GameForm>();
        EXPECT_EQ(errors, again ? u"" : u"what happened");
    }
    // The first round left nothing with the server, and of the damaged save the second could send
    // only the info.
    ASSERT_EQ(pieces.size(), 1u);
    EXPECT_NE(pieces[0].second.find("\na note\nRecordStore[IllegalFile"), std::string::npos)
        << pieces[0].second;
}

TEST(SaveUploadTest, TakesAParcelApart) {
    // Two records, each after its length in four bytes: 2 before 7 and 8, and 1 before the 9.
    const Bytes parcel{2, 0, 0, 0, 7, 8, 1, 0, 0, 0, 9};
    EXPECT_EQ(SaveUpload::Div_SaveData(parcel), (std::array{Bytes{7, 8}, Bytes{9}}));
    // In turn the second record lacks its byte, the second length is itself cut off after one
    // byte, the first length is far beyond the data, and there is nothing at all.
    for (const Bytes& damaged :
         {Bytes(parcel.begin(), parcel.end() - 1), Bytes(parcel.begin(), parcel.end() - 4),
          Bytes{255, 255, 255, 255, 0, 0, 0, 0}, Bytes()}) {
        EXPECT_THROW(SaveUpload::Div_SaveData(damaged), IOException) << damaged.size();
    }
}

TEST_F(SupportTest, InstallsOnlyWhatIsSound) {
    SaveGame();
    const Bytes save = SupportData::Pack(SupportData::AUTOMATIC).Data,
                all = SupportData::Pack(SupportData::ALL).Data;
    // Changed after both parcels were packed, so 4321 marks the save that was there before and
    // tells it from an installed one.
    CompanyState::Shikin = 4321;
    Saves::Store(Saves::MANUAL);
    const Bytes before = RecordStore::ReadRecord(0, SaveStore::MANUAL);
    const auto part = [](const Bytes& data, size_t size) {
        return Bytes(data.begin(), data.begin() + ptrdiff_t(size));
    };
    Bytes longer = save;
    longer.push_back(0);
    // Data cut short, one byte too long, of another kind or empty has to be refused.
    for (const Bytes& bad : {part(save, save.size() - 1), part(all, all.size() - 1), part(all, 7), longer,
                             Bytes{'s', 'a', 'v', 'e', '0', 2, 0xFE}, Bytes(100, 'x'), Bytes()}) {
        EXPECT_THROW(SupportData::Install(bad), std::exception) << bad.size();
        // A refusal must come before anything is written, so the player's save is the same to the
        // byte.
        EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::MANUAL), before);
    }
    for (const Bytes& good : {save, all}) {
        // Puts the marked save back before each round, or the second would find what the first
        // installed. The parcel of the automatic save, too, is installed as the manual one.
        Saves::Store(Saves::MANUAL);
        SupportData::Install(good);
        // The money shown for the save has to follow the installation, even before the game is
        // loaded.
        EXPECT_NE(Saves::KirokuLoadGameMoney, 4321);
        ASSERT_TRUE(Saves::GameLoad(Saves::MANUAL));
        // Checks the loaded money and at the same time sets 4321 again for the save that begins
        // the next round.
        EXPECT_NE(std::exchange(CompanyState::Shikin, 4321), 4321);
    }
}

TEST_F(SupportTest, OpensWhenTheSitesButtonIsHeldAtTheTitle) {
    // The finger stays down. After 95 frames the title is still there and ten more open the
    // screen, so a short tap doesn't do it.
    device.TouchDown(90, 775);
    Steps(95);
    EXPECT_TRUE(IsOnTop<TitleForm>());
    Steps(10);
    EXPECT_TRUE(IsOnTop<SpForm>());
    // Let go before the key is pressed, so the held touch can't act on the new screen.
    device.TouchUp();
    Steps(5);
    Press(platform::KeyRightShift);
    Steps(5);
    EXPECT_TRUE(IsOnTop<TitleForm>());
}

} // namespace
} // namespace game
