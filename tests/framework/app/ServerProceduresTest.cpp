/*
 * Sends requests through one object that hands each reply to a callback. The tests start requests
 * and then sleep and call Update in turn until the replies they wait for have come. A local web
 * server answers, either with a fixed text or with the keyword it was sent.
 */
#include "framework/app/ServerProcedures.h"

#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/core/JThread.h"
#include "framework/online/Http.h"
#include "tests/shared/WebServer.h"

namespace pelta {
namespace {

TEST(ServerProcedures, PostKeywordsAndHandOnTheReply) {
    EXPECT_EQ(Http::GetHttpsUrl(u"http://host/?next=http://a"), u"https://host/?next=https://a");
    Config::HTTPS = false;
    std::string asked;
    platform::WebServer server([&](const std::string& request) {
        asked = request.substr(request.find("\r\n\r\n") + 4);
        return platform::WebServer::Reply("第1位", asked.find("fail") == asked.npos ? "200 OK" : "500 No");
    });
    ServerProcedures procedures;
    auto reply = [&](StringView url, std::vector<String> keys) {
        // Empty until the callback has run, which tells a reply that is still to come from the
        // empty text of a failed request.
        std::optional<String> got;
        procedures.Start(url, keys, [&](const String& reply) { got = reply; });
        while (!got) {
            JThread::Sleep(1);
            procedures.Update();
        }
        return *got;
    };
    const String url = ToUtf16(server.url);
    EXPECT_EQ(reply(url, {u"a&b", u"", u"c"}), u"第1位");
    EXPECT_EQ(asked, "keyword1=a%26b&keyword2=&keyword3=c");
    EXPECT_EQ(reply(url, {u"fail"}), u""); // not the last one's
    // A host that isn't set leaves the path, which is no host either.
    EXPECT_EQ(reply(url.substr(url.find(u"//") + 2), {}), u"");
}

// Each reply goes to the one that asked, and can start the next request.
TEST(ServerProcedures, RunSideBySide) {
    Config::HTTPS = false;
    platform::WebServer server([&](const std::string& request) {
        // The 9 skips "keyword1=", so the keyword itself comes back and shows whose reply it is.
        return platform::WebServer::Reply(request.substr(request.find("keyword1=") + 9));
    });
    const String url = ToUtf16(server.url);
    ServerProcedures procedures;
    // The order in which replies arrive is open, and one that is told twice would still show.
    std::multiset<std::string> replies;
    auto start = [&](const String& key, ServerProcedures::Done done) {
        // The span points to the caller's string. A temporary such as the one made in the callback
        // below lives just until this call is over.
        procedures.Start(url, std::span(&key, 1), done);
    };
    auto note = [&](const String& reply) { replies.insert(ToUtf8(reply)); };
    start(u"a", [&](const String& reply) {
        note(reply);
        start(reply + u"b", note);
        throw std::runtime_error("a bad reply"); // stops nobody else
    });
    start(u"c", note);
    while (replies.size() < 3) {
        JThread::Sleep(1);
        procedures.Update();
    }
    EXPECT_EQ(replies, (std::multiset<std::string>{"a", "ab", "c"}));
}

} // namespace
} // namespace pelta
