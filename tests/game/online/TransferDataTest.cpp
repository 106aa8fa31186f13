// What moves to another device, and what becomes of the game that was there.
#include "game/online/TransferData.h"

#include "framework/core/StreamUtil.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/AppData.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"
#include "game/state/CompanyState.h"
#include "tests/game/play/PlayTest.h"
#include "tests/shared/Mishaps.h"

namespace game {
namespace {

using namespace pelta;

// Each test starts on a device with two games, "Old" saved by hand and "Older" saved
// automatically. Sent() makes the data of another device, and Games() tells what a start would
// find after TransferData::Store().
class TransferDataTest : public PlayTest {
protected:
    TransferDataTest() {
        RecordStore::Setup();
        AppData::GetInstance().LoadSystem();
        SaveGame(u"Old", SaveStore::MANUAL);
        SaveGame(u"Older", SaveStore::AUTOMATIC);
    }
    static void SaveGame(StringView company, int32_t save) {
        CompanyState::KaishaName = company;
        if (save == SaveStore::MANUAL) {
            Saves::Store(Saves::MANUAL);
        } else {
            Saves::AutoSave();
        }
    }
    // The games that can be played on this device, as the title names them after a start.
    static std::string Games() {
        // Starts over from the records, so the answer shows what was stored and not what is still
        // in memory.
        RecordStore::Setup();
        AppData::GetInstance().LoadSystem();
        Saves::LoadSystemData();
        Saves::LookForGames();
        const auto name = [](int32_t there, const String& company) {
            return there == 1 ? ToUtf8(company) : "none";
        };
        return name(Saves::KirokuLoadGame, Saves::KirokuLoadGameName) + ", " +
               name(Saves::KirokuLoadAuto, Saves::KirokuLoadAutoName);
    }
    // What another device with these games would send.
    static Bytes Sent(StringView manual, StringView automatic) {
        // The other device is played on this one's records: they are kept here, overwritten, and
        // put back once its data have been read.
        const Bytes own = RecordStore::ReadAllRecords({}, false);
        for (const int32_t record : {SaveStore::MANUAL, SaveStore::AUTOMATIC}) {
            SaveStore::Write(record, SaveStore::NewGameRecord());
        }
        // Both flags go into the system record as 0, so a slot whose name is empty counts as
        // having no game.
        Saves::KirokuLoadGame = Saves::KirokuLoadAuto = 0;
        Saves::SaveSystemData();
        if (!manual.empty()) {
            SaveGame(manual, SaveStore::MANUAL);
        }
        if (!automatic.empty()) {
            SaveGame(automatic, SaveStore::AUTOMATIC);
        }
        Bytes sent = TransferData::Read();
        RecordStore::WriteAllRecords(own);
        return sent;
    }
};

TEST_F(TransferDataTest, TheGamesOfTheOtherDeviceTakeThePlaceOfThisOnes) {
    TransferData::Store(Sent(u"New", u"Newer"));
    EXPECT_EQ(Games(), "New, Newer");
    // The manual "New" of the step before has to vanish, although no game came for its slot. In
    // the next step the missing automatic game leaves "Newest" where it is.
    TransferData::Store(Sent(u"", u"Newest")); // whoever never saved by hand
    EXPECT_EQ(Games(), "none, Newest");
    TransferData::Store(Sent(u"Hand", u"")); // nothing is there in place of this device's own
    EXPECT_EQ(Games(), "Hand, Newest");
}

// A damaged automatic save stays behind.
TEST_F(TransferDataTest, OnlyWhatCanBePlayedIsSent) {
    Property damaged = SaveStore::ReadGame(SaveStore::AUTOMATIC);
    // The record still exists, but its first part no longer has its proper size, so the data must
    // end after the settings and the manual game.
    damaged.bins[0]->resize(100);
    SaveStore::Write(SaveStore::AUTOMATIC, damaged);
    const Bytes sent = TransferData::Read();
    ByteArrayInputStream stream(sent);
    for (const int32_t record : {SaveStore::SYSTEM, SaveStore::MANUAL}) {
        EXPECT_EQ(StreamUtil::ReadBlock(stream), RecordStore::ReadRecord(0, record));
    }
    EXPECT_EQ(stream.Available(), 0);
}

TEST_F(TransferDataTest, DamagedDataChangeNothing) {
    const Bytes sent = Sent(u"New", u"");
    // A block is its length in four bytes and then the record. The offset comes from this device's
    // own system record, so it fits the sent data only while both system records are equally long.
    const size_t system = RecordStore::ReadRecord(0, SaveStore::SYSTEM).size() + 4;
    Bytes noGame(sent.begin(), sent.begin() + ptrdiff_t(system)); // though the settings name one
    Bytes flipped = sent;
    // Skips the settings, the four bytes of the game's length and 40 bytes more. The XOR turns all
    // eight bits, so the byte surely differs.
    flipped[system + 4 + 40] ^= 0xFF; // within the game
    Bytes lost = noGame;
    lost.insert(lost.end(), 4, 0xFF);
    for (const Bytes& data : {Bytes(), Bytes(sent.begin(), sent.end() - 1), noGame, lost, flipped,
                              Bytes(sent.begin() + ptrdiff_t(system), sent.end()), Bytes(20, 0xFF)}) {
        EXPECT_THROW(TransferData::Store(data), Exception) << data.size();
        EXPECT_EQ(Games(), "Old, Older") << data.size();
    }
}

TEST_F(TransferDataTest, AKillOrAFullDiskLeavesOneOfBothDevicesGames) {
    const Bytes sent = Sent(u"New", u"Newer"), own = RecordStore::ReadAllRecords({}, false);
    {
        platform::FullDisk full;
        EXPECT_THROW(TransferData::Store(sent), std::exception);
    }
    EXPECT_EQ(Games(), "Old, Older");

    bool arrived = false;
    platform::KillEverywhere([&] { TransferData::Store(sent); },
                             [&] {
                                 const std::string games = [] {
                                     // The start after a kill has to manage without writing. The
                                     // full disk ends with this inner lambda, before the own
                                     // records are written back.
                                     const platform::FullDisk full;
                                     return Games();
                                 }();
                                 ASSERT_TRUE(games == "Old, Older" || games == "New, Newer") << games;
                                 // Overwritten at each check, so in the end it tells of the last
                                 // one only.
                                 arrived = games == "New, Newer";
                                 RecordStore::WriteAllRecords(own);
                             });
    EXPECT_TRUE(arrived);
}

} // namespace
} // namespace game
