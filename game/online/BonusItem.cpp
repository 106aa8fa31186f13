/*
 * Reads a BonusItem from its binary form and handles the list of games inside it. Unpack turns the
 * text into bytes for Read, which takes the fields in their fixed order and leaves the rest to
 * ReadGames. WriteGames is the counterpart of ReadGames, so the two have to change together.
 */
#include "game/online/BonusItem.h"

#include "framework/core/StreamUtil.h"
#include "framework/storage/Encrypter.h"

namespace game {

using namespace pelta;

// int32 number, int32 value, int64 time, int32 state, int32 game; then the list of games.
BonusItem BonusItem::Read(const Bytes& data) {
    ByteArrayInputStream stream(data);
    BonusItem item;
    item.gid_ = StreamUtil::ReadInt(stream);
    item.bonusValue_ = StreamUtil::ReadInt(stream);
    item.receivedTimeMillis_ = StreamUtil::ReadLong(stream);
    item.state_ = StreamUtil::ReadInt(stream);
    item.installDataGid_ = StreamUtil::ReadInt(stream);
    item.gameAppliStateList_ = ReadGames(stream);
    return item;
}

BonusItem BonusItem::Unpack(StringView text) {
    return Read(IntentUtil::UnpackReceivedData(text));
}

// int32 count; then for each int32 number, int32 flags.
void BonusItem::WriteGames(OutputStream& stream, const std::vector<GameAppliState>& games) {
    StreamUtil::WriteInt(stream, int32_t(games.size()));
    for (const GameAppliState& game : games) {
        StreamUtil::WriteInt(stream, game.gid_);
        StreamUtil::WriteInt(stream, game.flag_);
    }
}

std::vector<BonusItem::GameAppliState> BonusItem::ReadGames(InputStream& stream) {
    std::vector<GameAppliState> games;
    // A count of zero or less gives an empty list.
    for (int32_t left = StreamUtil::ReadInt(stream); left > 0; left--) {
        // Read into a variable of its own first, as the number precedes the flags in the stream.
        const int32_t gid = StreamUtil::ReadInt(stream);
        games.push_back({gid, StreamUtil::ReadInt(stream)});
    }
    return games;
}

} // namespace game
