/*
 * Runs a modal dialog as a small state machine that is steered, drawn and closed from the frame's
 * repaint. A start method resets the shared state and sets mode, buttons and selection. DrawGUI
 * then reads the keys and, unless these closed the dialog, lays it out and notes where text,
 * message and buttons stand. TouchGUI compares touches with those places, so it depends on an
 * earlier draw. Keys and touches both lead to End, which keeps the result for the caller to fetch.
 */
#include "framework/app/GuiDialog.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/app/IApplication.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"
#include "platform/engine/Screen.h"
#include "platform/engine/TextField.h"
#include "platform/engine/Widgets.h"

namespace pelta {
namespace {

using platform::Area;
using platform::Color;
using platform::Gui;
using platform::Widgets;
using ui::Dialog;

// Lengths at a scale of 1.
constexpr float LABEL_H = 42, BUTTON_W = 80, BUTTON_MAX_W = 120, BUTTON_H = 32, INPUTFIELD_W = 200,
                INPUTFIELD_H = 26, OFFSET = 12, OFFSET_FRAME = 4, BOX_W = 240,
                BOX_H = LABEL_H + INPUTFIELD_H + 2 * OFFSET + BUTTON_H, MESSAGE_BOX_W = 244,
                MESSAGE_BOX_H = 160;

constexpr Color Shade{0, 0, 0, 0.5f}, Frame{1, 1, 1, 1}, Box{0.1f, 0.1f, 0.12f, 1},
    Row{0.19f, 0.19f, 0.22f, 1}, Face{0.27f, 0.27f, 0.31f, 1}, Accent{0.16f, 0.45f, 0.85f, 1},
    Chosen{0.2f, 0.35f, 0.6f, 1}, White{1, 1, 1, 1};

struct Choice {
    StringView Text;
    int32_t Result;
};

// A type without a case of its own gets the one OK button, so the list is never empty and
// StartGUI_Dialog may take its last entry.
std::vector<Choice> ChoicesOf(int32_t type) {
    switch (type) {
    case Dialog::DIALOG_YESNO:
        return {{u"はい", Dialog::BUTTON_YES}, {u"いいえ", Dialog::BUTTON_NO}};
    case Dialog::DIALOG_YESNOCANCEL:
        return {
            {u"はい", Dialog::BUTTON_YES}, {u"いいえ", Dialog::BUTTON_NO}, {u"中止", Dialog::BUTTON_CANCEL}};
    default:
        return {{u"了解", Dialog::BUTTON_OK}};
    }
}

bool Contains(const Area& area, const platform::GuiEvent& event) {
    return platform::Contains(area, event.x, event.y);
}

} // namespace

GuiDialog::~GuiDialog() = default;

// Opening and closing

// What is pressed and touched now isn't meant for the dialog, and its end not for the screens.
void GuiDialog::Start(int32_t mode, StringView title) {
    Canvas::GetInstance().ClearKeyBuffer();
    keypad_->ClearKeyBuffer();
    inputTitle_ = title;
    buttons_.clear();
    backResult_.reset();
    // A message leaves this null; Select then focuses nothing and GetGUI_InputText gives an empty
    // text.
    field_.reset();
    guiMode_ = mode;
    guiResult_ = 0;
    scroll_ = 0;
    held_ = Held::Nothing;
}

void GuiDialog::StartGUI_Input(StringView title, StringView text, StringView positive, StringView negative) {
    Start(GUI_MODE_INPUT, title);
    field_ = std::make_shared<platform::TextField>(String(text));
    // The button that refuses stands first, on the left: selection 1 is the negative one and 2 the
    // positive one.
    buttons_ = {{String(negative), PeltaPlugin::INPUT_IDCANCEL}, {String(positive), PeltaPlugin::INPUT_IDOK}};
    backResult_ = PeltaPlugin::INPUT_IDCANCEL;
    // Has to follow the creation of field_, which gets the focus here so that typing can begin at
    // once.
    Select(0);
}

void GuiDialog::StartGUI_Dialog(int32_t type, StringView title, StringView msg,
                                const std::optional<String>& cmds) {
    Start(GUI_MODE_DIALOG, title);
    message_ = msg;
    const std::vector<Choice> choices = ChoicesOf(type);
    const bool known = type >= Dialog::DIALOG_INFO && type <= Dialog::DIALOG_YESNOCANCEL;
    const std::vector<String> captions = cmds ? StringUtil::Split(*cmds, u",") : std::vector<String>();
    // For a known type the captions merely replace the texts, one by one: "Go" for a yes/no
    // question gives "Go" and the usual no, and surplus captions are ignored. For another type
    // they decide the number of buttons: "A,B,C" gives three, with the results 0, 1 and 2.
    const size_t count = cmds && !known ? captions.size() : choices.size();
    for (size_t i = 0; i < count; i++) {
        buttons_.push_back({i < captions.size() ? captions[i] : Language::LT(choices[i].Text),
                            known || !cmds ? choices[i].Result : int32_t(i)});
    }
    if (known) {
        backResult_ = choices.back().Result; // the button that refuses comes last
    }
    Select(0);
}

void GuiDialog::End(int32_t result) {
    constexpr int64_t Guard = 100;
    // The mode is what tells that the dialog is closed; field_ and buttons_ stay until the next
    // Start.
    guiMode_ = GUI_MODE_NONE;
    guiResult_ = result;
    platform::TextField::SetFocus(nullptr);
    Canvas::GetInstance().SetInputGuard(Guard);
}

void GuiDialog::CancelGUI_Dialog() {
    if (guiMode_ != GUI_MODE_NONE) {
        const Button* selected = SelectedButton();
        // Where no button is known to refuse, the selected one counts, and -1 stands for no
        // button. A dialog that is already closed keeps its result.
        End(backResult_.value_or(selected ? selected->Result : -1));
    }
}

String GuiDialog::GetGUI_InputText() const {
    // Still gives the text after the dialog has closed, since End leaves the field in place.
    return field_ ? field_->Text() : String();
}

// Keys

void GuiDialog::Select(int32_t select) {
    guiSelect_ = select;
    platform::TextField::SetFocus(guiSelect_ == 0 ? field_ : nullptr);
}

GuiDialog::Button* GuiDialog::SelectedButton() {
    // In an input dialog a selection of 2 means buttons_[1]. The text itself gives -1 and so null,
    // which Press takes as accepting.
    const int32_t index = guiSelect_ - (guiMode_ == GUI_MODE_INPUT ? 1 : 0);
    return index >= 0 && index < int32_t(buttons_.size()) ? &buttons_[size_t(index)] : nullptr;
}

// Enter in the text accepts it.
void GuiDialog::Press() {
    const Button* selected = SelectedButton();
    End(selected ? selected->Result : PeltaPlugin::INPUT_IDOK);
}

bool GuiDialog::MoveSelection() {
    // The highest selection: with two buttons it is 2 in an input dialog, where the text comes
    // first, and 1 in a message.
    const int32_t last = int32_t(buttons_.size()) - (guiMode_ == GUI_MODE_INPUT ? 0 : 1);
    const bool text = guiMode_ == GUI_MODE_INPUT && guiSelect_ == 0; // its caret moves instead
    int32_t select = guiSelect_;
    if (guiMode_ == GUI_MODE_INPUT && keypad_->CheckKeyPulse(Canvas::KEY_UP)) {
        select = 0;
    } else if (guiMode_ == GUI_MODE_INPUT && keypad_->CheckKeyPulse(Canvas::KEY_DOWN)) {
        select = 1;
    } else if (keypad_->CheckKeyPulse(Canvas::KEY_RIGHT) && !text) {
        select = std::min(guiSelect_ + 1, last);
    } else if (keypad_->CheckKeyPulse(Canvas::KEY_LEFT) && !text) {
        // Left stops at the first button of an input dialog; up leads back to the text.
        select = std::max(guiSelect_ - 1, guiMode_ == GUI_MODE_INPUT ? 1 : 0);
    } else {
        return false;
    }
    Select(select);
    return true;
}

bool GuiDialog::UpdateGUI() {
    // While a text is being composed, its keys belong to the composition. A move uses up this
    // pass, so the button just reached isn't pressed in it as well.
    if (guiMode_ == GUI_MODE_NONE || (field_ && field_->IsComposing()) || MoveSelection()) {
        return false;
    }
    if (keypad_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Press();
    } else if (keypad_->CheckKeyPulse(Canvas::KEY_BACK)) {
        CancelGUI_Dialog();
    }
    // True just in the call that closes the dialog; later calls give false, which is why IsEndGUI
    // looks at the mode first.
    return guiMode_ == GUI_MODE_NONE;
}

// Fingers

void GuiDialog::TouchGUI(const platform::GuiEvent& event) {
    using Type = platform::GuiEvent::Type;
    // Needed for the release, by which time the earlier press has selected the button under the
    // finger.
    const Button* selected = SelectedButton();
    if (event.type == Type::PointerDown) {
        held_ = Contains(fieldPlace_, event)     ? Held::Text
                : Contains(messagePlace_, event) ? Held::Message
                                                 : Held::Nothing;
        // Tested after text and message, so a button wins where places overlap.
        for (size_t i = 0; i < buttons_.size(); i++) {
            if (Contains(buttons_[i].Place, event)) {
                held_ = Held::Button;
                Select(int32_t(i) + (guiMode_ == GUI_MODE_INPUT ? 1 : 0));
            }
        }
        if (held_ == Held::Text) {
            Select(0);
        }
    } else if (event.type == Type::PointerUp && held_ == Held::Button && selected &&
               Contains(selected->Place, event)) {
        // A button counts when the finger lifts on it; one that slides off and lifts elsewhere
        // presses nothing.
        Press();
        return;
    }
    if (held_ == Held::Text) {
        field_->Point(event.x, event.type != Type::PointerDown);
    } else if (held_ == Held::Message && event.type != Type::PointerDown) {
        // The message follows the finger: from 200 up to 180 it scrolls on by 20.
        Scroll(lastY_ - event.y);
    }
    lastY_ = event.y;
    held_ = event.type == Type::PointerUp ? Held::Nothing : held_;
}

void GuiDialog::Scroll(float pixels) {
    // The inner max keeps the upper bound from falling below 0, which std::clamp doesn't allow. A
    // message 300 high in a place of 100 scrolls from 0 to 200, a short one not at all.
    scroll_ = std::clamp(scroll_ + pixels, 0.0f, std::max(0.0f, messageHeight_ - messagePlace_.height));
}

// Drawing

void GuiDialog::DrawGUI() {
    if (guiMode_ == GUI_MODE_NONE || UpdateGUI()) {
        return;
    }
    IApplication& app = Deref(IApplication::GetCurrentApp());
    const float width = float(IApplication::GetWidth()), height = float(IApplication::GetHeight());
    // Whole steps, never below 1: a shorter side of 720 gives 3, one of 500 gives 2 and one of 200
    // gives 1.
    scale_ = std::max(1.0f, std::floor(std::min(width, height) / BOX_W));
    app.InitGUI(styles_, scale_);
    // Forgets the places of the last draw, so that a message isn't touched where an input field
    // stood before. The method called at the end enters the one that applies.
    fieldPlace_ = messagePlace_ = {};
    const bool input = guiMode_ == GUI_MODE_INPUT;
    const Area box{0, 0, (input ? BOX_W : MESSAGE_BOX_W) * scale_, (input ? BOX_H : MESSAGE_BOX_H) * scale_};
    const Area place{std::floor((float(platform::Screen::Width()) - box.width) / 2),
                     std::floor((float(platform::Screen::Height()) - box.height) / 2), box.width, box.height};
    Gui::Fill({0, 0, float(platform::Screen::Width()), float(platform::Screen::Height())}, Shade);
    Gui::Fill({place.x - scale_, place.y - scale_, place.width + 2 * scale_, place.height + 2 * scale_},
              Frame);
    Gui::Fill(place, Box);
    DrawLabel({place.x, place.y, place.width, LABEL_H * scale_}, inputTitle_, styles_.Label);
    input ? DrawInputField(place) : DrawDialog(place);
}

void GuiDialog::DrawInputField(const Area& box) {
    const float s = scale_;
    const bool focused = guiSelect_ == 0;
    // At a scale of 1 the field begins 20 from the left and 42 + 12 = 54 from the top. It ends at
    // 80, which leaves 12 above the buttons at 92.
    fieldPlace_ = {box.x + (BOX_W - INPUTFIELD_W) / 2 * s, box.y + (LABEL_H + OFFSET) * s, INPUTFIELD_W * s,
                   INPUTFIELD_H * s};
    Gui::Fill({fieldPlace_.x - s, fieldPlace_.y - s, fieldPlace_.width + 2 * s, fieldPlace_.height + 2 * s},
              focused ? Accent : Face);
    Gui::Fill(fieldPlace_, Row);
    field_->Draw({fieldPlace_.x + 3 * s, fieldPlace_.y, fieldPlace_.width - 6 * s, fieldPlace_.height},
                 styles_.Input, White, Chosen, focused);
    const Area row{box.x, box.y + box.height - BUTTON_H * s, box.width, BUTTON_H * s};
    Gui::Fill(row, Row);
    // Two buttons share the row with three gaps: (240 - 12) / 2 = 114 each.
    DrawButtons(row, (BOX_W - 3 * OFFSET_FRAME) / 2 * s);
}

void GuiDialog::DrawDialog(const Area& box) {
    const float s = scale_, row = (BUTTON_H + OFFSET_FRAME) * s;
    Gui::Fill({box.x, box.y + LABEL_H * s, box.width, s}, Frame);
    const float top = box.y + (LABEL_H + 1 + OFFSET_FRAME) * s;
    // At a scale of 1 the message begins at 42 + 1 + 4 = 47, the 1 being the dividing line, and is
    // 160 - 36 - 4 - 47 = 73 high.
    messagePlace_ = {box.x + (MESSAGE_BOX_W - INPUTFIELD_W) / 2 * s, top, INPUTFIELD_W * s,
                     box.y + box.height - row - OFFSET_FRAME * s - top};
    const float line = std::ceil(float(styles_.Message.fontSize) * 1.3f);
    const std::vector<String> lines = Widgets::Wrap(message_, styles_.Message, messagePlace_.width);
    messageHeight_ = line * float(lines.size());
    // Moves nothing, but brings scroll_ back into range if the text or the screen has changed. It
    // needs the new height and place, so it follows them.
    Scroll(0);
    Gui::BeginGroup(messagePlace_);
    for (size_t i = 0; i < lines.size(); i++) {
        // Inside the group positions count from its corner, so lines begin at 0 and shift up by
        // what is scrolled.
        Gui::Label({0, line * float(i) - scroll_, messagePlace_.width, line}, lines[i], styles_.Message);
    }
    Gui::EndGroup();
    const float count = float(buttons_.size());
    // One button could have 236 and is held to 120; two get (244 - 12) / 2 = 116, three 76. The
    // max avoids a division by zero when there are no buttons.
    const float fits = (MESSAGE_BOX_W - OFFSET_FRAME * (count + 1)) / std::max(count, 1.0f);
    DrawButtons({box.x, box.y + box.height - row, box.width, BUTTON_H * s},
                std::min(fits, count < 3 ? BUTTON_MAX_W : BUTTON_W) * s);
}

// The buttons stand in the middle of the row, each so wide.
void GuiDialog::DrawButtons(const Area& row, float width) {
    const float gap = OFFSET_FRAME * scale_, count = float(buttons_.size());
    // Two buttons of 116 in a row of 244 leave (244 - 232 - 4) / 2 = 4 on either side.
    float x = row.x + (row.width - count * width - (count - 1) * gap) / 2;
    const Button* selected = SelectedButton();
    for (Button& button : buttons_) {
        // Kept for TouchGUI, which looks for the finger here.
        button.Place = {x, row.y + scale_, width, row.height - 2 * scale_};
        const bool focused = &button == selected;
        platform::GuiStyle style = styles_.Button;
        style.textColor = focused ? White : style.textColor;
        Widgets::Round(button.Place, 4 * scale_, focused ? Accent : Face);
        DrawLabel(button.Place, button.Text, style);
        x += width + gap;
    }
}

// A text stands in the middle of its area, and is smaller where it is too long.
void GuiDialog::DrawLabel(const Area& area, StringView text, platform::GuiStyle style) const {
    const float room = area.width - 2 * OFFSET_FRAME * scale_;
    Gui::TextSize size = Gui::CalcSize(text, style);
    if (size.width > room) {
        // Shrinks in proportion, but not below 1: a text 240 wide at size 20 gets size 10 in a
        // room of 120. It is measured again because the centring needs the new size.
        style.fontSize = std::max(1, int(float(style.fontSize) * room / size.width));
        size = Gui::CalcSize(text, style);
    }
    Gui::Label({area.x + std::floor((area.width - size.width) / 2),
                area.y + std::floor((area.height - size.height) / 2), size.width, size.height},
               text, style);
}

} // namespace pelta
