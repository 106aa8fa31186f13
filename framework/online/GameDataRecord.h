#pragma once

#include <vector>

#include "framework/core/Masked.h"
#include "framework/core/Types.h"

namespace pelta {

// A row of the table in which the server keeps what players of a product show each other. It belongs to a
// player, has a number among that player's rows, and holds named columns: some to be written, some to be
// asked for.
class GameDataRecord {
public:
    GameDataRecord(int32_t friendId, int32_t number, bool insert);
    GameDataRecord(int32_t number, bool insert); // the player's own

    void Add(StringView name); // asks for a column
    void Add(StringView name, int64_t value);
    void Add(StringView name, StringView value);
    void Add(StringView name, const std::optional<Bytes>& value);

    int32_t GetFriendId() const;
    int32_t GetNumber() const;
    int64_t GetValue(StringView name) const;
    String GetString(StringView name) const;
    std::optional<Bytes> GetData(StringView name) const; // none: there is no such value
};

} // namespace pelta
