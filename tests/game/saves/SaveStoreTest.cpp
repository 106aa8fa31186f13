/*
 * Checks that stored records can still be read: two system records kept as files, and the three
 * bare blocks of the older version. The files go through SaveStore::Read and SystemBlock::Read,
 * which leaves numbered settings in the returned record and the block's values in static fields.
 * The older blocks are written by the fixture's constructor, brought into today's form or left
 * alone, and then loaded as a start would do it. Because the loaded values are static, a field has
 * to be cleared before a load for its check to prove anything.
 */
#include "game/saves/SaveStore.h"

#include <fstream>
#include <iterator>

#include "framework/core/Config.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/saves/SystemBlock.h"
#include "game/state/RecordState.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/SourceFolder.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

// A stored system record. Players have such records, so the files stay as they are.
Property SystemRecord(const char* file) {
    std::ifstream stream(SourceFolder(__FILE__) / file, std::ios::binary);
    const Bytes stored{std::istreambuf_iterator(stream), {}};
    Property record = SaveStore::Read(SaveStore::SYSTEM, stored);
    // What the block holds ends up in the static fields of Saves and RecordState, not in the
    // returned record. A test therefore has to call this before it looks at those fields, even if
    // it needs no setting.
    SystemBlock::Read(record.bins[SaveStore::BLOCK].value());
    return record;
}

// An earlier build has written this record, with most settings changed.
TEST(SystemRecordTest, EachSettingKeepsItsNumber) {
    const Property record = SystemRecord("system.save");
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_VER], 254);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_SCREEN_ORIENTATION], 0);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_CURRENCY], 0);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_PADMODE], 0);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_QUALITY], 1);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_REVIEW], 2);
    EXPECT_EQ(Saves::SoundVolume, (Ints<2>{2, 4}));
    EXPECT_EQ(Saves::KirokuSuzi[0], 1'234'567);
}

// In this record, no value is like another one: whichever two change places, it shows.
TEST(SystemRecordTest, NoValueTakesAnothersPlace) {
    // The fold puts a space after each value, the last one too, so the expected texts end with a
    // space.
    const auto list = [](const auto&... values) { return ToUtf8((Text(values, u" ") + ...)); };
    const auto numbers = SystemRecord("distinct.save").ints;
    EXPECT_EQ(list(numbers[AppData::SYSSAVEI_VER], numbers[AppData::SYSSAVEI_SCREEN_ORIENTATION],
                   numbers[AppData::SYSSAVEI_CURRENCY], numbers[AppData::SYSSAVEI_PADMODE],
                   numbers[AppData::SYSSAVEI_QUALITY], numbers[AppData::SYSSAVEI_PELTAKUN_TWITTED],
                   numbers[AppData::SYSSAVEI_REVIEW]),
              "100 111 112 113 114 117 118 ");
    using Record = RecordState;
    EXPECT_EQ(list(Record::SaveVersion, Record::ResourceVersion, Record::KirokuLoadGame,
                   Record::KirokuLoadGameName, Record::KirokuLoadGameDay, Record::KirokuLoadGameMoney,
                   Record::KirokuLoadAuto, Record::KirokuLoadAutoName, Record::KirokuLoadAutoDay,
                   Record::KirokuLoadAutoMoney, Record::KidouKaisuu),
              "254 253 1 手動 11 12 2 自動 21 22 31 ");
    EXPECT_EQ(list(Record::SoundVolume[0], Record::SoundVolume[1], Record::KirokuName[0],
                   Record::KirokuName[1], Record::KirokuSuzi[0], Record::KirokuTouroku[0],
                   Record::KirokuSuzi[1], Record::KirokuTouroku[1], Record::KirokuHoukouPoint,
                   Record::KirokuZyanruLevel[23], Record::KirokuNaiyoLevel[0]),
              "4 5 名作 富豪 41 42 43 44 51 24 99 ");
}

// The older version stored three records, each of them a bare block.
class OlderSavesTest : public platform::HomeTest {
protected:
    OlderSavesTest() {
        RecordStore::Setup();
        // Write takes the number from the static field, so it is set just for that call and
        // cleared again. Later only a load can bring it back.
        Saves::KirokuSuzi[0] = 1'234'567;
        old[SaveStore::SYSTEM] = SystemBlock::Write();
        Saves::KirokuSuzi[0] = 0;
        // Added in the order of the array, so that a block's index in old is also its record
        // number.
        for (const Bytes& block : old) {
            RecordStore(0).AddRecord(block);
        }
    }

    // What the next start finds.
    void Check() {
        // The constructor or an earlier check may have left the number there. From zero, it has to
        // come out of the stored record.
        Saves::KirokuSuzi[0] = 0;
        ASSERT_TRUE(AppData::GetInstance().LoadSystem());
        Saves::LoadSystemData();
        EXPECT_EQ(Saves::KirokuSuzi[0], 1'234'567);
        for (const int32_t game : {SaveStore::MANUAL, SaveStore::AUTOMATIC}) {
            EXPECT_EQ(SaveStore::ReadGame(game).bins[SaveStore::BLOCK], old[size_t(game)]);
        }
    }

    platform::Headless device;
    // The two games are filled with different bytes, so that a manual save taken for the automatic
    // one shows.
    std::array<Bytes, 3> old{Bytes(), Bytes(2000, 1), Bytes(2000, 2)};
};

TEST_F(OlderSavesTest, AreBroughtIntoTodaysFormWhereverTheStartIsKilled) {
    platform::KillEverywhere([] { SaveStore::Prepare(); },
                             [&] {
                                 Check();
                                 for (size_t record = 0; record < old.size(); ++record) {
                                     // The blocks as they were remain readable too, under the
                                     // numbers from OLD on.
                                     EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::OLD + int32_t(record)),
                                               old[record]);
                                 }
                                 // Puts the older form back, numbered from the beginning again, so
                                 // that another run of Prepare doesn't start from what this one
                                 // has left.
                                 RecordStore(0).RemoveAllRecord();
                                 for (const Bytes& block : old) {
                                     RecordStore(0).AddRecord(block);
                                 }
                             });
}

// The older version gave each record its full size at once. Some players have such a record in today's form.
TEST_F(OlderSavesTest, ARecordOfZerosIsNoGame) {
    const Bytes zeros(39'600);
    RecordStore::WriteRecord(0, SaveStore::MANUAL, zeros);
    Property upgraded = SaveStore::NewGameRecord();
    // The manual save is a bare block of zeros, and the automatic one has the same zeros wrapped
    // in today's record. Neither shape may pass for a game.
    upgraded.bins[SaveStore::BLOCK] = zeros;
    SaveStore::Write(SaveStore::AUTOMATIC, upgraded);
    ASSERT_TRUE(AppData::GetInstance().LoadSystem());
    Saves::LookForGames();
    EXPECT_FALSE(Saves::Exists(Saves::MANUAL));
    EXPECT_FALSE(Saves::Exists(Saves::AUTOMATIC));
}

TEST_F(OlderSavesTest, AreReadAsTheyAreWhileTheDiskIsFull) {
    // The constructor has stored the blocks by now. From here to the end of the test, loading has
    // to do without writing.
    const platform::FullDisk full;
    Check();
}

TEST_F(OlderSavesTest, AreReadAsTheyAreWhereTheirFormHasToStay) {
    Config::ICLOUD_V2 = true;
    Check();
    // Compared under their first numbers and not from OLD on: loading has moved and changed
    // nothing.
    for (size_t record = 0; record < old.size(); ++record) {
        EXPECT_EQ(RecordStore::ReadRecord(0, int32_t(record)), old[record]);
    }
}

} // namespace
} // namespace game
