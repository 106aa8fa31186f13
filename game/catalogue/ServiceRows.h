#pragma once

#include <vector>

#include "framework/core/Text.h"

namespace game {

// Rows of the tables that a build can bring along for achievements, rankings and rewards. This one has none.
// Each row is read from a line with tabs between its columns; a column that should be a number and isn't is
// an error.

struct BaseData {
    int32_t id_ = 0;
};

struct AchievementData : BaseData {
    AchievementData() = default;
    explicit AchievementData(pelta::StringView line);

    pelta::String achievementName_; // the service's key

    // Number, tab and key of each achievement that has a key.
    static std::vector<pelta::String> GetAchievementIds();
};

struct BonusData : BaseData {
    BonusData() = default;
    explicit BonusData(pelta::StringView line);

    int32_t sortNum_ = 0;
    pelta::String imgFileName_;
    int32_t imgIndex_ = 0; // the number in the picture's name
    int32_t type_ = 0, cost_ = 0;
    pelta::String title_, text_;
    std::vector<int32_t> conditions_;
    bool haveFlag_ = false, isKongoDraw_ = false;

    static int32_t GetSkinImgId(pelta::StringView name);
};

struct EventMessageData : BaseData {
    EventMessageData() = default;
    explicit EventMessageData(pelta::StringView line);

    pelta::String tag_;
    int32_t type_ = 0;
    pelta::String text_;
};

// A ranking, with the best result that the game has reported to it.
struct LeaderboardData : BaseData {
    LeaderboardData() = default;
    explicit LeaderboardData(pelta::StringView line);

    pelta::String bordName_; // the service's key
    int32_t sortNum_ = 0;
    bool flag_ = false; // it is open

    pelta::String gameNameSave_;
    int32_t gameHiScoreSave_ = -1; // -1: there is none
    int32_t gameYearSave_ = -1, gameMonSave_ = -1, gameZyanruTypeSave_ = -1, gameNaiyoTypeSave_ = -1;

    // The result is kept unless the one before it was better, which is the lower one with `isSmall`. The
    // game's row gives date, genre and content; -1 for a result that belongs to no game.
    void SetSaveData(pelta::StringView gameName, int32_t score, int32_t gameIndex, bool isSmall);
    void SetSaveData(pelta::StringView gameName, int32_t score, int32_t year, int32_t month, int32_t zyanru,
                     int32_t naiyo);

    // A console's ranking by its catalogue number; null when it has none.
    static LeaderboardData* GetHardLeaderbordData(int32_t hardId);
    static int32_t GetLeaderbordId(pelta::StringView bordName); // -1: there is none
    // A line for each ranking, as the service takes them; sorted for a number other than 0.
    static std::vector<pelta::String> GetLeaderbordId(int32_t sort);
};

struct MissionData : BaseData {
    MissionData() = default;
    explicit MissionData(pelta::StringView line);

    pelta::String title_;
    pelta::String missionDetailTalkTag_; // the talk that explains it
    int32_t rewardBanana_ = 0;
};

struct ServiceTables {
    static inline std::vector<AchievementData> achievementDatas_;
    static inline std::vector<BonusData> bonusDatas_;
    static inline std::vector<EventMessageData> eventMsgDatas_;
    static inline std::vector<LeaderboardData> leaderbordDatas_;
    static inline std::vector<MissionData> missionData_;
};

} // namespace game
