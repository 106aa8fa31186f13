// The game from its start to its end, as the player has it.
#include "game/app/Main.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/DialogForm.h"
#include "framework/core/PeltaException.h"
#include "framework/resources/Image.h"
#include "framework/resources/SoundOGG.h"
#include "framework/resources/SoundPlayer.h"
#include "game/media/Sounds.h"
#include "game/view/FormManager.h"
#include "game/view/MyFormBase.h"
#include "game/view/SurfaceManager.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Input.h"
#include "platform/engine/Sound.h"
#include "platform/engine/Texture.h"
#include "tests/shared/ErrorsFail.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/PackagedSound.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;
using platform::Headless;

// A screen that does nothing but ask whether to end, again and again.
struct Question : MyFormBase {
    // Stays on the stack under its own dialog. Whatever the answer, Update runs here again once
    // the dialog is gone, and a new dialog follows unless "yes" has popped the screen.
    Question() : MyFormBase(1) {}
    bool Update() override {
        // Holds the screen by a shared pointer, so it still exists when the dialog calls back,
        // frames after this Update has returned.
        auto answer = [self = shared_from_this()](int32_t button) {
            if (button == ui::Dialog::BUTTON_YES) {
                self->Pop();
            }
        };
        Push(std::make_shared<DialogForm>(ui::Dialog::DIALOG_YESNO, u"確認", u"ゲームを終了します",
                                          std::vector<String>(), false, answer));
        return MyFormBase::Update();
    }
};

// Starts each test with the question's dialog already open over the first screen. A "yes" to it
// ends the game, which the tests see as Frames answering false.
class MainTest : public platform::HomeTest {
protected:
    MainTest() {
        OpenWith(device, std::make_shared<Question>());
        device.Frames(12, 0.05); // the first touches of an application don't count
    }
    // Opens a dialog, gives it three frames to come up, lets the player act and returns the button
    // reported back. Without a report it returns -100, since -1 is a real answer here: the Escape
    // key gives it.
    int32_t Answer(int32_t type, std::vector<String> buttons, const std::function<void()>& player) {
        std::optional<int32_t> answer;
        DialogForm::Start(type, u"確認", u"一行\n二行", std::move(buttons),
                          [&](int32_t given) { answer = given; });
        device.Frames(3);
        player();
        device.Frames();
        return answer.value_or(-100);
    }

    // Members are built from top to bottom and destroyed in reverse, so errors outlives the
    // device, and forms is fetched once the device exists.
    ErrorsFail errors;
    Headless device{720, 840};
    FormManager& forms = FormManager::GetInstance();
};

TEST_F(MainTest, EndsWithTheAnswerToItsQuestion) {
    EXPECT_EQ(forms.GetFormsNum(), 2); // over the first screen
    // The selection starts on "yes", so one step to the right makes the 'z' below confirm "no".
    device.Press(platform::KeyRight);
    device.Press('z');
    EXPECT_TRUE(device.Frames(3)); // "no" asks again
    device.Resize(1000, 420);      // the buttons go where they are seen
    device.Frames(2);
    // In the new layout this tap leaves the game running, while the one at x 420 is the "yes" that
    // ends it.
    device.Tap(100, 250);
    EXPECT_TRUE(device.Frames());
    device.Tap(420, 250);
    EXPECT_FALSE(device.Frames(3));
    // An ordinary end shows the player no message.
    EXPECT_TRUE(Headless::Shown().empty());
}

TEST_F(MainTest, ARippleShowsWhereTheFingerWas) {
    device.TouchDown(130, 700);
    device.Frames(4);
    Image picture(device.Picture());
    // Tells whether some pixel in the strip from x to x + 129, at the height of the finger, has a
    // blue value above 64.
    auto lit = [&](int32_t x) {
        return std::ranges::any_of(picture.GetARGBPixels(x, 690, 130, 20),
                                   [](int32_t pixel) { return (pixel & 0xFF) > 64; });
    };
    // The finger is at x 130, so the strips from 0 to 129 and from 130 to 259 are its two sides
    // and both must be lit. Those from 300 and 500 are too far off and must stay dark.
    EXPECT_TRUE(lit(0) && lit(130));
    EXPECT_FALSE(lit(300) || lit(500));
}

TEST_F(MainTest, DialogsTakeFingersAndKeys) {
    using ui::Dialog;
    // One dialog, what the player does with it, and the answer Answer should return.
    struct Case {
        int32_t Type;
        std::vector<String> Buttons;
        std::function<void()> Player;
        int32_t Answer;
    };
    auto press = [this](std::vector<int> keys) {
        // The keys are copied into the function that is returned, because it runs long after press
        // has ended.
        return [=, this] { std::for_each(keys.begin(), keys.end(), [this](int key) { device.Press(key); }); };
    };
    auto tap = [this](float x, float y) { return [=, this] { device.Tap(x, y); }; };
    // The row for type 7 answers with the position of its button: two steps to the right of button
    // 0 give 2. In the row with cancel a single step to the left reaches it from the button
    // selected at first.
    const Case Cases[] = {
        {Dialog::DIALOG_INFO, {}, tap(30, 30), Dialog::BUTTON_OK}, // anywhere
        {Dialog::DIALOG_INFO,
         {u"a", u"b"},
         press({platform::KeyRight, 'z'}),
         Dialog::BUTTON_OK}, // it has one
        {Dialog::DIALOG_YESNO, {}, press({'z'}), Dialog::BUTTON_YES},
        {Dialog::DIALOG_YESNO, {}, tap(500, 525), Dialog::BUTTON_NO},
        {Dialog::DIALOG_YESNO, {}, tap(30, 30), -100}, // stays open
        {Dialog::DIALOG_YESNO, {}, press({platform::KeyEscape}), -1},
        {Dialog::DIALOG_YESNOCANCEL, {}, press({platform::KeyLeft, 'z'}), Dialog::BUTTON_CANCEL},
        {7, {u"a", u"b", u"c"}, press({platform::KeyRight, platform::KeyRight, 'z'}), 2},
    };
    for (const Case& c : Cases) {
        EXPECT_EQ(Answer(c.Type, c.Buttons, c.Player), c.Answer) << c.Type;
    }
}

// The player is told once, in words that fit, and the game ends.
TEST_F(MainTest, ShowsAnErrorAndEnds) {
    // Two errors are announced because the form fails twice: in Update, and again in Finish while
    // the game is being ended on account of the first.
    errors.Expect(u"disk");
    errors.Expect(u"finish");
    struct Broken : FormBase {
        Broken() : FormBase(1) {}
        bool Update() override {
            throw NotPermitException(NotPermitException::PermissionType::Storage, u"disk");
        }
        bool Finish() override { throw ArgumentException(u"finish"); }
    };
    forms.ChangeCurrentForm(std::make_shared<Broken>());
    // An answer is laid ready for each of the two messages before the frames that bring them up.
    Headless::AnswerDialog(0);
    Headless::AnswerDialog(0);
    // The work is in the condition: at most five frames, fewer if the game ends sooner. The call
    // after the loop shows that an ended game stays ended.
    for (int i = 0; i < 5 && device.Frames(); i++) {
    }
    EXPECT_FALSE(device.Frames());
    // Stops the test at a wrong count, as the next lines read the entries 0 and 1.
    ASSERT_EQ(Headless::Shown().size(), 2u); // one for each thing that went wrong
    // Only the first message speaks of the start; the second, from Finish, has other words.
    EXPECT_NE(Headless::Shown()[0].find("The game could not be started."), std::string::npos);
    EXPECT_EQ(Headless::Shown()[1].find("The game could not be started."), std::string::npos);
}

// A screen that can't be laid out costs its frames, not the game.
TEST_F(MainTest, DrawsAgainAfterAFault) {
    errors.Expect(u"drawing");
    // Throws at each layout for as long as it is the canvas's surface manager.
    struct Broken : SurfaceManager {
        void AdjustSurfaceLayout() override { throw DivideByZeroException(); }
    };
    Canvas& canvas = Canvas::GetInstance();
    // Kept so that the working manager can be put back after the faulty frames.
    auto surfaces = canvas.GetSurfaceManager();
    canvas.SetSurfaceManager(std::make_shared<Broken>());
    device.Frames(3);
    canvas.SetSurfaceManager(surfaces);
    device.Frames();
    // The dialog from the constructor is still open. That it takes the key and ends the game shows
    // that the faults harmed neither the forms nor the input.
    device.Press('z'); // "yes"
    EXPECT_FALSE(device.Frames(3));
}

TEST_F(MainTest, AFanfareSilencesTheMusic) {
    SoundPlayer& player = SoundPlayer::GetInstance();
    PackagedSound song(60), file(0.1);
    auto music = SoundOGG::Load(song.File() + u".ogg");
    music->SetSoundType(SoundPlayer::TYPE_BGM);
    music->SetLoop(SoundPlayer::LOOP_INFINITY);
    player.Play(music);
    // Looks the port up at each call and reads the volume of the source itself, which is what is
    // heard, not the volume that was set.
    auto loudness = [&] { return player.GetPort(*music)->component->Volume(); };
    auto fanfare = SoundOGG::Load(file.File() + u".ogg"); // it has ended already
    // The silence goes by the count of 20, not by the fanfare's length: the music is still at 0
    // after twenty frames and back at 1 after the next call.
    Sounds::SetJingle(fanfare, 20);
    EXPECT_EQ(loudness(), 0);
    // A volume set during the silence must not break it; it takes effect when the music returns.
    player.SetVolume(SoundPlayer::TYPE_BGM, 255); // heard afterwards
    device.Frames(20);
    EXPECT_EQ(loudness(), 0);
    device.Frames();
    EXPECT_EQ(loudness(), 1);
}

} // namespace
} // namespace game
