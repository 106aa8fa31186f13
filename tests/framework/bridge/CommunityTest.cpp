#include "framework/bridge/Achievement.h"
#include "framework/bridge/AppPlugin.h"
#include "framework/bridge/Leaderboard.h"
#include "framework/bridge/LobiManager.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/Exception.h"
#include "framework/storage/Encrypter.h"
#include "platform/device/JavaClass.h"
#include "platform/engine/Headless.h"
#include "tests/shared/TemporaryHome.h"

namespace pelta {
namespace {

using CommunityTest = platform::HomeTest;

TEST_F(CommunityTest, AnAchievementIsDatedWhenItIsComplete) {
    platform::Headless device;
    device.Open([] { return std::make_unique<platform::Application>(); });
    Achievement::Unlock(0, 100, false); // before there is a table
    Achievement::SetData({{u"7\tfirst", u"8\t second "}});
    std::vector<Achievement::AchievementData>& table = Achievement::GetData();
    EXPECT_EQ(Achievement::GetKey(1), u"second");
    EXPECT_EQ(Achievement::GetKey(2), u"");
    Achievement::Unlock(1, 99, false);
    Achievement::Unlock(2, 100, false);
    Achievement::Unlock(-1, 100, false);
    EXPECT_EQ(table[1].GetDate, -1);
    Achievement::Unlock(1, 150, false);
    const int64_t date = table[1].GetDate;
    EXPECT_GT(date, 0);
    device.Frames(1, 1);
    Achievement::Unlock(1, 100, false);
    EXPECT_EQ(table[1].GetDate, date);
    EXPECT_THROW(Achievement::SetData({{u"9\tthird", u"x"}}), Exception);
    Achievement::SetData(std::nullopt);
    EXPECT_EQ(Achievement::GetKey(1), u"second");
    Achievement::ResetAll();
    EXPECT_EQ(table[1].GetDate, -1);
}

TEST_F(CommunityTest, OnlyEnabledLeaderboardsAreAskedFor) {
    EXPECT_FALSE(Leaderboard::StartRankingLoad());
    Leaderboard::SetData({{u"3\ta\t0", u"4\tb", u"5\t", u"6\tc\t7\tTitle"}});
    EXPECT_EQ(Leaderboard::GetAllKey(), u"b|c");
    EXPECT_EQ(Leaderboard::GetKey(0), u"");
    EXPECT_EQ(Leaderboard::GetData()[3].Title, u"Title");
    EXPECT_TRUE(Leaderboard::StartRankingLoad());
    EXPECT_EQ(Leaderboard::IsEndRankingLoad(), Leaderboard::RESULT_CONNECTING);
}

struct Community : LobiManager {
    bool global = true;
    std::vector<std::vector<int64_t>> GetScoreList() const override { return {{10, 20}, {}}; }
    bool IsGlobal() const override { return global; }
};

std::string told; // in the order that it happened

TEST_F(CommunityTest, TheCommunityGetsThePlayersScores) {
    setenv("LC_ALL", "de_AT.UTF-8", 1);
    Config::PID = 8;
    LobiManager::SaveClient.Regist([] {
        told += "saved ";
        throw InvalidOperationException(u"not in the middle of a screen"); // from which players come
    });
    platform::JavaClass::Add(platform::JavaObject(
        "pelta.android.plugin.Utility",
        {platform::Java(
            "launchLobi", +[](const std::string& action, const std::string& data) {
                told += std::to_string(IntentUtil::UnpackReceivedData(ToUtf16(data)).size());
                throw platform::Error("It doesn't start."); // which the game survives
                return true;
            })}));
    Community community;
    EXPECT_EQ(community.WriteSendData(LobiManager::TYPE_CHAT, -1),
              (Bytes{0, 0, 0, 8, 255, 255, 255, 255, 255, 255, 255, 255}));
    community.Open(LobiManager::TYPE_RANKING, 5);
    EXPECT_EQ(told, "saved 40");
    community.global = false;
    community.Open(LobiManager::TYPE_RANKING, 5);
    EXPECT_EQ(told, "saved 40");
}

TEST_F(CommunityTest, OnlyStoredPurchasesCanBeDeleted) {
    platform::Headless device;
    device.Open([] { return std::make_unique<platform::Application>(); });
    AppPlugin::Init(1, false);
    device.AnswerDialog(1);
    EXPECT_EQ(AppPlugin::ShowPurchaseLog(u"Log", 2, u"a\nb", true), 1);
    device.AnswerDialog(0);
    EXPECT_EQ(AppPlugin::ShowPurchaseLog(u"Log", 2, u"a\nb", false), 0);
    EXPECT_EQ(device.Shown().back(), "Log (2)\na\nb\n[OK]");
    AppPlugin::Finish();
}

} // namespace
} // namespace pelta
