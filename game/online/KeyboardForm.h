#pragma once

#include "game/view/MyFormBase.h"

namespace game {

// Lets the player type a text, for the screen that has pushed it.
class KeyboardForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_KEYBOARD = 910;

    KeyboardForm();
    static std::shared_ptr<KeyboardForm> MakeKeyboardForm(int32_t inputID, pelta::StringView title,
                                                          pelta::StringView text, int32_t maxLength);

    bool Init() override;
    bool Update() override;

    int32_t inputID_ = -1; // the opener's number for it
    pelta::String resultText_;
    bool isChange_ = false; // something was typed, and accepted

private:
    pelta::String title_, text_;
    int32_t maxLength_ = 0;
};

} // namespace game
