/*
 * Sets up the install bonuses as medals, and shows the player the amount in a dialog before the
 * bonus goes on to Provisioning.
 */
#include "game/online/MyInstall.h"

#include "framework/text/Language.h"
#include "game/view/FormManager.h"
#include "game/view/SubForm.h"

namespace game {

using namespace pelta;

MyInstall& MyInstall::GetInstance() {
    static MyInstall instance;
    return instance;
}

MyInstall::MyInstall()
    : InstallManager(
          {.BonusName = u"メダル", .BonusMax = 999, .BonusItemRateTable = {{0, 1000}, {100, 3000}}}) {}

void MyInstall::ExecuteApplyBonus(BonusItem item) {
    // The halves are translated apart, with the number always between them: 100 gives
    // ボーナスを100受け取りました!
    const String text = Text(Language::LT(u"ボーナスを"), item.bonusValue_, Language::LT(u"受け取りました!"));
    FormManager::GetInstance().Push(SubForm::MakeDialog(text));
    Provisioning(item);
}

} // namespace game
