#pragma once

#include "framework/online/GameDataRecord.h"

namespace pelta {

// Reads, writes and searches the server's table of game data. Offline, nothing is found. Each operation can
// name another table than the product's usual one.
struct GameDataRequests {
    // Writes what the rows set and fetches what they ask for: copies that hold what came back. With no rows,
    // and offline, they come back as they are.
    static std::vector<GameDataRecord> ConnectGameData(std::span<const GameDataRecord> records,
                                                       StringView tbname = {});
    static GameDataRecord ConnectGameData(const GameDataRecord& record, StringView tbname = {});
    static std::vector<int32_t> ConnectGameDataNumbers(StringView tbname = {}); // of the player's rows

    // The rows that fit, with the columns in `get`: the lists "a,b" and "a=1,b<>2". Without conditions they
    // are those of the product's players. With a column, those whose value lies between `low` and `high` are
    // looked for around `value`; with the logic 1 or 2 that can be NO_VALUE, and is the middle.
    static constexpr int64_t NO_VALUE = INT64_MIN;
    static std::vector<GameDataRecord> ConnectGameDataSearch(StringView get, StringView where,
                                                             StringView order, StringView column,
                                                             int64_t value, int64_t low, int64_t high,
                                                             StringView count, int32_t logic,
                                                             StringView tbname = {});
    static std::vector<GameDataRecord> ConnectGameDataSearch(StringView get, StringView where,
                                                             StringView order, StringView count,
                                                             int32_t logic, StringView tbname = {});
    struct Ranking {
        std::vector<GameDataRecord> Top, Self; // each with its place as "_rank"
    };
    static Ranking ConnectGameDataRanking(StringView friendId, StringView get, StringView where,
                                          StringView column, StringView top, bool self,
                                          StringView order = u"DESC", StringView tbname = {});

    // Lists as the server wants them: names without blanks, and texts in quotes.
    static String CorrectGetGameData(StringView get);
    static String CorrectWhereGameData(StringView where);

    // The scripts that kept scores before there was the table.
    static Bytes ConnectRegistScore(StringView m, StringView s, StringView r, StringView all);
    static Bytes ConnectGetScore(StringView m);
    static Bytes ConnectRanking(StringView m, StringView r, StringView p);

    // A column's name tells its kind: "s0" and "str_a" are texts, "d0" and "dat_a" are data.
    static constexpr StringView GAMEDATA_TABLE = u"t_gamedata";
    static constexpr int32_t COLUMN_UNKNOWN = -1, COLUMN_NUMBER = 0, COLUMN_TEXT = 1, COLUMN_DATA = 2;
    static int32_t GetColumnType(StringView table, StringView column);
    // The value as it stands in the server's table. A number can be an expression: "v1+1".
    static std::optional<Bytes> ToDBValue(StringView table, StringView name,
                                          const std::optional<Bytes>& value);
    static std::optional<Bytes> FromDBValue(StringView table, StringView name,
                                            const std::optional<Bytes>& value);
};

} // namespace pelta
