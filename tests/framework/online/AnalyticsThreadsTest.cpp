/*
 * Checks that page views are kept in a preference until a server has taken them. The fixture
 * points the tracker at a local web server, which checks each request and notes its page, or
 * refuses it while fails is set. DispatchUntil sends again and again until the stored text meets a
 * condition, then hands out the noted pages and empties the list. The handler shares its fields
 * with the tests, hence the lock.
 */
#include "framework/bridge/AnalyticsTracker.h"

#include "framework/core/Config.h"
#include "framework/storage/PlayerPrefs.h"
#include "tests/shared/WebServer.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

struct AnalyticsThreads : WorkersTest {
    AnalyticsThreads() {
        Config::HTTPS = false;
        Config::SITE_SERVER = u"http://site/";
        AnalyticsTracker::COLLECT_SERVER = ToUtf16(server.url) + u"/collect";
    }

    // Sends until the preference is like that; answers the pages that have reached the server.
    std::string DispatchUntil(const std::function<bool(const String& stored)>& condition) {
        // There is no limit on the tries: a condition that can't come true keeps the test here.
        while (!condition(PlayerPrefs::GetString(u"_AnalyticsTracker"))) {
            AnalyticsTracker::DispatchPageView();
            IApplication::ExecuteUIMethods();
        }
        std::lock_guard guard(lock);
        return std::exchange(pages, std::string());
    }
    std::string DispatchAll() {
        // The stored text is a leading 1 followed by the waiting entries, so a bare 1 means that
        // nothing waits.
        return DispatchUntil([](const String& stored) { return stored == u"1"; });
    }

    std::mutex lock;
    std::string pages;
    std::set<std::string> clients;
    bool fails = false;
    // Declared last, so the fields its handler uses exist before it starts and outlive it.
    platform::WebServer server{[this](const std::string& request) {
        std::lock_guard guard(lock);
        if (fails) {
            return platform::WebServer::Reply("", "500 No");
        }
        const auto value = [&](const std::string& name) {
            // Skips the name with its & and =; the value ends at the next & or at the blank after
            // the address. From "&dp=old HTTP/1.1" the name dp gives "old". The name has to be in
            // the request.
            const size_t at = request.find("&" + name + "=") + name.size() + 2;
            return request.substr(at, request.find_first_of("& ", at) - at);
        };
        EXPECT_TRUE(request.starts_with("GET /collect?&v=1&tid=UA-")) << request;
        EXPECT_EQ(value("dl") + value("t") + value("an"), "http%3A%2F%2Fsite%2Fpageviewcompany");
        EXPECT_EQ(value("cid").size(), 36u);
        // Each accepted page must bring a client id not seen before. Refused requests don't get
        // this far, so sending a page again is no duplicate.
        EXPECT_TRUE(clients.insert(value("cid")).second);
        pages += value("tid") + value("dp") + " ";
        return platform::WebServer::Reply("whatever");
    }};
};

TEST_F(AnalyticsThreads, KeepPageViewsUntilTheyAreSent) {
    const std::vector<String> share = {u"share"};
    AnalyticsTracker::TrackPageView(true, u"UA-1", share); // before the set-up
    fails = true;
    AnalyticsTracker::Setup(u"a=b c");
    AnalyticsTracker::TrackPageView(false, u"UA-1", share);
    // Waits until an entry has been refused often enough for the number between its tabs to be 2,
    // so the pages have to survive several failures.
    DispatchUntil([](const String& stored) { return stored.find(u"\t2\t") != stored.npos; });
    {
        std::lock_guard guard(lock);
        fails = false;
    }
    // The set-up's own page comes first, and just one of the two share calls follows: the one
    // before the set-up left nothing.
    EXPECT_EQ(DispatchAll(), "UA-64190315-7%2Fgame.company%2Freferrer%2Fa%3Db%20c UA-1%2Fshare ");
}

TEST_F(AnalyticsThreads, CountTheInstallationOnce) {
    // A stored entry, as an earlier run would leave it: the address, then two numbers after tabs.
    // With the preference there, Setup adds no page of its own.
    PlayerPrefs::SetString(u"_AnalyticsTracker",
                           u"1" + AnalyticsTracker::COLLECT_SERVER +
                               u"?&v=1&tid=UA-2&cid=123456789012345678901234567890123456&t=pageview"
                               u"&dl=http%3A%2F%2Fsite%2F&an=company&dp=old\t3\t1000");
    AnalyticsTracker::Setup(u"again");
    EXPECT_EQ(DispatchAll(), "UA-2old ");
}

// As the game runs: nothing is kept for a server that there isn't.
TEST_F(AnalyticsThreads, CountNothingWithoutAServer) {
    AnalyticsTracker::COLLECT_SERVER.clear();
    AnalyticsTracker::Setup();
    AnalyticsTracker::TrackPageView(true, u"UA-1", {u"share"});
    EXPECT_FALSE(PlayerPrefs::HasKey(u"_AnalyticsTracker"));
}

} // namespace
} // namespace pelta
