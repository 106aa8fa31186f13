/*
 * Turns requests for game data into calls of server scripts, and their replies into rows.
 * ConnectGameData splits its rows into groups to insert, change and fetch, packs them into one
 * body and puts the answers into copies of the rows. Search and ranking send columns and
 * conditions in the query and build new rows from the values that return. A column's kind, told by
 * its name, decides how values and conditions are written. Each path to the server looks at
 * PeltaBase::OfflineMode first and then gives an empty or unchanged result without connecting.
 */
#include "framework/online/GameDataRequests.h"

#include <algorithm>
#include <numeric>

#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/online/PeltaBase.h"
#include "framework/online/ScriptQuery.h"
#include "framework/storage/Compressor.h"

namespace pelta {
namespace {

constexpr StringView Script = u"gamedata.php";
constexpr StringView DefaultGet = u"friendid,number,v0";
constexpr uint8_t Plain = 0, Compressed = 1; // the first byte of data

// "s", "s0" and "str", when the letter is "s" and the word "str".
bool IsKind(StringView prefix, StringView letter, StringView word) {
    // After the letter there must be a number: "s12" fits, but "score" doesn't and so ends up as a
    // number column in GetColumnType.
    return prefix == word || prefix == letter ||
           (prefix.starts_with(letter) && JInteger::TryParse(prefix.substr(letter.size())));
}

Bytes WithMark(uint8_t mark, std::span<const uint8_t> data) {
    // The whole array is filled with the mark, then all but the first byte is overwritten: mark 1
    // and {5, 6} give {1, 5, 6}.
    Bytes out(1 + data.size(), mark);
    std::ranges::copy(data, out.begin() + 1);
    return out;
}

// The mark costs one byte either way, so the sizes are compared without it. Compression has to
// gain something: at equal size the value goes plain, and an empty value becomes the single byte
// 0.
Bytes PackData(const Bytes& value) {
    try {
        const Bytes compressed = Compressor::Compress(value);
        if (compressed.size() < value.size()) {
            return WithMark(Compressed, compressed);
        }
    } catch (const std::exception& error) {
        Log::Info(u"PackData", error); // it goes as it is
    }
    return WithMark(Plain, value);
}

String QuoteText(const String& text) {
    // The one function call that is let through stays without quotes, or else the table would get
    // its name as a text. Other texts lose their outer blanks and have their quotes doubled: "
    // it's " becomes 'it''s'.
    const StringView trimmed = StringUtil::Trim(text);
    return trimmed == u"CURRENT_TIMESTAMP()" ? text
                                             : Text(u"'", StringUtil::Replace(trimmed, u"'", u"''"), u"'");
}

// "name=value" with the value as the table has it. Only texts differ there; they can hold what looks like
// another comparison.
String CorrectCondition(const String& condition) {
    StringView comparison;
    size_t at = condition.npos;
    // The sign that stands first is the comparison; later ones belong to the value. In "s0<>a=b"
    // the "<>" at 2 beats the "=" at 5, which leaves "a=b" as the value. "!=" also beats the "="
    // inside it, which stands one place later.
    for (StringView sign : {u"<=>", u"<>", u"!=", u"="}) {
        if (const size_t found = condition.find(sign); found < at) {
            comparison = sign;
            at = found;
        }
    }
    const StringView name = StringView(condition).substr(0, at);
    // A condition that ends with its "=" has no value and stays as it is; after another sign an
    // empty value is quoted, so "s0<>" becomes "s0<>''".
    const bool hasValue = at != condition.npos && !(comparison == u"=" && at + 1 == condition.size());
    const bool isText = GameDataRequests::GetColumnType(GameDataRequests::GAMEDATA_TABLE, name) ==
                        GameDataRequests::COLUMN_TEXT;
    // `hasValue` guards the substr, since `at` may be npos. The name keeps its blanks while the
    // value loses them: "s0 = it's" becomes "s0 ='it''s'".
    return hasValue && isText ? Text(name, comparison, QuoteText(condition.substr(at + comparison.size())))
                              : condition;
}

String OrDefault(StringView text, StringView instead) {
    return String(text.empty() ? instead : text);
}

// The conditions used when the caller gives none. `more` is appended as it is and has to bring its
// own leading comma.
String OfProduct(StringView more = {}) {
    return Text(u"pid=", Config::PID, u",ban=0,is_alive=1", more);
}

// The middle of a range; none where that holds a single number.
int64_t Middle(int64_t low, int64_t high) {
    // std::midpoint can't overflow, even for the widest range, and rounds towards `low`: 10 and 15
    // give 12.
    return high > low ? std::midpoint(low, high) : GameDataRequests::NO_VALUE;
}

// A found row: int32 friend id and number, for a ranking also the place; then each column's value.
GameDataRecord ReadFound(InputStream& stream, std::span<const String> names, bool ranked) {
    // Read in a statement of its own, because C++ doesn't fix the order in which arguments are
    // evaluated, and the stream has the friend id before the number.
    const int32_t friendId = StreamUtil::ReadInt(stream);
    GameDataRecord row(friendId, StreamUtil::ReadInt(stream), true);
    if (ranked) {
        row.Add(u"_rank", int64_t(StreamUtil::ReadInt(stream)));
    }
    for (const String& name : names) {
        // The reply has values without names, so `names` must be in the order that was asked for.
        // The values go in as columns to be written, which the getters find without an answer.
        // Handing such a row to ConnectGameData would therefore write them, as a new row.
        row.Add(name, StreamUtil::ReadBlock(stream));
    }
    return row;
}

std::vector<GameDataRecord> ReadRanking(std::span<const uint8_t> part, std::span<const String> names) {
    ByteArrayInputStream stream(part);
    std::vector<GameDataRecord> rows;
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
        rows.push_back(ReadFound(stream, names, true));
    }
    return rows;
}

// An answered row: int32 user id, friend id, number and count of columns; then each column's name and value.
void TakeAnswer(std::span<const uint8_t> part, std::span<GameDataRecord> rows) {
    ByteArrayInputStream stream(part);
    const int32_t userId = StreamUtil::ReadInt(stream);
    const int32_t friendId = StreamUtil::ReadInt(stream);
    const int32_t number = StreamUtil::ReadInt(stream);
    // The number must fit, and one of the two ids: a row made here has the user id -1 and is known
    // by its friend id. If several records stand for the same row, the first one gets the answer.
    const auto row = std::ranges::find_if(rows, [&](const GameDataRecord& asked) {
        return asked.GetNumber() == number &&
               (asked.GetUserId() == userId || asked.GetFriendId() == friendId);
    });
    if (row == rows.end()) {
        // An answer that fits no row ends the whole request with an exception, so the answers
        // taken before it are lost to the caller as well.
        throw IndexOutOfRangeException(Text(u"Nobody has asked for row ", number, u" of ", friendId));
    }
    row->SetExist(true);
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
        const String name = StreamUtil::ReadString(stream).value_or(String());
        // Acquire ignores names that the row hasn't asked for, but their blocks must still be read
        // to reach the next column.
        row->Acquire(name, GameDataRequests::FromDBValue(GameDataRequests::GAMEDATA_TABLE, name,
                                                         StreamUtil::ReadBlock(stream)));
    }
}

Bytes AskScores(StringView script, QueryParameters query) {
    return PeltaBase::OfflineMode ? Bytes() : PeltaBase::Connect(ScriptQuery(script, query));
}

} // namespace

int32_t GameDataRequests::GetColumnType(StringView table, StringView column) {
    const StringView name = StringUtil::Trim(column);
    if (table == u"t_user" && name == u"name") {
        return COLUMN_TEXT;
    }
    if (table != GAMEDATA_TABLE || name.empty()) {
        return COLUMN_UNKNOWN;
    }
    // Only the part before the first underscore tells the kind: "s0_x" counts as "s0". The fixed
    // names are compared whole, since "ins_date" would otherwise be judged by "ins".
    const StringView prefix = name.substr(0, name.find(u'_'));
    constexpr StringView texts[] = {u"country", u"ins_date", u"login", u"upload"};
    if (std::ranges::find(texts, name) != std::end(texts) || IsKind(prefix, u"s", u"str")) {
        return COLUMN_TEXT;
    }
    // Whatever is neither text nor data is a number, which ToDBValue and CorrectCondition leave
    // without quotes.
    return IsKind(prefix, u"d", u"dat") ? COLUMN_DATA : COLUMN_NUMBER;
}

std::optional<Bytes> GameDataRequests::ToDBValue(StringView table, StringView name,
                                                 const std::optional<Bytes>& value) {
    const int32_t type = GetColumnType(table, name);
    // A missing value stays missing, which is how Pack shows that a column is asked for. Numbers
    // and columns of unknown kind pass unchanged.
    if (!value || (type != COLUMN_DATA && type != COLUMN_TEXT)) {
        return value;
    }
    return type == COLUMN_DATA ? PackData(*value) : StringEx::GetBytes(QuoteText(JString::New(*value)));
}

std::optional<Bytes> GameDataRequests::FromDBValue(StringView table, StringView name,
                                                   const std::optional<Bytes>& value) {
    const int32_t type = GetColumnType(table, name);
    // An empty value has no mark, so it must leave before front() and subspan(1) touch the first
    // byte.
    if (!value || value->empty()) {
        return value;
    }
    if (type == COLUMN_DATA) {
        const auto data = std::span(*value).subspan(1);
        // A mark other than 1 is taken as plain: {0, 5, 6} gives {5, 6}.
        return value->front() == Compressed ? Compressor::Expand(data) : Bytes(data.begin(), data.end());
    }
    // Decoding bytes that aren't UTF-8 could change them, so those come back as they are, as do
    // numbers. Texts have no quotes to remove here.
    const bool isText =
        type == COLUMN_TEXT && IsValidUtf8({reinterpret_cast<const char*>(value->data()), value->size()});
    return isText ? StringEx::GetBytes(JString::New(*value)) : *value;
}

GameDataRecord GameDataRequests::ConnectGameData(const GameDataRecord& record, StringView tbname) {
    // The result has as many rows as the input, so front() is there even if the server answers
    // nothing.
    return ConnectGameData(std::span(&record, 1), tbname).front();
}

std::vector<GameDataRecord> GameDataRequests::ConnectGameData(std::span<const GameDataRecord> records,
                                                              StringView tbname) {
    std::vector<GameDataRecord> result(records.begin(), records.end());
    if (PeltaBase::OfflineMode) {
        return result;
    }
    // Sorting pointers leaves the records alone, and the result keeps the caller's order.
    std::vector<const GameDataRecord*> sorted;
    std::ranges::transform(records, std::back_inserter(sorted), [](auto& record) { return &record; });
    std::ranges::stable_sort(sorted, {}, [](const GameDataRecord* record) {
        // The key is computed in 64 bits, where no friend id can overflow it: friend 7 with number
        // 2 gives 7002. It orders by friend and then by number as long as numbers lie between 0
        // and 999.
        return int64_t(record->GetFriendId()) * 1000 + record->GetNumber();
    });

    struct Group {
        StringView Mode;
        std::vector<GameDataRecord> Rows = {};

        void Take(GameDataRecord row) {
            // A copy without columns has nothing to tell the server. This is how a record that
            // only asks stays out of the writing groups.
            if (!row.GetNames().empty()) {
                Rows.push_back(std::move(row));
            }
        }
    };
    Group set{u"set"}, update{u"upd"}, get{u"get"};
    // A record that both sets and asks ends up in two groups, as two rows with the same friend id
    // and number.
    for (const GameDataRecord* record : sorted) {
        (record->IsInsert() ? set : update).Take(record->Copy(true));
        get.Take(record->Copy(false));
    }
    std::vector<String> modes;
    ByteArrayOutputStream body;
    // The names in `modes` and the blocks in the body must have the same order, since the blocks
    // don't say which group they are. Rows to insert and to fetch give "set,get" and a body of
    // count, rows, count, rows.
    for (const Group* group : {&set, &update, &get}) {
        if (!group->Rows.empty()) {
            modes.emplace_back(group->Mode);
            StreamUtil::WriteInt(body, int32_t(group->Rows.size()));
            std::ranges::for_each(group->Rows, [&](const GameDataRecord& row) { row.Pack(body); });
        }
    }
    // Nothing to write or to ask for: no connection is made, and the rows keep their state, that
    // of existing included.
    if (modes.empty()) {
        return result;
    }

    const std::vector<Bytes> parts = PeltaBase::Connect(
        ScriptQuery(Script, {{u"mode", StringUtil::Join(u",", modes)}, {u"tbname", tbname}}),
        body.ToByteArray(), true);
    // Each row counts as missing until a part of the reply names it. This has to come before the
    // loop below, which sets the flag again.
    for (GameDataRecord& row : result) {
        row.SetExist(false);
    }
    for (const Bytes& part : parts) {
        if (!part.empty()) {
            TakeAnswer(part, result);
        }
    }
    return result;
}

std::vector<int32_t> GameDataRequests::ConnectGameDataNumbers(StringView tbname) {
    if (PeltaBase::OfflineMode) {
        return {};
    }
    const Bytes reply = PeltaBase::Connect(ScriptQuery(Script, {{u"mode", u"num"}, {u"tbname", tbname}}));
    // The reply is a text such as "1,2,5".
    return StringUtil::SplitIntegers(JString::New(reply), u",");
}

String GameDataRequests::CorrectGetGameData(StringView get) {
    return StringUtil::Join(u",", StringUtil::Split(get, u","));
}

String GameDataRequests::CorrectWhereGameData(StringView where) {
    // Each condition is corrected by itself: "v0=1,s0=ab" becomes "v0=1,s0='ab'".
    std::vector<String> conditions = StringUtil::Split(where, u",", false, false, false);
    std::ranges::transform(conditions, conditions.begin(), CorrectCondition);
    return StringUtil::Join(u",", conditions);
}

std::vector<GameDataRecord> GameDataRequests::ConnectGameDataSearch(StringView get, StringView where,
                                                                    StringView order, StringView count,
                                                                    int32_t logic, StringView tbname) {
    // The empty column turns the range off. The bounds 0 and 0 also have no middle, so the logic 1
    // or 2 leaves the value unset.
    return ConnectGameDataSearch(get, where, order, {}, NO_VALUE, 0, 0, count, logic, tbname);
}

std::vector<GameDataRecord> GameDataRequests::ConnectGameDataSearch(StringView get, StringView where,
                                                                    StringView order, StringView column,
                                                                    int64_t value, int64_t low, int64_t high,
                                                                    StringView count, int32_t logic,
                                                                    StringView tbname) {
    if (PeltaBase::OfflineMode) {
        return {};
    }
    const String columns = CorrectGetGameData(OrDefault(get, DefaultGet));
    const bool isRange = !column.empty();
    // A value that the caller gives is kept. Without one, logic 1 and the range 10 to 20 on v0
    // send "v0,15" as the value; with logic 0 it is just "v0".
    if (value == NO_VALUE && (logic == 1 || logic == 2)) {
        value = Middle(low, high);
    }
    const String around = value == NO_VALUE ? String() : Text(u",", value);
    const String query =
        ScriptQuery(Script, {{u"tbname", tbname},
                             {u"mode", u"search"},
                             {u"get", columns},
                             {u"where", CorrectWhereGameData(OrDefault(where, OfProduct(u",reg_friend=1")))},
                             {u"order", order},
                             {u"value", isRange ? Text(column, around) : String()},
                             {u"low", isRange ? NumberText(low) : String()},
                             {u"high", isRange ? NumberText(high) : String()},
                             {u"count", count},
                             {u"logic", NumberText(int64_t(std::max(logic, 0)))}});
    // Split from the very list that was sent, because ReadFound matches values to names by their
    // place alone.
    const std::vector<String> names = StringUtil::Split(columns, u",");
    std::vector<GameDataRecord> rows;
    // Each part of the reply holds a single row, without a count in front as a ranking has it.
    for (const Bytes& part : PeltaBase::Connect(query, std::nullopt, true)) {
        ByteArrayInputStream stream{std::span<const uint8_t>(part)};
        rows.push_back(ReadFound(stream, names, false));
    }
    return rows;
}

GameDataRequests::Ranking GameDataRequests::ConnectGameDataRanking(StringView friendId, StringView get,
                                                                   StringView where, StringView column,
                                                                   StringView top, bool self,
                                                                   StringView order, StringView tbname) {
    if (PeltaBase::OfflineMode) {
        return {};
    }
    const String columns = CorrectGetGameData(OrDefault(get, DefaultGet));
    const std::vector<Bytes> parts = PeltaBase::Connect(
        ScriptQuery(Script, {{u"tbname", tbname},
                             {u"mode", u"rank"},
                             {u"friendid", friendId},
                             {u"get", columns},
                             {u"where", CorrectWhereGameData(OrDefault(where, OfProduct()))},
                             {u"column", column},
                             {u"top", OrDefault(top, u"0")},
                             {u"self", self ? u"1" : u"0"},
                             {u"order", order}}),
        std::nullopt, true);
    // The reply has at most two parts, told apart by their place: first the top rows, then the
    // player's own. A further part has no meaning here and is refused; a missing one leaves its
    // list empty.
    if (parts.size() > 2) {
        ThrowIndexOutOfRange(int64_t(parts.size()) - 1, 2);
    }
    const std::vector<String> names = StringUtil::Split(columns, u",");
    Ranking ranking;
    if (parts.size() > 0) {
        ranking.Top = ReadRanking(parts[0], names);
    }
    if (parts.size() > 1) {
        ranking.Self = ReadRanking(parts[1], names);
    }
    return ranking;
}

Bytes GameDataRequests::ConnectRegistScore(StringView m, StringView s, StringView r, StringView all) {
    return AskScores(u"regist_score.php", {{u"m", m}, {u"s", s}, {u"r", r}, {u"all", all}});
}

Bytes GameDataRequests::ConnectGetScore(StringView m) {
    return AskScores(u"get_score.php", {{u"m", m}});
}

// As with the other score scripts, the reply is handed on as raw bytes. Offline it is empty, which
// a caller can't tell from an empty reply.
Bytes GameDataRequests::ConnectRanking(StringView m, StringView r, StringView p) {
    return AskScores(u"ranking.php", {{u"m", m}, {u"r", r}, {u"p", p}});
}

} // namespace pelta
