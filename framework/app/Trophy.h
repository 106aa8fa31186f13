#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The achievements and the points that they are worth. A number that isn't in the table is a range error;
// without a table nothing is unlocked, and the log says so. UI thread only.
class Trophy {
public:
    static constexpr int32_t TROPHY_GRADE_BRONZE = 0, TROPHY_GRADE_SILVER = 1, TROPHY_GRADE_GOLD = 2,
                             TROPHY_GRADE_PLATINUM = 3, TROPHY_GRADE_MAX = 4;

    struct TrophyData {
        int32_t Id = 0;
        int32_t Grade = TROPHY_GRADE_BRONZE;
        bool Hide = false; // until it is unlocked
        String Title, Explain;
        int64_t GetDate = -1; // when it was unlocked, by the device's clock; -1: not yet

        // From a line of the table: number, grade, "1" for a hidden one, title and description, with tabs
        // between them.
        void Load(StringView line);
    };

    // The platform's achievement service.
    static void Initialise();
    static void Terminate();

    // Makes a new table of so many bronze trophies; none for less than one.
    static void SetData(int32_t trophyMax);
    static std::vector<TrophyData>& GetData() { return trophies_; }
    // One number of points for each grade, or the old ones stay.
    static void SetPoints(std::span<const int32_t> points);

    // The time of an earlier unlocking stays. The platform is told again unless once is enough.
    static void Unlock(int32_t trophyId, bool checkOnetime);
    static void Lock(int32_t trophyId);
    static void Clear(); // locks all
    static bool IsUnlock(int32_t trophyId);
    static int32_t GetGradePoint(int32_t grade);
    // What the trophy adds to the total, and the total.
    static int32_t GetUnlockPoint(int32_t trophyId);
    static int32_t GetUnlockPoint();

    // The names under which a desktop store knows the trophies, by their numbers.
    static void StartAchievementSystem(std::vector<String> achievementIds) {
        achievementIds_ = std::move(achievementIds);
    }
    static std::optional<String> GetAchievementId(int32_t trophyId);

private:
    static bool HasData(StringView asked, int32_t trophyId);
    static TrophyData* Find(StringView asked, int32_t trophyId);

    static inline std::vector<TrophyData> trophies_;
    static inline std::array<int32_t, TROPHY_GRADE_MAX> trophyPoints_{3, 6, 18, 36};
    static inline std::vector<String> achievementIds_;
};

} // namespace pelta
