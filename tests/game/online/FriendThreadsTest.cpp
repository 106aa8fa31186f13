// What the server tells of the player's friends, and what their playing earns.
#include "framework/core/PeltaException.h"
#include "game/online/MyFriend.h"
#include "platform/engine/Clock.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Calls the friends' data directly, without any screen, against scripts that return lists of
// players. Refresh() loads such a list, and Gained() tells the minutes that friends have played
// since a bonus was last given for them. The tests follow these minutes through growing,
// shrinking, damaged and huge lists, through saving and loading, and check the requests
// themselves. MyFriend is a singleton, so each step builds on what the one before has left.
class FriendThreads : public StandInTest {
protected:
    FriendThreads() {
        client.login_ = true;
        friends.SetFriendName(u"Mari\b");
    }
    // The script refers to `list` instead of copying it, so it serves this one call; whoever asks
    // again sets a script of their own.
    void Refresh(const std::string& list) {
        scripts["friend_get.php"] = [&list](auto&) { return "OK\n" + list; };
        Run([this] { friends.RefreshFriendList(); });
    }
    int32_t Gained() { return friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF]; }

    MyFriend& friends = MyFriend::GetInstance();
};

TEST_F(FriendThreads, ReadWhoIsAFriendAndWhoAsks) {
    // State 3 goes to the friends and 1 to those who ask, while Cy's 2 puts him in neither list.
    // The comma at the end must not count as another, damaged entry.
    Refresh("12|Ann%20Lee|3|95|0,34|Bo|1|10|0,56|Cy|2|0|0,");
    ASSERT_EQ(friends.friendList_.size(), 1u);
    // The name arrives percent-encoded and is kept with a '\b' at its end.
    EXPECT_EQ(friends.friendList_[0].name_, u"Ann Lee\b");
    EXPECT_EQ(friends.friendList_[0].minute_, 95);
    ASSERT_EQ(friends.applyList_.size(), 1u);
    EXPECT_EQ(friends.applyList_[0].friendId_, u"34");
    EXPECT_TRUE(friends.IsFriendDataUpdated());
    Refresh("");
    EXPECT_TRUE(friends.friendList_.empty() && friends.applyList_.empty());
}

// A list that can't be read is no list, and counts nothing.
TEST_F(FriendThreads, TellOfADamagedList) {
    Refresh("12|Ann|3|95|0");
    // The second entry breaks off. Ann's 200 minutes are readable but must not count, so the whole
    // list has to be read before anything is added up: 95 stays 95.
    scripts["friend_get.php"] = [](auto&) { return "OK\n12|Ann|3|200|0,34|Bo|x"; };
    Run([this] { EXPECT_THROW(friends.RefreshFriendList(), Exception); });
    EXPECT_TRUE(friends.friendList_.empty());
    EXPECT_EQ(Gained(), 95);
}

// Screens below the one that asks go on being drawn.
TEST_F(FriendThreads, ShowTheListsWhileTheyAreLoaded) {
    scripts["friend_get.php"] = [](auto&) { return "OK\n1|A|3|1|0,2|B|3|1|0,3|C|1|0|0"; };
    RunWorkers(
        1,
        [this](int) {
            for (int i = 0; i < 20; ++i) {
                friends.RefreshFriendList();
            }
        },
        [this] {
            for (const auto* list : {&friends.friendList_, &friends.applyList_, &friends.newFriendList_}) {
                for (const Friend& player : *list) {
                    // One letter and the '\b'. Another length would mean that an entry was seen
                    // half done.
                    EXPECT_EQ(player.name_.Length(), 2);
                }
            }
        });
}

TEST_F(FriendThreads, CountWhatFriendsPlayOnce) {
    // What is gained is the rise over the minutes last seen of a friend: 95, then 130 - 95 = 35
    // more. The fall to 120 earns nothing but is remembered, also while Ann is no friend, so 210
    // brings 210 - 120 = 90 and the sum is 130 + 90 = 220.
    const struct {
        const char* List;
        int32_t Gained;
    } refreshes[] = {
        {"12|Ann|3|95|0", 95},
        {"12|Ann|3|130|0", 130},
        {"12|Ann|3|120|0", 130}, // a server that lost something
        {"", 130},               // no friend any more,
        {"12|Ann|1|200|0", 130}, // but asks again,
        {"12|Ann|3|210|0", 220}, // and is one
    };
    for (const auto& refresh : refreshes) {
        Refresh(refresh.List);
        EXPECT_EQ(Gained(), refresh.Gained) << refresh.List;
        // Ann is new only once; coming back as a friend earns no second welcome.
        EXPECT_EQ(friends.newFriendList_.size(), 1u);
    }
    EXPECT_EQ(friends.GetPlayBonus(), 5);
    friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = 900;
    EXPECT_EQ(friends.GetPlayBonus(), 20);
}

// Otherwise the frames would stand still over them, or no bonus would ever be offered again.
TEST_F(FriendThreads, DontDrownInWhatAServerTells) {
    // Negative minutes count as 0. Otherwise the step to 10 would be a rise of 2'147'483'658, more
    // than an int32_t holds.
    Refresh("5000|C|3|-2147483648|0");
    Refresh("5000|C|3|10|0");
    EXPECT_EQ(Gained(), 10);
    std::string list;
    // A thousand friends and a thousand requests, of which 100 each are kept.
    for (int i = 0; i < 2'000; ++i) {
        list += std::to_string(i) + (i % 2 == 0 ? "|A|3|2147483647|0," : "|B|1|0|0,");
    }
    Refresh(list);
    EXPECT_EQ(friends.friendList_.size(), 100u);
    EXPECT_EQ(friends.applyList_.size(), 100u);
    EXPECT_EQ(friends.GetPlayBonus(), 20);
    // A hundred times the largest int32_t doesn't fit the total, which must not wrap round to a
    // negative number.
    EXPECT_GT(friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_TOTAL], 0);
}

TEST_F(FriendThreads, AskTheServer) {
    Run([this] {
        // The '\b' at the end isn't sent, and the '&' within the name must not begin another
        // parameter.
        FriendData::CgiRegistFriend(u"A&B\b", 12);
        FriendData::CgiRegistFriend({}, 0);
        // Blanks around a typed ID are cut off. With no reply set for the script, nobody is found.
        EXPECT_FALSE(friends.CgiSearchFriend(u" 34 "));
        friends.CgiApplyFriend(u"34");
        friends.CgiApproveFriend(u"34");
        friends.CgiRefuseFriend(u"34");
        EXPECT_FALSE(friends.UpdateRandomFriend());
        EXPECT_EQ(Asked(), "regist_friend.php?name=A&B&m=12 regist_friend.php?m=0 "
                           "friend_search.php?friendid=34 friend_apply.php?friendid=34&max=5 "
                           "friend_approve.php?friendid=34&max=5 friend_refuse.php?friendid=34 "
                           "friend_random.php");
        scripts["friend_random.php"] = [](auto&) { return "OK\n56|Cy|3|7|0"; };
        EXPECT_TRUE(friends.UpdateRandomFriend());

        // Without a name, applying throws, while refreshing and recommending do nothing. None of
        // them reaches the server, so the log holds just the request made before the name was
        // taken away.
        friends.SetFriendName(u"");
        EXPECT_THROW(friends.CgiApplyFriend(u"34"), Exception);
        friends.RefreshFriendList();
        EXPECT_FALSE(friends.UpdateRandomFriend());
        EXPECT_EQ(Asked(), "friend_random.php") << "of the named player";
    });
}

TEST_F(FriendThreads, AreInvitedToTheMakersPage) {
    Config::SITE_SERVER = u"https://site.example/";
    EXPECT_TRUE(friends.Introduction().Text.ends_with(u"\nhttps://site.example/friend/?qj=8&dl=store"));
}

TEST_F(FriendThreads, AreKept) {
    // The name adds 5 bytes, "Mari" and its '\b', to the 88 of data without any friends.
    EXPECT_EQ(friends.Write().size(), 88u + 5);
    Refresh("12|Ann|3|95|0,34|Bo|3|10|0");
    const Bytes stored = friends.Write();
    // Changes the state after it was stored, so that what is found after loading must come from
    // the bytes.
    Refresh("12|Ann|3|300|0");
    friends.newFriendList_.clear();

    friends.Load(stored); // the next start
    EXPECT_EQ(friends.GetFriendName(), u"Mari\b");
    EXPECT_EQ(friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_PREVIOUS], 105);
    ASSERT_EQ(friends.newFriendList_.size(), 2u);
    EXPECT_EQ(friends.newFriendList_[1].name_, u"Bo\b");
    // Ann's 95 were loaded too, so one more minute is gained: 105 + 1.
    Refresh("12|Ann|3|96|0,34|Bo|3|10|0");
    EXPECT_EQ(Gained(), 106);

    // Data that are a byte short are refused as a whole and leave the present state alone.
    EXPECT_THROW(friends.Load(Bytes(stored.begin(), stored.end() - 1)), Exception);
    EXPECT_EQ(Gained(), 106);
}

TEST_F(FriendThreads, CountThePlayersMinutes) {
    const SecureInt& minutes = friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY];
    // Each update is a twentieth of a second, so 21 * 60 of them make 63 seconds, a little over
    // the minute that counts.
    const auto play = [&](int32_t updates) {
        for (int32_t i = 0; i < updates; ++i) {
            platform::Clock::Advance(0.05);
            friends.UpdatePlayTime();
        }
    };
    platform::Clock::Hold(1'000'000'000'000);
    play(21 * 60 + 1);
    EXPECT_EQ(minutes, 1);
    platform::Clock::Hold(900'000'000'000); // the player sets the device's clock back
    // Time that seems to run backwards neither takes minutes away nor stops the count.
    play(21 * 60);
    EXPECT_EQ(minutes, 2);
}

TEST_F(FriendThreads, HaveNamesThatCanBeSent) {
    // A Max of -1 sets no limit; otherwise characters count, not bytes, so two kana fit into 2.
    // The last name ends in half a surrogate pair, which has no valid UTF-8 form.
    const struct {
        StringView Name;
        int32_t Max;
        bool Effective;
    } names[] = {
        {u"Mari", -1, true}, {u"まり", 2, true},  {u"", -1, false},
        {u"   ", -1, false}, {u"Mari", 3, false}, {StringView(u"M\xD800", 2), -1, false},
    };
    for (const auto& name : names) {
        // The pointer difference is the row's index, since an odd name may not print.
        EXPECT_EQ(FriendData::IsEffectiveRegistName(name.Name, name.Max), name.Effective) << &name - names;
    }
}

} // namespace
} // namespace game
