/*
 * Runs real JThread workers and checks how they sleep, are interrupted, fail and are ended by
 * AbortAll. Latches tell the test that a worker has reached a certain point, and atomics carry
 * back what it did. The log listener is set through a static call, so a test that installs a local
 * one takes it out again before returning.
 */
#include "framework/core/JThread.h"

#include <gtest/gtest.h>

#include <latch>

#include "framework/core/Finally.h"
#include "framework/core/InterruptedException.h"
#include "framework/core/Log.h"

namespace pelta {
namespace {

using Clock = std::chrono::steady_clock;
// In milliseconds this is almost 25 days, so such a sleep ends in a test only if something wakes
// it.
constexpr int64_t Forever = INT32_MAX;

void WaitFor(const JThread& thread) {
    while (thread.IsRunning()) {
        JThread::Sleep(1);
    }
}

TEST(JThread, WorkersEndWithTheApplicationAndCleanUp) {
    struct Listener : LogListener {
        std::atomic<int> errors = 0;
        void OnRecvLog(const String&) override { errors++; }
    } listener;
    Log::SetListener(&listener);
    constexpr int Count = 20;
    std::latch ready(Count);
    std::atomic<int> cleaned = 0, wentOn = 0;
    for (int i = 0; i < Count; i++) {
        JThread([&] {
            // What goes on the way out may sleep too.
            Finally clean([&] {
                // Runs while the worker is already being ended. It has to return rather than
                // throw, or the count below it would not be reached and cleaned would stay under
                // 20.
                JThread::Sleep(Forever);
                cleaned++;
            });
            ready.count_down();
            JThread::Sleep(Forever);
            wentOn++;
        }).Start();
    }
    ready.wait();
    EXPECT_TRUE(JThread::AbortAll(600'000, [] {})) << "sleepers are woken";
    EXPECT_EQ(cleaned, Count);
    // Started after AbortAll has finished: a latecomer must end at its sleep too, without being
    // aborted anew.
    JThread late([&] {
        JThread::Yield();
        JThread::Sleep(Forever);
        wentOn++;
    });
    late.Start();
    WaitFor(late);
    EXPECT_EQ(wentOn, 0);
    EXPECT_EQ(listener.errors, 0) << "this end is no error";
    Log::SetListener(nullptr);

    auto begin = Clock::now();
    JThread::Sleep(50); // the UI thread's
    EXPECT_GE(Clock::now() - begin, std::chrono::milliseconds(50));
}

TEST(JThread, AbortAllServesWorkersThatWaitForIt) {
    std::atomic<bool> served = false;
    std::latch ready(1);
    JThread([&] {
        ready.count_down();
        while (!served) {
            JThread::Yield();
        }
    }).Start();
    ready.wait();
    // This worker only yields, and Yield doesn't end it, so the 20 ms run out. The second call
    // succeeds because its callback sets the flag that the loop waits for.
    EXPECT_FALSE(JThread::AbortAll(20, [] {})) << "it waits no longer than told";
    EXPECT_TRUE(JThread::AbortAll(600'000, [&] { served = true; }));
}

TEST(JThread, AnErrorEndsOnlyItsThread) {
    struct Listener : LogListener {
        String text;
        void OnRecvLog(const String& log) override { text = log; }
    } listener;
    Log::SetListener(&listener);
    auto held = std::make_shared<int>();
    JThread thread([held] { throw IOException(u"gone"); });
    thread.Start();
    WaitFor(thread);
    EXPECT_EQ(listener.text, u"IO:thread");
    // The lambda held the second reference, so a count of 1 shows that it has been destroyed
    // although the JThread object still exists.
    EXPECT_EQ(held.use_count(), 1) << "nothing of the work is left when the thread has ended";
    EXPECT_THROW(thread.Start(), InvalidOperationException);
    Log::SetListener(nullptr);
}

TEST(JThread, InterruptEndsOneSleep) {
    std::atomic<int> interrupted = 0;
    std::latch ready(1);
    JThread thread([&] {
        for (int i = 0; i < 2; i++) {
            try {
                JThread::Sleep(Forever);
            } catch (const InterruptedException&) {
                interrupted++;
                // Counts down by 1 in the first round and by 0 in the second, as a latch must not
                // go below zero.
                ready.count_down(i == 0);
            }
        }
        JThread::Sleep(1);
    });
    // The thread hasn't started yet, so the interrupt has to be kept until its first sleep.
    thread.Interrupt(); // meets the first sleep
    thread.Start();
    ready.wait();
    thread.Interrupt();
    WaitFor(thread);
    EXPECT_EQ(interrupted, 2);
}

TEST(JThread, IsKnownByTheThreadItMeans) {
    JThread none, main = JThread::CurrentThread(), inside;
    JThread thread([&] {
        inside = JThread::CurrentThread();
        EXPECT_FALSE(JThread::IsCurrentThread(main));
    });
    // A JThread without work takes both calls and does nothing.
    none.Start();
    none.Interrupt();
    thread.Start();
    WaitFor(thread);
    EXPECT_EQ(inside, thread);
    EXPECT_NE(inside, main);
    EXPECT_TRUE(JThread::IsCurrentThread(main));
    EXPECT_FALSE(JThread::IsCurrentThread(none));
}

// A tool or a test may end without an application that ends the workers.
TEST(JThread, AProcessEndsWhileAWorkerSleeps) {
    // This style runs the test anew in a fresh process instead of going on in a fork of one that
    // may already have threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The short sleep lets the worker get from the latch into its own sleep. std::exit doesn't
    // unwind this block, so the latch outlives the worker's use of it.
    EXPECT_EXIT(
        {
            std::latch ready(1);
            JThread([&] {
                ready.count_down();
                JThread::Sleep(Forever);
            }).Start();
            ready.wait();
            JThread::Sleep(30);
            std::exit(0);
        },
        testing::ExitedWithCode(0), "");
}

} // namespace
} // namespace pelta
