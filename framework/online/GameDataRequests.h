#pragma once

#include "framework/online/GameDataRecord.h"

namespace pelta {

// Reads, writes and searches the server's table of game data. Offline, nothing is found.
struct GameDataRequests {
    // Writes what the rows set and fetches what they ask for: copies that hold what came back. With no rows,
    // and offline, they come back as they are.
    static std::vector<GameDataRecord> ConnectGameData(std::span<const GameDataRecord> records);
    static GameDataRecord ConnectGameData(const GameDataRecord& record);
    // The rows that fit, with the columns in `get`.
    static std::vector<GameDataRecord>
    ConnectGameDataSearch(StringView get, StringView where, StringView order, StringView column,
                          StringView value, StringView low, StringView high, StringView count, int32_t logic);
    struct Ranking {
        std::vector<GameDataRecord> Top, Self; // each with its place as "_rank"
    };
    static Ranking ConnectGameDataRanking(int32_t friendId, StringView get, StringView where,
                                          StringView column, int32_t top, bool self,
                                          StringView order = u"DESC");
};

} // namespace pelta
