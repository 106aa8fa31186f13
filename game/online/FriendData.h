#pragma once

#include <atomic>

#include "framework/storage/Property.h"
#include "game/online/Friend.h"

namespace game {

class FriendForm;

// The player's friends: who they are, who asks to be one, and what it earns that they play. The requests
// (Cgi..., Refresh..., Update...Friend) wait for the server, so workers make them; everything else belongs to
// the UI thread.
class FriendData {
public:
    virtual ~FriendData();
    FriendData(const FriendData&) = delete;
    static FriendData* GetInstance() { return instance_; } // the game's; none before it was made

    // What games may set in their own way.
    int32_t FRIEND_MAX = 5;                                       // friends of a player
    int32_t PLAY_BONUS_INTERVAL_MINUTE = 40, PLAY_BONUS_MAX = 20; // a bonus for so long, so many at once
    int32_t PLAY_NEW_FRIEND_BONUS = 7;                            // for each new friend

    // The mails by which players find each other: to somebody who was sent a request, and to one who is to
    // look for this player by "<0>", the ID.
    struct Mail {
        pelta::String Subject, Text;
    };
    virtual Mail IntroductionApply() const = 0;
    virtual Mail Introduction() const = 0;
    static void ActionSendMail(const Mail& mail);
    // Gives the player so many bonuses.
    virtual void PlayBonus(int32_t value) = 0;

    // Requests. They fail with the server's words for the player, see Http, and but for the first two those
    // of a player without a name fail at once.
    static void CgiRegistFriend(pelta::StringView name, int64_t minute); // empty and -1: as they were
    void CgiGetFriendList();                                             // both lists anew
    std::optional<Friend> CgiSearchFriend(pelta::StringView friendId) const;
    void CgiApplyFriend(pelta::StringView friendId) const;
    void CgiApproveFriend(pelta::StringView friendId) const;
    void CgiRefuseFriend(pelta::StringView friendId) const; // a request, or a friend
    std::optional<Friend> CgiRandomFriend() const;
    // Asks for both lists, and counts how long the friends have played since the last time.
    void RefreshFriendList();
    // Looks for somebody to be invited; answers whether there is anybody.
    bool UpdateRandomFriend();

    bool ExistRandomFriend() const { return randomFriend_.has_value(); }
    const std::optional<Friend>& GetRandomFriend() const { return randomFriend_; }
    // Whether the player has chosen a name, without which there are no friends.
    bool CheckRegistFriend() const { return !GetFriendName().empty(); }
    pelta::String GetFriendName() const { return friSave_.strs[FRISAVES_FRIEND_NAME]; }
    void SetFriendName(pelta::StringView name) { friSave_.strs[FRISAVES_FRIEND_NAME] = name; }
    static pelta::String GetFriendID(); // the player's own
    // The last refresh told of somebody new, or of a request.
    bool IsFriendDataUpdated() const { return friendDataUpdated_; }
    int32_t GetPlayBonus() const; // that the player can have now
    // Whether the name can be sent, and has at most so many characters; -1: any.
    static bool IsEffectiveRegistName(pelta::StringView name, int32_t max = -1);

    // The page to begin with, which the caller shows: about that player, or the list.
    std::shared_ptr<FriendForm> GetCurrentForm(const std::optional<Friend>& player = std::nullopt) const;
    // Counts the minutes that are played, and offers what bonuses there are. Once in each update of the
    // running game.
    void UpdatePlayTime();

    // What is stored with the client's state. Any thread.
    pelta::Bytes Write();
    void Load(const std::optional<pelta::Bytes>& data); // none: of a new player
    // A game begins, or goes on: what the player didn't want in the last one is offered again.
    void InitializeData() { alreadyCheckPlayTimeBonus_ = alreadyCheckNewFriendBonus_ = false; }

    // Places in friSave_.
    static constexpr int32_t FRISAVEI_FLAG = 0;
    static constexpr int32_t FRISAVEI_MINUTE_MY = 1;       // how long this player has played
    static constexpr int32_t FRISAVEI_MINUTE_PREVIOUS = 2; // the total when the game was started
    static constexpr int32_t FRISAVEI_MINUTE_DIFF = 3;     // that friends have played since the last bonus
    static constexpr int32_t FRISAVEI_MINUTE_TOTAL = 4;    // that friends have played in all
    static constexpr int32_t FRISAVEI_SAVE_VERSION = 5, FRISAVEI_END = 6;
    static constexpr int32_t FRISAVES_FRIEND_NAME = 0, FRISAVES_END = 1;
    static constexpr int32_t FRISAVEB_FRIEND_HISTORY = 0, FRISAVEB_NEW_FRIEND = 1, FRISAVEB_END = 2;
    static constexpr int32_t FRISAVE_FLAG_ABOUT_FRIEND = 1; // the explanation was shown

    pelta::SecureProperty friSave_;
    std::vector<Friend> friendList_, applyList_; // friends, and those who ask
    std::vector<Friend> newFriendList_;          // whose bonus the player hasn't had yet
    // The player didn't want the bonus, and isn't asked again in this game.
    bool alreadyCheckPlayTimeBonus_ = false, alreadyCheckNewFriendBonus_ = false;
    pelta::SecureInt previousUpdateMinute_ = -1; // the server knows them

protected:
    FriendData();

    static inline FriendData* instance_ = nullptr;

private:
    void NeedRegistration() const;
    void CountPlayTime();
    int32_t CountPlayTime(const Friend& player);

    std::optional<Friend> randomFriend_;
    std::atomic<bool> friendDataUpdated_ = false;
    std::vector<FriendPlayTimeData> friendHistory_; // all friends that there ever were
    int64_t playTimeBegin_ = -1;                    // of the running second; -1: none
    int64_t playTimeSec_ = 0;
};

} // namespace game
