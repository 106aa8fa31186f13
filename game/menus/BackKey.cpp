#include "game/menus/BackKey.h"

#include "game/sim/EventScreen.h"
#include "game/view/Keys.h"

namespace game {

void BackKey::Press() {
    switch (ModeForm) {
    case 14: // what somebody says, an event, and the queue before the shop
    case 25:
    case 37:
        if (EventActionMode == EventScreen::OfferMove) {
            EventYesNo = 1;
        }
        break;
    case 15: // a message
        YesNoX = 1;
        break;
    case 43: // a power-up: whether to try it, and after the research data has been chosen
        if (FormPageNow < 0 || FormPageNow == 1 || FormPageNow > 4) {
            return;
        }
        if (FormPageNow == 0) {
            StatusX = 1;
        }
        break;
    case 44: // no booth at the expo
        StatusY = 0;
        break;
    case 47: // a training that is shown
        if (FormPageNow != 1) {
            return;
        }
        break;
    case 27: // a level-up, fans, a contract that is done, fans by age, and the end
    case 49:
    case 52:
    case 53:
    case 56:
        break;
    default:
        return;
    }
    Keys::Press(7);
}

} // namespace game
