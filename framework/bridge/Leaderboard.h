#pragma once

#include <optional>
#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The game's rankings, by their place in the table, as the platform's service knows them. Nothing is sent to
// what isn't in the table or is switched off, and the log says so. UI thread only.
class Leaderboard {
public:
    struct LeaderboardData {
        int32_t Id = 0;
        String Key; // the service's name for it
        String Title;
        int32_t Score = 0, Ranking = 0;
        int64_t Date = -1;
        bool Enable = true;
    };

    // A line for each ranking, with tabs between: number, key, and, where they are wanted, 0 for one that is
    // switched off, and a title. Without lines, the old table stays.
    static void SetData(const std::optional<std::vector<String>>& lines);
    static std::vector<LeaderboardData>& GetData() { return leaderboards_; }
    static String GetKey(int32_t index);
    static String GetAllKey(); // "key|key"

    static void Send(int32_t index, int64_t score);

    // Loads the player's places in all rankings; false when there is none to load. Loading ends with a
    // positive answer, whose result can then be read, or with one of the errors.
    static constexpr int32_t RESULT_CONNECTING = -1, RESULT_ERROR = -2,
                             RESULT_ERROR_OS = -3, // the device's system is too old
        RESULT_ERROR_NODATA = -4,                  // the player has no place yet
        RESULT_ERROR_CLOSE = -5;                   // the ranking isn't running
    static bool StartRankingLoad();
    static int32_t IsEndRankingLoad();
    static String GetResultRankingLoad();

    static bool IsLogin();
    static void Show();

private:
    static inline std::vector<LeaderboardData> leaderboards_;
};

} // namespace pelta
