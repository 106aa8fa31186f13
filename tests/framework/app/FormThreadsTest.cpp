// Other threads and the one that the screens live on. Without a device, so that the thread sanitizer sees it
// all.
#include <gtest/gtest.h>

#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/app/LibraryFormBase.h"
#include "framework/core/Exception.h"
#include "tests/shared/Empty.h"

namespace pelta {
namespace {

class UiThreadTest : public testing::Test {
protected:
    struct Screen : FormBase {
        explicit Screen(std::atomic<int>& calls) : FormBase(1), Calls(calls) {}
        bool Init() override { return ++Calls, true; }
        bool Finish() override { return ++Calls, true; }
        std::atomic<int>& Calls;
    };

    UiThreadTest() { app.Focus(true); }

    FormManagerBase forms;
    EmptyApplication app;
};

TEST_F(UiThreadTest, RunsWhatOtherThreadsAskFor) {
    std::thread::id ui = std::this_thread::get_id();
    std::atomic<bool> done = false;
    std::string log;
    std::thread worker([&] {
        IApplication::RunOnUiThread([&] { log += "a"; }, false);
        EXPECT_EQ(IApplication::RunOnUiThread([] { return std::this_thread::get_id(); }), ui);
        EXPECT_EQ(log, "a"); // in the order in which they were asked for
        EXPECT_THROW(IApplication::RunOnUiThread([] { throw FormatException(); }), FormatException);
        IApplication::RunOnUiThread([]() -> void { throw FormatException(); }, false);
        done = true;
    });
    EXPECT_TRUE(IApplication::Wait([&] { return done.load(); }, 1, 600'000));
    worker.join();
    EXPECT_FALSE(IApplication::Wait([] { return false; }, 1, 50));
    EXPECT_FALSE(IApplication::IsWaiting());
    // On the thread itself at once, and an error is only for those who wait.
    EXPECT_THROW(IApplication::RunOnUiThread([] { throw FormatException(); }), FormatException);
    IApplication::RunOnUiThread([]() -> void { throw FormatException(); }, false);
}

// A thousand times: pushed, asked about, held for a moment and popped, while the steps go on.
TEST_F(UiThreadTest, WorkersChangeTheScreens) {
    constexpr int Workers = 4, Times = 250;
    std::atomic<int> calls = 0, running = Workers;
    forms.Push(std::make_shared<Screen>(calls));
    std::vector<std::thread> workers;
    for (int i = 0; i < Workers; i++) {
        workers.emplace_back([&] {
            for (int j = 0; j < Times; j++) {
                auto screen = std::make_shared<Screen>(calls);
                forms.Push(screen);
                EXPECT_NE(IApplication::RunOnUiThread([&] { return forms.GetFormIndex(*screen); }), -1);
                if (j % 10 == 0) {
                    forms.LockUpdate();
                    IApplication::RunOnUiThread([] {});
                    forms.UnlockUpdate();
                    forms.WaitLateUpdate();
                }
                forms.Pop(screen);
            }
            running--;
        });
    }
    while (running > 0) {
        IApplication::ExecuteUIMethods();
        forms.Execute();
    }
    for (std::thread& worker : workers) {
        worker.join();
    }
    forms.Execute();
    EXPECT_EQ(forms.GetFormsNum(), 1);
    EXPECT_LE(calls, 1 + 2 * Workers * Times);
}

TEST_F(UiThreadTest, AWorkerHoldsTheSteps) {
    std::atomic<int> calls = 0;
    forms.Push(std::make_shared<Screen>(calls));
    forms.UnlockUpdate(); // nobody's
    std::atomic<bool> locked = false, unlocked = false;
    std::thread worker([&] {
        forms.LockUpdate();
        locked = true;
        IApplication::RunOnUiThread([] {}); // served by the step that waits
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        unlocked = true;
        EXPECT_GT(forms.UnlockUpdate(), 0);
    });
    while (!locked) {
    }
    forms.Execute();
    EXPECT_TRUE(unlocked);
    worker.join();
}

TEST_F(UiThreadTest, ScreensChangeOnAWorker) {
    struct Slow : LibraryFormBase {
        Slow() : LibraryFormBase(1) {}
        bool Init() override {
            SetSoftLabel(u"決定", u"戻る");
            return LibraryFormBase::Init();
        }
        bool Update() override { return ++Updates, true; }
        int Updates = 0;
    };
    std::array screens{std::make_shared<Slow>(), std::make_shared<Slow>()};
    for (int i = 0; i < 200; i++) {
        forms.ChangeCurrentForm(screens[i % 2], true);
        while (forms.IsFormChanging()) {
            IApplication::ExecuteUIMethods();
            forms.Execute();
        }
        forms.Execute();
        ASSERT_EQ(forms.GetTopForm(), screens[i % 2]);
        ASSERT_EQ(forms.GetFormsNum(), 1);
    }
    EXPECT_GE(screens[0]->Updates, 100);
}

// A thousand workers, each somewhere between asking and being answered.
TEST_F(UiThreadTest, NobodyIsLeftWaitingAtTheEnd) {
    std::atomic<int> calls = 0, inside = 0;
    for (int i = 0; i < 1000; i++) {
        JThread([&, i] {
            auto screen = std::make_shared<Screen>(calls);
            while (true) {
                // What it owns is there for as long as the action can run.
                auto owned = std::make_unique<int>(i);
                IApplication::RunOnUiThread([&] { inside += *owned >= 0; });
                if (i % 3 == 0) {
                    forms.Push(screen);
                } else if (i % 3 == 1) {
                    JThread::Sleep(1000);
                }
            }
        }).Start();
        if (i % 200 == 0) {
            IApplication::ExecuteUIMethods();
        }
    }
    forms.Execute();
    EXPECT_TRUE(JThread::AbortAll(600'000, [] { IApplication::ExecuteUIMethods(); }));
    int before = inside;
    IApplication::ExecuteUIMethods();
    EXPECT_EQ(inside, before);
}

// The screens before it finish and the next one begins on a thread of their own, while the steps go on.
TEST_F(UiThreadTest, ScreensChangeBesideTheSteps) {
    std::atomic<int> calls = 0;
    forms.Push(std::make_shared<Screen>(calls));
    forms.Execute();
    for (int i = 0; i < 100; i++) {
        auto next = std::make_shared<Screen>(calls);
        forms.ChangeCurrentForm(next, true);
        do {
            IApplication::ExecuteUIMethods();
            forms.Execute();
            EXPECT_TRUE(forms.GetCurrentForm());
        } while (forms.IsFormChanging());
        EXPECT_EQ(forms.GetTopForm(), next);
        EXPECT_EQ(forms.GetFormsNum(), 1);
    }
    EXPECT_EQ(calls, 1 + 2 * 100);
}

} // namespace
} // namespace pelta
