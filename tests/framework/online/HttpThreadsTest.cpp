/*
 * Checks how Http::Connect turns the bytes of a reply into parts or into an exception with a code
 * and a text for the player. A local server gives prepared answers, and most requests run on
 * workers, with errors looked up on the thread that made the request. Where time matters the clock
 * is held, so that stamps can be foretold and a timeout needs no real minute.
 */
#include "framework/core/Config.h"
#include "framework/core/InterruptedException.h"
#include "framework/core/PeltaException.h"
#include "framework/online/Http.h"
#include "platform/engine/Clock.h"
#include "tests/shared/WebServer.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using platform::WebServer;
using namespace std::string_literals;

struct HttpThreads : WorkersTest {
    HttpThreads() { Config::HTTPS = false; }

    // On a worker, as the game asks.
    static void Run(const std::function<void()>& work) {
        RunWorkers(1, [&](int) { work(); });
    }
};

// The brackets show where parts begin and end: one empty part gives "[]", and no part at all gives
// an empty text.
std::string Join(const std::vector<Bytes>& parts) {
    std::string text;
    for (const Bytes& part : parts) {
        text += "[" + std::string(part.begin(), part.end()) + "]";
    }
    return text;
}

TEST_F(HttpThreads, ReadWhatServersAnswer) {
    std::string reply;
    // The handler refers to the variable, so each case changes the answer just by assigning to it.
    WebServer server([&](const std::string&) { return WebServer::Reply(reply); });
    const String url = ToUtf16(server.url);
    // Bare keeps the OK line, Check takes it off, and Split also cuts the rest into parts, each
    // after a length of four bytes.
    enum { Bare, Check, Split };
    constexpr StringView NoConnection =
        u"Make sure to allow connection to network and<br>check your signal quality.";
    // Replies with zero bytes need the s suffix, as a plain literal would end at the first zero. A
    // length of four FF bytes has to fail like one that is too long, and not pass for an absent
    // part.
    const struct {
        std::string Reply;
        int How;
        std::string Parts, Error; // one of them
        int32_t Code = Http::HTTP_OK;
        // Left empty where the texts aren't compared. Of an NG reply the line after the code is
        // shown, with | as a line break; without a code the text follows at once, and its angle
        // brackets become round ones.
        StringView Text = u"";
    } cases[] = {
        {"OK\nabc", Bare, "[OK\nabc]"},
        {"OK", Check, "[]"},
        {"OK\nabc", Check, "[abc]"},
        {"OK", Split, ""},
        {"OK\n\0\0\0\3abc\0\0\0\0"s, Split, "[abc][]"},
        {"OK\n\0\0\0\4abc"s, Split, "", "The reply ends inside a part.", Http::HTTP_NG},
        {"OK\n\xFF\xFF\xFF\xFF"s, Split, "", "The reply ends inside a part.", Http::HTTP_NG},
        {"OK\n\0\0"s, Split, "", "The reply ends inside a length.", Http::HTTP_NG},
        {"O", Check, "", "response 1 bytes", Http::HTTP_NG},
        {"NG\n5\n混雑|later\nmore", Check, "", "http error", 5, u"混雑\nlater"},
        {"NG\n2", Check, "", "http error", 2},
        {"NG\n<p>a\nb</p>", Check, "", "http error", Http::HTTP_NG, u"(p)a b(/p)"},
        // Who answers isn't the server; its page says nothing to the player.
        {"<!DOCTYPE html>\n<p>Log in</p>", Check, "", "http error", Http::HTTP_NG, NoConnection},
        {"Service Unavailable", Split, "", "http error", Http::HTTP_NG, NoConnection},
    };
    for (const auto& c : cases) {
        // Every case fails at the same lines, so the reply is added to the message to tell which
        // one it was.
        SCOPED_TRACE(c.Reply);
        reply = c.Reply;
        Run([&] {
            std::string parts, error;
            try {
                parts = Join(Http::Connect(url, std::nullopt, c.How != Bare, c.How == Split));
            } catch (const std::exception& e) {
                error = e.what();
            }
            EXPECT_EQ(parts, c.Parts);
            EXPECT_EQ(error, c.Error);
            // Asked on the worker that made the request, because a failure is kept for the thread
            // it happened on.
            EXPECT_EQ(Http::GetErrorCode(), c.Code);
            if (!c.Text.empty()) {
                EXPECT_EQ(Http::GetErrorText(), c.Text);
                // The second text is the whole reply as it came, whatever the player gets to read.
                EXPECT_EQ(Http::GetErrorText2(), ToUtf16(c.Reply));
            }
        });
    }
}

TEST_F(HttpThreads, StampAndMarkRequests) {
    platform::Clock::Hold(1704443407000); // 2024-01-05 08:30:07 UTC
    std::string asked;
    WebServer server([&](const std::string& request) {
        // Keeps the method and path, then a bar, then the body, which is empty for a GET.
        asked = request.substr(0, request.find(" HTTP")) + "|" + request.substr(request.find("\r\n\r\n") + 4);
        return WebServer::Reply("OK");
    });
    const String url = ToUtf16(server.url);
    Run([&] {
        // The stamp is joined with ? here, and with & further down where the address already has a
        // parameter.
        Http::Connect(url + u"/a.php", std::nullopt, true);
        EXPECT_EQ(asked, "GET /a.php?" + ToUtf8(HttpObject::GetTimeStampParam()) + "|");
        EXPECT_EQ(HttpObject::GetTimeStampParam(), u"_ts=20240105083007");
        // A zero at the end shows that the body is sent by its length. The mark's four bytes
        // follow after it, unless Mark is false.
        const Bytes body = {'x', 0};
        Http::Connect(url + u"/a.php?b=1", body, true);
        EXPECT_EQ(asked, "POST /a.php?b=1&_ts=20240105083007|x\0\x49\x96\x02\xD2"s);
        Http::Connect(url, body, true, false, {.Mark = false});
        EXPECT_TRUE(asked.ends_with("|x\0"s));
        asked.clear();
        // This address is answered without asking the server, which the empty text at the end
        // confirms. The OK line stays on even though the reply is to be checked.
        EXPECT_EQ(Join({Http::Connect(url + u"/get_score.php", std::nullopt, true)}), "[OK\n0,0]");
        EXPECT_THROW(Http::Connect(u"", std::nullopt, true), IOException);
        EXPECT_EQ(Http::PopErrorCode(), Http::HTTP_NG); // a screen takes nothing for an answer
        // The first call has taken the code away, so the same failure isn't reported twice.
        EXPECT_EQ(Http::PopErrorCode(), Http::HTTP_OK);
        EXPECT_EQ(asked, "");
    });
}

// A server that never answers holds up its worker until a minute has passed or the player gives up, and the
// screen goes on meanwhile.
TEST_F(HttpThreads, EndWithoutAnAnswer) {
    std::atomic<bool> asked = false, release = false;
    WebServer server([&](const std::string&) {
        asked = true;
        // Holds the answer back until the test is over, so the worker can only end by the timeout
        // or the interruption.
        while (!release) {
            usleep(1000);
        }
        return std::string();
    });
    platform::Clock::Hold(1'000'000'000'000);
    std::string error;
    auto work = [&](int) {
        try {
            Http::Connect(ToUtf16(server.url), std::nullopt, true);
        } catch (const std::exception& e) {
            error = e.what();
        }
    };
    RunWorkers(1, work, [&] {
        // Time may pass only once the request has reached the server, and only once. The clock
        // drops by 100,000,000 seconds before the minute is added, so a wait measured by the date
        // would see negative time and go on.
        if (asked.exchange(false)) {
            platform::Clock::Hold(900'000'000'000); // the player sets the device's clock back
            platform::Clock::Advance(60);
        }
    });
    EXPECT_EQ(error, "timeout");
    RunWorkers(1, work, [&] {
        // This can also run before the worker has begun to wait. Asking for the error text
        // meanwhile shows that the screen isn't blocked by the request.
        Http::Interrupt();
        Http::GetErrorText();
    });
    EXPECT_EQ(error, "interrupted");
    EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG);
    // The handlers loop until this is set, and would otherwise keep the server's threads busy.
    release = true;
}

// Each worker hears of its own failure, while a screen asks for the latest.
TEST_F(HttpThreads, TellEachOfItsOwnFailure) {
    WebServer server([](const std::string& request) {
        // Skips the 5 characters of "GET /" and stops at the ? that the time stamp brings. A
        // request for /3 is answered with code 3 and text 3.
        const std::string number = request.substr(5, request.find('?') - 5);
        return WebServer::Reply("NG\n" + number + "\n" + number);
    });
    auto work = [&](int number) {
        // Workers count from 0, so their codes run from 1 to 4, apart from the 99 of the test's
        // own thread.
        const String text = NumberText(int64_t(number + 1));
        for (int i = 0; i < 10; i++) {
            EXPECT_THROW(Http::Connect(ToUtf16(server.url) + u"/" + text, std::nullopt, true),
                         PeltaException);
            EXPECT_EQ(Http::GetErrorCode(), number + 1);
            EXPECT_EQ(Http::GetErrorText(), text);
        }
    };
    EXPECT_THROW(Http::Connect(ToUtf16(server.url) + u"/99", std::nullopt, true), PeltaException);
    EXPECT_EQ(Http::GetErrorCode(), 99);
    RunWorkers(4, work, [] { Http::GetErrorText(); });
    // The test's thread had 99 itself, but now gets the code of whichever worker failed last.
    EXPECT_GT(Http::GetErrorCode(), 0);
    EXPECT_LT(Http::GetErrorCode(), 5);
}

} // namespace
} // namespace pelta
