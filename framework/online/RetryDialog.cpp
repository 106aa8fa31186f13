/*
 * Asks in Japanese or English whether to connect again, waits for the choice and reduces it to a
 * bool.
 */
#include "framework/online/RetryDialog.h"

#include "framework/app/Dialog.h"
#include "framework/core/Config.h"
#include "framework/core/StringUtil.h"
#include "framework/text/Language.h"

namespace pelta {

bool AskRetry(StringView japanese, StringView english) {
    const bool inJapanese = Language::Japanese();
    ui::Dialog dialog(Config::GUI_DIALOG ? ui::Dialog::DIALOG_ERROR : ui::Dialog::DIALOG_YESNO,
                      inJapanese ? u"接続確認" : u"Connection");
    dialog.SetText(inJapanese ? Text(japanese, u"\n電波が無いか、通信が許可されていない可能性があります。")
                              : Text(english, u"\nOr radio waves do not, there is a possibility that the "
                                              u"communication is not permitted."));
    // The labels come from one text that is cut at its commas, so none of them can contain a
    // comma.
    if (!Config::GUI_DIALOG) { // a screen of the game answers too late
        dialog.SetButtons(StringUtil::Split(inJapanese ? u"再接続,中止" : u"Retry,Cancel", u","));
    }
    // Each answer other than BUTTON_YES comes back as false.
    return dialog.ShowSelection() == ui::Dialog::BUTTON_YES;
}

} // namespace pelta
