// The start of the client, and what it keeps for the next one.
#include "framework/core/ClockTime.h"
#include "framework/core/PeltaException.h"
#include "framework/core/StreamUtil.h"
#include "framework/storage/PlayerPrefs.h"
#include "tests/shared/Hex.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

// Runs the whole start of a game against scripted servers. The order is Init, which reads the
// saved state and lets OnInit add steps, and then Start on the thread that Run provides. Game
// writes down each hook with the progress at that moment, so a test can compare the order and the
// percentages as one string.
class StartThreads : public StandInTest {
protected:
    struct Game : PeltaBase {
        Game() { instance_ = this; }
        using PeltaBase::login_;

        void Save() override { Note("save"); }
        void OnInit() override {
            // Steps are added during Init, so OwnStep has to be set before it.
            if (OwnStep) {
                AddStartProcess(u"own");
            }
        }
        void OnStart() override { Note("start"); }
        // A step added by name comes back here with that name when its turn has come.
        void OnStart(StringView name) override { Note(ToUtf8(name)); }
        // The game's own byte follows the client's data, so OnLoad must read exactly what OnWrite
        // wrote.
        void OnLoad(InputStream& stream) override { Own = StreamUtil::ReadByte(stream); }
        void OnWrite(OutputStream& os) override { StreamUtil::WriteByte(os, Own); }

        void Note(const std::string& what) {
            Steps += what + " " + std::to_string(GetStartProgress()) + ", ";
        }
        bool OwnStep = false;
        int32_t Own = 0;
        std::string Steps;
    };

    StartThreads() {
        // The fourth line is the user id, which replaces the one the client asked with.
        scripts["login.php"] = [](auto&) { return "OK\n300\n1700000000000\n12\n34\n5"; };
        scripts["counter.php"] = [](auto&) { return "NG\n1"; }; // or a save would come between any steps
        Servers::COMMON.Production = ToUtf16(server.url) + u"/";
    }
    // The clock is shared by all tests of the process, so it mustn't outlive this one.
    ~StartThreads() override { ClockTime::Destroy(); }

    void Init(int32_t networkLevel = PeltaBase::NETLEVEL_LOW,
              const std::optional<Bytes>& data = std::nullopt) {
        game.Init(254, u"", ToUtf16(server.url), data, networkLevel);
    }

    Game game;
};

TEST_F(StartThreads, GoStepByStep) {
    // Start without an Init before it is refused.
    Run([this] { EXPECT_THROW(game.Start(), InvalidOperationException); });
    const struct {
        bool OwnStep;
        std::string Steps;
    } cases[] = {{false, "save 12, start 50, 100"}, {true, "save 16, start 50, own 66, 100"}};
    // The game's own step changes the shares of the others: the save moves from 12 to 16 percent,
    // and "own" comes at 66, after OnStart at 50.
    for (const auto& c : cases) {
        game.OwnStep = c.OwnStep;
        game.Reboot();
        Init();
        // Only the hooks of Start are compared, not those that Init may call.
        game.Steps.clear();
        Run([this] { game.Start(); });
        EXPECT_EQ(game.Steps + std::to_string(game.GetStartProgress()), c.Steps);
        EXPECT_TRUE(game.IsStart());
    }
}

// A player in a tunnel tries again later.
TEST_F(StartThreads, GoOnWithTheStepThatFailed) {
    // The working script is put aside and comes back for the second try.
    const auto login = std::exchange(scripts["login.php"], [](auto&) { return "NG\n2\nlater"; });
    Init(PeltaBase::NETLEVEL_HIGH);
    game.Steps.clear();
    Run([&] {
        EXPECT_THROW(game.Start(), PeltaException);
        EXPECT_FALSE(game.IsStart());
        scripts["login.php"] = login;
        // The second Start goes on where the first one threw. Each hook has been noted once over
        // both calls, so no finished step is done twice.
        game.Start();
    });
    EXPECT_EQ(game.Steps, "save 12, start 50, ");

    scripts["login.php"] = [](auto&) { return "NG\n2\nlater"; };
    // Cleared by hand, so that the check of IsLogin below speaks of this start alone.
    game.login_ = false;
    game.Reboot();
    // At the low level a refused login doesn't stop the start, the player just isn't logged in. At
    // the high level above, the same reply throws.
    Init(PeltaBase::NETLEVEL_LOW);
    Run([this] { game.Start(); });
    EXPECT_TRUE(game.IsStart());
    EXPECT_FALSE(game.IsLogin());
}

TEST_F(StartThreads, BeginAgainAsAnotherPlayer) {
    Init();
    Run([this] { game.Start(); });
    game.On(1);
    // Throws away the requests of the first start.
    Asked();
    Run([this] { game.Restart(u"55"); });
    const std::string asked = Asked();
    EXPECT_EQ(asked.substr(0, 19), "login.php?userid=55");
    EXPECT_NE(asked.find("counter.php?values=boot+1&"), std::string::npos) << asked;
    EXPECT_EQ(game.GetUserId(), u"12"); // as the server wants it
    // The flag set for the former player is gone.
    EXPECT_FALSE(game.Check(1));
    EXPECT_TRUE(game.IsStart());
}

// Version, user, friend, account, starts, reserved, flags, coins, two lists of counters, a request and what
// the game adds.
TEST_F(StartThreads, KeepWhatTheyKnow) {
    // A string has its length in four bytes before it: 00 00 00 02 31 32 is "12". Then come friend
    // "3", account 1, 7 starts, 9 reserved and the flags 0x8001.
    const std::string player = "00 00 00 02 31 32 00 00 00 01 33 01 00 00 00 07 00 00 00 00 00 00 00 09 "
                               "00 00 80 01 ",
                      rest = "01 00 00 00 04 62 6F 6F 74 FF FF FF FF FF FF FF FE 00 "
                             "00 00 00 01 00 00 00 01 61 00 00 00 00 00 00 00 00 05 00 01 02 2A";
    const Bytes state = FromHex("01 " + player + "00 00 00 00 00 00 00 05 " + rest);
    EXPECT_TRUE(game.Write().empty()); // there is nothing yet
    // Version 0 has no time for the coins, so the same data without these eight bytes must load
    // too, with 0 in their place.
    game.Load(FromHex("00 " + player + rest));
    EXPECT_EQ(game.GetLastCoinTime(), 0);
    Init(PeltaBase::NETLEVEL_LOW, state);
    // The 7 starts of the state and this one.
    EXPECT_EQ(game.GetStartCount(), 8);
    // Loading again takes the count back to 7, or the bytes below would differ.
    game.Load(state);
    // These flags lie above the lower 16 bits, so Write leaves them out and the bytes stay equal
    // to the state. WriteGame is what keeps them.
    game.On(0x50000);
    EXPECT_EQ(ToHex(game.Write()), ToHex(state));
    EXPECT_EQ(game.GetUserIdInt(), 12);
    EXPECT_EQ(game.GetFriendIdInt(), 3);
    EXPECT_EQ(game.GetAsyncConnectNum(), 1);

    // The high flags are a game's.
    EXPECT_EQ(ToHex(game.WriteGame()), "00 05 00 00");
    game.LoadGame(FromHex("00 20 00 00"));
    // Loading a game replaces the high flags and leaves the low ones: 0x50000 is gone, 0x8000 is
    // still set.
    EXPECT_TRUE(game.Check(0x200000) && game.Check(0x8000) && !game.Check(0x50000));
    game.NewGame(0);
    game.Off(1);
    EXPECT_EQ(ToHex(game.WriteGame()), "00 00 00 00");
    // Check is true as soon as one of the bits is set: of 0x8001 only 0x8000 is left.
    EXPECT_TRUE(game.Check(0x8001) && !game.Check(1));
    EXPECT_TRUE(game.IsGamePlaying());

    // The player wants to begin anew.
    game.Reset();
    game.Reboot();
    Init(PeltaBase::NETLEVEL_LOW, state);
    // The next Init uses up the wish, or every later start would begin anew.
    EXPECT_FALSE(PlayerPrefs::HasKey(u"_pz_reset"));
}

TEST_F(StartThreads, LearnOfTheOtherApplications) {
    std::string list;
    const auto set = [&](char date, const std::string& table) {
        // The date and the length of the table are numbers of four bytes of which only the last is
        // filled, so a table must stay below 256 bytes. The lengths 6 and 3 are given because a
        // plain literal would end at its first zero.
        list = std::string("OK\n\0\0\0", 6) + date + std::string("\0\0\0", 3) + char(table.size()) + table;
    };
    scripts["appli.php"] = [&](auto&) { return list; };
    const auto names = [](AppList& applis, bool languageOnly, bool releaseOnly) {
        String joined;
        for (const GameAppli& appli : applis.GetAppList(languageOnly, releaseOnly)) {
            joined += appli.Name;
        }
        return ToUtf8(joined);
    };
    const auto start = [this] {
        game.Reboot();
        Init();
        Run([this] { game.Start(); });
    };
    set(5, "0,1,2,12\n1,ja,a,3\n2, EN ,b,-5\n3,,c,-1");
    start();
    EXPECT_EQ(names(game, false, false), "abc");
    // " EN " fits the English device despite its blanks and capitals, and an empty language fits
    // everyone. Only the Japanese "a" drops out.
    EXPECT_EQ(names(game, true, false), "bc");
    // A date of -1 means not released. -5 counts as released, and its date reads as 0 below.
    EXPECT_EQ(names(game, false, true), "ab");
    EXPECT_EQ(game.GetAppList(false, false)[1].AndDate, 0);
    EXPECT_FALSE(game.GetAppList(false, false)[0].IsReleaseIOS());
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    // The table has no date for this platform, so nothing is released there.
    EXPECT_EQ(names(game, false, true), "");
    Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;

    set(6, "0,2\n1");
    start();
    EXPECT_EQ(names(game, false, false), "abc");
    // A new object reads the list from what was stored, without asking the server.
    Game next; // in the next run
    EXPECT_EQ(names(next, false, false), "abc");
}

} // namespace
} // namespace pelta
