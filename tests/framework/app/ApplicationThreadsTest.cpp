#include "framework/core/JSystem.h"
#include "framework/online/PeltaBase.h"
#include "tests/shared/Workers.h"

namespace pelta {
namespace {

using ApplicationThreads = WorkersTest;

TEST_F(ApplicationThreads, PutWorkOff) {
    IApplication& app = *IApplication::GetCurrentApp();
    std::string done;
    const auto begin = std::chrono::steady_clock::now();
    JThread worker([&] {
        Handler& handler = app.GetHandler();
        handler.PostDelayed([&] { done += "never"; }, INT64_MAX); // holds up nobody
        // What an action held can post something itself, as it goes.
        std::shared_ptr<void> held(nullptr, [&](auto) { handler.PostDelayed([&] { done += "4"; }, 90); });
        handler.Post([&, held = std::move(held)] { done += "1"; });
        handler.PostAtTime([&] { done += "2"; }, JSystem::CurrentTimeMillis() + 30);
        handler.PostDelayed([&] { done += "3"; }, 60);
    });
    worker.Start();
    while (worker.IsRunning()) { // the fourth is due last only when the others wait already
        JThread::Yield();
    }
    while (done.size() < 4) {
        app.Idle(0.1);
    }
    EXPECT_EQ(done, "1234");
    EXPECT_GE(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(60));
}

// A worker that loads asks for something hundreds of times. It doesn't wait a frame for each.
TEST_F(ApplicationThreads, AreServedInTheRestOfAFrame) {
    std::atomic<int> calls = 0;
    JThread worker([&] {
        while (calls < 100) {
            IApplication::RunOnUiThread([&] { calls++; });
        }
    });
    worker.Start();
    while (calls < 10) { // a busy machine may need several
        IApplication::GetCurrentApp()->Idle(0.5);
    }
    while (worker.IsRunning()) {
        IApplication::ExecuteUIMethods();
    }
}

struct Client : PeltaBase {
    Client() { instance_ = this; }
    bool IsLogin() const override { return Login; }
    int32_t GetAsyncConnectNum() const override { return Requests; }
    void ExecuteConnectTask() override {
        EXPECT_FALSE(IApplication::CheckUiThread());
        if (Requests == 0) {
            return; // the one before has sent the last while this thread began
        }
        EXPECT_EQ(++Running, 1);
        JThread::Sleep(1);
        Running--;
        Requests--;
        throw IOException(u"no network"); // the rest waits for the next time
    }
    void Save() override {
        EXPECT_TRUE(IApplication::CheckUiThread());
        Saves++;
    }
    std::atomic<int> Login = false, Requests = 0, Running = 0;
    int Saves = 0;
};

// One thread sends the requests, and each start finds it either running or gone.
TEST_F(ApplicationThreads, SendWhatWaitsForTheServer) {
    Client client;
    client.Requests = 200;
    IApplication::StartAsyncConnectThread();
    IApplication::Sleep(5);
    EXPECT_EQ(client.Requests, 200); // not logged in
    client.Login = true;
    while (client.Saves < 200) {
        IApplication::StartAsyncConnectThread();
        IApplication::ExecuteUIMethods();
    }
    EXPECT_EQ(client.Requests, 0);
    // The last thread may still be about to ask the client.
    JThread::AbortAll(600'000, IApplication::ExecuteUIMethods);
}

} // namespace
} // namespace pelta
