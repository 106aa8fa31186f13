/*
 * Keeps the columns of one row as a flat list in which a name can stand twice: once to be written
 * and once to be asked for. The Add methods fill the list before a request, GameDataRequests packs
 * copies of it for the server, and Acquire then puts the answers into the entries that asked for
 * them. The getters share one lookup, which prefers an answer to a value to be written. Values are
 * held as bytes; texts and numbers are turned into bytes on the way in and parsed on the way out.
 */
#include "framework/online/GameDataRecord.h"

#include <algorithm>

#include "framework/core/JNumber.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/online/PeltaBase.h"

namespace pelta {
GameDataRecord::GameDataRecord(int32_t friendId, int32_t number, bool insert)
    : friendId_(friendId), number_(number), isInsert_(insert) {}

GameDataRecord::GameDataRecord(int32_t friendId, int32_t number, StringView list, bool insert)
    : GameDataRecord(friendId, number, insert) {
    AddList(list);
}

// The friend id is read from PeltaBase once, here, and parsed from text; the row keeps it even if
// PeltaBase has another one later.
GameDataRecord::GameDataRecord(int32_t number, bool insert)
    : GameDataRecord(JInteger::Parse(PeltaBase::GetInstance().GetFriendId()), number, insert) {}

GameDataRecord::GameDataRecord(int32_t number, StringView list, bool insert)
    : GameDataRecord(number, insert) {
    AddList(list);
}

// No value and an empty one stay different: nullopt clears Value, while zero bytes are kept as an
// empty array.
void GameDataRecord::Data::Set(const std::optional<Bytes>& value) {
    Value = value ? std::optional<SecureByteArray>(*value) : std::nullopt;
}

// Looks at one kind of entry only, so that the two entries of "a=5,a" don't disturb each other.
// The pointer leads into dataSet_ and holds only until an entry is added.
GameDataRecord::Data* GameDataRecord::Find(StringView name, bool toSet) {
    const auto found = std::ranges::find_if(
        dataSet_, [&](const Data& data) { return data.ToSet == toSet && data.Name == name; });
    return found == dataSet_.end() ? nullptr : &*found;
}

// An answered entry wins wherever it stands, and a value to be written counts only while nothing
// else is found. After "a=5,a" the result is 5 at first, and 7 once Acquire has stored a 7. An
// entry that merely asks and has no answer is passed over, so Contains is false for it.
const GameDataRecord::Data* GameDataRecord::Find(StringView name) const {
    const Data* found = nullptr;
    for (const Data& data : dataSet_) {
        if ((data.Acquired || (data.ToSet && !found)) && data.Name == name) {
            found = &data;
        }
    }
    return found;
}

void GameDataRecord::AddList(StringView list) {
    for (const String& item : StringUtil::Split(list, u",", false, false, false)) {
        const size_t equals = item.find(u'=');
        // Without a sign `equals` is npos, and substr takes the whole item. The name is trimmed
        // but the value isn't: "a = 5" sets a to " 5".
        const StringView name = StringUtil::Trim(StringView(item).substr(0, equals));
        if (equals == item.npos) {
            Add(name);
        } else {
            // Only the first sign divides: "a=b=c" sets a to "b=c". "a=" sets an empty text, it
            // doesn't ask for a.
            Add(name, StringView(item).substr(equals + 1));
        }
    }
}

void GameDataRecord::Add(StringView name) {
    // Asking twice leaves one entry. An entry to be written under the same name doesn't count
    // here.
    if (!Find(name, false)) {
        dataSet_.push_back({name, std::nullopt});
    }
}

// A second value for a name replaces the first, so that the server isn't sent two values for one
// column.
void GameDataRecord::Add(StringView name, const std::optional<Bytes>& value) {
    Data* data = Find(name, true);
    if (!data) {
        data = &dataSet_.emplace_back(Data{name, std::nullopt, true});
    }
    data->Set(value);
}

void GameDataRecord::Add(StringView name, StringView value) {
    Add(name, std::optional(StringEx::GetBytes(value)));
}

void GameDataRecord::Add(StringView name, int64_t value) {
    Add(name, NumberText(value));
}

void GameDataRecord::Acquire(StringView name, const std::optional<Bytes>& value) {
    // An answer that nobody asked for is dropped. Acquired is set even if the answer has no value:
    // the lookup then finds this entry, and GetData gives none instead of the value to be written.
    if (Data* data = Find(name, false)) {
        data->Set(value);
        data->Acquired = true;
    }
}

bool GameDataRecord::Contains(StringView name) const {
    return Find(name);
}

std::optional<Bytes> GameDataRecord::GetData(StringView name) const {
    const Data* data = Find(name);
    return data ? data->Get() : std::nullopt;
}

std::optional<String> GameDataRecord::TryGetString(StringView name) const {
    const std::optional<Bytes> data = GetData(name);
    return data ? std::optional(JString::New(*data)) : std::nullopt;
}

std::optional<int64_t> GameDataRecord::TryGetValue(StringView name) const {
    const std::optional<String> text = TryGetString(name);
    return text ? std::optional(JLong::Parse(*text)) : std::nullopt;
}

std::optional<int32_t> GameDataRecord::TryGetInteger(StringView name) const {
    const std::optional<String> text = TryGetString(name);
    return text ? std::optional(JInteger::Parse(*text)) : std::nullopt;
}

String GameDataRecord::GetString(StringView name) const {
    return TryGetString(name).value_or(String());
}

// The lowest number stands for a missing value, so a column that really holds it looks missing;
// TryGetValue tells the two apart.
int64_t GameDataRecord::GetValue(StringView name) const {
    return TryGetValue(name).value_or(JLong::MIN_VALUE);
}

int32_t GameDataRecord::GetInteger(StringView name) const {
    return TryGetInteger(name).value_or(JInteger::MIN_VALUE);
}

// A column that is both set and asked for is named once, at its first place.
std::vector<String> GameDataRecord::GetNames() const {
    std::vector<String> names;
    for (const Data& data : dataSet_) {
        if (std::ranges::find(names, data.Name.Get()) == names.end()) {
            names.push_back(data.Name);
        }
    }
    return names;
}

// The copy has the user id -1 and counts as existing, whatever this row says. Friend id and number
// carry over, and by them an answer finds its way back to the row.
GameDataRecord GameDataRecord::Copy(bool toSet) const {
    GameDataRecord copy(friendId_, number_, isInsert_);
    std::ranges::copy_if(dataSet_, std::back_inserter(copy.dataSet_), [&](const Data& data) {
        return data.ToSet == toSet && !(toSet && data.Name.Get().find(u'.') != String::npos);
    });
    return copy;
}

String GameDataRecord::ToString() const {
    String text = Text(u"userId [", userId_.Get(), u"] friendId [", friendId_.Get(), u"] number [",
                       number_.Get(), u"]");
    for (const Data& data : dataSet_) {
        const std::optional<Bytes> value = data.Get();
        text += Text(u"\n", data.ToSet ? u"set" : u"get", u":", data.Name.Get(), u":",
                     value ? JString::New(*value) : u"null");
    }
    return text;
}

// int32: user id, friend id, number, count of columns; for each its name and its value, -1 for one that is
// asked for
void GameDataRecord::Pack(OutputStream& os) const {
    StreamUtil::WriteInt(os, userId_);
    StreamUtil::WriteInt(os, friendId_);
    StreamUtil::WriteInt(os, number_);
    StreamUtil::WriteInt(os, int32_t(dataSet_.size()));
    // Values take their table form only here; the entries keep theirs. The kinds follow
    // t_gamedata, whichever table the request names.
    for (const Data& data : dataSet_) {
        StreamUtil::WriteString(os, data.Name.Get());
        StreamUtil::WriteBlock(
            os, GameDataRequests::ToDBValue(GameDataRequests::GAMEDATA_TABLE, data.Name.Get(), data.Get()));
    }
}

// Unlike Pack this writes the values as they are held, with both flags, so that a lookup gives the
// same after loading. Deserialize reads the fields in this very order.
void GameDataRecord::Serialize(OutputStream& os) const {
    StreamUtil::WriteInt(os, userId_);
    StreamUtil::WriteInt(os, friendId_);
    StreamUtil::WriteInt(os, number_);
    StreamUtil::WriteBoolean(os, exist_);
    StreamUtil::WriteInt(os, int32_t(dataSet_.size()));
    for (const Data& data : dataSet_) {
        StreamUtil::WriteString(os, data.Name.Get());
        StreamUtil::WriteBlock(os, data.Get());
        StreamUtil::WriteBoolean(os, data.ToSet);
        StreamUtil::WriteBoolean(os, data.Acquired);
    }
}

void GameDataRecord::Deserialize(InputStream& stream) {
    userId_ = StreamUtil::ReadInt(stream);
    friendId_ = StreamUtil::ReadInt(stream);
    number_ = StreamUtil::ReadInt(stream);
    exist_ = StreamUtil::ReadBoolean(stream);
    // Earlier columns don't survive loading, and a count of zero or less leaves the row without
    // any.
    dataSet_.clear();
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
        Data& data = dataSet_.emplace_back();
        data.Name = StreamUtil::ReadString(stream).value_or(String());
        data.Set(StreamUtil::ReadBlock(stream));
        data.ToSet = StreamUtil::ReadBoolean(stream);
        data.Acquired = StreamUtil::ReadBoolean(stream);
    }
}

} // namespace pelta
