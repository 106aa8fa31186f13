/*
 * Lets eight workers put questions to the UI thread, which answers them in ExecuteUIMethods, and
 * checks results, exceptions and the end of workers that still wait.
 */
#include "tests/framework/app/Workers.h"

namespace pelta {
namespace {

using UiThreads = WorkersTest;

TEST_F(UiThreads, AnswersAndErrorsComeBackToWhoAsked) {
    int asked = 0; // belongs to the UI thread
    RunWorkers(8, [&](int worker) {
        for (int i = 0; i < 200; i++) {
            EXPECT_EQ(IApplication::RunOnUiThread([&] { return asked++, Text(worker, u'/', i); }), Text(worker, u'/', i));
            EXPECT_THROW(IApplication::RunOnUiThread([] { throw FormatException(u"refused"); }), FormatException);
            // Doesn't wait, so it may refer only to what outlives the worker's loop, such as
            // asked. Some may still be queued when the workers are done, hence the call after
            // them.
            IApplication::RunOnUiThread([&] { asked++; }, false);
        }
    });
    IApplication::ExecuteUIMethods();
    EXPECT_EQ(asked, 8 * 200 * 2);
}

// A worker takes its question back when it ends, because what that refers to goes with it.
TEST_F(UiThreads, WorkersEndWithTheApplicationWhileTheyWait) {
    std::atomic<int> begun = 0, ended = 0;
    for (int i = 0; i < 8; i++) {
        JThread([&] {
            struct Farewell {
                std::atomic<int>& ended;
                // Runs only if the endless loop is left by unwinding the worker's stack.
                ~Farewell() { ended++; }
            } farewell{ended};
            begun++;
            for (int answers = 0;;) {
                IApplication::RunOnUiThread([&] { answers++; });
            }
        }).Start();
    }
    while (begun < 8) {
        IApplication::ExecuteUIMethods();
    }
    EXPECT_TRUE(JThread::AbortAll(20000, [] { IApplication::ExecuteUIMethods(); }));
    EXPECT_EQ(ended, 8);
    EXPECT_EQ(IApplication::ExecuteUIMethods(), 0);
}

} // namespace
} // namespace pelta
