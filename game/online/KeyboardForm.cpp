/*
 * Shows the text input in its first update, leaves the outcome in public fields and pops itself;
 * the opener keeps the form and reads them afterwards.
 */
#include "game/online/KeyboardForm.h"

#include "game/view/MainPanel.h"

namespace game {

using namespace pelta;

KeyboardForm::KeyboardForm() : MyFormBase(FORMID_KEYBOARD) {}

std::shared_ptr<KeyboardForm> KeyboardForm::MakeKeyboardForm(int32_t inputID, StringView title,
                                                             StringView text, int32_t maxLength) {
    auto form = std::make_shared<KeyboardForm>();
    form->inputID_ = inputID;
    form->title_ = title;
    form->text_ = text;
    form->maxLength_ = maxLength;
    return form;
}

bool KeyboardForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(u"", u"");
    return true;
}

bool KeyboardForm::Update() {
    MyFormBase::Update();
    const std::optional<String> text = std::make_shared<panel::MainPanel>(title_, text_, maxLength_)->Show();
    isChange_ = text.has_value();
    // Without an accepted text the initial one is handed back. An accepted text counts as a change
    // even if it equals the initial one.
    resultText_ = text.value_or(text_);
    Pop();
    return true;
}

} // namespace game
