/*
 * Carries out one request about other players on a worker and leaves the answer in the job's own
 * fields. Run logs in if needed, publishes the player's entry if there is one, and then searches,
 * ranks or visits according to threadType. The rows that come back are turned into UserRecords by
 * the helpers at the top. Failures leave Run as exceptions, except for a damaged entry in the
 * list, which is skipped.
 */
#include "game/online/MatchJob.h"

#include "framework/core/Config.h"
#include "framework/core/JNumber.h"
#include "framework/core/JRandom.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StringUtil.h"
#include "framework/online/ReceivedPicture.h"
#include "framework/resources/Image.h"
#include "game/online/PeltaService.h"

namespace game {

using namespace pelta;

namespace {

String OfThisGame() {
    return Text(u"pid=", Config::PID, u",ban=0,is_alive=1");
}

// What players have typed is nobody's to translate.
String Name(const String& typed) {
    // An empty name gets no mark, since ReadPlaces tells a missing name by its being empty.
    return typed.empty() ? typed : typed + u"\b";
}

UserRecord ReadUser(const GameDataRecord& row) {
    UserRecord user;
    user.friendId = row.GetFriendId();
    user.number = row.GetNumber();
    user.innName = Name(row.GetString(u"s0"));
    user.name = Name(row.GetString(u"t_user.name"));
    return user;
}

// What the list has of somebody: "year,month,week,money", and a picture.
UserRecord ReadListed(const GameDataRecord& row) {
    UserRecord user = ReadUser(row);
    user.visitor = row.TryGetInteger(u"v1").value_or(0);
    user.country = row.GetString(u"country");
    const std::vector<String> progress = StringUtil::Split(row.GetString(u"s1"), u",");
    // The order is the one that Publish writes: "2,3,1,5000000" is year 2, month 3, week 1 and
    // 5,000,000 円. If a number can't be parsed, the exception ends this entry and FindUsers goes
    // on with the next.
    user.year = JInteger::ParseInt(At(progress, 0));
    user.month = JInteger::ParseInt(At(progress, 1));
    user.week = JInteger::ParseInt(At(progress, 2));
    user.money = JLong::ParseLong(At(progress, 3));
    // A missing or empty picture leaves image null, and the list then shows a bare plate.
    if (const std::optional<Bytes> picture = row.GetData(u"d0"); picture && !picture->empty()) {
        user.image = LoadReceivedPicture(*picture);
    }
    return user;
}

std::vector<UserRecord> ReadPlaces(std::span<const GameDataRecord> rows) {
    std::vector<UserRecord> users;
    for (const GameDataRecord& row : rows) {
        UserRecord& user = users.emplace_back(ReadUser(row));
        user.visitor = row.TryGetInteger(u"v0").value_or(0);
        user.rank = row.TryGetInteger(u"_rank").value_or(0);
        if (user.name.empty()) {
            user.name = u"--";
        }
    }
    return users;
}

} // namespace

void MatchJob::Run() {
    PeltaService& client = PeltaService::GetInstance();
    // The requests below need a login, which may not have happened yet when the screen opens.
    if (!client.IsLogin()) {
        client.ConnectLogin(true, false);
    }
    if (upload) {
        Publish(*upload);
        // Reached only if Publish didn't throw. Otherwise the form keeps the picture and sends it
        // with the next request.
        uploaded = true;
    }
    threadType == THTYPE_MATCHING ? FindUsers() : threadType == THTYPE_RANKING ? FindRanking() : Visit();
}

void MatchJob::Publish(const OwnEntry& entry) {
    const UserRecord& user = entry.User;
    GameDataRecord row(0, true);
    row.Add(u"v0", int64_t(user.year));
    row.Add(u"s0", user.innName);
    // ReadListed takes this text apart by position, so the order of the four values must stay the
    // same on both sides.
    row.Add(u"s1", Text(user.year, u",", user.month, u",", user.week, u",", user.money));
    row.Add(u"d0", entry.Picture);
    row.Add(u"d1", entry.Game);
    row.Add(u"is_alive", int64_t(1));
    PeltaBase::ConnectGameData(row);
}

void MatchJob::FindUsers() {
    constexpr int32_t Range = 5; // years
    // The first request asks for few columns, to find candidates without loading their pictures.
    // For a game in year 7 the bounds are 2 and 12.
    std::vector<GameDataRecord> found =
        PeltaBase::ConnectGameDataSearch(u"friendid,number,v0", OfThisGame() + u",reg_friend=1", {}, u"v0",
                                         year, year - Range, year + Range, u"50,50", 2);
    const int32_t self = PeltaService::GetInstance().GetFriendIdInt();
    // The player's own row can match the search too and must not be offered for a visit.
    std::erase_if(found, [self](const GameDataRecord& row) { return row.GetFriendId() == self; });

    std::vector<GameDataRecord> chosen;
    // Draws up to three rows at random. A drawn row is erased, so nobody is listed twice, and with
    // fewer candidates the loop ends early.
    for (JRandom random; !found.empty() && chosen.size() < USER_MAX;) {
        const auto row = found.begin() + random.NextInt(int32_t(found.size()));
        GameDataRecord& wanted = chosen.emplace_back(row->GetFriendId(), row->GetNumber(), true);
        // The costly columns are asked for just the chosen rows.
        for (const StringView column : {u"v1", u"s0", u"s1", u"d0", u"country", u"t_user.name"}) {
            wanted.Add(column);
        }
        // Comes last in the loop: the lines above still read from row, which erasing makes
        // invalid.
        found.erase(row);
    }
    for (const GameDataRecord& row : PeltaBase::ConnectGameData(chosen)) {
        try {
            userList.push_back(ReadListed(row));
        } catch (const std::exception& damaged) {
            Log::Info(u"another player's entry", damaged); // it doesn't keep the others away
        }
    }
}

void MatchJob::FindRanking() {
    const GameDataRequests::Ranking ranking = PeltaBase::ConnectGameDataRanking(
        PeltaService::GetInstance().GetFriendId(), u"friendid,number,v0,t_user.name,s0", OfThisGame(), u"v0",
        Text(TOPRANK_MAX), true);
    userList = ReadPlaces(ranking.Top);
    self = ReadPlaces(ranking.Self);
}

void MatchJob::Visit() {
    // The row is named by the two numbers that the list brought along in dlUser. One request both
    // raises the count and fetches the game.
    GameDataRecord row(dlUser.friendId, dlUser.number, true);
    row.Add(u"v1", u"v1+1"); // the server counts
    row.Add(u"d1");
    row.Add(u"v1");
    std::optional<Bytes> record = PeltaBase::ConnectGameData(row).GetData(u"d1");
    if (!record || record->empty()) {
        throw IOException(u"whoever is visited has no game there");
    }
    // Set after the check, so when Run returns normally from a visit there is a game that isn't
    // empty.
    game = std::move(*record);
}

} // namespace game
