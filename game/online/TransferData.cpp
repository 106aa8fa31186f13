#include "game/online/TransferData.h"

#include "framework/core/InputStream.h"
#include "framework/core/Log.h"
#include "framework/core/OutputStream.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/SystemBlock.h"
#include "game/store/MyBilling.h"

namespace game {

using namespace pelta;

namespace {

Bytes Block(int32_t record, std::span<const uint8_t> stored) {
    return SaveStore::Read(record, stored).bins[0].value_or(Bytes());
}

// Answers whether there is a game in the record. A damaged one is an error.
bool HasGame(int32_t record, std::span<const uint8_t> stored) {
    const Bytes game = Block(record, stored);
    if (!game.empty()) {
        GameBlock::Look(game);
    }
    return !game.empty();
}

// The automatic save, or nothing. The title doesn't offer a damaged one either.
template <class F> Bytes AutomaticSave(F read) {
    try {
        Bytes stored = read();
        return HasGame(SaveStore::AUTOMATIC, stored) ? stored : Bytes();
    } catch (const std::exception& error) {
        Log::Error(u"the automatic save of a transfer", error);
        return Bytes();
    }
}

// What this device has paid for and not had yet would be lost with its record.
Bytes WithPurchases(std::span<const uint8_t> settings) {
    Property content = SaveStore::Read(SaveStore::SYSTEM, settings);
    std::optional<Bytes>& shop = content.bins[SaveStore::SHOP];
    shop = MyBilling::GetInstance().Join(shop.value_or(Bytes()), MyBilling::GetBillingTable());
    return content.ToByteArray();
}

} // namespace

// Each record is a block that can be missing. Older versions know only the first two.
Bytes TransferData::Read() {
    ByteArrayOutputStream data;
    for (const int32_t record : {SaveStore::SYSTEM, SaveStore::MANUAL}) {
        const Bytes stored = RecordStore::ReadRecord(0, record);
        StreamUtil::WriteBlock(data, stored.empty() ? std::nullopt : std::optional(stored));
    }
    const Bytes automatic = AutomaticSave([] { return RecordStore::ReadRecord(0, SaveStore::AUTOMATIC); });
    if (!automatic.empty()) {
        StreamUtil::WriteBlock(data, automatic);
    }
    return data.ToByteArray();
}

void TransferData::Store(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    std::vector<Bytes> records;
    while (stream.Available() > 0) {
        records.push_back(StreamUtil::ReadBlock(stream).value_or(Bytes()));
    }
    if (records.size() <= SaveStore::MANUAL || records[SaveStore::SYSTEM].empty()) {
        throw IllegalFileException();
    }
    const bool hasGame = HasGame(SaveStore::MANUAL, records[SaveStore::MANUAL]);
    if (!hasGame && SystemBlock::NamesGame(Block(SaveStore::SYSTEM, records[SaveStore::SYSTEM]))) {
        throw IllegalFileException(); // it was lost on the way
    }
    records[SaveStore::SYSTEM] = WithPurchases(records[SaveStore::SYSTEM]);
    records.resize(SaveStore::AUTOMATIC + 1);
    if (AutomaticSave([&] { return records[SaveStore::AUTOMATIC]; }).empty()) {
        records.pop_back();
    }

    ByteArrayOutputStream bundle;
    StreamUtil::WriteBoolean(bundle, false); // it isn't compressed
    for (size_t record = 0; record < records.size(); record++) {
        StreamUtil::WriteInt(bundle, int32_t(record));
        StreamUtil::WriteBlock(bundle, records[record]);
    }
    RecordStore::WriteAllRecords(bundle.ToByteArray());
}

} // namespace game
