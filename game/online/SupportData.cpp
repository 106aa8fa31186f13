/*
 * Turns stored records into one file for the support, and such a file back into records. Pack
 * writes a header and then one save, or all records if they are asked for or that save is damaged.
 * Install runs the other way: Unpack splits the file, Check tries the settings and the saves, and
 * only then is the store written and the memory loaded again.
 */
#include "game/online/SupportData.h"

#include <map>

#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/RecordStore.h"
#include "game/saves/AppData.h"
#include "game/saves/GameBlock.h"
#include "game/saves/SaveStore.h"
#include "game/saves/Saves.h"

namespace game {

using namespace pelta;

namespace {

// "save0", the type of the application and what it is, a byte each. Then the save's record, or all records in
// their order, as blocks.
constexpr std::string_view Mark = "save0";

using Records = std::map<int32_t, Bytes>;

// A developer's own file can be a bare record.
Records Unpack(std::span<const uint8_t> data) {
    // Mark, type and what take 7 bytes together, so 6 or fewer can't be such a file. Data without
    // the mark is taken whole as the manual save.
    if (data.size() <= Mark.size() + 1 || !std::equal(Mark.begin(), Mark.end(), data.begin())) {
        return {{SaveStore::MANUAL, Bytes(data.begin(), data.end())}};
    }
    Records records;
    ByteArrayInputStream stream(data.subspan(Mark.size() + 1));
    const int32_t what = StreamUtil::ReadByte(stream);
    if (what >= 0) {
        // A single save lands in the manual record, even one that was packed as AUTOMATIC.
        records[SaveStore::MANUAL] = StreamUtil::ReadBlock(stream).value_or(Bytes());
    }
    while (what == SupportData::ALL && stream.Available() > 0) {
        // The blocks carry no number: the first becomes record 0, the next 1, in the order in
        // which Pack wrote them.
        records[int32_t(records.size())] = StreamUtil::ReadBlock(stream).value_or(Bytes());
    }
    // Refused are a negative what other than ALL, a set with no blocks or too many, and bytes left
    // over after a single save.
    if (records.empty() || records.size() > SaveStore::RECORDS || stream.Available() > 0) {
        throw IllegalFileException(u"a file of the support");
    }
    return records;
}

// Where nothing was ever saved, the record or its block is empty.
void CheckGame(int32_t number, const Bytes& record, bool needed) {
    const Bytes block = SaveStore::Read(number, record).bins[SaveStore::BLOCK].value_or(Bytes());
    if (needed || !block.empty()) {
        GameBlock::Look(block);
    }
}

void Check(const Records& records) {
    for (const auto& [number, content] : records) {
        if (number == SaveStore::SYSTEM) {
            SaveStore::Read(number, content);
        } else if (number == SaveStore::MANUAL || number == SaveStore::AUTOMATIC) {
            CheckGame(number, content, records.size() == 1);
        }
    }
}

} // namespace

SupportData::Packed SupportData::Pack(int32_t what) {
    ByteArrayOutputStream data;
    for (const char mark : Mark) {
        StreamUtil::WriteByte(data, mark);
    }
    StreamUtil::WriteByte(data, Config::APPLI_TYPE);
    const RecordStore store(0);
    String problem;
    if (what != ALL) {
        try {
            // Read before what is written: if this throws, the data still ends after the type, and
            // the code below can go on with ALL.
            const Bytes record = store.ReadRecord(Record(what));
            StreamUtil::WriteByte(data, what);
            StreamUtil::WriteBlock(data, record);
            return {data.ToByteArray(), {}};
        } catch (const IllegalFileException& error) {
            problem = ErrorText(error);
        }
    }
    StreamUtil::WriteByte(data, ALL);
    for (int32_t record = 0; record < store.GetNumRecords(); ++record) {
        StreamUtil::WriteBlock(data,
                               store.ReadUnchecked(record)); // the damaged one is what the support wants
    }
    return {data.ToByteArray(), problem};
}

void SupportData::Install(std::span<const uint8_t> data) {
    const Records records = Unpack(data);
    Check(records);
    ByteArrayOutputStream bundle;
    StreamUtil::WriteByte(bundle, 0); // not compressed
    for (const auto& [number, content] : records) {
        StreamUtil::WriteInt(bundle, number);
        StreamUtil::WriteBlock(bundle, content);
    }
    RecordStore::WriteAllRecords(bundle.Content());
    // Loaded only after the write, so that memory takes over the new records and not the replaced
    // ones.
    AppData::GetInstance().LoadSystem();
    Saves::LoadSystemData();
    Saves::LookForGames();
    Saves::SaveSystemData();
}

} // namespace game
