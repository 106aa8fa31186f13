/*
 * Translates places in a table into the service's keys and reports progress under them through
 * PeltaPlugin. SetData comes first: with an empty table GetKey finds nothing and Unlock reports
 * nothing. GetDate remembers what was completed; Unlock sets it, while ResetAll and a new table
 * start again at -1.
 */
#include "framework/bridge/Achievement.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JNumber.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"

namespace pelta {

void Achievement::SetData(const std::optional<std::vector<String>>& lines) {
    if (!lines) {
        return;
    }
    // Built aside, so that an exception from a line leaves the old table whole.
    std::vector<AchievementData> table;
    for (const String& line : *lines) {
        const std::vector<String> fields = StringUtil::Split(line, u"\t");
        // A line of 7, a tab and abc becomes Id 7 with Key abc.
        table.push_back({.Id = JInteger::ParseInt(At(fields, 0)), .Key = At(fields, 1)});
    }
    achievements_ = std::move(table);
}

String Achievement::GetKey(int32_t index) {
    if (index >= 0 && size_t(index) < achievements_.size()) {
        return achievements_[size_t(index)].Key;
    }
    Log::Info(Text(u"Achievement.GetKey( ", index, u" )    [ERROR]Array Over(", index, u"/",
                   achievements_.size(), u")"));
    return String();
}

int32_t Achievement::GetUnlockPoint(int32_t index) {
    if (achievements_.empty()) {
        Log::Info(Text(u"Achievement._getUnlockPoint(", index, u")    [ERROR]Not Set Data"));
    }
    return 0;
}

void Achievement::Unlock(int32_t index, int32_t progress, bool checkOnetime) {
    const String key = GetKey(index);
    // Covers an index outside the table as well as a row without a key. After this the index is
    // valid for the access below.
    if (key.empty()) {
        return;
    }
    AchievementData& achievement = achievements_[size_t(index)];
    if (checkOnetime && achievement.GetDate != -1) {
        Log::Info(Text(u"Achievement.Unlock( ", key, u" )    ALREADY"));
        return;
    }
    // 130 becomes 100 and so counts as complete. Later reports leave the first date as it is.
    progress = std::clamp(progress, 0, 100);
    if (progress == 100 && achievement.GetDate == -1) {
        achievement.GetDate = JSystem::CurrentTimeMillis();
    }
    Log::Info(Text(u"Achievement.Unlock( ", key, u" / ", progress, u" )"));
    PeltaPlugin::AchievementSend(key, progress);
}

void Achievement::ResetAll() {
    for (AchievementData& achievement : achievements_) {
        achievement.GetDate = -1;
    }
    PeltaPlugin::AchievementResetAll();
}

bool Achievement::IsLogin() {
    return PeltaPlugin::IsAuthenticateNativeUser();
}
void Achievement::Show() {
    PeltaPlugin::AchievementShow();
}
void Achievement::LoadAll() {
    PeltaPlugin::AchievementLoad();
}

} // namespace pelta
