/*
 * Turns what lasts from game to game into the bytes of the system record and back. One walk over
 * the fields serves both the writer and the reader, so the two can't disagree about the order.
 * Reading has two stages: the walk collects the values, and a separate call puts them into the
 * fields.
 */
#include "game/saves/SystemBlock.h"

#include "game/saves/SaveBlock.h"
#include "game/state/RecordState.h"

using namespace pelta;

namespace game {

// The record's fields in the order of its bytes; new ones go to the end.
template <class Block> struct SystemFields : RecordState {
    static void Walk(Block& block) {
        const auto each = [&](auto&... fields) { (block(fields), ...); };
        each(SaveVersion, ResourceVersion);
        each(KirokuLoadGame, KirokuLoadGameName, KirokuLoadGameDay, KirokuLoadGameMoney);
        each(KirokuLoadAuto, KirokuLoadAutoName, KirokuLoadAutoDay, KirokuLoadAutoMoney);
        block(KidouKaisuu);
        block.Known(0);
        block(SoundVolume[0], 0, 5);
        block(SoundVolume[1], 0, 5);
        each(KirokuName[0], KirokuName[1]);
        // Here each number is followed by its own flag, unlike the names above, which come
        // together. Regrouping them would shift the bytes of stored records.
        each(KirokuSuzi[0], KirokuTouroku[0], KirokuSuzi[1], KirokuTouroku[1]);
        block(KirokuHoukouPoint, 0, 999);
        for (int32_t& level : KirokuZyanruLevel) {
            block(level, 0, 99);
        }
        for (int32_t& level : KirokuNaiyoLevel) {
            block(level, 0, 99);
        }
    }
};

Bytes SystemBlock::Write() {
    BlockWriter writer;
    SystemFields<BlockWriter>::Walk(writer);
    return writer.Take();
}

void SystemBlock::Read(std::span<const uint8_t> data) {
    BlockReader reader(data, BlockReader::Lenient);
    SystemFields<BlockReader>::Walk(reader);
    reader.Store();
}

bool SystemBlock::NamesGame(std::span<const uint8_t> data) {
    BlockReader reader(data, BlockReader::Lenient);
    SystemFields<BlockReader>::Walk(reader);
    // Without Store the running fields keep their values; only the block's own number is asked
    // for.
    return !data.empty() && reader.Found(RecordState::KirokuLoadGame) == 1;
}

} // namespace game
