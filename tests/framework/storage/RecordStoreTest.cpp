/*
 * Checks that numbered records survive kills, full disks, foreign files and moves between storage
 * places. A record is a file with a checksum in front, and stores with different numbers share one
 * folder. The tests put files there directly to imitate damage or an older version, then call
 * Setup as the next start of the game would. Setup finishes or undoes what was broken off, so it
 * has to run before the records are read again. Settings of RecordStore and Config are static, and
 * the tests that change them depend on the order of their calls.
 */
#include "framework/storage/RecordStore.h"

#include <sys/stat.h>

#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StreamUtil.h"
#include "platform/engine/Files.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Preferences.h"
#include "tests/shared/Hex.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

namespace fs = std::filesystem;

// Gives each test a home of its own and runs Setup with the editor flag already set. Tests that
// change the flag have to run Setup again.
class RecordStoreTest : public platform::HomeTest {
protected:
    RecordStoreTest() {
        Config::ENGINE_EDITOR = true;
        RecordStore::Setup();
    }
    // Falls back to the home itself when there is no "rs" yet, so it is of use only once the
    // folder has been made. The tests here write a record first.
    fs::path Folder() const {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(home)) {
            if (entry.path().filename() == "rs") {
                return entry.path();
            }
        }
        return home;
    }
};

// As large as a game's save; its first byte tells which one it is.
Bytes Save(uint8_t generation) {
    // All bytes are alike, so a mixture of two saves equals neither of them.
    return Bytes(39600, generation);
}

// Players switch their phones off while the game saves.
TEST_F(RecordStoreTest, HoldsAWholeSaveWheneverTheGameIsKilled) {
    RecordStore store(0);
    store.WriteRecord(1, Save(0));
    Bytes now;
    platform::KillEverywhere([&] { store.WriteRecord(1, Save(1)); },
                             [&] {
                                 now = store.ReadRecord(1);
                                 ASSERT_TRUE(now == Save(0) || now == Save(1));
                                 // The count is the highest number plus one, so record 1 alone
                                 // makes 2. A leftover of the broken write must not be counted as
                                 // a record.
                                 ASSERT_EQ(store.GetNumRecords(), 2);
                                 // The next attempt has to start from the old save again, or
                                 // finding the new one would prove nothing.
                                 store.WriteRecord(1, Save(0));
                             });
    EXPECT_EQ(now, Save(1));
}

// What such a run can't store, it doesn't take away either.
TEST_F(RecordStoreTest, ARunThatIsRecordedLeavesTheSaves) {
    const RecordStore store(0);
    store.WriteRecord(0, Save(1));
    platform::Preferences::SetString("DEVCMD_REPLAY_RECORD", "on");
    // Neither this nor the removal reports an error while the key is set; they just do nothing.
    store.WriteRecord(0, Save(2));
    store.RemoveAllRecord();
    // The key has to go again, because while it is there no later write would be stored.
    platform::Preferences::DeleteKey("DEVCMD_REPLAY_RECORD");
    EXPECT_EQ(store.ReadRecord(0), Save(1));
}

// A game that comes from another device replaces this one's, or it doesn't.
TEST_F(RecordStoreTest, RecordsOfABundleChangeTogether) {
    // Writes over what is there without removing anything, then returns the whole store as one
    // bundle. Whoever wants exactly these records has to empty the store first.
    auto write = [](const std::vector<Bytes>& records) {
        for (size_t i = 0; i < records.size(); i++) {
            RecordStore(0).WriteRecord(int32_t(i), records[i]);
        }
        return RecordStore::ReadAllRecords({}, false);
    };
    const Bytes incoming = write({{1}, {}, {2}, Bytes(5000, 3)});
    // Without this, records 2 and 3 of the incoming bundle would remain and become part of the old
    // one.
    RecordStore(0).RemoveAllRecord();
    const Bytes old = write({{4}, {5}});
    Bytes now;
    platform::KillEverywhere([&] { RecordStore::WriteAllRecords(incoming); },
                             [&] {
                                 {
                                     // Completing or dropping the bundle at the next start must
                                     // work without new disk space. The block ends before the old
                                     // records are written back, since that does need space.
                                     const platform::FullDisk full;
                                     RecordStore::Setup(); // the next start
                                     now = RecordStore::ReadAllRecords({}, false);
                                 }
                                 ASSERT_TRUE(now == old || now == incoming);
                                 RecordStore(0).RemoveAllRecord();
                                 write({{4}, {5}});
                             });
    EXPECT_EQ(now, incoming);
    // The last check has put the old records back. This time the disk is full from the start, so
    // the bundle can't be stored and they must stay.
    platform::FullDisk full;
    EXPECT_THROW(RecordStore::WriteAllRecords(incoming), IOException);
    EXPECT_EQ(RecordStore::ReadAllRecords({}, false), old);
}

// The older version kept all that it meant to replace, also what it didn't come to.
TEST_F(RecordStoreTest, PutsBackWhatAnOlderVersionLeftHalfReplaced) {
    const RecordStore store(0);
    store.WriteRecord(0, Bytes{1});
    store.WriteRecord(1, Save(1));
    ByteArrayOutputStream old;
    // The older layout is a count, then for each record its number and its raw file, checksum
    // included, as a block.
    StreamUtil::WriteInt(old, 2);
    for (const int32_t record : {0, 1}) {
        StreamUtil::WriteInt(old, record);
        StreamUtil::WriteBlock(old, platform::ReadWholeFile(Folder() / ToUtf8(Text(u"000", record))));
    }
    platform::ReplaceFile(Folder() / "old_records", old.Content());
    // Now the replacement is halfway: record 0 is new, record 1 untouched, and a record 2 has been
    // added that the old list doesn't know.
    store.WriteRecord(0, Bytes{2});
    store.AddRecord();

    const platform::FullDisk full;
    RecordStore::Setup();
    // The added record has to go as well, or the count would be 3. Putting back must also work on
    // a full disk.
    EXPECT_EQ(RecordStore(0).GetNumRecords(), 2);
    EXPECT_EQ(store.ReadRecord(0), Bytes{1});
    EXPECT_EQ(store.ReadRecord(1), Save(1));
    EXPECT_FALSE(fs::exists(Folder() / "old_records"));
}

// Somebody else has made the folder.
TEST_F(RecordStoreTest, NothingAmongTheRecordsKeepsTheGameFromThem) {
    RecordStore(0).WriteRecord(1, Save(1));
    const auto fill = [](const fs::path& file, const Bytes& content = {}) {
        platform::ReplaceFile(file, content);
    };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a bundle's record without a number",
         [&] { fill(Folder() / "incoming_"), fill(Folder() / "incoming"); }},
        {"old records that aren't",
         [&] {
             // Two bytes are too few even for the count.
             fill(Folder() / "old_records", {1, 2});
         }},
        {"endless old records",
         [&] {
             // Promises two records and begins with number 5, whose length 80000000 is negative as
             // a signed number. Nothing may be allocated by it, nor a record 5 appear in the
             // count.
             fill(Folder() / "old_records", {0, 0, 0, 2, 0, 0, 0, 5, 0x80, 0, 0, 0});
         }},
        {"a huge bundle", [&] { fill(Folder() / "incoming", Bytes(2 << 20)); }},
        {"a pipe", [&] { mkfifo((Folder() / "0003").c_str(), 0600); }},
        {"no name", [&] { fill(Folder() / "\xFF\xFE"); }},
    };
    for (const auto& [what, set] : cases) {
        set();
        // The test removes nothing between the cases, so later ones also run among whatever Setup
        // has left of the earlier.
        RecordStore::Setup();
        EXPECT_EQ(RecordStore(0).ReadRecord(1), Save(1)) << what;
        EXPECT_EQ(RecordStore(0).GetNumRecords(), 2) << what;
        EXPECT_FALSE(RecordStore(0).ExistRecord(3)) << what;
        EXPECT_FALSE(fs::exists(Folder() / "old_records")) << what;
    }
    // Writing must put a proper file where the pipe was.
    RecordStore(0).WriteRecord(3, Save(3));
    EXPECT_EQ(RecordStore(0).ReadRecord(3), Save(3));
    fill(Folder() / "old_records", Bytes(2 << 20));
    RecordStore::Setup();
    EXPECT_EQ(RecordStore(0).ReadRecord(3), Save(3));
}

// Such a record was damaged, as any other, and it is there.
TEST_F(RecordStoreTest, ARecordThatIsTooLargeIsDamaged) {
    const Bytes large(2 << 20);
    RecordStore(0).WriteRecord(0, Save(0));
    platform::ReplaceFile(Folder() / "0001", large);
    EXPECT_TRUE(RecordStore(0).ExistRecord(1));
    EXPECT_THROW(RecordStore(0).ReadRecord(1), IllegalFileException);
    // A new save replaces the damaged file but doesn't destroy it: the old bytes move to a name
    // ending in ".damaged".
    RecordStore(0).WriteRecord(1, Save(1));
    EXPECT_EQ(RecordStore(0).ReadRecord(1), Save(1));
    EXPECT_EQ(platform::ReadWholeFile(Folder() / "0001.damaged"), large);
}

// A full disk, or a quota.
TEST_F(RecordStoreTest, KeepsTheOldSaveWhenTheDiskIsFull) {
    RecordStore store(0);
    store.WriteRecord(1, Save(1));
    {
        platform::FullDisk full;
        EXPECT_THROW(store.WriteRecord(1, Save(2)), IOException);
    }
    EXPECT_EQ(store.ReadRecord(1), Save(1));
    // The failed attempt must not leave anything behind that keeps the next one from working.
    store.WriteRecord(1, Save(3));
    EXPECT_EQ(store.ReadRecord(1), Save(3));
}

TEST_F(RecordStoreTest, HasOneStoredForm) {
    const Bytes key = {1, 2, 3};
    RecordStore store(0, {}, key);
    store.WriteRecord(1, Bytes{'a', 'b', 'c'});
    // The checksum 00000000 359A67D0 and "abc", scrambled.
    EXPECT_EQ(ToHex(*platform::ReadWholeFile(Folder() / "0001")), "01 02 03 01 37 99 66 D2 62 63 61");
    // Eight bytes of checksum and three of data. The key runs on from one to the other: the ninth
    // byte, 'a', meets the key's third, so 61 ^ 03 = 62.
    EXPECT_EQ(store.GetRecordSize(1), 11);
    EXPECT_EQ(store.ReadRecord(1), (Bytes{'a', 'b', 'c'}));
    EXPECT_THROW(RecordStore(0).ReadRecord(1), IllegalFileException); // without the key
    // 11 bytes have 88 bits, and a flip of any one must be noticed, also in the checksum's upper
    // half, which is zero before scrambling. The damaged copy goes to record 2, so record 1
    // remains as the source.
    for (int bit = 0; bit < 88; bit++) {
        Bytes damaged = *platform::ReadWholeFile(Folder() / "0001");
        damaged[size_t(bit / 8)] ^= uint8_t(1 << bit % 8);
        platform::ReplaceFile(Folder() / "0002", damaged);
        EXPECT_THROW(store.ReadRecord(2), IllegalFileException) << bit;
    }
    // Seven bytes can't even hold the checksum.
    platform::ReplaceFile(Folder() / "0002", Bytes(7));
    EXPECT_THROW(store.ReadRecord(2), IllegalFileException);
}

TEST_F(RecordStoreTest, NumbersItsRecords) {
    RecordStore store(0), other(2);
    EXPECT_EQ(store.GetNumRecords(), 0);
    EXPECT_EQ(store.AddRecord(), 0);
    EXPECT_EQ(store.AddRecord(Bytes{5}), 1);
    store.WriteRecord(5, Bytes{6});
    other.WriteRecord(7, {});
    // Gaps count too: records 0, 1 and 5 make 6. The other store shares the folder but not the
    // numbering.
    EXPECT_EQ(store.GetNumRecords(), 6);
    EXPECT_EQ(other.GetNumRecords(), 8);
    EXPECT_TRUE(store.ExistRecord(0));
    EXPECT_TRUE(store.ReadRecord(0).empty());
    // A record added without data is an empty file with no checksum, while one with zero bytes of
    // data, as below, has the checksum alone.
    EXPECT_EQ(store.GetRecordSize(0), 0);
    EXPECT_EQ(RecordStore(3).AddRecord(Bytes()), 0);
    EXPECT_EQ(RecordStore(3).GetRecordSize(0), RecordStore::CRC_SIZE) << "data without bytes";
    EXPECT_FALSE(store.ExistRecord(3));
    // Reading a missing record gives empty data and no error, the same as an empty record.
    // ExistRecord and a size of -1 tell them apart.
    EXPECT_TRUE(store.ReadRecord(3).empty());
    EXPECT_EQ(store.GetRecordSize(3), -1);
    store.RemoveLastRecord();
    // With record 5 gone the gap before it goes too, as record 1 is now the highest.
    EXPECT_EQ(store.GetNumRecords(), 2);
    EXPECT_EQ(RecordStore::GetFileName(1, 0), u"1000");
    EXPECT_EQ(RecordStore::GetFileName(0, 1000), u"01000");

    EXPECT_TRUE(RecordStore::Backup(0, 1));
    // Record 0 has no data, so there is nothing to back up.
    EXPECT_FALSE(RecordStore::Backup(0, 0));
    store.WriteRecord(1, Bytes{9});
    EXPECT_EQ(store.GetNumRecords(), 2);
    EXPECT_TRUE(RecordStore::Restore(0, 1));
    // Restoring uses the backup up, so a second time finds none.
    EXPECT_FALSE(RecordStore::Restore(0, 1));
    EXPECT_EQ(store.ReadRecord(1), Bytes{5});
}

TEST_F(RecordStoreTest, PacksAllRecordsIntoOnePiece) {
    RecordStore store(0);
    EXPECT_EQ(ToHex(RecordStore::ReadAllRecords({}, false)), "00");
    store.WriteRecord(0, Bytes{1});
    store.WriteRecord(2, Bytes{2, 3});
    const std::vector<int32_t> exclude = {0};
    // After a leading byte, each record has its number, its length and its data. Record 1 doesn't
    // exist but still appears, with length 0; the excluded record 0 is left out.
    EXPECT_EQ(ToHex(RecordStore::ReadAllRecords(exclude, false)),
              "00 00 00 00 01 00 00 00 00 00 00 00 02 00 00 00 02 02 03");
    Bytes packed = RecordStore::ReadAllRecords({}, true);
    store.RemoveAllRecord();
    RecordStore::WriteAllRecords(packed);
    EXPECT_EQ(store.GetNumRecords(), 3);
    EXPECT_EQ(store.ReadRecord(2), (Bytes{2, 3}));
    // A damaged bundle leaves the records alone.
    for (const char* bundle :
         {"", "00 00 00 00 00 00 00 00 01 07 00", "00 FF FF FF FF 00 00 00 00", "01 00"}) {
        // The second bundle has a complete record 0 with the byte 07 and then a stray byte. It
        // must be checked to its end before anything is written, or record 0 would already be 07
        // below.
        EXPECT_THROW(RecordStore::WriteAllRecords(FromHex(bundle)), Exception) << bundle;
    }
    EXPECT_EQ(store.ReadRecord(0), Bytes{1});
    // A bundle that holds a record a million times would wear the disk for hours.
    Bytes repeated(1 + 8 * 1'000'000);
    // Zeros read as a million entries for record 0, each with length 0. The last one counts, so
    // the record ends up empty.
    RecordStore::WriteAllRecords(repeated);
    EXPECT_EQ(store.ReadRecord(0), Bytes());
}

// The game tells an older layout of its saves by the number of records.
TEST_F(RecordStoreTest, MovesToPreferencesAndBackWhole) {
    Config::ENGINE_EDITOR = false;
    platform::Headless device;
    device.Open([] { return std::make_unique<platform::Application>(); });
    // The fixture ran Setup with the editor flag on, so it has to run again for the device.
    RecordStore::Setup();
    RecordStore(0).WriteRecord(0, Bytes{1});
    // Has no data but counts as a record: if the move skipped it, the game would find 1 record
    // instead of 2.
    RecordStore(0).AddRecord();
    RecordStore::SetPreferenceMode(true);
    EXPECT_EQ(RecordStore(0).GetNumRecords(), 0);
    RecordStore::FileToPreferences();
    EXPECT_EQ(RecordStore(0).GetNumRecords(), 2);
    EXPECT_EQ(RecordStore(0).ReadRecord(0), Bytes{1});
    EXPECT_FALSE(RecordStore::IsSupportsBackup());
    RecordStore::WriteAllRecords(RecordStore::ReadAllRecords({}, true));
    RecordStore::SetPreferenceMode(false);
    // The records were moved, not copied, so the files are gone until they are brought back.
    EXPECT_EQ(RecordStore(0).GetNumRecords(), 0);
    RecordStore::PreferencesToFile();
    EXPECT_EQ(RecordStore(0).GetNumRecords(), 2);
    EXPECT_EQ(RecordStore(0).ReadRecord(0), Bytes{1});
}

TEST_F(RecordStoreTest, ReadsPackagedArchivesAsStore1) {
    RecordStore::SetResourceFiles({u"xls"});
    EXPECT_EQ(RecordStore::GetFileName(1, 0), u"xls.dat");
    EXPECT_FALSE(RecordStore::ReadRecord(1, 0).empty());
    // A packaged archive can't be written. The call is ignored without an error, and the size
    // below shows that the archive is still read.
    RecordStore::WriteRecord(1, 0, Bytes{1});
    EXPECT_GT(RecordStore::ReadRecord(1, 0).size(), 1u);
    EXPECT_THROW(RecordStore::ReadRecord(1, 1), IndexOutOfRangeException);
    EXPECT_THROW(RecordStore::ReadRecord(1, -1), IndexOutOfRangeException);
    // Without a list, store 1 is an ordinary store again. The list is static and would otherwise
    // stay in force.
    RecordStore::SetResourceFiles(std::nullopt);
    RecordStore::WriteRecord(1, 0, Bytes{1});
    EXPECT_EQ(RecordStore::ReadRecord(1, 0), Bytes{1});
}

} // namespace
} // namespace pelta
