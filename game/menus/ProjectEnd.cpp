/*
 * Ends the running project: Close clears its state, and Abandon first calls CallBallEnd for each
 * person who is enabled.
 */
#include "game/menus/ProjectEnd.h"

#include "game/sim/Development.h"

namespace game {

void ProjectEnd::Close() {
    KikakuSigotoNow = KikakuMode = 0;
    if (InfoMode[InfoIndex] == 0) {
        InfoIndex = 0;
    }
}

void ProjectEnd::Abandon() {
    for (int32_t human = 0; human < HumanEnabled.size(); ++human) {
        if (HumanEnabled[human] > 0) {
            Development::CallBallEnd(human, 2);
        }
    }
    Close();
}

} // namespace game
