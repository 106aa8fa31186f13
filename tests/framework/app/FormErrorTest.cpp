// A fault in one screen.
#include "framework/app/SNSShareUtil.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "platform/device/Classes.h"
#include "platform/engine/Files.h"
#include "tests/shared/Empty.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

// An error is told once, and then the application ends in order, whatever it is that fails.
class FormErrorTest : public ScreensTest, public testing::WithParamInterface<int> {};

TEST_P(FormErrorTest, EndsTheApplicationInOrder) {
    // The parameter picks which callback of b throws: 0 is OnInit, 1 is OnUpdate, 2 is OnFinish.
    // No callback of a fails, so the log can show that it still gets its exit.
    constexpr Screen::Step Screen::*Steps[] = {&Screen::OnInit, &Screen::OnUpdate, &Screen::OnFinish};
    auto a = Push("a"), b = Push("b");
    (*b).*Steps[GetParam()] = []() -> bool { throw ArgumentException(u"wrong"); };
    platform::Headless::AnswerDialog(0);
    // A screen is finished only after it has been popped, so b pops itself while drawing. Without
    // this the case with OnFinish would never throw.
    b->OnDraw = [&](Graphics&) { b->Pop(); };
    // Frames() returns false once the application has ended. The limit of ten turns a missing end
    // into a failed expectation instead of a hanging test.
    for (int i = 0; i < 10 && device.Frames(); i++) {
    }
    EXPECT_FALSE(device.Frames());
    ASSERT_EQ(platform::Headless::Shown().size(), 1u);
    EXPECT_EQ(platform::Headless::Shown()[0], "Error\nArgumentException: wrong\n[OK]");
    EXPECT_NE(log.find("exit a,"), std::string::npos) << "the others save their things";
}
INSTANTIATE_TEST_SUITE_P(InitUpdateFinish, FormErrorTest, testing::Range(0, 3));

using ApplicationErrorTest = platform::HomeTest;

// The application itself fails in each frame, so that no screen can go.
TEST_F(ApplicationErrorTest, EndsTheApplication) {
    struct Broken : EmptyApplication {
        void OnUpdate() override { throw ArgumentException(u"wrong"); }
    };
    FormManagerBase forms;
    forms.Push(std::make_shared<FormBase>(1));
    platform::Headless device;
    device.Open([] { return std::make_unique<Broken>(); });
    platform::Headless::AnswerDialog(0);
    // Five frames are asked for and OnUpdate throws whenever it is called, yet a single dialog may
    // appear.
    EXPECT_FALSE(device.Frames(5));
    EXPECT_EQ(platform::Headless::Shown().size(), 1u);
}

using FormDrawingTest = ScreensTest;

// Where the game shows its dialogs itself, the error's outlives the screens.
TEST_F(FormDrawingTest, ShowsTheErrorItself) {
    Config::GUI_DIALOG = true;
    auto a = Push("a");
    // Both callbacks get the same function, so closing the screen fails as well, while the first
    // error is still being dealt with.
    a->OnUpdate = a->OnFinish = []() -> bool { throw ArgumentException(u"wrong"); };
    // The finish that throws is logged once in five frames: unlike one that returns false, it
    // isn't asked again.
    EXPECT_EQ(Frames(5), "init a, update a, exit a, finish a,");
    EXPECT_EQ(forms.GetFormsNum(), 1);
    // The dialog is part of the application's own picture here, so a key closes it rather than
    // AnswerDialog(), and the device has none to list in Shown().
    device.KeyDown('z');
    EXPECT_FALSE(device.Frames(2));
    EXPECT_TRUE(platform::Headless::Shown().empty());
}

// What the lower screen leaves open when it fails doesn't reach the upper one, and the next frame draws
// again.
TEST_F(FormDrawingTest, AFaultKeepsNothingFromTheOthers) {
    auto a = Push("a"), b = Push("b");
    bool fails = true;
    a->OnDraw = [&](Graphics& g) {
        g.FillRect(0, 0, 20, 20, Graphics::GREEN);
        if (fails) {
            // Nothing from here on is undone before the throw. If the origin alone leaked, b's
            // square would move from 100 to 150 and miss the pixel at (110, 110); the clip of one
            // pixel or the scale of zero would make it vanish.
            g.SetOrigin(50, 50);
            g.SetClip(0, 0, 1, 1);
            g.SetRenderMode(Graphics::OP_ADD, 0, 255);
            g.SetBlendMode(Graphics::BLEND_COLOR, Graphics::WHITE);
            g.PushOrigin(50, 50, false);
            g.PushClip(0, 0, 1, 1);
            g.PushRenderMode(Graphics::OP_ADD, 0, 255);
            g.PushMatrix(Matrix::Scale(0, 0));
            g.BeginLocalCoordination(5, 5);
            g.BeginGLRender(true);
            g.SetFigureClipBegin(true);
            throw ArgumentException(u"drawing");
        }
    };
    int touched = 0;
    b->OnDraw = [&](Graphics& g) {
        g.FillRect(100, 100, 20, 20, Graphics::RED);
        TouchOption option = TouchOption::Create();
        option.Edit().onTouchEvent = [&](const TouchEvent& event) {
            touched += event.type == TouchEvent::TYPE_CLICK;
        };
        // The touch area is added in the same draw and has the same bounds as the red square, so
        // the click below checks that positions for touches are restored as well as those for
        // pixels.
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(1, 100, 100, 20, 20, 0, option);
    };
    device.Frames(12); // the first touches of an application don't count
    EXPECT_EQ(Pixel(110, 110), 0xFF0000);
    device.TouchDown(110, 110);
    Frames();
    device.TouchUp();
    // Although a throws in both frames, it is drawn again in the second, and b is updated and
    // drawn as usual.
    EXPECT_EQ(Frames(2), "update b, draw a, draw b, update b, draw a, draw b,");
    EXPECT_EQ(touched, 1);
    fails = false;
    Frames();
    // The green square starts at (0, 0). With an origin of 50 left over from the failed frames, it
    // would miss this pixel.
    EXPECT_EQ(Pixel(10, 10), 0x008000);
    EXPECT_EQ(Pixel(110, 110), 0xFF0000);
    // An error while drawing opens no dialog, unlike one in a step.
    EXPECT_TRUE(platform::Headless::Shown().empty());
}

TEST_F(FormDrawingTest, TakesPicturesForThePlayer) {
    auto a = Push("a");
    a->OnDraw = [](Graphics& g) { g.FillRect(0, 0, 240, 280, Graphics::RED); };
    Frames();
    std::vector<String> files;
    // Each entry is a size and a suffix for the name, split by a comma. Spaces around the numbers
    // don't matter: the second one gives 60 by 140. Four are asked for but three saved, and none
    // of them measures 1 by 100000.
    forms.Capture(
        nullptr, {u"120:70,_wide", u" 60 : 140 ,_high", u"1:100000,_huge", u",_view"},
        [&](const auto& saved) { files = saved; }, false, true);
    EXPECT_EQ(Frames(), "draw a,");
    // This second call has no callback, so files keeps the names from the first one.
    forms.Capture(nullptr, {u",_late"}, {}, false, true);
    device.Frames(60);
    // The loop indexes Sizes by the position in files, so a fourth name would read past its end.
    ASSERT_EQ(files.size(), 3u);
    const std::pair<int32_t, int32_t> Sizes[] = {{120, 70}, {60, 140}, {240, 279}};
    for (size_t i = 0; i < files.size(); i++) {
        std::optional<Bytes> png = PeltaPlugin::ReadFile(Text(u"pictures/", files[i]));
        ASSERT_TRUE(png) << ToUtf8(files[i]);
        auto image = Image::Load(*png, Image::Format::ARGB32, Image::Filter::Point);
        EXPECT_EQ(std::pair(image->GetWidth(), image->GetHeight()), Sizes[i]);
        // The comparison includes the alpha, so a transparent picture of the right size would
        // fail.
        EXPECT_EQ(image->GetARGBPixels(5, 5, 1, 1)[0], Graphics::RED);
    }
    EXPECT_NE(files[0].find(u"_qj025_wide.png"), String::npos);
    EXPECT_EQ(Frames(), "update a, draw a,");
    // Taking pictures in other sizes must leave the canvas as it was.
    EXPECT_EQ(Canvas::GetInstance().GetHeight(), 280);
    EXPECT_FALSE(Canvas::GetInstance().IsFullscreen());
}

TEST_F(FormDrawingTest, SharesAPictureOfTheWholeScreen) {
    std::string picture;
    platform::JavaMethods methods = platform::UtilityMethods();
    // This stands in for the device's share method and keeps the path it is given. The text
    // arrives with its <br> as a line break and a tab before the address.
    methods["share"] = [&](std::span<const platform::JavaValue> arguments) {
        EXPECT_EQ(arguments[0], platform::JavaValue(std::string("a\nb\thttps://c/")));
        picture = std::get<std::string>(arguments[1]);
        return platform::JavaValue();
    };
    platform::JavaClass::Add(platform::JavaObject("pelta.android.plugin.Utility", methods));
    Push("a")->OnDraw = [](Graphics& g) { g.FillRect(0, 0, 240, 280, Graphics::RED); };
    bool taken = false;
    // The callback must come before the share method, while picture is still empty. If it came
    // later, or not at all, taken would be false.
    SNSShareUtil::ShareScreenshot2(u"a<br>b", u"https://c/", [&] { taken = picture.empty(); });
    device.Frames(30);
    EXPECT_TRUE(taken);
    const std::optional<Bytes> png = platform::ReadWholeFile(picture);
    ASSERT_TRUE(png) << picture;
    auto image = Image::Load(*png, Image::Format::ARGB32, Image::Filter::Point);
    EXPECT_EQ(std::pair(image->GetWidth(), image->GetHeight()), std::pair(240, 280));
    // This is the last pixel of the last row, so a picture cut short at the lower right would
    // fail.
    EXPECT_EQ(image->GetARGBPixels(239, 279, 1, 1)[0], Graphics::RED);
}

} // namespace
} // namespace pelta
