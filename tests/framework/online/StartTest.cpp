// What a start asks the player and developers.
#include "framework/online/PeltaBase.h"
#include "tests/shared/Hex.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// Starts a client that never finds a network and answers its dialogs in advance. A dialog takes
// the next answer waiting, so the answers must be queued before the code that asks.
class StartTest : public ScreensTest {
protected:
    struct Client : PeltaBase {
        // The static functions of PeltaBase work on instance_, so the test's client has to take
        // that place.
        Client() { instance_ = this; }
        using PeltaBase::accountType_;
        using PeltaBase::host_;
        bool CheckNetwork() const override { return false; }
    };

    StartTest() {
        Config::HTTPS = false;
        Push("a");
        Frames();
    }
    // The account is one byte within a saved state, after the user "7" and an empty friend. Reboot
    // comes first because a test calls Init several times on the same client.
    void Init(const char* account, int32_t networkLevel) {
        client.Reboot();
        client.Init(254, u"dev", u"http://pub/",
                    FromHex(std::string("01 00 00 00 01 37 00 00 00 00 ") + account +
                            "00 00 00 01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                            "00 00 00 00 00 00"),
                    networkLevel);
    }
    static bool HasEnded() { return IApplication::GetCurrentApp()->IsTermination(); }

    Client client;
};

// Nobody plays on the wrong server unasked.
TEST_F(StartTest, AsksDevelopersWhichServerIsMeant) {
    constexpr int Yes = 0, No = 1, Cancel = 2;
    constexpr const char *Player = "01", *Developer = "00";
    // A player in a release is asked nothing and a developer once. In a debug build it is the
    // player who gets four questions, and the answers can turn the account into a developer's.
    const struct {
        bool Debug;
        const char* Account;
        std::vector<int> Answers;
        String Host;
        int32_t AccountAfter;
    } cases[] = {{false, Player, {}, u"http://pub/", 1},
                 {false, Developer, {0}, u"http://dev/", 0},
                 {true, Developer, {}, u"http://dev/", 0},
                 {true, Player, {Yes, No, Yes, Yes}, u"http://pub/", 1},
                 {true, Player, {No, No, No, Yes}, u"http://dev/", 0}};
    Config::GUI_DIALOG = true; // whose answer would come too late
    size_t shown = 0;
    for (const auto& c : cases) {
        Config::DEBUG = c.Debug;
        std::ranges::for_each(c.Answers, platform::Headless::AnswerDialog);
        Init(c.Account, PeltaBase::NETLEVEL_LOW);
        EXPECT_EQ(client.host_.Get(), c.Host);
        EXPECT_EQ(client.accountType_, c.AccountAfter);
        // The total grows to 0, 1, 1, 5 and 9, so each case shows exactly as many dialogs as it
        // has answers.
        EXPECT_EQ(platform::Headless::Shown().size(), shown += c.Answers.size());
    }
    Config::GUI_DIALOG = false;
    EXPECT_FALSE(HasEnded());
    // Cancel is no choice of a server, it ends the application.
    platform::Headless::AnswerDialog(Cancel);
    Init(Player, PeltaBase::NETLEVEL_LOW);
    EXPECT_TRUE(HasEnded());
}

TEST_F(StartTest, EndsWithoutANetwork) {
    Init("01", PeltaBase::NETLEVEL_MIDDLE);
    // Start waits for the answers on a thread of its own, while this one keeps drawing the frames
    // in which the dialogs appear.
    JThread worker([this] { client.Start(); });
    platform::Headless::AnswerDialog(0); // again
    platform::Headless::AnswerDialog(1);
    worker.Start();
    while (worker.IsRunning()) {
        device.Frames();
    }
    // The first answer tries again and meets the same lack of a network, the second gives up.
    EXPECT_EQ(platform::Headless::Shown().size(), 2u);
    EXPECT_TRUE(HasEnded());
    EXPECT_FALSE(client.IsStart());
}

} // namespace
} // namespace pelta
