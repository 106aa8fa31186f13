// The way to a bonus for other games that the player has.
#include "game/online/InstallForm.h"

#include "framework/core/StreamUtil.h"
#include "framework/storage/Encrypter.h"
#include "framework/storage/PlayerPrefs.h"
#include "game/online/MyInstall.h"
#include "game/view/SubForm.h"
#include "platform/device/Classes.h"
#include "platform/engine/Clock.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"
#include "tests/shared/Mishaps.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Follows a bonus from the one-time password over the page in the browser to the message in the
// game. The page opens with the password, and getBonus.php is asked only after the game has lost
// the focus and got it back. `answers` holds the password back, so a test can leave while the form
// waits. The companion application is a second way, played by a Java class with replaced methods.
// Received bonuses are remembered in MyInstall, by day and by the other game's number.
class InstallFormTest : public Driver {
protected:
    // Both addresses lead to the local server, and a stored account keeps the form from sending
    // the player to the login first.
    InstallFormTest() {
        OpenTitle();
        online.emplace();
        online->client.login_ = true;
        Config::PELTA_ACOUNT_SERVER = ToUtf16(online->server.url) + u"/";
        Config::NUMB_SERVER = Config::PELTA_ACOUNT_SERVER;
        PlayerPrefs::SetString(u"USR_OBJ_ID", u"me");
        online->scripts["oneTimePassword.php"] = [this](auto&) {
            // Keeps the form waiting until the test sets `answers`; being atomic, it can be read
            // on the server's thread.
            while (!answers) {
                std::this_thread::yield();
            }
            return "OK\na/b&c";
        };
        online->scripts["getBonus.php"] = [this](auto&) { return "OK\n0|yes|" + bonus; };
    }
    // Packs a bonus the way it is received: 1, the value, the present time as a long, then the
    // state, the other game's number and 0, 28 bytes in all before Base64. The order is the
    // format, so it can't be changed here alone.
    static std::string Bonus(int32_t installed, int32_t value) {
        ByteArrayOutputStream item;
        StreamUtil::WriteInt(item, 1);
        StreamUtil::WriteInt(item, value);
        StreamUtil::WriteLong(item, platform::Clock::UnixMillis());
        for (const int32_t number : {InstallManager::STATE_RECEIVE, installed, 0}) {
            StreamUtil::WriteInt(item, number);
        }
        return ToUtf8(Base64::Encode(item.ToByteArray()));
    }
    std::string Open() {
        FormManager::GetInstance().Push(std::make_shared<InstallForm>());
        return WaitForPage();
    }
    std::string WaitForPage() {
        WaitFor([&] { return std::filesystem::exists(home / "opened"); });
        return browser.Opened();
    }

    platform::Browser browser{home};
    std::atomic<bool> answers = true; // the server
    std::optional<StandIn> online;
    std::string bonus = Bonus(5, 5000);
    MyInstall& bonuses = MyInstall::GetInstance();
};

TEST_F(InstallFormTest, ABonusComesOnceThePlayerIsBackFromThePage) {
    answers = false;
    FormManager::GetInstance().Push(std::make_shared<InstallForm>());
    Steps(10);
    Look("bonus-waiting");
    Press(platform::KeyEscape);
    WaitFor<TitleForm>();
    FormManager::GetInstance().Push(std::make_shared<InstallForm>());
    Steps(10);
    // Both requests are answered now, the abandoned one too, and the password's page must still
    // open for the second form.
    answers = true;
    // Each character of "a/b&c" is encoded, so its '/' and '&' can't break up the address.
    EXPECT_NE(WaitForPage().find("installList.php?code=%61%2F%62%26%63&tmzone="), std::string::npos);
    Steps(20);
    EXPECT_EQ(online->Asked(), "oneTimePassword.php?tmtyp=1 oneTimePassword.php?tmtyp=1")
        << "the page isn't in front yet";
    // The browser comes to the front and the player returns; only this change of focus makes the
    // form ask for the bonus.
    device.Focus(false);
    Steps(3);
    device.Focus(true);
    WaitFor<SubForm>();
    Look("bonus");
    Press('z');
    WaitFor<TitleForm>();
    EXPECT_FALSE(bonuses.EnableTodayBonus());
    EXPECT_FALSE(bonuses.EnableBonusItemData({.installDataGid_ = 5}));
    EXPECT_TRUE(bonuses.EnableBonusItemData({.installDataGid_ = 6}));

    Open(); // the page alone: the next bonus is due tomorrow
    WaitFor<TitleForm>();
    // A day in seconds, after which a bonus may be given again.
    platform::Clock::Advance(24 * 3600);
    EXPECT_TRUE(bonuses.EnableTodayBonus());
    Open();
    Press(platform::KeyEscape); // without a look at the page
    WaitFor<TitleForm>();       // and without a word: that game has brought its bonus
}

TEST_F(InstallFormTest, AFailureLeadsBackToTheGame) {
    const auto open = [this] {
        FormManager::GetInstance().Push(std::make_shared<InstallForm>());
        Steps(2);
        WaitFor<TitleForm>();
    };
    // An "OK" without a password is a failure as well.
    online->scripts["oneTimePassword.php"] = [](auto&) { return "OK\n"; };
    open();
    online->client.host_ = u"";
    Config::PELTA_ACOUNT_SERVER = u"";
    open();
    // Without an account the form still closes, but the login page opens in the browser.
    PlayerPrefs::SetString(u"USR_OBJ_ID", u"");
    open();
    EXPECT_NE(WaitForPage().find("login.html"), std::string::npos);
}

// Through the companion application, which may be missing.
TEST_F(InstallFormTest, TheCompanionHandsOverABonus) {
    const auto launch = [this] {
        std::atomic<bool> ended = false;
        std::string error;
        // The call waits for the companion, so it runs beside the frames. `error` is written
        // before `ended` is set and read only after that, which keeps the two threads apart.
        JThread([&] {
            error = platform::ErrorOf<IOException>([&] { bonuses.LaunchBonusFlow(); });
            ended = true;
        }).Start();
        WaitFor([&] { return ended.load(); });
        return error;
    };
    Config::PORTAL_SERVER = u"http://portal/";
    // Without the companion the call fails with its code, and the guide to it opens.
    EXPECT_EQ(launch(), "-2,");
    EXPECT_NE(browser.Opened().find("peltaclub/guide"), std::string::npos);
    WaitFor<TitleForm>();

    const Bytes item = Base64::Decode(ToUtf16(bonus)).value();
    const std::string packed = ToUtf8(String(IntentUtil::PackSendData(item)));
    platform::JavaMethods methods = platform::UtilityMethods();
    // Replaces one method of the usual set. The flow says at once that it isn't running, so its
    // result is fetched directly: three quoted fields, with the packed bonus as the last.
    methods["launchBonusFlowAsync"] = [&](auto) {
        return std::make_shared<const platform::JavaObject>(
            "Flow",
            platform::JavaMethods{{"isRunning", [](auto) { return false; }},
                                  {"getResult", [&](auto) { return "\"0\",\"\",\"" + packed + "\""; }}});
    };
    platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", methods));
    EXPECT_EQ(launch(), "");
    EXPECT_TRUE(IsOnTop<SubForm>());
    EXPECT_FALSE(bonuses.EnableTodayBonus());
}

TEST_F(InstallFormTest, WhatWasReceivedIsKeptAndSent) {
    const Bytes unknown = bonuses.WriteSendData(std::nullopt);
    // An unknown account is written as a string of one blank: the length 1, then ' '. The next
    // number, 8, follows in four bytes.
    EXPECT_EQ(Bytes(unknown.begin(), unknown.begin() + 9), (Bytes{0, 0, 0, 1, ' ', 0, 0, 0, 8}));
    const Bytes before = bonuses.Write();
    bonuses.ExecuteApplyBonus({.bonusValue_ = 5000, .receivedTimeMillis_ = 7, .installDataGid_ = 5});
    const Bytes sent = bonuses.WriteSendData(u"me"), kept = bonuses.Write();
    // Loading the older state makes the bonus available again, so its refusal further down is owed
    // to `kept` alone.
    bonuses.Load(before);
    EXPECT_TRUE(bonuses.EnableBonusItemData({.installDataGid_ = 5}));
    bonuses.Load(kept);
    EXPECT_EQ(bonuses.WriteSendData(u"me"), sent);
    EXPECT_FALSE(bonuses.EnableBonusItemData({.installDataGid_ = 5}));
}

} // namespace
} // namespace game
