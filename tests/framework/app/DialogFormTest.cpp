/*
 * Lets dialogs be answered without a player. A DialogForm is shown like any other form, by pushing
 * it or making it the current one, and gives its answer to a function. The device's own dialog
 * takes an answer laid ready beforehand and returns it from ShowSelection.
 */
#include "framework/app/DialogForm.h"

#include "framework/app/Dialog.h"
#include "tests/shared/Screens.h"
#include "tests/shared/Speak.h"

namespace pelta {
namespace {

using DialogFormTest = ScreensTest;

TEST_F(DialogFormTest, CaptionsStayOnTheirButtons) {
    constexpr int32_t OwnButtons = 7;
    int32_t answer = 0;
    // The gap between the first two buttons.
    auto gap = [&](const String& caption) {
        auto dialog = std::make_shared<DialogForm>(OwnButtons, u"", u"text", std::vector<String>(3, caption),
                                                   false, [&](int32_t given) { answer = given; });
        forms.ChangeCurrentForm(dialog);
        device.Frames(2);
        // A strip between two buttons, which a caption running over its button would change.
        return Image(device.Picture()).GetARGBPixels(84, 0, 6, 280);
    };
    EXPECT_EQ(gap(u"a"), gap(u"a caption that is much longer than its button"));
    // A single step to the right must move the selection before Decide. The answer starts as 0, so
    // the 1 also shows that the function was called.
    device.KeyDown(platform::KeyRight);
    Frames();
    device.KeyUp(platform::KeyRight);
    Frames();
    std::static_pointer_cast<DialogForm>(forms.GetTopForm())->Decide();
    EXPECT_EQ(answer, 1);
}

TEST_F(DialogFormTest, AnswersOnceEvenIfItIsTakenAway) {
    std::vector<int32_t> answers;
    auto dialog = std::make_shared<DialogForm>(0, u"", u"text", std::vector<String>(), false,
                                               [&](int32_t answer) { answers.push_back(answer); });
    forms.Push(dialog);
    Frames();
    // The dialog is replaced before anyone has chosen, which counts as the answer -1.
    forms.ChangeCurrentForm(Make("a"));
    EXPECT_EQ(Frames(), "init a, update a, draw a,");
    EXPECT_EQ(answers, std::vector<int32_t>{-1});
    // The same object can be shown again, and its earlier answer doesn't keep it from giving
    // another.
    forms.Push(dialog); // it asks anew
    Frames();
    device.Press(platform::KeyReturn);
    EXPECT_EQ(Frames(), "update a, draw a,");
    EXPECT_EQ(answers, (std::vector<int32_t>{-1, 1}));
}

// The device itself speaks English here.
TEST_F(DialogFormTest, TheDeviceOffersAnswersInThePlayersLanguage) {
    Speak(u"ja-JP");
    // The answer must be there first, because ShowSelection doesn't return without one. 1 stands
    // for the second button, which is the No of this dialog.
    platform::Headless::AnswerDialog(1);
    EXPECT_EQ(ui::Dialog(ui::Dialog::DIALOG_YESNO, u"確認").ShowSelection(), ui::Dialog::BUTTON_NO);
    // The test has to stop here if nothing was shown, since the first entry is read next.
    ASSERT_EQ(platform::Headless::Shown().size(), 1u);
    EXPECT_NE(platform::Headless::Shown()[0].find("いいえ"), std::string::npos)
        << platform::Headless::Shown()[0];
}

} // namespace
} // namespace pelta
