/*
 * Turns the back key into a press of Select. Where a question is open, the cursor is first put on
 * "no", because the Select that follows confirms the answer it is on. Screens that aren't listed
 * ignore the key here.
 */
#include "game/menus/BackKey.h"

#include "game/menus/SoloWork.h"
#include "game/menus/Training.h"
#include "game/sim/EventScreen.h"
#include "game/state/ScreenNumber.h"
#include "game/view/Keys.h"

namespace game {

void BackKey::Press() {
    switch (ModeForm) {
    case ScreenNumber::Conversation:
    case ScreenNumber::Event:
    case ScreenNumber::ShopQueue:
        // Only the offer to move needs an answer set; other events and talks are simply confirmed.
        if (EventActionMode == EventScreen::OfferMove) {
            EventYesNo = 1;
        }
        break;
    case ScreenNumber::Message:
        YesNoX = 1;
        break;
    case ScreenNumber::SoloWork: // whether to try it, and after the research data has been chosen
        // The pages before the question, the stake and the pages after the result don't react.
        if (FormPageNow < SoloWork::Question || FormPageNow == SoloWork::Stake ||
            FormPageNow > SoloWork::Result) {
            return;
        }
        if (FormPageNow == SoloWork::Question) {
            StatusX = 1;
        }
        break;
    case ScreenNumber::ExpoBooth: // none
        StatusY = 0;
        break;
    case ScreenNumber::Training:
        if (FormPageNow != Training::Result) {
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
