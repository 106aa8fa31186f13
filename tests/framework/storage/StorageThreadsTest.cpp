/*
 * Checks that values shared between threads are read whole while others write them: a record on
 * disk, and masked numbers and texts in memory. The values are built so that one part of them
 * tells what the rest must be. A reader can therefore spot a mixture without knowing which write
 * came last.
 */
#include "framework/core/Config.h"
#include "framework/core/Masked.h"
#include "framework/storage/RecordStore.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using StorageThreads = WorkersTest;

// The automatic save runs beside the player's own.
TEST_F(StorageThreads, ASaveIsWholeWhileOthersWriteIt) {
    Config::ENGINE_EDITOR = true;
    RecordStore::Setup();
    auto save = [](int writer) { return Bytes(39600, uint8_t(writer)); };
    const RecordStore store(0);
    // The record has to exist before the workers start, or a read could find it missing and get
    // empty data.
    store.WriteRecord(1, save(0));
    RunWorkers(
        3,
        [&](int writer) {
            for (int i = 0; i < 100; i++) {
                store.WriteRecord(1, save(writer));
            }
        },
        [&] {
            Bytes read = store.ReadRecord(1);
            ASSERT_FALSE(read.empty());
            // The first byte names the writer, and the other 39599 must be from the same one.
            EXPECT_EQ(read, save(read[0]));
        });
}

// The automatic save reads what the game changes.
TEST_F(StorageThreads, MaskedValuesAreReadWholeWhileTheGameWritesThem) {
    SecureLong number = 0;
    SecureString text;
    RunWorkers(
        1,
        [&](int) {
            for (int i = 0; i < 20000; i++) {
                int64_t value = number;
                // The writer stores a digit k from 0 to 9 repeated in all eight bytes, so the
                // lowest byte foretells the rest. A mixture of 3 and 4 would fail.
                EXPECT_EQ(value, (value & 0xFF) * 0x0101010101010101);
                SecureString copy = text;
                String read = copy;
                // The letter foretells the length: 'c' is number 2, so there must be 200 of them.
                // Number 0 gives an empty text, as at the start.
                EXPECT_TRUE(read.empty() || read == String(size_t(read[0] - u'a') * 100, read[0]));
            }
        },
        [&, i = int64_t(0)]() mutable {
            i = (i + 1) % 10;
            number = i * 0x0101010101010101;
            text = String(size_t(i * 100), char16_t(u'a' + i));
        });
}

} // namespace
} // namespace pelta
