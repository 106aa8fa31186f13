// The player's account and the rankings: what their server is asked for, and the pages that open then.
#include "framework/online/PeltaAccount.h"
#include "framework/storage/PlayerPrefs.h"
#include "game/online/LoginForm.h"
#include "game/online/RankingForm.h"
#include "game/view/SubForm.h"
#include "tests/shared/Browser.h"
#include "tests/shared/Driver.h"
#include "tests/shared/StandIn.h"

namespace game {
namespace {

using namespace pelta;

// Taps the account and ranking buttons of a driven game, then compares the addresses that open and
// the fields the server receives with plain text. The local server's scripts answer from `account`
// and `refused` and leave the ranking's fields in `sent`, so a test steers them by assigning these
// between taps. Encryption is replaced by brackets, which keeps each value readable in an address.
// Page() waits for a page or a message, whichever comes first.
class AccountPagesTest : public Driver {
protected:
    // A screen with both buttons.
    struct Buttons : MyFormBase {
        Buttons() : MyFormBase(1) {}
        void Draw(Graphics& g) override {
            MyFormBase::Draw(g);
            LoginForm::DrawButton(g, 60, 60);
            RankingForm::DrawButton(g, 60, 150, 3, u"1,234", proc);
        }
        int32_t proc = RankingForm::PROC_TYPE_SET_VIEW;
    };

    // Opens up ret_, the static answer to the last value sent, so that a test can wait for it.
    struct Ranking : RankingForm {
        using RankingForm::ret_;
    };

    AccountPagesTest() {
        OpenTitle();
        online.emplace();
        online->client.friendId_ = u"77";
        Config::NUMB_SERVER = ToUtf16(online->server.url) + u"/";
        // A made-up host will do here, as only the address of such a page is compared.
        Config::PELTA_ACOUNT_SERVER = u"http://pages/";
        online->scripts["getUsrObjId.php"] = [this](auto&) { return account; };
        online->scripts["accessRankData.php"] = [this](const std::string& request) {
            sent = Fields(request);
            return std::string("third");
        };
        // Encrypted values show what they were, and the key.
        online->scripts["getEncKeyOpenSSL.php"] = [this](const std::string& request) {
            const std::string value = Fields(request);
            return value == refused ? std::string() : "(" + value + ")";
        };
        FormManager::GetInstance().Push(buttons);
        Steps(10);
    }
    // Joins the values of a posted form with commas: "keyword1=8&keyword2=0" becomes "8,0". The
    // first name is cut off whatever it is, up to its '='. Decoding comes last, or an encoded '&'
    // or '=' within a value could be taken for a separator.
    static std::string Fields(const std::string& request) {
        std::string fields = request.substr(request.find("\r\n\r\n") + 4);
        for (const std::string name : {"&keyword2=", "&keyword3=", "&keyword4="}) {
            if (const size_t at = fields.find(name); at != fields.npos) {
                fields.replace(at, name.size(), ",");
            }
        }
        return ToUtf8(URLDecoder::Decode(ToUtf16(fields.substr(fields.find('=') + 1))));
    }
    // The page that opens, less the language that all are told. The local key is "KEY".
    std::string Page() {
        WaitFor([this] { return std::filesystem::exists(home / "opened") || IsOnTop<SubForm>(); });
        if (IsOnTop<SubForm>()) {
            return "a message";
        }
        std::string page = browser.Opened();
        // Without "&_lh=", rfind gives npos and the whole address is kept.
        page = ToUtf8(URLDecoder::Decode(ToUtf16(page.substr(0, page.rfind("&_lh=")))));
        const std::string key = ToUtf8(PeltaAccount::Key());
        if (const size_t at = page.find(key); at != page.npos) {
            page.replace(at, key.size(), "KEY");
        }
        return page;
    }

    platform::Browser browser{home};
    std::optional<StandIn> online;
    std::string account, refused, sent;
    std::shared_ptr<Buttons> buttons = std::make_shared<Buttons>();
};

TEST_F(AccountPagesTest, TheButtonOpensTheLoginUntilAnAccountIsLinked) {
    Look("account");
    Tap(65, 65);
    EXPECT_EQ(Page(),
              ToUtf8(Config::NUMB_SERVER) + "html/login.html?keyword1=(8,0)&keyword2=KEY&keyword3=(77,4)");
    EXPECT_TRUE(PeltaAccount::IsOpendLoginPage);
    EXPECT_EQ(PeltaAccount::Key().size(), 12u);
    // The script reads this at each request, so the same tap now leads to the player's own page.
    account = "me"; // the player has logged in
    Tap(65, 65);
    EXPECT_EQ(Page(), "http://pages/mypage.php?keyword=(me,3)&keyword1=(8,0)&keyword2=KEY&keyword3=(77,4)");
    Steps(3);
    Look("account-linked");
    // The search is told the account but not the friend ID, hence no keyword3.
    LoginForm::OpenFriendSearch();
    EXPECT_EQ(Page(), "http://pages/friend_find.php?keyword=(me,3)&keyword1=(8,0)&keyword2=KEY");
}

// A server that is being repaired says so with status 200.
TEST_F(AccountPagesTest, NoPageOrMessageIsTakenForAnAnswer) {
    PlayerPrefs::SetString(u"USR_OBJ_ID", u"me");
    // Each reply is odd in another way: markup, a space, a line break, a wide space (U+3000),
    // Japanese without any space, and plain letters that are merely too many. None may replace the
    // stored "me".
    for (const std::string& reply : {std::string("<!DOCTYPE html><p>Closed</p>"), std::string("Closed today"),
                                     std::string("Closed\ntoday"), std::string("休み\u3000です"),
                                     std::string("ただいまメンテナンス中です"), std::string(1000, 'm')}) {
        account = reply;
        bool answered = false;
        // The callback has to come for a rejected reply as well, or the wait below would not end.
        PeltaAccount::UpdateUserObjectId([&] { answered = true; });
        WaitFor([&] { return answered; });
        EXPECT_EQ(PeltaAccount::UserObjectId(), u"me") << reply;
    }
    // The line break in front keeps a look at the first character alone from finding the markup.
    online->scripts["getEncKeyOpenSSL.php"] = [](auto&) { return "\n<html>Closed</html>"; };
    LoginForm::OpenMyPage();
    EXPECT_EQ(Page(), "a message");
}

// Letting go would ask the server, which still knows the link.
TEST_F(AccountPagesTest, ALongPressUnlinksTheAccount) {
    account = "me";
    PlayerPrefs::SetString(u"USR_OBJ_ID", u"me");
    // Touches count in device pixels, three to each unit that Tap takes, so this is the button
    // tapped at 65, 65 elsewhere.
    device.TouchDown(65 * 3, 65 * 3);
    // The press is still too short after 99 steps and long enough by step 109.
    Steps(99);
    EXPECT_TRUE(LoginForm::IsLogined());
    Steps(10);
    EXPECT_FALSE(LoginForm::IsLogined());
    EXPECT_NE(Page().find("login.html"), std::string::npos);
    // Empties the log, so that the check below sees only what letting go has caused.
    online->Asked();
    device.TouchUp();
    Steps(20);
    EXPECT_EQ(online->Asked(), "");
    EXPECT_FALSE(LoginForm::IsLogined());
}

TEST_F(AccountPagesTest, AValueGoesToItsRankingAndIsShownThere) {
    Tap(65, 155);
    Steps(20);
    EXPECT_EQ(online->Asked(), "") << "only accounts have a place";
    PlayerPrefs::SetString(u"USR_OBJ_ID", u"me");
    Tap(65, 155);
    // The comma stays in what the page shows but is taken out of what the server gets, 1234.
    EXPECT_EQ(Page(), "http://pages/retSetRanking.php?keyword=(third#1,234,4)");
    EXPECT_EQ(sent, "(8,2),(me,3),3,1234");

    online->Asked();
    RankingForm::DoProcRanking(RankingForm::PROC_TYPE_SET_VIEW, u"3", u"0"); // which isn't sent
    // A kind that isn't known sends nothing either, even with a value that could be sent.
    RankingForm::DoProcRanking(11, u"3", u"5");
    Steps(20);
    EXPECT_EQ(online->Asked(), "");
    RankingForm::DoProcRanking(RankingForm::PROC_TYPE_SET_OPEN, u"4", u"5"); // both at once
    EXPECT_EQ(Page(), "http://pages/ranking.php?keyword1=(8,1)&keyword2=(me,3)&keyword3=4");
    // The page may open before the value was answered, so `sent` is read only once the answer is
    // there.
    WaitFor([] { return !Ranking::ret_.empty(); });
    EXPECT_EQ(sent, "(8,2),(me,3),4,5");
    // A value of 0 isn't sent, so "third" is still the answer to the 5 from before.
    RankingForm::DoProcRanking(RankingForm::PROC_TYPE_SET_VIEW, u"4", u"0"); // shows what wasn't seen yet
    EXPECT_EQ(Page(), "http://pages/retSetRanking.php?keyword=(third#0,4)");
    RankingForm::OpenAllRankPage();
    EXPECT_EQ(Page(), "http://pages/scoreRanking.php?keyword=(me,3)");
    // Without an account the ranking still opens, with keyword2 left empty instead of encrypted.
    PlayerPrefs::SetString(u"USR_OBJ_ID", u"");
    RankingForm::DoProcRanking(RankingForm::PROC_TYPE_OPEN, u"4", u"");
    EXPECT_EQ(Page(), "http://pages/ranking.php?keyword1=(8,1)&keyword2=&keyword3=4");
}

TEST_F(AccountPagesTest, AFailureIsToldByItsNumber) {
    PlayerPrefs::SetString(u"USR_OBJ_ID", u"me");
    // The first column is the plain text whose encryption is refused. My page needs several
    // values; refusing "77,4", its friend ID, shows that a failure at the last of them also stops
    // the page.
    const std::tuple<std::string, void (*)(), std::string> failures[] = {
        {"8,0", LoginForm::OpenLoginPage, "E101"},
        {"77,4", LoginForm::OpenMyPage, "E122"},
        {"me,3", RankingForm::OpenAllRankPage, "E213"},
    };
    for (const auto& [value, open, error] : failures) {
        refused = value;
        open();
        ASSERT_EQ(Page(), "a message");
        Steps(10);
        Look("account-" + error);
        // The message must be closed, or Page() would take it for the next round's.
        Press('z');
        Steps(5);
    }
}

} // namespace
} // namespace game
