/*
 * Handles an error that ends what the player was doing: it is logged, recorded if possible and
 * shown, and then all screens go. A NotPermitException has its own title and message, and is
 * neither recorded nor offered to the support.
 */
#include "game/online/ErrorReport.h"

#include "framework/app/Canvas.h"
#include "framework/app/Dialog.h"
#include "framework/core/Config.h"
#include "framework/core/Log.h"
#include "framework/core/PeltaException.h"
#include "framework/text/Language.h"
#include "game/online/SpForm.h"
#include "game/saves/AppData.h"
#include "game/view/FormManager.h"

namespace game {

using namespace pelta;

void ErrorReport::Show(const std::exception& error, StringView text) {
    Log::Error(error);
    const auto* refused = dynamic_cast<const NotPermitException*>(&error);
    // Read before the dialog opens, so the key counts if it is held when the error is reported,
    // not when the dialog closes.
    const bool support = !refused && Canvas::GetInstance().GetKeypadState() & Canvas::KEY_POUND;
    // Without save_ there is nothing to record into.
    if (!refused && AppData::GetInstance().save_) {
        AppData::GetInstance().RecordError(error);
    }
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, refused ? u"確認 " : u"ｴﾗｰ");
    if (refused) {
        dialog.SetText(Text(Language::LT(u"起動できません。"), u"<br>", refused->DisplayMessage()));
    } else {
        dialog.SetText(Config::DEBUG ? Text(text, u"<br>", ErrorText(error)) : String(text));
    }
    dialog.Show({});
    FormManager& forms = FormManager::GetInstance();
    forms.RemoveAllForms();
    if (support) {
        // Pushed after the others are removed, or it would go with them.
        forms.Push(std::make_shared<SpForm>(error));
    }
}

} // namespace game
