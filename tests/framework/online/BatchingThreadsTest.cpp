#include "framework/core/StreamUtil.h"
#include "framework/online/ConnectBatching.h"
#include "framework/storage/PlayerPrefs.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using BatchingThreads = StandInTest;

std::string Ask(StringView script) {
    const Bytes reply = PeltaBase::Connect(script);
    return std::string(reply.begin(), reply.end());
}

// The second start has the replies to what the first has asked, each for once.
TEST_F(BatchingThreads, AnswerTheNextStartAtOnce) {
    client.userId_ = u"123";
    client.login_ = true;
    std::vector<std::string> batched;
    scripts["batch.php"] = [&](const std::string& request) {
        const std::string body = request.substr(request.find("\r\n\r\n") + 4);
        ByteArrayInputStream stream(Bytes(body.begin(), body.end()));
        ByteArrayOutputStream os;
        std::string names;
        // The body is a count, then an address and a block for each request. The block has to be
        // read even though it isn't used, or the next address would be read from the wrong place.
        for (int32_t count = StreamUtil::ReadInt(stream); count > 0; count--) {
            const std::string url = ReadUrl(ToUtf8(StreamUtil::ReadString(stream).value()));
            StreamUtil::ReadBlock(stream);
            // Looks for the last slash before the question mark, as the query may hold slashes
            // too. An address ending in /mine.php?a=1 gives "mine".
            const size_t name = url.rfind('/', url.find('?')) + 1;
            names += (names.empty() ? "" : " ") + url.substr(name, url.find(".php") - name);
            // One refused request among accepted ones, to show that its reply isn't handed out.
            const std::string reply = url.find("lineup") == url.npos ? "OK\nbatched" : "NG\n5";
            StreamUtil::WriteBlock(os, Bytes(reply.begin(), reply.end()));
        }
        batched.push_back(names);
        return "OK\n" + std::string(os.Content().begin(), os.Content().end());
    };
    const std::vector<String> more = {u"mine\\.php"};
    const String lineup = ToUtf16(server.url) + u"/com/cgi/lineup.php?mode=list";
    Run([&] {
        ConnectBatching::Start(more);
        // Nothing is noted yet, so all go to the server one by one. Later batches leave out
        // other.php, which the pattern doesn't name, and hold friend_get.php once.
        for (StringView script : {u"friend_get.php", u"friend_get.php", u"other.php", u"mine.php?a=1"}) {
            EXPECT_EQ(Ask(script), "");
        }
        Ask(lineup);
        ConnectBatching::End();
        EXPECT_EQ(Asked(), "friend_get.php friend_get.php other.php mine.php?a=1 lineup.php?mode=list");

        ConnectBatching::Start(more);
        EXPECT_EQ(Ask(u"friend_get.php"), "batched");
        // The batched reply was used up by the call before, so this one asks the server.
        EXPECT_EQ(Ask(u"friend_get.php"), "");
        // Another query than the noted a=1, so it is asked anew, and the next start has a reply
        // for a=2.
        EXPECT_EQ(Ask(u"mine.php?a=2"), "");
        ConnectBatching::End();
        EXPECT_EQ(Asked(), "batch.php friend_get.php mine.php?a=2");

        ConnectBatching::Start(more);
        EXPECT_EQ(Ask(u"mine.php?a=2"), "batched");
        EXPECT_EQ(Ask(lineup), ""); // still noted, but refused
        ConnectBatching::End();
        EXPECT_EQ(Asked(), "batch.php lineup.php?mode=list");
    });
    // Two batches for three starts, as the first had nothing to send. The lineup stays noted
    // although the second start never asked for it.
    EXPECT_EQ(batched, (std::vector<std::string>{"friend_get mine lineup", "friend_get mine lineup"}));
}

} // namespace
} // namespace pelta
