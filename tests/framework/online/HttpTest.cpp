/*
 * Lets a request fail and answers the dialog that offers another try. The request runs on a worker
 * while the test's own thread keeps drawing frames, since the worker waits for an answer that
 * comes from the screen.
 */
#include "framework/online/Http.h"

#include "framework/core/Config.h"
#include "framework/core/JThread.h"
#include "tests/shared/Screens.h"
#include "tests/shared/WebServer.h"

namespace pelta {
namespace {

using HttpTest = ScreensTest;

TEST_F(HttpTest, AsksThePlayerWhetherToTryAgain) {
    Config::HTTPS = false;
    Push("a");
    Frames();
    std::atomic<int> requests = 0;
    platform::WebServer server([&](const std::string&) {
        // Only the second request succeeds, so the first call needs exactly one retry.
        return platform::WebServer::Reply("OK\nhere", ++requests == 2 ? "200 OK" : "500 No");
    });
    std::string result;
    auto connect = [&](bool retry) {
        JThread worker([&] {
            try {
                const Bytes reply =
                    Http::Connect(ToUtf16(server.url), std::nullopt, true, false, {.Retry = retry}).front();
                result.assign(reply.begin(), reply.end());
            } catch (const std::exception& error) {
                result = error.what();
            }
        });
        worker.Start();
        while (worker.IsRunning()) {
            device.Frames(1, 0.0001); // or a busy machine's server would be late
        }
        return result;
    };
    platform::Headless::AnswerDialog(0);
    EXPECT_EQ(connect(true), "here");
    platform::Headless::AnswerDialog(1);
    EXPECT_EQ(connect(true), "500 Server Error");
    EXPECT_EQ(connect(false), "500 Server Error");
    // The first call asks twice and the others once each. Only the two calls that allow a retry
    // show a dialog.
    EXPECT_EQ(requests, 4);
    EXPECT_EQ(platform::Headless::Shown().size(), 2u);
}

} // namespace
} // namespace pelta
