#include "game/menus/BackKey.h"

#include "game/sim/EventScreen.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Keys.h"

namespace game {

void BackKey::Press() {
    switch (ModeForm) {
    case ScreenNumber::Conversation:
    case ScreenNumber::Event:
    case ScreenNumber::ShopQueue:
        if (EventActionMode == EventScreen::OfferMove) {
            EventYesNo = 1;
        }
        break;
    case ScreenNumber::Message:
        YesNoX = 1;
        break;
    case ScreenNumber::SoloWork: // whether to try it, and after the research data has been chosen
        if (FormPageNow < 0 || FormPageNow == 1 || FormPageNow > 4) {
            return;
        }
        if (FormPageNow == 0) {
            StatusX = 1;
        }
        break;
    case ScreenNumber::ExpoBooth: // none
        StatusY = 0;
        break;
    case ScreenNumber::Training: // while it is shown
        if (FormPageNow != 1) {
            return;
        }
        break;
    case ScreenNumber::LevelUp:
    case ScreenNumber::FanChange:
    case ScreenNumber::ContractDelivery:
    case ScreenNumber::FanGenerations:
    case ScreenNumber::Ending:
        break;
    default:
        return;
    }
    Keys::Press(GameKey::Select);
}

} // namespace game
