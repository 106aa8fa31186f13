/*
 * Keeps the table of rankings and passes scores and requests on to PeltaPlugin. An index means the
 * row in the table that SetData filled, not the Id in that row. GetKey and GetAllKey leave out
 * rows that are switched off, and Send and StartRankingLoad pass nothing on when the text they get
 * is empty. The result of loading is to be read after StartRankingLoad returned true and
 * IsEndRankingLoad gave a positive answer.
 */
#include "framework/bridge/Leaderboard.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JNumber.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"

namespace pelta {

void Leaderboard::SetData(const std::optional<std::vector<String>>& lines) {
    if (!lines) {
        return;
    }
    std::vector<LeaderboardData> table;
    for (const String& line : *lines) {
        const std::vector<String> fields = StringUtil::Split(line, u"\t");
        LeaderboardData& row = table.emplace_back();
        row.Id = JInteger::ParseInt(At(fields, 0));
        row.Key = At(fields, 1);
        // Short lines are fine: number and key alone make a ranking that is switched on and has no
        // title.
        row.Enable = fields.size() < 3 || JInteger::ParseInt(fields[2]) != 0;
        row.Title = fields.size() < 4 ? String() : fields[3];
    }
    // The table is replaced only after the last line, so a line that throws leaves the old one
    // whole. An empty list, unlike a missing one, clears it.
    leaderboards_ = std::move(table);
}

String Leaderboard::GetKey(int32_t index) {
    const bool known = index >= 0 && size_t(index) < leaderboards_.size();
    if (known && leaderboards_[size_t(index)].Enable) {
        return leaderboards_[size_t(index)].Key;
    }
    Log::Info(Text(u"Leaderboard.GetKey( ", index, u" )    [ERROR]",
                   known ? String(u"Flag Disable")
                         : Text(u"Array Over(", index, u"/", leaderboards_.size(), u")")));
    return String();
}

String Leaderboard::GetAllKey() {
    String keys;
    for (const LeaderboardData& row : leaderboards_) {
        if (row.Enable && !row.Key.empty()) {
            // With the keys a, b and c, of which b is switched off, this gives "a|c".
            keys += (keys.empty() ? u"" : u"|") + row.Key;
        }
    }
    Log::Info(Text(u"GetAllKey(", keys, u")"));
    return keys;
}

void Leaderboard::Send(int32_t index, int64_t score) {
    const String key = GetKey(index);
    // Empty for an index outside the table, a row switched off, or a row without a key.
    if (!key.empty()) {
        Log::Info(Text(u"Leaderboard.SendS( ", key, u" / ", score, u" )"));
        PeltaPlugin::SendScore(key, score);
    }
}

bool Leaderboard::StartRankingLoad() {
    const String keys = GetAllKey();
    if (!keys.empty()) {
        PeltaPlugin::StartRankingLoad(keys);
    }
    return !keys.empty();
}

int32_t Leaderboard::IsEndRankingLoad() {
    return PeltaPlugin::IsEndRankingLoad();
}
String Leaderboard::GetResultRankingLoad() {
    return PeltaPlugin::GetResultRankingLoad();
}
bool Leaderboard::IsLogin() {
    return PeltaPlugin::IsAuthenticateNativeUser();
}
void Leaderboard::Show() {
    PeltaPlugin::ShowScores();
}

} // namespace pelta
