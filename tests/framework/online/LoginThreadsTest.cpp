// Who the player is to the maker's servers.
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/ClockTime.h"
#include "framework/core/PeltaException.h"
#include "framework/online/NotifyManager.h"
#include "platform/device/Classes.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

// In order: latest version, server time in milliseconds, user id, friend id and package id.
constexpr char Reply[] = "300\n1700000000000\n12\n34\n5";

// Gives each test a player of its own that isn't logged in, on the lowest network level. The reply
// to login.php is read from a member at each request, so a test can change it at any time.
class LoginThreads : public StandInTest {
protected:
    struct Player : PeltaBase {
        // Static calls such as PeltaBase::Connect go through instance_, and so reach this player.
        Player() { instance_ = this; }
        using PeltaBase::accountType_;
        using PeltaBase::ConnectAccessCounter;
        using PeltaBase::friendId_;
        using PeltaBase::login_;
        using PeltaBase::userId_;

        bool CheckNetwork() const override { return Network; }
        void Save() override {
            // Saving belongs to the UI thread, even when a worker's request is what led to it.
            EXPECT_TRUE(IApplication::CheckUiThread());
            if (Full) {
                throw IOException(u"full");
            }
        }
        bool Network = true, Full = false;
    };

    LoginThreads() {
        Connect(PeltaBase::NETLEVEL_LOW);
        scripts["login.php"] = [this](auto&) { return login; };
    }
    // Logging in sets the shared clock to the server's time, which would otherwise last into the
    // next test.
    ~LoginThreads() override { ClockTime::Destroy(); }

    void Connect(int32_t networkLevel) {
        player.Reboot();
        player.Init(254, u"", ToUtf16(server.url), std::nullopt, networkLevel);
    }

    std::string login = std::string("OK\n") + Reply;
    Player player;
};

TEST_F(LoginThreads, MakeThePlayerKnown) {
    // The sixth line is passed over, and the seventh holds arguments separated by commas.
    login += "\nskipped\n5,0x1F,abc";
    Run([this] { EXPECT_TRUE(player.ConnectLogin(false, false)); });
    // A new player has no user id to send yet. The counters collected since the start follow once
    // the login is done.
    EXPECT_EQ(Asked(), "login.php?c=US&pkg=game.company&r=0 "
                       "counter.php?values=first_boot+1,boot+1&pkg=game.company");
    EXPECT_EQ(player.GetUserIdInt(), 12);
    EXPECT_EQ(player.GetFriendId(), u"34");
    EXPECT_EQ(player.GetPackageId(), 5);
    EXPECT_EQ(player.GetLatestVersion(), 300);
    EXPECT_EQ(player.accountType_, 1);
    // The clock runs on from the server's time, so the check leaves it 1000 seconds.
    EXPECT_GE(ClockTime::GetTime(), 1'700'000'000'000);
    EXPECT_LT(ClockTime::GetTime(), 1'700'001'000'000);

    const struct {
        int32_t Index;
        String Text;
        int32_t Number;
    } arguments[] = {{-1, u"", 0}, {0, u"5", 5}, {1, u"0x1F", 31}, {2, u"abc", 0}, {3, u"", 0}};
    // An index outside of 0 to 2 gives an empty text and 0 instead of failing. Numbers may be
    // hexadecimal, as 0x1F is 31, and what isn't a number counts as 0.
    EXPECT_EQ(player.GetArgumentsNum(), 3);
    for (const auto& argument : arguments) {
        EXPECT_EQ(player.GetArgument(argument.Index), argument.Text);
        EXPECT_EQ(player.GetArgumentInt(argument.Index), argument.Number);
    }

    player.login_ = false;
    Run([this] { EXPECT_TRUE(player.ConnectLogin(true, false)); });
    // This time the id from the first login is sent, and no counters are left to tell.
    EXPECT_EQ(Asked(), "login.php?userid=12&c=US&pkg=game.company&r=0");
}

// The rest of a reply that was cut off can name another player.
TEST_F(LoginThreads, ReadTheWholeReplyFirst) {
    player.userId_ = u"7";
    Run([this] {
        // sizeof counts the closing zero, so with 25 characters the lengths run from 0 to 24. The
        // longest lacks only the package id and has to fail as well.
        for (size_t length = 0; length + 1 < sizeof Reply; length++) {
            login = "OK\n" + std::string(Reply, length);
            EXPECT_THROW(player.ConnectLogin(false, false), Exception) << length;
        }
    });
    EXPECT_EQ(player.GetUserId(), u"7");
    EXPECT_FALSE(player.IsLogin());
}

// A new player who gets two accounts loses what went to the first.
TEST_F(LoginThreads, AskOnceWhoeverIsFirst) {
    // All three need a login before their own request and may get there at the same time.
    RunWorkers(3, [](int) { PeltaBase::Connect(u"a.php"); });
    const std::string asked = Asked();
    // The first and last place are equal if the name occurs once, but also if it is missing. The
    // user id checked next rules that out.
    EXPECT_EQ(asked.find("login.php"), asked.rfind("login.php"));
    EXPECT_EQ(player.GetUserId(), u"12");
}

TEST_F(LoginThreads, InsistOnTheNetworkAsWanted) {
    constexpr int32_t Low = PeltaBase::NETLEVEL_LOW, Middle = PeltaBase::NETLEVEL_MIDDLE,
                      High = PeltaBase::NETLEVEL_HIGH;
    // The server refuses in every case. Low puts up with that and with a missing network unless
    // the login is enforced, Middle insists on a network but accepts the refusal, and High fails
    // on the refusal too.
    const struct {
        int32_t Level;
        bool Network, Enforce, Fails;
    } cases[] = {{Low, false, false, false},
                 {Low, true, true, true},
                 {Middle, true, false, false},
                 {Middle, false, false, true},
                 {High, true, false, true}};
    login = "NG\n2\nlater";
    for (const auto& c : cases) {
        Connect(c.Level);
        player.Network = c.Network;
        Run([&] {
            if (c.Fails) {
                EXPECT_THROW(player.ConnectLogin(c.Enforce, false), PeltaException);
            } else {
                EXPECT_FALSE(player.ConnectLogin(c.Enforce, false));
            }
        });
        EXPECT_FALSE(player.IsLogin());
    }
}

// What is counted while the servers refuse isn't lost, and nothing is told twice.
TEST_F(LoginThreads, TellWhatWasCounted) {
    // Without a login request in the way, the lists below show only the page asked for and the
    // counters sent after it.
    player.login_ = true;
    player.AccessCounter(PeltaBase::ACCESSCOUNT_COMMON, u"x", -2);
    player.AccessCounter(PeltaBase::ACCESSCOUNT_USER, u"shop");
    const auto asked = [this] {
        Run([] { PeltaBase::Connect(u"a.php"); });
        return Asked();
    };
    Bytes saved;
    scripts["counter.php"] = [&](auto&) {
        // Counts once more while the counters are being told, and saves in the middle of it. The
        // refusal must leave both: -2 and -1 are told as -3 next time.
        player.AccessCounter(PeltaBase::ACCESSCOUNT_COMMON, u"x", -1, false);
        saved = player.Write();
        return "NG\n1\nno";
    };
    const std::string first = "counter.php?values=first_boot+1,boot+1,x";
    const std::string package = "&pkg=game.company";
    EXPECT_EQ(asked(), "a.php " + first + "-2" + package);
    scripts.erase("counter.php");
    // Saving fails from here on, but what the server has accepted must still not be told again.
    player.Full = true;
    EXPECT_EQ(asked(), "a.php " + first + "-3" + package);
    // The user's own counters go to another page and wait for the next request, after the common
    // ones got through.
    EXPECT_EQ(asked(), "a.php user_counter.php?values=shop+1");
    EXPECT_EQ(asked(), "a.php");
    // The state saved during the refused request holds everything not yet accepted, so -3 is told
    // again.
    player.Load(saved); // the game was killed while it told them
    EXPECT_EQ(asked(), "a.php " + first + "-3" + package);
}

// The device changes the name that it is reached by; while the server refuses one, it is told again.
TEST_F(LoginThreads, TellHowTheDeviceIsReached) {
    struct Notifications : NotifyManager {
    } notifications;
    player.login_ = true;
    // Sends the counters of the start ahead, as they would otherwise appear among the requests
    // below.
    player.ConnectAccessCounter();
    std::string name = "a";
    platform::JavaMethods device = platform::UtilityMethods();
    // Refers to the variable, so assigning to name later is all it takes for the device to report
    // another one.
    device["getGCMRegistrationId"] = [&](auto) { return name; };
    platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", device));
    PeltaPlugin::Init(1, false);
    const auto asked = [this] {
        Run([] { PeltaBase::Connect(u"a.php"); });
        return Asked();
    };
    Asked();
    // Nothing is registered until push messages are enabled.
    EXPECT_EQ(asked(), "a.php");
    notifications.SetPushEnable(true);
    scripts["notification.php"] = [](auto&) { return "NG\n1\nno"; };
    EXPECT_EQ(asked(), "a.php notification.php?mode=regist&gcmid=a");
    scripts.erase("notification.php");
    // The refused name is sent again, and once it is accepted the next request goes out alone.
    EXPECT_EQ(asked(), "a.php notification.php?mode=regist&gcmid=a");
    EXPECT_EQ(asked(), "a.php");
    name = "b";
    EXPECT_EQ(asked(), "a.php notification.php?mode=regist&gcmid=b");
    // The name is still b, but it was registered without this friend id, so it has to be told once
    // more.
    player.friendId_ = u"34"; // somebody else plays here now
    EXPECT_EQ(asked(), "a.php notification.php?friendid=34&mode=regist&gcmid=b");
    EXPECT_EQ(asked(), "a.php");
    PeltaPlugin::Finish();
}

TEST_F(LoginThreads, AnswerSmallQuestions) {
    player.login_ = true;
    scripts["gift.php"] = [](auto&) { return "OK\none\n\ntwo"; };
    scripts["time.php"] = [](auto&) { return "OK\n1600000000000"; };
    scripts["version.php"] = [](auto&) { return "OK\n301"; };
    Run([this] {
        // The empty line between the two gifts is dropped and doesn't become a gift of its own.
        EXPECT_EQ(PeltaBase::ConnectGift(u"code"), (std::vector<String>{u"one", u"two"}));
        player.ConnectTime();
        player.ConnectVersion();
    });
    // Checks that the clock has taken the time from time.php; the device's real time would lie
    // beyond this limit.
    EXPECT_LT(ClockTime::GetTime(), 1'600'001'000'000);
    EXPECT_EQ(player.GetLatestVersion(), 301);
}

} // namespace
} // namespace pelta
