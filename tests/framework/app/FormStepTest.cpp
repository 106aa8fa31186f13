// What happens to the screens in a frame, and in which order.
#include "framework/app/SaveRecorderBase.h"
#include "framework/online/PeltaBase.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using FormStepTest = ScreensTest;

TEST_F(FormStepTest, FinishesInitialisesUpdatesAndDraws) {
    auto a = Push("a"), b = Push("b");
    EXPECT_EQ(Frames(), "init a, init b, update b, draw a, draw b,");
    // The form below gets its turn in the same step, and so does one that was pushed.
    b->OnUpdate = [&] {
        b->Pop();
        return true;
    };
    EXPECT_EQ(Frames(), "update b, finish b, update a, draw a,");
    auto c = Make("c");
    a->OnUpdate = [&] {
        a->Push(c);
        return true;
    };
    EXPECT_EQ(Frames(), "update a, init c, update c, draw a, draw c,");
    // A form that isn't initialised yet has no place of its own to push others over.
    auto d = Make("d"), e = Make("e");
    d->OnInit = [&] {
        d->Push(e);
        return true;
    };
    forms.Push(a, d);
    EXPECT_EQ(Frames(), "init d, init e, update e, draw a, draw d, draw c, draw e,");
    forms.RemoveAllForms();
    EXPECT_EQ(Frames(), "finish e, finish c, finish d, finish a,"); // and the application ends
    EXPECT_FALSE(device.Frames());
}

TEST_F(FormStepTest, AsksAgainWhatIsntReady) {
    auto a = Push("a");
    a->OnInit = [] { return false; };
    EXPECT_EQ(Frames(), "init a, init a,");
    a->OnInit = nullptr;
    EXPECT_EQ(Frames(), "init a, update a, draw a,");
    a->OnFinish = [] { return false; };
    a->Pop();
    EXPECT_EQ(Frames(), "finish a, finish a,");
    a->OnFinish = nullptr;
    EXPECT_EQ(Frames(), "finish a,");
    ASSERT_EQ(platform::Headless::Shown().size(), 1u); // developers are told once
    EXPECT_NE(platform::Headless::Shown()[0].find(" の Init() で false が返されました。"), std::string::npos);
}

TEST_F(FormStepTest, AnUpdateThatIsNeverDoneLeavesTheFrameItsEnd) {
    auto a = Push("a");
    int updates = 0;
    a->OnUpdate = [&] { return ++updates, false; };
    do { // on a busy machine, one update can take a whole frame
        updates = 0;
        EXPECT_TRUE(Frames().ends_with("draw a,"));
    } while (updates < 2);
    a->OnUpdate = nullptr;
    EXPECT_EQ(Frames(), "update a, draw a,");
}

// Frames come every 50 ms.
TEST_F(FormStepTest, UpdatesAsOftenAsAFormAsks) {
    struct Case {
        int32_t Target, Rate;
        bool Skip;
        double Seconds;
        int Frames, Updates;
    };
    constexpr Case Cases[] = {
        {20, -1, false, 0.05, 40, 40}, // once in each step
        {20, 30, false, 0.05, 40, 60}, {20, 40, false, 0.05, 40, 80},
        {20, 10, false, 0.05, 40, 20}, {20, 0, false, 0.05, 40, 2}, // limited to one in a second
        {20, 30, false, 0.05, 40, 60},                              // at once, when it asks for more
        {20, -1, true, 0.12, 40, 80},                               // late steps are caught up with, by one
        {20, -1, true, 1.5, 40, 40},                                // but not after a long stop
    };
    auto a = Push("a");
    Frames();
    for (const Case& c : Cases) {
        forms.SetTargetFps(c.Target);
        a->SetFrameRate(-1, c.Rate, c.Skip);
        int updates = 0;
        a->OnUpdate = [&] { return ++updates, true; };
        device.Frames(c.Frames, c.Seconds);
        EXPECT_NEAR(updates, c.Updates, 2) << c.Rate << " " << c.Skip << " " << c.Seconds;
    }
    // A key is there for the next update, however long it takes to come.
    a->SetFrameRate(-1, 2, false);
    int pulses = 0;
    a->OnUpdate = [&] {
        pulses += Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT);
        return true;
    };
    for (int i = 0; i < 5; i++) {
        device.KeyDown('z');
        Frames(10);
        device.KeyUp('z');
        Frames(10);
    }
    EXPECT_EQ(pulses, 5);
}

TEST_F(FormStepTest, StandsStillWhilePausedAndWaiting) {
    Push("a");
    Frames();
    forms.SetPause(true);
    EXPECT_EQ(Frames(), "draw a,");
    forms.FrameAdvance();
    EXPECT_EQ(Frames(2), "update a, draw a, draw a,");
    forms.SetPause(false);
    forms.SetWait(2);
    EXPECT_EQ(Frames(3), "draw a, update a, draw a, update a, draw a,");
    // Also when the pause begins while another one closes.
    auto b = Push("b");
    b->OnUpdate = [&] {
        b->Pop();
        forms.SetPause(true);
        return true;
    };
    EXPECT_EQ(Frames(), "init b, update b, finish b, draw a,");
}

TEST_F(FormStepTest, ShowsTheCaptionsOfTheTopScreen) {
    auto caption = [&] {
        device.Frames();
        return Canvas::GetInstance().GetSoftLabelR();
    };
    auto a = Push("a"), b = Push("b");
    b->OnInit = [&] { return b->SetSoftLabel(u"", u"戻る"), true; };
    EXPECT_EQ(caption(), u"戻る");
    a->SetSoftLabel(u"", u"ﾒﾆｭｰ");
    EXPECT_EQ(caption(), u"戻る");
    b->Pop();
    EXPECT_EQ(caption(), u"ﾒﾆｭｰ");
    auto c = Make("c"); // comes between while b closes
    forms.Push(b);
    device.Frames();
    b->Pop();
    forms.Push(a, c);
    EXPECT_EQ(caption(), u"");
}

// The old picture stays until the screen is ready again, however long it took to get there.
TEST_F(FormStepTest, AScreenThatBeginsAnewIsNeverMissing) {
    auto a = Push("a");
    Frames();
    a->OnUpdate = [&] {
        a->OnUpdate = nullptr;
        std::this_thread::sleep_for(std::chrono::milliseconds(60));
        forms.ChangeCurrentForm(a);
        return true;
    };
    EXPECT_EQ(Frames(), "update a, init a, update a, draw a,");
}

TEST_F(FormStepTest, SavesAtItsEndWhateverHappens) {
    struct Recorder : SaveRecorderBase {
        void Lock() override { Locked = true; }
        void Unlock(bool forced) override { Locked = !forced; }
        bool Locked = false;
    } recorder;
    auto a = Push("a");
    bool locked = false;
    a->OnUpdate = [&] { return locked = recorder.Locked; };
    Frames();
    EXPECT_TRUE(locked);
    EXPECT_FALSE(recorder.Locked);
    a->OnUpdate = []() -> bool { throw ArgumentException(u"update"); };
    EXPECT_THROW(forms.Execute(), ArgumentException);
    EXPECT_FALSE(recorder.Locked);
}

TEST_F(FormStepTest, StacksAsCalled) {
    auto a = Push("a"), b = Push("b"), c = Make("c");
    Frames();
    forms.Push(a); // moves up as it is
    EXPECT_EQ(Frames(), "update a, draw b, draw a,");
    forms.Push(b, c, true);
    EXPECT_EQ(Frames(), "init c, update a, draw c, draw b, draw a,");
    forms.MoveToTop(b);
    EXPECT_EQ(Frames(), "update b, draw c, draw a, draw b,");
    forms.MoveToDown(b);
    forms.MoveToTop(Make("nowhere"));
    EXPECT_EQ(Frames(), "update a, draw b, draw c, draw a,");
    // Popped and pushed again, it finishes first and begins anew.
    b->Pop();
    forms.Push(b);
    EXPECT_EQ(Frames(), "finish b, init b, update b, draw c, draw a, draw b,");
    // A form that is left alone goes on when it was below, and begins anew when it was on top.
    PeltaBase& client = PeltaBase::GetInstance();
    client.SetGameState(true);
    forms.ChangeCurrentForm(c);
    EXPECT_EQ(Frames(), "finish b, finish a, update c, draw c,");
    client.SetGameState(false); // on a screen between, such as the title
    forms.ChangeCurrentForm(c);
    EXPECT_TRUE(client.IsGamePlaying());
    EXPECT_EQ(Frames(), "init c, update c, draw c,");
    forms.Pop(c);
    forms.ChangeCurrentForm(c);
    EXPECT_EQ(Frames(), "finish c, init c, update c, draw c,");
    // Dialogs go down to the next window.
    auto d = Push("d"), e = Push("e"), f = Push("f");
    e->MainWindow = f->MainWindow = false;
    Frames();
    forms.RemoveAllDialogs();
    EXPECT_EQ(Frames(), "finish f, finish e, update d, draw c, draw d,");
    // A form that is printed covers the stack without being part of it.
    f->OnDraw = [](Graphics& g) { g.FillRect(0, 0, 240, 280, Graphics::RED); };
    forms.SetPrintForm(f);
    EXPECT_EQ(Frames(), "update d, draw c, draw d, draw f,");
    EXPECT_EQ(Pixel(120, 140), Graphics::RED & 0xFFFFFF);
    forms.SetPrintForm(nullptr);
    EXPECT_EQ(Frames(), "update d, draw c, draw d,");
}

TEST_F(FormStepTest, ChangesOnAThreadBehindALoadingScreen) {
    auto a = Push("a"), b = Make("b");
    Frames();
    std::atomic<bool> go = false;
    std::thread::id worker;
    b->OnInit = [&] {
        worker = std::this_thread::get_id();
        while (!go) {
            JThread::Sleep(1);
        }
        return true;
    };
    forms.ChangeCurrentForm(b, true);
    EXPECT_TRUE(forms.IsFormChanging());
    device.Frames(5);
    EXPECT_TRUE(forms.IsFormChanging());
    std::vector<int32_t> corner = Image(device.Picture()).GetARGBPixels(200, 250, 40, 30);
    EXPECT_GT(std::ranges::count_if(corner, [](int32_t pixel) { return pixel != Graphics::BLACK; }), 50);
    EXPECT_EQ(forms.GetTargetFps(), 120);
    go = true;
    while (forms.IsFormChanging()) {
        IApplication::ExecuteUIMethods();
    }
    log.clear();
    forms.OnDraw();
    EXPECT_EQ(log, "") << "drawn before its first update";
    EXPECT_EQ(Frames(), "update b, draw b,");
    EXPECT_NE(worker, std::this_thread::get_id());
    EXPECT_EQ(forms.GetFormsNum(), 1);
    // The worker's error comes up in the step.
    a->OnInit = []() -> bool { throw ArgumentException(u"worker"); };
    forms.ChangeCurrentForm(a, true);
    platform::Headless::AnswerDialog(0);
    while (device.Frames()) {
        JThread::Sleep(1);
    }
    ASSERT_EQ(platform::Headless::Shown().size(), 1u);
    EXPECT_NE(platform::Headless::Shown()[0].find("worker"), std::string::npos);
}

// A screen that was below stands still until those over it have finished on their thread.
TEST_F(FormStepTest, ComesBackWhenTheOthersHaveFinished) {
    auto a = Push("a"), b = Push("b");
    Frames();
    std::atomic<bool> go = false;
    b->OnUpdate = [&] { return forms.ChangeCurrentForm(a, true), true; };
    b->OnFinish = [&] {
        while (!go) {
            JThread::Sleep(1);
        }
        return true;
    };
    int updates = 0;
    a->OnUpdate = [&] { return ++updates, true; };
    device.Frames(3);
    EXPECT_EQ(updates, 0);
    go = true;
    while (forms.IsFormChanging()) {
        IApplication::ExecuteUIMethods();
    }
    EXPECT_EQ(Frames(), "update a, draw a,");
}

TEST_F(FormStepTest, TellsAllScreensWhenItIsPutAway) {
    auto a = Push("a"), b = Push("b");
    Frames();
    b->OnSuspend = []() -> bool { throw ArgumentException(u"suspend"); };
    log.clear();
    device.Pause(true);
    device.Pause(false);
    EXPECT_EQ(log, "event b, event a, suspend b, suspend a, event b, event a, resume b, resume a,");
    device.Focus(false);
    EXPECT_EQ(Frames(), "draw a, draw b,");
    device.Focus(true);
    EXPECT_EQ(Frames(), "update b, draw a, draw b,");
}

TEST_F(FormStepTest, TheBackKeyAsksWhetherToEnd) {
    Push("a");
    Frames();
    auto back = [&](int answer) {
        platform::Headless::AnswerDialog(answer);
        device.KeyDown(platform::KeyEscape);
        std::string asked = Frames();
        device.KeyUp(platform::KeyEscape);
        device.Frames();
        return asked;
    };
    EXPECT_EQ(back(1), "update a, draw a,");
    EXPECT_EQ(back(0), "update a, exit a, finish a,");
    EXPECT_FALSE(device.Frames());
    EXPECT_EQ(platform::Headless::Shown().size(), 2u);
}

} // namespace
} // namespace pelta
