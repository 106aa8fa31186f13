/*
 * Reads the tables of achievements, bonuses, event messages, rankings and missions from lines
 * whose columns are parted by tabs, and answers questions about them. Each constructor takes its
 * columns by position, so the order in the text is fixed. The static functions search the lists in
 * ServiceTables, which have to be filled before. A ranking also keeps the best score so far,
 * together with facts about the game that earned it.
 */
#include "game/catalogue/ServiceRows.h"

#include <algorithm>

#include "framework/core/JNumber.h"
#include "framework/core/StringUtil.h"
#include "game/state/ClockState.h"
#include "game/state/GameState.h"

namespace game {

namespace {

using pelta::String;
using pelta::StringView;

class Columns {
public:
    explicit Columns(StringView line) : columns_(pelta::StringUtil::Split(line, u"\t")) {}
    // The reference is good only as long as this object, which lives no longer than the
    // constructor that reads from it; the members keep copies.
    const String& Text(int32_t column) const { return pelta::At(columns_, column); }
    int32_t Number(int32_t column) const { return pelta::JInteger::ParseInt(Text(column)); }
    // Only this one sign means yes; an empty column or any other text means no.
    bool Flag(int32_t column) const { return Text(column) == u"〇"; }

private:
    std::vector<String> columns_;
};

} // namespace

AchievementData::AchievementData(StringView line) {
    const Columns columns(line);
    id_ = columns.Number(0);
    achievementName_ = columns.Text(1);
}

std::vector<String> AchievementData::GetAchievementIds() {
    constexpr StringView PREFIX = u"qj008A_"; // begins every key; alone, it stands for none
    std::vector<String> ids;
    for (const AchievementData& row : ServiceTables::achievementDatas_) {
        if (row.achievementName_ != PREFIX) {
            // Number and key go out as one text with a tab between them, so the receiver has to
            // split it again.
            ids.push_back(pelta::Text(row.id_, u'\t', row.achievementName_));
        }
    }
    return ids;
}

BonusData::BonusData(StringView line) {
    const Columns columns(line);
    id_ = columns.Number(0);
    sortNum_ = columns.Number(1);
    imgFileName_ = columns.Text(2);
    // Needs the file name from the line above, so the two can't change places.
    imgIndex_ = GetSkinImgId(imgFileName_);
    type_ = columns.Number(3);
    cost_ = columns.Number(4);
    title_ = columns.Text(5);
    text_ = columns.Text(6);
    // A list within a column: commas part its numbers, while tabs part the columns.
    conditions_ = pelta::StringUtil::SplitIntegers(columns.Text(7), u",");
    haveFlag_ = columns.Flag(8);
    isKongoDraw_ = columns.Flag(9);
}

int32_t BonusData::GetSkinImgId(StringView name) {
    String digits(name);
    // Digits are joined wherever they stand, so "a1b2.png" gives 12, and leading zeros are lost:
    // "skin_007" gives 7.
    std::erase_if(digits, [](char16_t unit) { return unit < u'0' || unit > u'9'; });
    return pelta::JInteger::ParseInt(digits);
}

EventMessageData::EventMessageData(StringView line) {
    const Columns columns(line);
    tag_ = columns.Text(0);
    type_ = columns.Number(1);
    text_ = columns.Text(2);
}

LeaderboardData::LeaderboardData(StringView line) {
    const Columns columns(line);
    id_ = columns.Number(0);
    bordName_ = columns.Text(1);
    sortNum_ = columns.Number(2);
    flag_ = columns.Flag(3);
}

void LeaderboardData::SetSaveData(StringView gameName, int32_t score, int32_t gameIndex, bool isSmall) {
    // -1 means that there is no score. The first score is thus taken without a comparison, and
    // passing -1 always overwrites what was saved.
    const bool compares = score != -1 && gameHiScoreSave_ != -1;
    // With 500 saved, 400 is turned down and 600 kept; where small is good, it is the other way
    // round. An equal score passes and replaces the older game.
    if (compares && (isSmall ? score > gameHiScoreSave_ : score < gameHiScoreSave_)) {
        return;
    }
    // Without a game there is nothing to look up, and -1 fills the four facts about it.
    if (gameIndex == -1) {
        SetSaveData(gameName, score, -1, -1, -1, -1);
        return;
    }
    // Date, genre and content are copied from the game's row, so the record doesn't depend on that
    // row later.
    const int32_t day = GameState::GameDay[gameIndex];
    SetSaveData(gameName, score, ClockState::Year(day), ClockState::Month(day),
                GameState::GameZyanru[gameIndex], GameState::GameNaiyo[gameIndex]);
}

void LeaderboardData::SetSaveData(StringView gameName, int32_t score, int32_t year, int32_t month,
                                  int32_t zyanru, int32_t naiyo) {
    // Writes without comparing; a caller that wants to keep the better score uses the other
    // SetSaveData.
    gameNameSave_ = gameName;
    gameHiScoreSave_ = score;
    gameYearSave_ = year;
    gameMonSave_ = month;
    gameZyanruTypeSave_ = zyanru;
    gameNaiyoTypeSave_ = naiyo;
}

LeaderboardData* LeaderboardData::GetHardLeaderbordData(int32_t hardId) {
    // Three rankings that belong to no console come first; two consoles have none.
    if (hardId == 22 || hardId == 23) {
        return nullptr;
    }
    std::vector<LeaderboardData>& rows = ServiceTables::leaderbordDatas_;
    // Consoles 0 to 21 are in rows 3 to 24. The two without a ranking leave no gap, so console 24
    // follows in row 25, which is its number plus 1.
    const int32_t row = hardId < 24 ? hardId + 3 : hardId + 1;
    // Points into the list itself, so that a score can be saved there. Adding rows to the list can
    // make the pointer invalid.
    return row >= 0 && row < int32_t(rows.size()) ? &rows[size_t(row)] : nullptr;
}

int32_t LeaderboardData::GetLeaderbordId(StringView bordName) {
    const std::vector<LeaderboardData>& rows = ServiceTables::leaderbordDatas_;
    // The first row of that name counts; -1 says that there is none.
    const auto row = std::ranges::find(rows, bordName, &LeaderboardData::bordName_);
    return row == rows.end() ? -1 : row->id_;
}

std::vector<String> LeaderboardData::GetLeaderbordId(int32_t sort) {
    // A copy is sorted, because GetHardLeaderbordData finds rankings by their place in the
    // original list.
    std::vector<LeaderboardData> rows = ServiceTables::leaderbordDatas_;
    if (sort != 0) {
        // Stable, so rankings with the same sort number stay in the order of the table. With 0 for
        // `sort`, that order is kept throughout.
        std::ranges::stable_sort(rows, {}, &LeaderboardData::sortNum_);
    }
    std::vector<String> lines;
    for (const LeaderboardData& row : rows) {
        lines.push_back(pelta::Text(row.id_, u'\t', row.bordName_, u'\t', row.flag_ ? u"1" : u"0"));
    }
    return lines;
}

MissionData::MissionData(StringView line) {
    const Columns columns(line);
    id_ = columns.Number(0);
    title_ = columns.Text(1);
    missionDetailTalkTag_ = columns.Text(2);
    rewardBanana_ = columns.Number(3);
}

} // namespace game
