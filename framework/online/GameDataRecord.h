#pragma once

#include <optional>
#include <vector>

#include "framework/core/Masked.h"
#include "framework/core/Text.h"

namespace pelta {

class InputStream;
class OutputStream;

// A row of the table in which the server keeps what players of a product show each other. It belongs to a
// player, has a number among that player's rows, and holds named columns: some to be written, some to be
// asked for. A column can be both.
class GameDataRecord {
public:
    GameDataRecord() : GameDataRecord(-1, 0, true) {}
    // With `insert` the row is new to the server, or else one that it has changes.
    GameDataRecord(int32_t friendId, int32_t number, bool insert);
    GameDataRecord(int32_t friendId, int32_t number, StringView list, bool insert);
    GameDataRecord(int32_t number, bool insert); // the player's own
    GameDataRecord(int32_t number, StringView list, bool insert);

    void AddList(StringView list); // "a=5,b" sets a and asks for b
    void Add(StringView name);     // asks for a column
    void Add(StringView name, int64_t value);
    void Add(StringView name, StringView value);
    void Add(StringView name, const std::optional<Bytes>& value);
    // What the server answered for a column that was asked for.
    void Acquire(StringView name, const std::optional<Bytes>& value);

    int32_t GetUserId() const { return userId_; }
    int32_t GetFriendId() const { return friendId_; }
    int32_t GetNumber() const { return number_; }
    bool IsInsert() const { return isInsert_; }
    bool Exist() const { return exist_; } // after a request: whether the server has the row
    void SetExist(bool exist) { exist_ = exist; }

    // A column's value: what the server answered, or else what is to be written.
    bool Contains(StringView name) const;
    std::optional<Bytes> GetData(StringView name) const; // none: there is no such value
    std::optional<String> TryGetString(StringView name) const;
    std::optional<int64_t> TryGetValue(StringView name) const;
    std::optional<int32_t> TryGetInteger(StringView name) const;
    // Without a value: an empty text, or the lowest number.
    String GetString(StringView name) const;
    int64_t GetValue(StringView name) const;
    int32_t GetInteger(StringView name) const;
    std::vector<String> GetNames() const;

    // A new row with only those columns that are to be written, or that are asked for. Columns of other
    // tables ("t_user.name") can't be written.
    GameDataRecord Copy(bool toSet) const;

    String ToString() const;
    void Pack(OutputStream& os) const; // as the server reads it
    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& stream);

private:
    struct Data {
        SecureString Name;
        std::optional<SecureByteArray> Value;
        bool ToSet = false;
        bool Acquired = false;

        std::optional<Bytes> Get() const { return Value ? std::optional(Value->Get()) : std::nullopt; }
        void Set(const std::optional<Bytes>& value);
    };
    const Data* Find(StringView name) const;
    Data* Find(StringView name, bool toSet);

    SecureInt userId_ = -1, friendId_, number_;
    std::vector<Data> dataSet_;
    bool exist_ = true;
    bool isInsert_;
};

} // namespace pelta
