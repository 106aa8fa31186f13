// What waits for its server.
#include "framework/core/ClockTime.h"
#include "framework/core/StreamUtil.h"
#include "platform/engine/Clock.h"
#include "tests/shared/StandIn.h"

namespace pelta {
namespace {

using ConnectTaskThreads = StandInTest;
using Result = ConnectTaskList::Result;

TEST_F(ConnectTaskThreads, GoInTurnUntilOneFails) {
    int32_t code = 5;
    scripts["b.php"] = [&](auto&) { return code == 0 ? "OK" : "NG\n" + std::to_string(code); };
    const Bytes body = {'x'};
    for (const char16_t* script : {u"a.php", u"b.php", u"c.php"}) {
        PeltaBase::ConnectAsync(script, body);
    }
    // Runs the queue once and answers with the scripts asked and the number of tasks left.
    const auto execute = [&] {
        Run([&] { client.ExecuteConnectTask(); });
        return Asked() + " " + std::to_string(client.GetAsyncConnectNum());
    };
    EXPECT_EQ(execute(), " 3"); // not logged in
    client.login_ = true;
    // The failure of b.php ends the run, so c.php isn't tried.
    EXPECT_EQ(execute(), "a.php b.php 2");
    code = Servers::MAINTENANCE; // counts for nothing
    // The failed b.php went behind c.php, so one bad request doesn't hold up the rest for good.
    EXPECT_EQ(execute(), "c.php b.php 1");
    EXPECT_EQ(execute(), "b.php 1");
    code = 5;
    // Its second real failure removes b.php; the two runs during maintenance weren't counted.
    EXPECT_EQ(execute(), "b.php 0");
}

TEST_F(ConnectTaskThreads, AreGivenUpInTheEnd) {
    const struct {
        // In turn: two tries use up the count; a day's wait ends it before the second; zero days
        // allow one try; 150 tries are cut to 100, with no limit of days; three days allow three.
        int32_t Count, Day, DaysBetween, Tries;
    } cases[] = {{2, 1, 0, 2}, {2, 1, 1, 1}, {-1, 0, 0, 1}, {150, -1, 9, 100}, {-1, 3, 1, 3}};
    for (const auto& c : cases) {
        int64_t now = 1'000'000'000'000;
        platform::Clock::Hold(now);
        PeltaBase::ConnectAsync(u"a.php", std::nullopt, c.Count, c.Day);
        int32_t tries = 0;
        // The bound of 200 keeps the loop finite if a task is never given up, and then shows up as
        // a wrong number of tries.
        for (; client.GetAsyncConnectNum() > 0 && tries < 200; tries++) {
            // The clock moves before each try, so with one day between them the third try is made
            // on day 3.
            platform::Clock::Hold(now += c.DaysBetween * 86'400'000ll);
            client.connectTaskList_.Execute([](auto&) { return Result::Failed; });
        }
        EXPECT_EQ(tries, c.Tries) << c.Count << " times, " << c.Day << " days";
    }
}

// The state is saved while a payment is on its way, and then the phone's battery is empty.
TEST_F(ConnectTaskThreads, AreStoredUntilTheyAreAnswered) {
    client.connectTaskList_.Add({u"ab", std::nullopt, 258, 1, -1, 100});
    client.connectTaskList_.Add({u"c", Bytes{7}, 0, 0, 1, 2});
    ByteArrayOutputStream os;
    client.connectTaskList_.Execute([&](auto&) {
        // Serializes from within the run: the list must be usable from the callback and still hold
        // the task under way. The output has room for one list only, so the run must end at the
        // first Maintenance.
        client.connectTaskList_.Serialize(os);
        return Result::Maintenance;
    });
    const Bytes stored = os.ToByteArray();
    // Numbers are stored with the high byte first. After the count of 2 each task has its script
    // with its length, a flag for the body with the length and bytes if there is one, eight bytes
    // of time and three single bytes. The time 258 ends in 1, 2, and -1 is stored as 255.
    EXPECT_EQ(stored, (Bytes{0, 0, 0, 2, 0,   0, 0, 2, 'a', 'b', 0, 0, 0, 0, 0, 0, 0, 1, 2, 1, 255, 100, //
                             0, 0, 0, 1, 'c', 1, 0, 0, 0,   1,   7, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1,   2}));
    ByteArrayInputStream stream{std::span(stored)};
    ConnectTaskList restored;
    restored.Deserialize(stream);
    ByteArrayOutputStream again;
    restored.Serialize(again);
    EXPECT_EQ(again.ToByteArray(), stored);
}

TEST_F(ConnectTaskThreads, AreSavedWhileTheyFail) {
    ClockTime::SetTime(1'700'000'000'000, 0); // from now on the UI thread tells the time
    // With -1 for both limits the task outlasts all 1000 failures, so the list is never empty
    // while it is being saved.
    client.connectTaskList_.Add({u"a.php", std::nullopt, 1'700'000'000'000, 0, -1, -1});
    RunWorkers(
        1,
        [&](int) {
            for (int tries = 0; tries < 1000; tries++) {
                client.connectTaskList_.Execute([](auto&) { return Result::Failed; });
            }
        },
        [&] {
            // Saves on the UI thread while the worker's run takes the task up and puts it back.
            ByteArrayOutputStream os;
            client.connectTaskList_.Serialize(os);
        });
    EXPECT_EQ(client.GetAsyncConnectNum(), 1);
}

// Several ask for a run while one is under way, and a screen looks at the list in each frame.
TEST_F(ConnectTaskThreads, AreSentOnceWhoeverAsks) {
    client.login_ = true;
    std::string all;
    for (int i = 0; i < 9; i++) {
        all += (i > 0 ? " " : "") + std::to_string(i) + ".php";
        PeltaBase::ConnectAsync(ToUtf16(std::to_string(i) + ".php"), std::nullopt);
    }
    RunWorkers(
        3, [&](int) { client.ExecuteConnectTask(); },
        [&] {
            // Joins in when the workers have done about half, so that a run is also asked for from
            // the UI thread.
            if (client.GetAsyncConnectNum() < 5) {
                client.ExecuteConnectTask();
            }
        });
    // Nine requests in their first order: nothing is sent twice, however many ask for a run.
    EXPECT_EQ(Asked(), all);
    EXPECT_EQ(client.GetAsyncConnectNum(), 0);
}

} // namespace
} // namespace pelta
