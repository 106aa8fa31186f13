#include "framework/app/Trophy.h"

#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/JNumber.h"
#include "framework/core/JSystem.h"
#include "framework/core/StringUtil.h"
#include "framework/core/Types.h"

namespace pelta {

void Trophy::TrophyData::Load(StringView line) {
    std::vector<String> fields = StringUtil::Split(line, u"\t");
    Id = JInteger::ParseInt(fields.at(0));
    if (fields.size() >= 5) {
        Grade = JInteger::ParseInt(fields[1]);
        GetGradePoint(Grade);
        Hide = fields[2] == u"1";
        Title = fields[3];
        Explain = fields[4];
    }
}

void Trophy::Unlock(int32_t trophyId) {
    TrophyData& trophy = At(trophies_, trophyId);
    if (trophy.GetDate == -1) {
        trophy.GetDate = JSystem::CurrentTimeMillis();
        PeltaPlugin::TrophyUnlock(trophyId);
    }
}

bool Trophy::IsUnlock(int32_t trophyId) { return At(trophies_, trophyId).GetDate != -1; }

int32_t Trophy::GetGradePoint(int32_t grade) {
    constexpr std::array<int32_t, 4> Points{3, 6, 18, 36};
    return At(Points, grade);
}

int32_t Trophy::GetUnlockPoint() {
    int32_t points = 0;
    for (const TrophyData& trophy : trophies_) {
        points += trophy.GetDate != -1 ? GetGradePoint(trophy.Grade) : 0;
    }
    return points;
}

} // namespace pelta
