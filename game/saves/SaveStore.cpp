#include "game/saves/SaveStore.h"

#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/SystemNumbers.h"

using namespace pelta;

namespace game {

namespace {

// The older version gave its records their full size before there was a game to store.
bool IsBlank(const std::optional<Bytes>& block) {
    return block && std::ranges::all_of(*block, [](uint8_t byte) { return byte == 0; });
}

} // namespace

Property SaveStore::NewSystemRecord() {
    Property record;
    record.ints = std::vector<int32_t>(SystemNumbers::SYSSAVEI_END);
    for (const auto& [number, value] : SystemNumbers::FIRST_VALUES) {
        record.ints[number] = value;
    }
    record.lngs = {0, 0, 0, 0};
    record.strs = {u"記録がありません",
                   u"記録がありません",
                   u"",
                   u"",
                   u"5000",
                   u"5000",
                   u"",
                   u"",
                   u"5000",
                   u"5000",
                   u""};
    record.bins = {Bytes(), Bytes()};
    return record;
}

Property SaveStore::NewGameRecord() {
    Property record;
    record.pros = {Property()};
    record.lngs = {0};
    record.strs = {u""};
    record.bins = {Bytes(), Bytes()};
    return record;
}

bool SaveStore::Prepare() {
    RecordStore store(0);
    const bool first = !store.ExistRecord(SYSTEM);
    try {
        for (int32_t count = store.GetNumRecords(); count < RECORDS; count++) { // a recorded run stores none
            store.AddRecord();
        }
    } catch (const std::exception& error) {
        if (first) {
            throw; // the device stores nothing
        }
        Log::Error(u"the missing records", error); // a full disk: they come with the first save
    }
    for (const int32_t record : {SYSTEM, MANUAL, AUTOMATIC}) {
        if (!Config::ICLOUD_V2) {
            Upgrade(record);
        }
    }
    return !first && store.GetRecordSize(SYSTEM) > RecordStore::CRC_SIZE;
}

// A record begins with the number of its lists. The older version had the bare block there, which begins with
// a version.
bool SaveStore::IsOld(std::span<const uint8_t> content) {
    static constexpr uint8_t lists[] = {0, 0, 0, Property::TYPE_END};
    return content.size() >= 4 && !std::equal(std::begin(lists), std::end(lists), content.begin());
}

void SaveStore::Upgrade(int32_t record) {
    const RecordStore store(0);
    try {
        const Bytes old = store.ReadRecord(record);
        if (!IsOld(old)) {
            return;
        }
        store.WriteRecord(OLD + record, old);
        Write(record, Read(record, old));
    } catch (const std::exception& error) {
        // Unreadable or damaged, it stays as it is; on a full disk, it's read as it is.
        Log::Error(u"a record of the older version", error);
    }
}

Property SaveStore::ReadGame(int32_t record) {
    return Read(record, RecordStore::ReadRecord(0, record));
}

Property SaveStore::Read(int32_t record, std::span<const uint8_t> stored) {
    Property content = record == SYSTEM ? NewSystemRecord() : NewGameRecord();
    if (IsOld(stored)) {
        content.bins[0] = Bytes(stored.begin(), stored.end());
    } else if (!stored.empty()) {
        try {
            content.Load(stored);
        } catch (const std::exception& error) { // it ends early, or counts what isn't there
            throw IllegalFileException(ErrorText(error), std::current_exception());
        }
    }
    if (record != SYSTEM && IsBlank(content.bins[BLOCK])) {
        content.bins[BLOCK] = Bytes();
    }
    return content;
}

void SaveStore::Write(int32_t record, const Property& content) {
    RecordStore::WriteRecord(0, record, content.ToByteArray());
}

} // namespace game
