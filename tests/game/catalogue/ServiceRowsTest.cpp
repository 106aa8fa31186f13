/*
 * Checks the rows behind bonuses, missions, achievements and leaderboards. A row is built from one
 * line of text with tabs between its columns, and the lookups search the static tables of
 * ServiceTables, which the tests fill themselves. A leaderboard row also keeps the best result so
 * far, together with the game that reached it.
 */
#include "game/catalogue/ServiceRows.h"

#include <gtest/gtest.h>

#include "framework/bridge/Leaderboard.h"
#include "framework/core/Exception.h"
#include "game/saves/AppData.h"
#include "game/state/GameState.h"

namespace game {
namespace {

TEST(ServiceRowsTest, ReadsTheColumnsOfALine) {
    const BonusData bonus(u"3\t12\tskin_007.png\t2\t500\t金の帽子\tよく似合う\t4, ,6\t〇\t");
    EXPECT_EQ(bonus.id_, 3);
    // The number is taken from the picture's name: skin_007.png gives 7. A bare number will do
    // too, as in the line with "1" below, but a name without digits throws.
    EXPECT_EQ(bonus.imgIndex_, 7);
    EXPECT_EQ(bonus.text_, u"よく似合う");
    // The blank entry in "4, ,6" is dropped and doesn't become a 0.
    EXPECT_EQ(bonus.conditions_, (std::vector<int32_t>{4, 6}));
    EXPECT_TRUE(bonus.haveFlag_);
    EXPECT_FALSE(bonus.isKongoDraw_);
    // Here the 〇 stands in the last column, one further than above, and the list of conditions is
    // empty.
    EXPECT_TRUE(BonusData(u"3\t12\t1\t2\t500\ta\tb\t\t\t〇").conditions_.empty());
    EXPECT_THROW(BonusData(u"3\t12\tskin.png\t2\t500\ta\tb\t\t\t"), pelta::FormatException);
    EXPECT_THROW(MissionData(u"1\t題"), pelta::IndexOutOfRangeException);
}

TEST(ServiceRowsTest, ListsWhatTheServicesKnow) {
    ServiceTables::achievementDatas_ = {AchievementData(u"1\tqj008A_first"), AchievementData(u"2\tqj008A_")};
    // The second achievement has nothing after the underscore and is left out.
    EXPECT_EQ(AchievementData::GetAchievementIds(), (std::vector<pelta::String>{u"1\tqj008A_first"}));

    ServiceTables::leaderbordDatas_ = {LeaderboardData(u"10\tsales\t2\t〇"),
                                       LeaderboardData(u"11\tfunds\t1\t")};
    EXPECT_EQ(LeaderboardData::GetLeaderbordId(u"funds"), 11);
    EXPECT_EQ(LeaderboardData::GetLeaderbordId(u"other"), -1);
    // The last number is the third column less 1: 2 becomes 1 and 1 becomes 0. With 0 the rows
    // keep the order of the table; with 1 they are sorted by that number.
    EXPECT_EQ(LeaderboardData::GetLeaderbordId(0),
              (std::vector<pelta::String>{u"10\tsales\t1", u"11\tfunds\t0"}));
    EXPECT_EQ(LeaderboardData::GetLeaderbordId(1),
              (std::vector<pelta::String>{u"11\tfunds\t0", u"10\tsales\t1"}));
    AppData::InitGamecenter();
    EXPECT_EQ(pelta::Leaderboard::GetKey(0), u"sales");
    EXPECT_EQ(pelta::Leaderboard::GetKey(1), u"") << "it isn't open";
}

TEST(ServiceRowsTest, FindsTheRankingOfAConsole) {
    ServiceTables::leaderbordDatas_.resize(27);
    // Turns the pointer found into a row number, and no row into -1.
    const auto row = [](int32_t console) {
        const LeaderboardData* found = LeaderboardData::GetHardLeaderbordData(console);
        return found ? int32_t(found - ServiceTables::leaderbordDatas_.data()) : -1;
    };
    // Consoles 0 and 21 are found three rows further on, at 3 and 24. Consoles 22 and 23 have no
    // ranking, and 24 follows at row 25.
    EXPECT_EQ(row(0), 3);
    EXPECT_EQ(row(21), 24);
    EXPECT_EQ(row(22), -1);
    EXPECT_EQ(row(23), -1);
    EXPECT_EQ(row(24), 25);
    EXPECT_EQ(row(26), -1);
}

TEST(ServiceRowsTest, KeepsTheBestResult) {
    // Day 53 is one year of 48 and 5 days more. At 4 days a month that lies in the second month of
    // the second year, as checked below.
    GameState::GameDay[1] = 53;
    GameState::GameZyanru[1] = 4;
    LeaderboardData ranking;
    // The third argument is the game's row, or -1 for none, and the last one says whether the
    // smaller result wins.
    ranking.SetSaveData(u"一作目", 100, -1, false);
    ranking.SetSaveData(u"二作目", 99, 1, false);
    EXPECT_EQ(ranking.gameNameSave_, u"一作目");
    // An equal result replaces the older one.
    ranking.SetSaveData(u"三作目", 100, 1, false);
    EXPECT_EQ(ranking.gameNameSave_, u"三作目");
    EXPECT_EQ(ranking.gameYearSave_, 2);
    EXPECT_EQ(ranking.gameMonSave_, 2);
    EXPECT_EQ(ranking.gameZyanruTypeSave_, 4);
    // Now the smaller result wins, so 101 doesn't replace 100, but 99 does.
    ranking.SetSaveData(u"四作目", 101, 1, true);
    EXPECT_EQ(ranking.gameHiScoreSave_, 100);
    ranking.SetSaveData(u"五作目", 99, 1, true);
    EXPECT_EQ(ranking.gameHiScoreSave_, 99);
    ranking.SetSaveData(u"", -1, -1, true);
    EXPECT_EQ(ranking.gameHiScoreSave_, -1);
}

} // namespace
} // namespace game
