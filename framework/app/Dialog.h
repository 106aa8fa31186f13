#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "framework/core/Text.h"

namespace pelta::ui {

// Tells or asks the player something: by the device's own dialog, for whose answer the caller waits, or while
// Config::GUI_DIALOG is on by a screen of the game (DialogForm), which answers later.
class Dialog {
public:
    static constexpr int32_t DIALOG_INFO = 0, DIALOG_WARNING = 1, DIALOG_ERROR = 2, DIALOG_YESNO = 3,
                             DIALOG_YESNOCANCEL = 4;
    static constexpr int32_t BUTTON_OK = 1, BUTTON_CANCEL = 2, BUTTON_YES = 4, BUTTON_NO = 8; // -1: no answer
    using OnFinishMethod = std::function<void(int32_t answer)>;

    Dialog(int32_t type, StringView title);
    // "<br>" breaks the line. After a tab comes the address of a page that OK and Yes open.
    void SetText(StringView text);
    // Captions in place of those that go with the type.
    void SetButtons(std::vector<String> buttons) { buttons_ = std::move(buttons); }

    // Answers the button, or -1 at once when a screen shows the dialog.
    int32_t ShowSelection();
    void Show(OnFinishMethod onFinish);

private:
    int32_t ShowNative() const;
    void OpenLink(int32_t answer) const;

    int32_t type_;
    String title_, text_, url_;
    std::vector<String> buttons_;
};

} // namespace pelta::ui
