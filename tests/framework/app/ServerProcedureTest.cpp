/*
 * Posts keywords to a local web server and waits until the procedure is done. The server's handler
 * keeps the body of the last request in a variable of the test, so both what was sent and what
 * came back can be compared.
 */
#include "framework/app/ServerProcedure.h"

#include <gtest/gtest.h>

#include "framework/app/Config.h"
#include "framework/core/JThread.h"
#include "framework/online/Http.h"
#include "tests/platform/engine/WebServer.h"

namespace pelta {
namespace {

TEST(ServerProcedure, PostsKeywordsAndGivesTheReply) {
    EXPECT_EQ(Http::GetHttpsUrl(u"http://host/?next=http://a"), u"https://host/?next=https://a");
    Config::HTTPS = false;
    std::string asked;
    platform::WebServer server([&](const std::string& request) {
        asked = request.substr(request.find("\r\n\r\n") + 4);
        // The word "fail" in the body picks the error status, whose text must not come back as a
        // reply.
        return platform::WebServer::Reply("第1位", asked.find("fail") == asked.npos ? "200 OK" : "500 No");
    });
    auto reply = [&](std::vector<String> keys) {
        ServerProcedure procedure(ToUtf16(server.url), keys);
        EXPECT_EQ(procedure.GetRet(), u"");
        while (!procedure.IsDone()) {
            JThread::Sleep(1);
        }
        return procedure.GetRet();
    };
    EXPECT_EQ(reply({u"a&b", u"", u"c"}), u"第1位");
    EXPECT_EQ(asked, "keyword1=a%26b&keyword2=&keyword3=c");
    EXPECT_EQ(reply({u"fail"}), u""); // not the last one's
}

} // namespace
} // namespace pelta
