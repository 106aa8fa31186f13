// The application's own dialog, where the device has none.
#include "framework/app/GuiDialog.h"

#include "framework/app/Dialog.h"
#include "framework/app/FepPanel.h"
#include "framework/core/Config.h"
#include "tests/shared/Look.h"
#include "tests/shared/Screens.h"

namespace pelta {
namespace {

using ui::Dialog;

// Gives the tests a device of 720 by 840 pixels with one screen under the dialog. The initialiser
// of that screen runs before the constructor's body, so it is already on the stack during the
// first twelve frames. Positions of touches and pixels in the tests refer to this size.
class GuiDialogTest : public ScreensTest {
protected:
    GuiDialogTest() {
        Config::GUI_INPUTPANEL = true;
        setenv("LC_ALL", "ja_JP.UTF-8", 1);
        device.Resize(720, 840);
        device.Frames(12); // the first touches don't count
    }
    // The frames after the press and after the release let the application see both, so the same
    // key twice in a row counts as two presses.
    void Key(int code) {
        device.KeyDown(code);
        device.Frames(2);
        device.KeyUp(code);
        device.Frames(2);
    }
    GuiDialog& OwnDialog() { return IApplication::GetCurrentApp()->GetGuiDialog(); }

    std::shared_ptr<Screen> screen = Push("screen");
};

TEST_F(GuiDialogTest, ANameIsTyped) {
    int presses = 0;
    screen->OnDraw = [](Graphics& g) { g.FillRect(0, 0, 720, 840, Graphics::TEAL); };
    // Counts the keys that get through to the screen below. The sum must still be 0 at the end,
    // although the panel has been handled with keys all along.
    screen->OnUpdate = [&] {
        presses += Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT | Canvas::KEY_UP);
        return true;
    };
    // A cancelled panel reports nullopt, which keeps it apart from an accepted empty text.
    std::vector<std::optional<String>> entered;
    auto ask = [&] {
        auto panel = std::make_shared<FepPanel>(u"会社名を入力して下さい", u"ピコ", 14);
        panel->Show([&](const std::optional<String>& text) { entered.push_back(text); });
        device.Frames(2);
    };
    ask();
    device.Type("星屑ソフト");
    // These keys come as key codes, not as typed text. None of the letters may be added a second
    // time, and 'z', which elsewhere selects, may not close the panel.
    for (int letter : std::vector<int>{'w', 'z', 'm', platform::KeySpace, platform::KeyBackspace}) {
        Key(letter); // the text has them
    }
    platform::Look(device, "GuiInput");
    EXPECT_TRUE(entered.empty());
    Key(platform::KeyReturn);
    EXPECT_EQ(entered, (std::vector<std::optional<String>>{u"星屑ソフト\b"}));

    ask(); // with the button on the left
    Key(platform::KeyDown);
    platform::Look(device, "GuiInputCancel");
    // The selection has left the field for the buttons, so typing has no effect.
    device.Type("no field");
    Key(platform::KeyReturn);
    EXPECT_EQ(entered.back(), std::nullopt);
    ask(); // by the right one
    Key(platform::KeyDown);
    Key(platform::KeyRight);
    Key(platform::KeyReturn);
    // Accepting without typing returns the text that the panel was opened with.
    EXPECT_EQ(entered.back(), u"ピコ");
    ask();
    Key(platform::KeyEscape);
    EXPECT_EQ(entered.back(), std::nullopt);
    EXPECT_EQ(entered.size(), 4u);
    EXPECT_EQ(forms.GetTopForm(), screen) << "the screen doesn't get the key";
    ask(); // under a finger: accept, in the lower right
    device.Tap(480, 560);
    EXPECT_EQ(entered.size(), 5u);
    EXPECT_EQ(entered.back(), u"ピコ");
    EXPECT_EQ(presses, 0);
}

TEST_F(GuiDialogTest, AQuestionHasItsButtons) {
    struct Case {
        int32_t Type;
        std::optional<String> Captions;
        std::vector<int> Keys;
        int32_t Answer;
    };
    using platform::KeyEscape, platform::KeyLeft, platform::KeyReturn, platform::KeyRight;
    // In the fourth case three steps to the right stop at the last button, 2, and one to the left
    // gives 1, which is no. If the selection wrapped round, it would go 1, 2, 0 and then back to
    // 2, which is cancel. Type 9 has no name here, and its answer is the button's position counted
    // from 0.
    const Case Cases[] = {
        {Dialog::DIALOG_INFO, std::nullopt, {KeyRight, KeyReturn}, Dialog::BUTTON_OK},
        {Dialog::DIALOG_YESNO, std::nullopt, {KeyReturn}, Dialog::BUTTON_YES},
        {Dialog::DIALOG_YESNO, u"やる,やめる", {KeyEscape}, Dialog::BUTTON_NO}, // going back refuses
        {Dialog::DIALOG_YESNOCANCEL,
         std::nullopt,
         {KeyRight, KeyRight, KeyRight, KeyLeft, KeyReturn},
         Dialog::BUTTON_NO},
        {Dialog::DIALOG_YESNOCANCEL, std::nullopt, {KeyEscape}, Dialog::BUTTON_CANCEL},
        {9, u"a,b,c", {KeyRight, KeyRight, KeyReturn}, 2},
    };
    for (const Case& c : Cases) {
        OwnDialog().StartGUI_Dialog(c.Type, u"確認", u"セーブデータを消去します。\nよろしいですか？",
                                    c.Captions);
        device.Frames(2);
        platform::Look(device, "GuiDialog" + std::to_string(&c - Cases));
        for (int key : c.Keys) {
            // Checked before each key, so that a dialog which closes too early is noticed at the
            // key where it happens.
            EXPECT_EQ(OwnDialog().GuiMode(), GuiDialog::GUI_MODE_DIALOG);
            Key(key);
        }
        EXPECT_EQ(OwnDialog().GuiMode(), GuiDialog::GUI_MODE_NONE);
        // The result can still be read after the dialog has closed.
        EXPECT_EQ(OwnDialog().GetGUI_Result(), c.Answer) << &c - Cases;
    }
}

// Twenty lines, of which a finger brings up the last.
TEST_F(GuiDialogTest, ALongMessageScrolls) {
    String text;
    for (int line = 1; line <= 20; line++) {
        text += Text(line, u"行目。とても長いお知らせなので、一度には読めません。\n");
    }
    OwnDialog().StartGUI_Dialog(Dialog::DIALOG_INFO, u"お知らせ", text);
    device.Frames(2);
    // Copies a part of the message area, 600 by 180 pixels from (60, 330). The button tapped at
    // the end lies below it, so a change in this part comes from the text.
    auto message = [&] { return Image(device.Picture()).GetARGBPixels(60, 330, 600, 180); };
    const auto top = message();
    // The finger moves up by 130 pixels. The frames between the events let the dialog follow it,
    // instead of finding the touch already over.
    device.TouchDown(300, 480);
    device.Frames(2);
    device.TouchMove(300, 350);
    device.Frames(2);
    device.TouchUp();
    device.Frames(2);
    EXPECT_NE(message(), top);
    platform::Look(device, "GuiMessage");
    device.Tap(360, 600); // the button
    EXPECT_EQ(OwnDialog().GuiMode(), GuiDialog::GUI_MODE_NONE);
}

} // namespace
} // namespace pelta
