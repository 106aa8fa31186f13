// The framework's ready-made screens.
#include "framework/app/ControllerForm.h"
#include "framework/app/GameoverForm.h"
#include "framework/app/SocialForm.h"
#include "framework/app/SplashForm.h"
#include "framework/app/Trophy.h"
#include "framework/app/TrophyManagementForm.h"
#include "framework/bridge/Achievement.h"
#include "framework/bridge/Leaderboard.h"
#include "framework/core/Config.h"
#include "tests/shared/Look.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// Gives the forms a Japanese locale, a window of 720 x 840, three times 240 x 280, and a screen
// below them. When a form closes, that screen is on top again, which is what many checks look for.
class LibraryFormsTest : public ScreensTest {
protected:
    // In the game's own pixels, as many as fit.
    struct GameView : View {
        // The ratio has to be set before the base class starts to register touches. Draw scales by
        // the same ratio, so the touch areas lie where the picture shows them.
        void BeginTouchRegist(Graphics& g) override {
            SetScaleRatio(IApplication::GetScreenScale());
            View::BeginTouchRegist(g);
        }
        void Draw(Graphics& g) override {
            g.Scale(GetScaleRatio());
            View::Draw(g);
        }
    };

    LibraryFormsTest() {
        setenv("LC_ALL", "ja_JP.UTF-8", 1);
        device.Resize(720, 840);
        device.Frames();
        Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList()[0] = std::make_shared<GameView>();
        // Wide enough for the test that widens the window to 1280.
        screen->OnDraw = [](Graphics& g) { g.FillRect(0, 0, 1280, 840, Graphics::TEAL); };
        device.Frames(12); // the first touches don't count
    }
    template <class T, class... A> std::shared_ptr<T> Open(A&&... arguments) {
        auto form = std::make_shared<T>(std::forward<A>(arguments)...);
        forms.Push(form);
        device.Frames(2);
        return form;
    }
    void Key(int code) { device.Press(code); }

    std::shared_ptr<Screen> screen = Push("screen");
};

TEST_F(LibraryFormsTest, TheLowerBitsOfAValuesTypeDontCount) {
    SocialForm form;
    // The lower 16 bits are left out of the comparison, so 3 and 0xFFFF both lead to the stored 4.
    // Another type has nothing stored and gives 0.
    form.SetTouchValue(LibraryFormBase::VALUE_SELECT | 3, 4);
    EXPECT_EQ(form.GetTouchValue(LibraryFormBase::VALUE_SELECT | 0xFFFF, 0), 4);
    EXPECT_EQ(form.GetTouchValue(LibraryFormBase::VALUE_KEY, 0), 0);
}

TEST_F(LibraryFormsTest, ACursorIsExplainedOnce) {
    device.Resize(1280, 720);
    // Start shows the form, which leaves within two frames because the controller isn't a cursor.
    // That was the one showing, so the second Start does nothing and the form has to be opened
    // directly.
    ControllerForm::Start();
    EXPECT_NE(forms.GetTopForm(), screen);
    device.Frames(2);
    EXPECT_EQ(forms.GetTopForm(), screen) << "the controller isn't a cursor";
    Canvas::GetInstance().ChangeControllerType();
    ControllerForm::Start();
    EXPECT_EQ(forms.GetTopForm(), screen);
    auto form = Open<ControllerForm>();
    device.Frames(10);
    platform::Look(device, "Controller");
    EXPECT_EQ(forms.GetTopForm(), form);
    device.Resize(240, 280);
    device.Frames(2);
    platform::Look(device, "ControllerNarrow");
    // The top of the window shows what lies behind the form. The same colour next to both side
    // edges means that the form fits into 240 pixels with room on either side.
    const int32_t backdrop = Pixel(120, 10);
    EXPECT_NE(Pixel(120, 140), backdrop);
    EXPECT_EQ(Pixel(1, 140), backdrop) << "it is cut off";
    EXPECT_EQ(Pixel(238, 140), backdrop);
    device.Tap(100, 100);
    EXPECT_EQ(forms.GetTopForm(), screen);
}

TEST_F(LibraryFormsTest, AGameThatIsOverStaysSo) {
    auto form = Open<GameoverForm>();
    platform::Look(device, "Gameover");
    Key('z');
    device.Tap(360, 420);
    EXPECT_EQ(forms.GetTopForm(), form);
}

TEST_F(LibraryFormsTest, DevelopersUnlockTrophies) {
    Trophy::SetData(3);
    Trophy::StartAchievementSystem({u"FIRST_GAME", u"FIRST_CONSOLE", u"RICH"});
    Open<TrophyManagementForm>();
    // The key turns the selected trophy over: the first press unlocks it, the second locks it
    // again.
    Key('z');
    EXPECT_TRUE(Trophy::IsUnlock(0));
    platform::Look(device, "Trophies");
    Key('z');
    EXPECT_FALSE(Trophy::IsUnlock(0));
    // Up goes from the first trophy round to the last command and then upwards. With three
    // commands the third press lands on the first of them, which unlocks all trophies; the one
    // below it locks them.
    for (int i = 0; i < 3; i++) {
        Key(platform::KeyUp); // round to the first of the commands
    }
    Key('z');
    EXPECT_TRUE(Trophy::IsUnlock(0) && Trophy::IsUnlock(1) && Trophy::IsUnlock(2));
    Key(platform::KeyDown);
    Key('z');
    EXPECT_FALSE(Trophy::IsUnlock(0) || Trophy::IsUnlock(1) || Trophy::IsUnlock(2));
    Key(platform::KeyRightShift);
    EXPECT_EQ(forms.GetTopForm(), screen);
}

TEST_F(LibraryFormsTest, ScoresNeedAPlayerWhoIsSignedIn) {
    Leaderboard::SetData(std::vector<String>{u"0\tboard.sales", u"1\tboard.fans"});
    auto form = Open<SocialForm>();
    Key(platform::KeyDown);
    Key(platform::KeyRight);
    platform::Look(device, "Social");
    // Without a signed-in player this choice brings a dialog instead of the scores, and another z
    // closes it.
    Key('z');
    device.Frames(2);
    platform::Look(device, "SocialSignIn");
    EXPECT_EQ(forms.GetTopForm()->GetId(), LibraryFormBase::FORMID_DIALOG);
    Key('z');
    EXPECT_EQ(forms.GetTopForm(), form);
    // The states are set directly, because the way through the buttons ends at the dialog. The
    // soft key leads back within the same form, and one more press of it closes the form.
    for (int32_t state : {SocialForm::STATE_LEADERBOARD, SocialForm::STATE_LEADERBOARD_RECV}) {
        form->ChangeState(state); // and back by its soft key
        device.Frames(2);
        platform::Look(device, "Social" + std::to_string(state));
        Key(platform::KeyRightShift);
        EXPECT_EQ(forms.GetTopForm(), form);
    }
    Key(platform::KeyRightShift);
    EXPECT_EQ(forms.GetTopForm(), screen);
}

TEST_F(LibraryFormsTest, AButtonWithTheFocusGrowsToAllSides) {
    auto target = Image::CreateImage(100, 60, Image::Format::ARGB32);
    auto button = Image::CreateImage(40, 20, Image::Format::ARGB32);
    button->Clear(Graphics::RED);
    for (const bool focus : {false, true}) {
        target->Clear(Graphics::BLACK);
        {
            Graphics g(target);
            SocialForm::DrawButtonImage(g, button, 50, 30, 40, 20, focus);
        }
        // With the focus, 40 x 20 grows by a tenth to 44 x 22 about the centre 50, 30, so the left
        // edge moves from 30 to 28 and the top from 20 to 19.
        const int32_t left = focus ? 28 : 30, top = focus ? 19 : 20;
        // The target is 100 x 60, so 99 - left and 59 - top mirror the first corner, at 71 and 40
        // with the focus. The other four points lie one pixel outside a side each.
        for (const auto& [x, y, drawn] : {std::tuple(left, top, true), std::tuple(99 - left, 59 - top, true),
                                          std::tuple(left - 1, 30, false), std::tuple(100 - left, 30, false),
                                          std::tuple(50, top - 1, false), std::tuple(50, 60 - top, false)}) {
            EXPECT_EQ(target->GetARGBPixels(x, y, 1, 1)[0] != Graphics::BLACK, drawn) << x << ' ' << y;
        }
    }
}

TEST_F(LibraryFormsTest, ASplashHandsOverToTheGame) {
    auto game = Make("game");
    auto splash = Open<SplashForm>(game);
    device.Frames(30);
    platform::Look(device, "Splash");
    EXPECT_EQ(forms.GetTopForm(), splash);
    device.Frames(40);
    EXPECT_EQ(forms.GetTopForm(), game);
    // A single form is left, so the splash has gone and the screen below it too.
    EXPECT_EQ(forms.GetFormsNum(), 1);
}

TEST_F(LibraryFormsTest, ADamagedSaveGoesOnlyWithThePlayersLeave) {
    auto game = Make("game");
    auto splash = std::make_shared<SplashForm>(game);
    int removed = 0;
    splash->OnRemoveSave = [&] { removed++; };
    splash->ChangeState(SplashForm::STATE_RESTART);
    forms.Push(splash);
    device.Frames(4);
    platform::Look(device, "SplashDamaged");
    Key(platform::KeyRight);
    Key('z'); // no: then it can only end
    device.Frames(2);
    platform::Look(device, "SplashExit");
    EXPECT_NE(forms.GetTopForm(), game);
    // Leaving the end screen must not touch the save, so the count is still 0. The z after it,
    // with no Right before, gives the other answer and removes the save once.
    Key('z');
    device.Frames(2);
    EXPECT_EQ(removed, 0);
    Key('z');
    device.Frames(3);
    EXPECT_EQ(removed, 1);
    EXPECT_EQ(forms.GetTopForm(), game);
}

TEST_F(LibraryFormsTest, ASaveThatStayedTheSameLetsThePlayerGoOn) {
    auto splash = std::make_shared<SplashForm>();
    splash->ChangeState(SplashForm::STATE_RESUMECHECK);
    forms.Push(splash);
    while (forms.GetTopForm() != screen) {
        device.Frames();
    }
    // The same form is used a second time, again with its state set before the push. It is still
    // there to look at after ten frames and leaves by itself within 120 more.
    splash->ChangeState(SplashForm::STATE_AUTOSAVE);
    forms.Push(splash);
    device.Frames(10);
    platform::Look(device, "SplashAutosave");
    device.Frames(120);
    EXPECT_EQ(forms.GetTopForm(), screen);
}

// Three seconds in which nothing of the game runs.
struct SplashScreenTest : platform::HomeTest {};

TEST_F(SplashScreenTest, ComesBeforeTheGame) {
    platform::Headless device(1280, 720);
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    FormManagerBase forms;
    std::string log;
    // Adds a letter with each update, so an empty log proves that the game hasn't run yet.
    struct Game : ScreensTest::App {
        Game(FormManagerBase& forms, std::string& log) : App(forms), Log(log) {}
        void OnCreate() override {
            App::OnCreate();
            Forms.Push(std::make_shared<FormBase>(1));
        }
        void OnUpdate() override { Log += "u"; }
        std::string& Log;
    };
    device.Open([&] { return std::make_unique<Game>(forms, log); });
    auto middle = [&] { return Image(device.Picture()).GetARGBPixels(540, 260, 200, 200); };
    // At 0.1 seconds a frame the checks fall at 0.2, 1.2, 2.7 and 3.3 seconds: bare ground, the
    // picture, bare ground again and at last the running game.
    device.Frames(2, 0.1);
    const auto ground = middle();
    EXPECT_EQ(ground[0] & 0xFFFFFF, 0x293139);
    device.Frames(10, 0.1);
    platform::Look(device, "SplashScreen");
    EXPECT_NE(middle(), ground);
    device.Frames(15, 0.1);
    EXPECT_EQ(middle(), ground);
    EXPECT_EQ(log, "");
    device.Frames(6, 0.1);
    EXPECT_NE(log, "");
}

} // namespace
} // namespace pelta
