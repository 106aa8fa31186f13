#pragma once

#include <optional>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The game's achievements, by their place in the table, as the platform's service knows them. What isn't in
// the table is reported to nobody, and the log says so. UI thread only.
class Achievement {
public:
    struct AchievementData {
        int32_t Id = 0;
        String Key;           // the service's name for it
        int64_t GetDate = -1; // when it was first complete, by the device's clock; -1: not yet
    };

    // A line for each achievement: number and key, with a tab between them. Without lines, the old table
    // stays.
    static void SetData(const std::optional<std::vector<String>>& lines);
    static std::vector<AchievementData>& GetData() { return achievements_; }
    static String GetKey(int32_t index);
    // Grades and points are a matter of trophies; here all have 0.
    static constexpr int32_t ACHIEVEMENT_GRADE_BRONZE = 0, ACHIEVEMENT_GRADE_SILVER = 1,
                             ACHIEVEMENT_GRADE_GOLD = 2, ACHIEVEMENT_GRADE_MAX = 3;
    static int32_t GetUnlockPoint(int32_t index = -1);

    // Reports percent. With checkOnetime, what is complete isn't reported again.
    static void Unlock(int32_t index, int32_t progress, bool checkOnetime);
    static void ResetAll();

    static bool IsLogin();
    static void Show();
    static void LoadAll();

private:
    static inline std::vector<AchievementData> achievements_;
};

} // namespace pelta
