/*
 * Runs a modal question as a form: it sizes a window to its message, lets keys or touches choose a
 * button, and reports the answer to the callback. The constructor makes the buttons first, because
 * the button width, the frame height and the window size all follow from their number. Each way
 * out, whether Decide, Back or Finish, leads through End, where end_ makes sure that the callback
 * is called just once. On Steam, Update also watches for the key that deletes the saves.
 */
#include "framework/app/DialogForm.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/FormManagerBase.h"
#include "framework/app/IApplication.h"
#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/Peltalib.h"
#include "framework/resources/Seb.h"
#include "framework/storage/RecordStore.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

constexpr int32_t DefaultWindowWidth = 200, Margin = 8, ButtonHeight = 21, ButtonGap = 6;

// Captions rename the buttons that go with the type; of any other type they are the buttons.
std::vector<DialogForm::Button> MakeButtons(int32_t type, const std::vector<String>& captions) {
    using ui::Dialog;
    std::vector<DialogForm::Button> buttons;
    // Here the answers are 0, 1, 2 and so on, in the order of the captions. Without captions such
    // a type falls through to the single OK button, so the list is never empty.
    if (type > Dialog::DIALOG_YESNOCANCEL && !captions.empty()) {
        for (const String& caption : captions) {
            buttons.push_back({caption, int32_t(buttons.size())});
        }
        return buttons;
    }
    if (type == Dialog::DIALOG_YESNO || type == Dialog::DIALOG_YESNOCANCEL) {
        buttons = {{u"はい", Dialog::BUTTON_YES}, {u"いいえ", Dialog::BUTTON_NO}};
    } else {
        buttons = {{u"了解", Dialog::BUTTON_OK}};
    }
    if (type == Dialog::DIALOG_YESNOCANCEL) {
        buttons.push_back({u"中止", Dialog::BUTTON_CANCEL});
    }
    // Captions beyond the number of buttons are ignored, and buttons without one keep their
    // default. Answers stay those of the type.
    for (size_t i = 0; i < std::min(buttons.size(), captions.size()); i++) {
        buttons[i].Text = captions[i];
    }
    return buttons;
}

// The lines of a message, as they come out in the window's width.
int32_t CountLines(StringView message) {
    const Font font;
    int32_t lines = 0;
    for (const String& line : StringUtil::Split(message, u"\n", false, false, false)) {
        // A line has 184 units of room: a width of 184 counts as one line, 185 as two. An empty
        // line still counts as one.
        lines += 1 + std::max(0, TextLayout::StringWidth(font, line) - 1) / (DefaultWindowWidth - 2 * Margin);
    }
    return std::max(lines, 1);
}

int32_t FittingLineSpace(StringView message) {
    return std::clamp(24 / CountLines(message), 1, 6);
}

} // namespace

DialogForm::DialogForm(int32_t type, StringView title, StringView message, const std::vector<String>& buttons,
                       bool vertical, OnFinishMethod onFinish)
    : LibraryFormBase(FORMID_DIALOG), title_(title), message_(StringUtil::Replace(message, u"<br>", u"\n")),
      textLay_(true, true), buttons_(MakeButtons(type, buttons)), cmdsVertical_(vertical),
      onFinish_(std::move(onFinish)) {
    const int32_t count = int32_t(buttons_.size());
    // Shares the window's width among a row of buttons: one gets 100, two get 93 each, three 60.
    // There is at least one button, so count is never 0.
    buttonWidth_ = vertical ? 192 : std::min(100, (DefaultWindowWidth - 2 - ButtonGap * count) / count);
    textLay_.SetColor(TextColor);
    textLay_.SetTextFormat(true);
    const float width = LogicalWidth(), height = LogicalHeight();
    // Two lines in a window with a row of buttons want 58 + 2 * (6 + 12) = 94. The screen's height
    // limits this, less a margin that is larger in portrait.
    const int32_t wanted = FrameHeight() + CountLines(message_) * (FittingLineSpace(message_) + 12);
    ResizeWindow(DefaultWindowWidth, std::min(wanted, int32_t(width > height ? height - 20 : height - 60)));
}

int32_t DialogForm::FrameHeight() const {
    // A column of one button needs 21 + 37 = 58, the same as a row; each further button adds 21.
    return cmdsVertical_ ? ButtonHeight * int32_t(buttons_.size()) + 37 : 58;
}

void DialogForm::ResizeWindow(int32_t windowW, int32_t windowH, int32_t lineSpace) {
    windowWidth_ = windowW;
    windowHeight_ = windowH;
    textLay_.SetSize(float(windowW - 2 * Margin), float(windowH - FrameHeight()));
    textLay_.SetLineSpace(lineSpace == -1 ? FittingLineSpace(message_) : lineSpace);
    // Set again so that the text is laid out with the new size and line space.
    SetMessage(message_);
}

void DialogForm::Start(int32_t type, StringView title, StringView message, const std::vector<String>& buttons,
                       OnFinishMethod onFinish) {
    IApplication::RunOnUiThread([&] {
        IApplication::Forms().Push(
            std::make_shared<DialogForm>(type, title, message, buttons, false, std::move(onFinish)));
    });
}

void DialogForm::SetMessage(StringView message) {
    message_ = message;
    textLay_.SetText(message_);
    textLay_.Flush();
}

bool DialogForm::Init() {
    LibraryFormBase::Init();
    select_ = 0;
    end_ = false;
    SetSoftLabel(u"", u"戻る");
    return true;
}

bool DialogForm::Update() {
    LibraryFormBase::Update();
    // The selection moves first, so a direction and the select key in the same frame decide on the
    // newly selected button.
    MoveSelection();
    if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) {
        Decide();
    } else if (IsPushSoftLabel(u"戻る", 0)) {
        Back();
    } else if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
        RemoveSaves();
    }
    return true;
}

// Whoever asked goes on, even if other screens took the place of the question.
bool DialogForm::Finish() {
    LibraryFormBase::Finish();
    // Does nothing if the dialog has been answered already; otherwise the answer is -1.
    IApplication::RunOnUiThread([this] { Back(); });
    return true;
}

bool DialogForm::ProcessBackKey() {
    Back();
    return true;
}

void DialogForm::Decide() {
    End(At(buttons_, select_).Answer);
}

void DialogForm::End(int32_t answer) {
    // The flag is set before Pop and the callback, so if either leads back here, as Finish does
    // through Back, no second answer goes out.
    if (!std::exchange(end_, true)) {
        if (CheckUsable()) {
            Pop();
        }
        // The answer goes out even if the form wasn't popped, because the asker may be waiting for
        // it.
        if (onFinish_) {
            onFinish_(answer);
        }
    }
}

void DialogForm::MoveSelection() {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t count = int32_t(buttons_.size());
    if (canvas.CheckKeyRepeat(cmdsVertical_ ? Canvas::KEY_UP : Canvas::KEY_LEFT)) {
        // Adding count keeps the remainder from going negative: with three buttons, going back
        // from 0 gives (0 + 3 - 1) % 3 = 2.
        select_ = (select_ + count - 1) % count;
    }
    if (canvas.CheckKeyRepeat(cmdsVertical_ ? Canvas::KEY_DOWN : Canvas::KEY_RIGHT)) {
        select_ = (select_ + 1) % count;
    }
}

// A way out for players whose save doesn't let the game start: the key 0, ten times.
void DialogForm::RemoveSaves() {
    // At 10 the saves are gone, and further presses are ignored for as long as this form lives.
    if (removeCount_ == 10 || !Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_0)) {
        return;
    }
    // The first four presses show nothing. The fifth announces 5 more, the ninth 1 more, and the
    // tenth deletes. Other keys in between don't reset the count.
    if (++removeCount_ == 10) {
        RecordStore(0).RemoveAllRecord();
        SetMessage(Language::LT(u"セーブデータを削除しました"));
    } else if (removeCount_ >= 5) {
        SetMessage(Text(u"セーブデータ削除まで\nあと ", 10 - removeCount_, u"回"));
    }
}

void DialogForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    if (end_) {
        return;
    }
    const float width = LogicalWidth(), height = LogicalHeight();
    // Whole coordinates, even when the screen or the window has an odd size.
    const float x = std::trunc(width / 2) - float(windowWidth_ / 2),
                y = std::trunc(height / 2) - float(windowHeight_ / 2);
    g.PushOrigin(0, 0, false);
    if (bgDraw_) {
        g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, 192));
    }
    DrawWindow(g, x, y, windowWidth_, windowHeight_, title_);
    textLay_.Draw(g, x + Margin, y + 31);
    DrawButtons(g, x, y + float(windowHeight_) + 1 - ButtonHeight);
    if (buttons_.size() == 1) {
        AddTouch(ID_DLGCMD);
    }
    g.PopOrigin();
}

// The buttons stand in a row, or in a column that ends at the same height.
void DialogForm::DrawButtons(Graphics& g, float x, float y) {
    const int32_t count = int32_t(buttons_.size());
    const int32_t middle = (windowWidth_ - buttonWidth_) / 2;
    for (int32_t i = 0; i < count; i++) {
        float bx = x + float(middle), by = y;
        if (cmdsVertical_) {
            by -= float(ButtonHeight * (count - 1 - i));
        } else {
            // Centers the row around the middle button position. Two buttons of 93 start at 53 -
            // 49 = 4 and 53 + 50 = 103, and the last ends at 196 of 200.
            bx += float(i * (buttonWidth_ + ButtonGap) - (buttonWidth_ + ButtonGap) * (count - 1) / 2);
        }
        const bool selected = i == select_;
        Peltalib::Window()->DrawHorizontalLayer(g, bx, by, buttonWidth_, selected ? 2 : 1, 0);
        TextLayout::Draw(g, buttons_[size_t(i)].Text, bx, by, float(buttonWidth_), 16,
                         selected ? SelectedColor : TextColor, 6,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        if (count > 1) {
            // Fingers may miss a little, but not onto the next button or the message.
            const bool last = !cmdsVertical_ || i == count - 1;
            // In a column, 2 above and 19 below make up exactly the 21 from one button to the
            // next, so the areas meet without overlapping. The 6 above the top button stays within
            // the 7 units that separate it from the message.
            const float above = cmdsVertical_ && i > 0 ? 2 : 6, below = last ? 30 : 19;
            // The button's number travels in the touch's value, together with VALUE_SELECT.
            AddTouch(ID_DLGCMD, bx, by - above, float(buttonWidth_), above + below, VALUE_SELECT | i);
        }
    }
}

} // namespace pelta
