// How the client of the maker's servers asks them.
#include "framework/core/PeltaException.h"
#include "framework/core/StringUtil.h"
#include "framework/online/Http.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using ConnectThreads = StandInTest;

// The form that the servers expect, down to the last sign.
TEST_F(ConnectThreads, ScrambleTheQuery) {
    // A fixed key, so that the expected text can be written out. The order of the parameters
    // counts as well: another order gives another text.
    Servers::QUERY_KEY = {1, 2, 3};
    const Bytes body = {'a'};
    EXPECT_EQ(
        client.MakeUrl(u"time.php", body),
        ToUtf16(server.url) + u"/android/qj8/cgi/time.php?_1=" +
            URLEncoder::Encode(u"cWtnPCcwOSR1ZHA+JDExJDE2JDE3J3JoZj8mNzUmNzMmN0YmNzctJDQwJDRFJDRHJDUzJDQyJDRG"
                               u"JDU6") +
            u"&_2=f01ccb44740c9c2341f7783a1e519ae8&_3=0cc175b9c0f1b6a831c399e269772661&hl=en&log=222"
            u"&pkg=game.company");
}

TEST_F(ConnectThreads, FindTheServerOfAScript) {
    Servers::PAYMENT = {u"http://pay/", u"http://devpay/"};
    client.host_ = u"http://app/";
    client.userId_ = u"123";
    // Begins with & to follow a query that is there already; for a script without one the first
    // sign is cut off.
    const std::string rest = "&pid=8&ver=254&userid=123&pkg=game.company";
    const struct {
        StringView Script;
        std::string Url;
    } cases[] = {
        {u"friend/friend_get.php", "http://app/android/qj8/cgi/friend/friend_get.php?" + rest.substr(1)},
        {u"a.php?pid=9&userid=7", "http://app/android/qj8/cgi/a.php?pid=9&userid=7&ver=254&pkg=game.company"},
        {u"/android/qj904/cgi/user.php?a=1", "http://app/android/qj904/cgi/user.php?a=1" + rest},
        {u"http://other/b/c.php?code=x/y", "http://other/b/c.php?code=x/y" + rest},
        {u"virtual_currency.php?startUpSync=1",
         "http://pay/vc/cgi/virtual_currency.php?startUpSync=1" + rest},
        {u"com/cgi/appli.php", ""}, // without the common server's address
    };
    for (const auto& c : cases) {
        EXPECT_EQ(ReadUrl(ToUtf8(client.MakeUrl(c.Script))), c.Url);
    }
    // This parameter stands outside the scrambled part, so it is looked for in the address as it
    // is sent.
    EXPECT_NE(client.MakeUrl(cases[4].Script).find(u"&sus=1"), String::npos);
    client.accountType_ = 0; // a developer's
    EXPECT_TRUE(client.MakeUrl(cases[4].Script).starts_with(u"http://devpay/"));
    // Letters are escaped too, the backspace is dropped and the blank becomes a plus.
    EXPECT_EQ(PeltaBase::MakeQuery(u"name", u"a&b\b c"), u"&name=%61%26%62+%63");
    EXPECT_EQ(PeltaBase::MakeQuery(u"pos", 0), u"&pos=%30");
    Config::DEBUG = true;
    // Encode gives numbers with commas between them; split up again, they must lead back to the
    // same text, with signs beyond ASCII too.
    EXPECT_EQ(PeltaBase::Decode(StringUtil::SplitIntegers(PeltaBase::Encode(u"名 a"), u",")), u"名 a");
    client.SetLogLevel(u"friend_get", 1, 0, -1);
    EXPECT_NE(client.MakeUrl(cases[0].Script).find(u"&log=103&"), String::npos);
}

TEST_F(ConnectThreads, LetTheGameChangeTheAddressesOfItsScripts) {
    struct Moving : PeltaBase {
        String Proc_changeUrl(StringView url, StringView cgi) const override {
            // The hook sees the address after the parameters have been added, and cgi is its end.
            // A call for any other script than a.php fails here.
            EXPECT_TRUE(url.ends_with(cgi) && cgi.starts_with(u"a.php?pid=")) << ToUtf8(cgi);
            return StringUtil::Replace(url, u"http://app/", u"http://new/") + u"&extra=1";
        }
    } moving;
    Servers::PAYMENT = {u"http://pay/", u"http://devpay/"};
    const auto url = [&](StringView cgi) {
        return ReadUrl(ToUtf8(PeltaBase::MakeUrl(&moving, 254, u"", u"http://app", cgi, std::nullopt)));
    };
    const std::string rest = "?pid=8&ver=254&pkg=game.company";
    EXPECT_EQ(url(u"a.php"), "http://new/android/qj8/cgi/a.php" + rest + "&extra=1");
    // A full address is left alone even if it is on the application's own server, and so is the
    // payment server's below.
    EXPECT_EQ(url(u"http://app/b.php"), "http://app/b.php" + rest);
    EXPECT_EQ(url(u"virtual_currency.php"), "http://pay/vc/cgi/virtual_currency.php" + rest);
}

TEST_F(ConnectThreads, LogInFirstAndHandInTheRestAfterwards) {
    scripts["a.php"] = [](auto&) { return "OK\nreply"; };
    scripts["late.php"] = [](auto&) { return "NG\n7\nlate"; };
    Run([&] {
        PeltaBase::ConnectAsync(u"late.php", std::nullopt);
        // Connect logs in first if needed, then sends its own request, then what was queued, which
        // explains the order below.
        const Bytes reply = PeltaBase::Connect(u"a.php?b=1");
        EXPECT_EQ(std::string(reply.begin(), reply.end()), "reply");
        EXPECT_EQ(Asked(), "login.php a.php?b=1 late.php");
        EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_OK); // the queue's failure isn't this request's
        {
            const PeltaBase::ConnectObject connection = client.ReadyConnection();
            PeltaBase::Connect(u"a.php");
            // The queued request is tried a second time and fails again. That was its last try, as
            // it no longer follows the requests further down.
            EXPECT_EQ(Asked(), "a.php late.php");
            EXPECT_EQ(connection.GetErrorCode(), Http::HTTP_OK);
        }
        // Asked for directly, the same refusal does reach the caller, with the server's number as
        // the error code.
        EXPECT_THROW(PeltaBase::Connect(u"late.php"), PeltaException);
        EXPECT_EQ(Http::GetErrorCode(), 7);
        PeltaBase::SetOfflineMode(true);
        // In offline mode a request goes out without a login, so no login.php is among those
        // asked.
        client.login_ = false;
        PeltaBase::Connect(u"a.php");
        PeltaBase::SConnect(ToUtf16(server.url.substr(7)), u"/android/qj904/cgi/user.php");
        EXPECT_EQ(Asked(), "late.php a.php user.php");
    });
}

// The player has each answer while a server still thinks about a queued request, and what is counted
// meanwhile is told after that.
TEST_F(ConnectThreads, LetNobodyWaitForWhatFollows) {
    // Both are declared before the server, so they are still there when its handler runs for the
    // last time.
    std::atomic<bool> asked = false, thinks = true;
    const platform::WebServer slow([&](auto&) {
        asked = true;
        while (thinks) {
            std::this_thread::yield();
        }
        return platform::WebServer::Reply("OK");
    });
    client.login_ = true;
    PeltaBase::ConnectAsync(ToUtf16(slow.url) + u"/late.php", std::nullopt);
    // Returns although the slow server holds the queued request. If Connect waited for the queue,
    // the test would stop here, as thinks is cleared further down.
    RunWorkers(1, [](int) { PeltaBase::Connect(u"a.php"); });
    // Goes on only when the queued request has reached the slow server, so that what follows
    // surely happens meanwhile.
    UiThread::Wait([&] { return asked.load(); }, 1, 0);
    client.AccessCounter(PeltaBase::ACCESSCOUNT_COMMON, u"x");
    RunWorkers(1, [](int) { PeltaBase::Connect(u"b.php"); });
    thinks = false;
    // The slow server's request isn't in this list, since it went to another server. The counter
    // comes after b.php, once the queue is free again.
    EXPECT_EQ(Asked(), "a.php b.php counter.php?values=x+1&pkg=game.company");
    EXPECT_EQ(client.GetAsyncConnectNum(), 0);
}

// As the game runs: nothing leaves the machine, nothing is kept, and a screen hears that it failed.
TEST_F(ConnectThreads, FailWithoutAServer) {
    client.host_ = u"";
    client.login_ = true;
    Run([&] {
        EXPECT_THROW(PeltaBase::Connect(u"a.php"), IOException);
        EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG);
        EXPECT_THROW(PeltaBase::SConnect(u"", u"/android/qj904/cgi/user.php"), IOException);
        EXPECT_THROW(PeltaBase::Connect(client.GetCommonServer() + u"com/cgi/appli.php"), IOException);
        // Even queueing throws here, and the list stays empty, so nothing piles up for a server
        // that isn't there.
        EXPECT_THROW(PeltaBase::ConnectAsync(u"a.php", std::nullopt), IOException);
    });
    EXPECT_EQ(client.GetAsyncConnectNum(), 0);
    EXPECT_EQ(Asked(), "");
}

} // namespace
} // namespace pelta
