/*
 * Keeps the player's friends: it asks the server for them, counts how long they have played and
 * stores the result. RefreshFriendList replaces the lists and then has CountPlayTime compare them
 * with friendHistory_, which feeds the sums in friSave_ and newFriendList_. UpdatePlayTime turns
 * these into offers of a bonus. The lists and the record are replaced on the UI thread, where
 * Write also packs them. Requests need a registered name, apart from the registration itself and
 * the fetching of the list.
 */
#include "game/online/FriendData.h"

#include "framework/bridge/AppPlugin.h"
#include "framework/core/JString.h"
#include "framework/core/JSystem.h"
#include "framework/core/Log.h"
#include "framework/core/StreamUtil.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"
#include "framework/online/ScriptQuery.h"
#include "game/online/FriendForm.h"
#include "game/view/FormManager.h"

namespace game {

using namespace pelta;

namespace {

// The record as it is stored. Its blobs are the history and the new friends.
SecureProperty NewRecord() {
    // Load starts from this record too, so without stored data the numbers are at their defaults
    // and both lists are empty.
    SecureProperty record;
    record.pros = std::vector<SecureProperty>();
    record.ints = std::vector<SecureInt>(FriendData::FRISAVEI_END);
    record.lngs = std::vector<SecureLong>();
    record.strs = std::vector<SecureString>(FriendData::FRISAVES_END);
    record.bins = std::vector<std::optional<Bytes>>(FriendData::FRISAVEB_END, Bytes());
    return record;
}

// A list after its length in 32 bits.
template <class T> Bytes Pack(const std::vector<T>& list) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, int32_t(list.size()));
    for (const T& entry : list) {
        entry.Serialize(stream);
    }
    return stream.ToByteArray();
}

template <class T> std::vector<T> Unpack(const std::optional<Bytes>& data) {
    std::vector<T> list;
    if (data && !data->empty()) {
        ByteArrayInputStream stream(*data);
        // A count of zero or less gives an empty list, as missing or empty data does.
        for (int32_t count = StreamUtil::ReadInt(stream); count > 0; --count) {
            list.emplace_back().Deserialize(stream);
        }
    }
    return list;
}

String Ask(StringView script, QueryParameters parameters = {}) {
    return JString::New(PeltaBase::Connect(ScriptQuery(Text(u"friend/", script), parameters)));
}

std::optional<Friend> ReadPlayer(StringView reply) {
    // An empty reply means that there is no such player.
    return reply.empty() ? std::nullopt : std::optional<Friend>(reply);
}

auto FindPlayer(auto& list, const Friend& player) {
    // Players are the same if their ids are; name and state may have changed. Answers the list's
    // end if there is none.
    return std::ranges::find(list, player.friendId_.Get(), [](auto& each) { return each.friendId_.Get(); });
}

} // namespace

FriendData::FriendData() : friSave_(NewRecord()) {
    // The object made last is the one found through instance_, and the destruction of any clears
    // it, so there should be one at a time.
    instance_ = this;
}

FriendData::~FriendData() {
    instance_ = nullptr;
}

// Requests

void FriendData::NeedRegistration() const {
    // Throws before anything is sent. CgiRandomFriend answers with no player instead, as nobody
    // has asked for that one.
    if (!CheckRegistFriend()) {
        throw InvalidOperationException(u"The player has no name yet.");
    }
}

void FriendData::CgiRegistFriend(StringView name, int64_t minute) {
    // A time of -1 means unknown and is sent as an empty text.
    Ask(u"regist_friend.php", {{u"name", name}, {u"m", minute == -1 ? String() : Text(minute)}});
}

std::optional<Friend> FriendData::CgiSearchFriend(StringView friendId) const {
    NeedRegistration();
    return ReadPlayer(Ask(u"friend_search.php", {{u"friendid", StringUtil::Trim(friendId)}}));
}

void FriendData::CgiApplyFriend(StringView friendId) const {
    NeedRegistration();
    Ask(u"friend_apply.php", {{u"friendid", friendId}, {u"max", Text(FRIEND_MAX)}});
}

void FriendData::CgiApproveFriend(StringView friendId) const {
    NeedRegistration();
    Ask(u"friend_approve.php", {{u"friendid", friendId}, {u"max", Text(FRIEND_MAX)}});
}

void FriendData::CgiRefuseFriend(StringView friendId) const {
    NeedRegistration();
    Ask(u"friend_refuse.php", {{u"friendid", friendId}});
}

std::optional<Friend> FriendData::CgiRandomFriend() const {
    return CheckRegistFriend() ? ReadPlayer(Ask(u"friend_random.php")) : std::nullopt;
}

// Screens that lie under the one that asks go on showing the lists, so these are replaced whole. A server
// that tells of more players than anybody has friends mustn't keep the frames waiting.
void FriendData::CgiGetFriendList() {
    constexpr size_t Most = 100; // in each list
    std::vector<Friend> friends, requests;
    const auto show = [&] {
        // The lambda refers to local lists, so it relies on Run having finished before it returns,
        // as its answers elsewhere in this file require.
        UiThread::Run([&] {
            friendList_ = std::move(friends);
            applyList_ = std::move(requests);
        });
    };
    try {
        for (const String& record : StringUtil::Split(Ask(u"friend_get.php"), u",", true)) {
            const Friend player(record);
            // Players whom this one has asked, STATE_APPLY_WAIT, go into neither list, nor does
            // anybody beyond the first 100 of each kind.
            if (player.state_ == Friend::STATE_APPLY && requests.size() < Most) {
                requests.push_back(player);
            } else if (player.state_ == Friend::STATE_FRIEND && friends.size() < Most) {
                friends.push_back(player);
            }
        }
    } catch (const std::exception&) {
        // A failure may come halfway through the records. Both lists are then shown empty rather
        // than in part, and the caller still gets the error.
        friends.clear();
        requests.clear();
        show();
        throw;
    }
    show();
}

void FriendData::RefreshFriendList() {
    if (!CheckRegistFriend()) {
        return;
    }
    // Cleared first, because the counting sets it again if an unknown player turns up. If the
    // request throws, nothing is counted; otherwise the emptied list would mark every friend in
    // the history as gone.
    friendDataUpdated_ = false;
    CgiGetFriendList();
    UiThread::Run([this] { CountPlayTime(); });
    PeltaBase::GetInstance().SetReserveSave(false);
}

void FriendData::CountPlayTime() {
    int64_t gained = 0;
    for (const auto* list : {&friendList_, &applyList_}) {
        for (const Friend& player : *list) {
            gained += CountPlayTime(player);
        }
    }
    for (const int32_t sum : {FRISAVEI_MINUTE_DIFF, FRISAVEI_MINUTE_TOTAL}) {
        SecureInt& minutes = friSave_.ints[sum];
        // Added in 64 bits and held within 0 and the largest int32, so a huge gain can't wrap
        // around to a negative sum.
        minutes = int32_t(std::clamp<int64_t>(minutes + gained, 0, std::numeric_limits<int32_t>::max()));
    }
    // Runs after the counting, when new friends are in the history already. The entries of lost
    // friends stay with their minutes, so that a return can be recognised.
    for (FriendPlayTimeData& entry : friendHistory_) {
        const auto isEntry = [&](const Friend& player) { return player.friendId_ == entry.friendId_; };
        if (entry.state_ == Friend::STATE_FRIEND && std::ranges::none_of(friendList_, isEntry)) {
            entry.state_ = FriendPlayTimeData::STATE_GONE;
        }
    }
}

// Answers for how long a friend has played since the last time. Who comes back isn't new again.
int32_t FriendData::CountPlayTime(const Friend& player) {
    const bool isFriend = player.state_ == Friend::STATE_FRIEND;
    const auto entry = FindPlayer(friendHistory_, player);
    if (entry == friendHistory_.end()) {
        // Somebody who only asks isn't put into the history, and so sets this at each refresh
        // until accepted or gone from the list.
        friendDataUpdated_ = true;
        if (!isFriend) {
            return 0;
        }
        friendHistory_.push_back({player.friendId_, player.minute_, player.state_});
        newFriendList_.push_back(player);
        // All that a new friend has played so far counts as gained: 90 minutes at first, then 30
        // if the next refresh says 120.
        return player.minute_;
    }
    entry->state_ = player.state_;
    // The entry keeps its old minutes while the player isn't a friend, so what they play in
    // between counts once they are one again.
    if (!isFriend) {
        return 0;
    }
    const int32_t before = entry->minute_;
    entry->minute_ = player.minute_;
    // Going down from 120 to 100 gains nothing, but the next comparison starts from 100.
    return std::max(0, player.minute_ - before);
}

bool FriendData::UpdateRandomFriend() {
    std::optional<Friend> player;
    try {
        player = CgiRandomFriend();
    } catch (const std::exception& error) {
        Log::Info(u"nobody to be invited", error);
    }
    return UiThread::Run([&] {
        // Also done after a failure or without a player, so an earlier suggestion doesn't stay.
        randomFriend_ = player;
        return ExistRandomFriend();
    });
}

// The player

String FriendData::GetFriendID() {
    return PeltaBase::GetInstance().GetFriendId();
}

int32_t FriendData::GetPlayBonus() const {
    // An interval of 0 turns the bonus off, and must be caught before the division.
    if (PLAY_BONUS_INTERVAL_MINUTE == 0) {
        return 0;
    }
    // Only whole intervals count, and no more than PLAY_BONUS_MAX of them.
    return std::min(friSave_.ints[FRISAVEI_MINUTE_DIFF] / PLAY_BONUS_INTERVAL_MINUTE, PLAY_BONUS_MAX);
}

// What isn't whole Unicode would reach the server as something else.
bool FriendData::IsEffectiveRegistName(StringView name, int32_t max) {
    // A max of -1 means no limit. The length is in UTF-16 units, so a character outside the basic
    // plane counts as two.
    const bool fits = max == -1 || int64_t(name.size()) <= max;
    return fits && !StringUtil::Trim(name).empty() && ToUtf16(ToUtf8(name)) == name;
}

void FriendData::ActionSendMail(const Mail& mail) {
    AppPlugin::LaunchMailer(mail.Subject, mail.Text);
}

std::shared_ptr<FriendForm> FriendData::GetCurrentForm(const std::optional<Friend>& player) const {
    // The name comes first: until there is one, a given player is passed over.
    if (!CheckRegistFriend()) {
        return std::make_shared<FriendForm>(FriendForm::TYPE_INPUT_NAME);
    }
    return player ? std::make_shared<FriendForm>(FriendForm::TYPE_APPLY, player)
                  : std::make_shared<FriendForm>(FriendForm::TYPE_FRIEND_LIST);
}

void FriendData::UpdatePlayTime() {
    const int64_t now = JSystem::UptimeMillis(); // the player can set the other clock
    if (playTimeBegin_ == -1) {
        playTimeBegin_ = now;
    }
    // Adds one second at most and drops the rest of the gap, so after a pause of 5 seconds only
    // one is counted. The time counted is that in which this keeps being called.
    if (now - playTimeBegin_ > 1000) {
        playTimeBegin_ = now;
        ++playTimeSec_;
    }
    if (playTimeSec_ >= 60) {
        playTimeSec_ = 0;
        ++friSave_.ints[FRISAVEI_MINUTE_MY];
    }
    const auto offer = [](FriendForm::Type type) {
        FormManager::GetInstance().Push(std::make_shared<FriendForm>(type));
    };
    // At most one form is pushed in a call, and the bonus for new friends goes before the one for
    // play time.
    if (!alreadyCheckNewFriendBonus_ && !newFriendList_.empty() && PLAY_NEW_FRIEND_BONUS > 0) {
        offer(FriendForm::TYPE_NEW_FRIEND_BONUS1);
    } else if (!alreadyCheckPlayTimeBonus_ && GetPlayBonus() > 0) {
        offer(FriendForm::TYPE_PLAY_BONUS1);
    }
}

// The stored form

Bytes FriendData::Write() {
    // The blobs in friSave_ are only brought up to date here. Packing on the UI thread keeps the
    // lists from being replaced meanwhile.
    return UiThread::Run([this] {
        friSave_.bins[FRISAVEB_FRIEND_HISTORY] = Pack(friendHistory_);
        friSave_.bins[FRISAVEB_NEW_FRIEND] = Pack(newFriendList_);
        return friSave_.ToByteArray();
    });
}

// Damaged data leaves everything as it was.
void FriendData::Load(const std::optional<Bytes>& data) {
    SecureProperty record = NewRecord();
    if (data) {
        record.Load(*data);
    }
    // Keeps the total as it was stored, before this run adds to it.
    record.ints[FRISAVEI_MINUTE_PREVIOUS] = record.ints[FRISAVEI_MINUTE_TOTAL];
    auto history = Unpack<FriendPlayTimeData>(record.bins[FRISAVEB_FRIEND_HISTORY]);
    auto newFriends = Unpack<Friend>(record.bins[FRISAVEB_NEW_FRIEND]);
    // Everything that can fail on bad data was done on local values above; from here on they are
    // only moved into place, together.
    UiThread::Run([&] {
        friSave_ = std::move(record);
        friendHistory_ = std::move(history);
        newFriendList_ = std::move(newFriends);
    });
}

} // namespace game
