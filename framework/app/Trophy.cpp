/*
 * Keeps a table of trophies with the time at which each was unlocked, and passes unlockings on to
 * the platform. SetData must come first, as the lookups go through Find, which takes a trophy's
 * position in the table and not its Id field. The points by grade and the achievement names are
 * kept apart from the table and can be set without it.
 */
#include "framework/app/Trophy.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JNumber.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"

namespace pelta {

void Trophy::TrophyData::Load(StringView line) {
    std::vector<String> fields = StringUtil::Split(line, u"\t");
    Id = JInteger::ParseInt(At(fields, 0));
    // A line with fewer fields changes only the number.
    if (fields.size() >= 5) {
        Grade = JInteger::ParseInt(fields[1]);
        // Called only for its range check, so that a wrong grade shows up on loading and not when
        // points are added up.
        GetGradePoint(Grade);
        Hide = fields[2] == u"1";
        Title = fields[3];
        Explain = fields[4];
    }
}

void Trophy::Initialise() {
    PeltaPlugin::TrophyInitialise();
}
void Trophy::Terminate() {
    PeltaPlugin::TrophyTerminate();
}

void Trophy::SetData(int32_t trophyMax) {
    if (trophyMax < 1) {
        return;
    }
    // This drops all unlock times and makes pointers from Find invalid. With less than 1 the old
    // table stays.
    trophies_.assign(size_t(trophyMax), {});
    for (int32_t i = 0; i < trophyMax; i++) {
        trophies_[size_t(i)].Id = i;
    }
}

void Trophy::SetPoints(std::span<const int32_t> points) {
    if (points.size() != trophyPoints_.size()) {
        Log::Info(Text(u"Trophy.SetPoints[ERROR]    points.Length = ", points.size(), u"(MISMATCH)"));
        return;
    }
    std::copy(points.begin(), points.end(), trophyPoints_.begin());
}

bool Trophy::HasData(StringView asked, int32_t trophyId) {
    if (trophies_.empty()) {
        Log::Info(Text(u"Trophy.", asked, u'(', trophyId, u")    [ERROR]Not Set Data"));
    }
    return !trophies_.empty();
}

Trophy::TrophyData* Trophy::Find(StringView asked, int32_t trophyId) {
    return HasData(asked, trophyId) ? &At(trophies_, trophyId) : nullptr;
}

void Trophy::Unlock(int32_t trophyId, bool checkOnetime) {
    TrophyData* trophy = Find(u"Unlock", trophyId);
    if (!trophy) {
        return;
    }
    const bool already = trophy->GetDate != -1;
    Log::Info(Text(u"Trophy.Unlock(", trophyId, already && checkOnetime ? u")    ALREADY" : u")"));
    if (!already) {
        trophy->GetDate = JSystem::CurrentTimeMillis();
    }
    // A first unlocking is always reported. A repeated one is reported only if checkOnetime is
    // false, and keeps its first time.
    if (!already || !checkOnetime) {
        PeltaPlugin::TrophyUnlock(trophyId);
    }
}

void Trophy::Lock(int32_t trophyId) {
    if (TrophyData* trophy = Find(u"Lock", trophyId)) {
        // Only the table changes here; the platform isn't told.
        trophy->GetDate = -1;
    }
}

void Trophy::Clear() {
    for (TrophyData& trophy : trophies_) {
        trophy.GetDate = -1;
    }
}

bool Trophy::IsUnlock(int32_t trophyId) {
    const TrophyData* trophy = Find(u"IsUnlock", trophyId);
    return trophy && trophy->GetDate != -1;
}

int32_t Trophy::GetGradePoint(int32_t grade) {
    return At(trophyPoints_, grade);
}

int32_t Trophy::GetUnlockPoint(int32_t trophyId) {
    const TrophyData* trophy = Find(u"_getUnlockPoint", trophyId);
    return trophy && trophy->GetDate != -1 ? GetGradePoint(trophy->Grade) : 0;
}

int32_t Trophy::GetUnlockPoint() {
    int32_t points = 0;
    if (!HasData(u"_getUnlockPoint", -1)) {
        return points;
    }
    // With the default points, an unlocked bronze and an unlocked gold trophy give 3 + 18 = 21.
    for (const TrophyData& trophy : trophies_) {
        points += trophy.GetDate != -1 ? GetGradePoint(trophy.Grade) : 0;
    }
    return points;
}

std::optional<String> Trophy::GetAchievementId(int32_t trophyId) {
    // An empty name counts as unknown, just like a number outside the list. The sign is checked
    // before the cast, which would turn -1 into a huge index.
    const bool known = trophyId >= 0 && size_t(trophyId) < achievementIds_.size() &&
                       !achievementIds_[size_t(trophyId)].empty();
    return known ? std::optional(achievementIds_[size_t(trophyId)]) : std::nullopt;
}

} // namespace pelta
