#include "game/saves/SaveStore.h"

#include <fstream>
#include <iterator>

#include "framework/core/Config.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/AppData.h"
#include "game/saves/Saves.h"
#include "game/saves/SystemBlock.h"
#include "platform/engine/Headless.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/SourceFolder.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

// A system record that an earlier build has written, with most settings changed. Players have such records,
// so the file stays as it is.
TEST(SystemRecordTest, EachSettingKeepsItsNumber) {
    std::ifstream file(SourceFolder(__FILE__) / "system.save", std::ios::binary);
    const Bytes stored{std::istreambuf_iterator(file), {}};
    const Property record = SaveStore::Read(SaveStore::SYSTEM, stored);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_VER], 254);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_SCREEN_ORIENTATION], 0);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_CURRENCY], 0);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_PADMODE], 0);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_QUALITY], 1);
    EXPECT_EQ(record.ints[AppData::SYSSAVEI_REVIEW], 2);
    SystemBlock::Read(record.bins[SaveStore::BLOCK].value());
    EXPECT_EQ(Saves::SoundVolume, (Ints<2>{2, 4}));
    EXPECT_EQ(Saves::KirokuSuzi[0], 1'234'567);
}

// The older version stored three records, each of them a bare block.
class OlderSavesTest : public platform::HomeTest {
protected:
    OlderSavesTest() {
        RecordStore::Setup();
        Saves::KirokuSuzi[0] = 1'234'567;
        old[SaveStore::SYSTEM] = SystemBlock::Write();
        Saves::KirokuSuzi[0] = 0;
        for (const Bytes& block : old) {
            RecordStore(0).AddRecord(block);
        }
    }

    // What the next start finds.
    void Check() {
        Saves::KirokuSuzi[0] = 0;
        ASSERT_TRUE(AppData::GetInstance().LoadSystem());
        Saves::LoadSystemData();
        EXPECT_EQ(Saves::KirokuSuzi[0], 1'234'567);
        for (const int32_t game : {SaveStore::MANUAL, SaveStore::AUTOMATIC}) {
            EXPECT_EQ(SaveStore::ReadGame(game).bins[SaveStore::BLOCK], old[size_t(game)]);
        }
    }

    platform::Headless device;
    std::array<Bytes, 3> old{Bytes(), Bytes(2000, 1), Bytes(2000, 2)};
};

TEST_F(OlderSavesTest, AreBroughtIntoTodaysFormWhereverTheStartIsKilled) {
    platform::KillEverywhere([] { SaveStore::Prepare(); },
                             [&] {
                                 Check();
                                 for (size_t record = 0; record < old.size(); ++record) {
                                     EXPECT_EQ(RecordStore::ReadRecord(0, SaveStore::OLD + int32_t(record)),
                                               old[record]);
                                 }
                                 RecordStore(0).RemoveAllRecord();
                                 for (const Bytes& block : old) {
                                     RecordStore(0).AddRecord(block);
                                 }
                             });
}

TEST_F(OlderSavesTest, AreReadAsTheyAreWhileTheDiskIsFull) {
    const platform::FullDisk full;
    Check();
}

TEST_F(OlderSavesTest, AreReadAsTheyAreWhereTheirFormHasToStay) {
    Config::ICLOUD_V2 = true;
    Check();
    for (size_t record = 0; record < old.size(); ++record) {
        EXPECT_EQ(RecordStore::ReadRecord(0, int32_t(record)), old[record]);
    }
}

} // namespace
} // namespace game
