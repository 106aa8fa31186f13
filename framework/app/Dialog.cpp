/*
 * Shows a message or question in one of two ways, chosen by Config::GUI_DIALOG. ShowNative blocks
 * until the device's dialog has its answer, while DialogForm reports through a callback in a later
 * frame. Both ways end in OpenLink, so the page behind a message opens whichever is used.
 */
#include "framework/app/Dialog.h"

#include "framework/app/Canvas.h"
#include "framework/app/DialogForm.h"
#include "framework/bridge/PeltaPlugin.h"
#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"

namespace pelta::ui {

Dialog::Dialog(int32_t type, StringView title) : type_(type), title_(Language::LT(title)) {}

void Dialog::SetText(StringView text) {
    // Only the part before the tab is translated. "a<br>b", a tab and an address give a text of
    // two lines and the address in url_.
    std::vector<String> parts = StringUtil::Split(text, u"\t");
    text_ = parts.empty() ? String()
                          : StringUtil::Replace(Language::TranslateText(parts[0], true), u"<br>", u"\n");
    url_ = parts.size() > 1 ? parts[1] : String();
}

int32_t Dialog::ShowSelection() {
    if (Config::GUI_DIALOG) {
        // Even without a callback, the form's answer still opens the link.
        Show({});
        return -1;
    }
    return ShowNative();
}

void Dialog::Show(OnFinishMethod onFinish) {
    if (!Config::GUI_DIALOG) {
        int32_t answer = ShowNative();
        if (onFinish) {
            onFinish(answer);
        }
        return;
    }
    DialogForm::Start(type_, title_, text_, buttons_,
                      [dialog = *this, onFinish = std::move(onFinish)](int32_t answer) {
                          if (onFinish) {
                              onFinish(answer);
                          }
                          dialog.OpenLink(answer);
                      });
}

int32_t Dialog::ShowNative() const {
    std::vector<String> captions = buttons_;
    if (captions.empty() && (type_ == DIALOG_YESNO || type_ == DIALOG_YESNOCANCEL)) {
        // The device would answer in its own language, which needn't be the one that the player has chosen.
        captions = {Language::LT(u"はい"), Language::LT(u"いいえ")};
    }
    int32_t answer = PeltaPlugin::ShowDialog(
        type_, title_, text_,
        captions.empty() ? std::nullopt : std::optional(StringUtil::Join(u",", captions)));
    OpenLink(answer);
    // Drops keys from the time of the dialog, so that they don't act on the screen beneath.
    Canvas::GetInstance().ClearKeyBuffer();
    return answer;
}

void Dialog::OpenLink(int32_t answer) const {
    if (!url_.empty() && (answer == BUTTON_OK || answer == BUTTON_YES)) {
        Canvas::OpenBrowser(url_);
    }
}

} // namespace pelta::ui
