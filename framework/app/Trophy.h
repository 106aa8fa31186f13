#pragma once

#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The achievements and the points that they are worth. UI thread only.
class Trophy {
public:
    static constexpr int32_t TROPHY_GRADE_BRONZE = 0, TROPHY_GRADE_SILVER = 1, TROPHY_GRADE_GOLD = 2, TROPHY_GRADE_PLATINUM = 3;

    struct TrophyData {
        int32_t Id = 0;
        int32_t Grade = TROPHY_GRADE_BRONZE;
        bool Hide = false; // until it is unlocked
        String Title, Explain;
        int64_t GetDate = -1; // when it was unlocked, by the device's clock; -1: not yet

        // From a line of the table: number, grade, "1" for a hidden one, title and description, with tabs between them.
        void Load(StringView line);
    };

    static void SetData(std::vector<TrophyData> trophies) { trophies_ = std::move(trophies); }
    static const std::vector<TrophyData>& GetData() { return trophies_; }
    // Keeps the time of an earlier one. A number that isn't in the table is a range error.
    static void Unlock(int32_t trophyId);
    static bool IsUnlock(int32_t trophyId);
    static int32_t GetGradePoint(int32_t grade);
    static int32_t GetUnlockPoint(); // of all that are unlocked

private:
    static inline std::vector<TrophyData> trophies_;
};

} // namespace pelta
