/*
 * Clears the work and mode of the current project, landing its outstanding points first if it is
 * abandoned.
 */
#include "game/sim/ProjectEnd.h"

#include "game/sim/Development.h"

namespace game {

void ProjectEnd::Close() {
    KikakuSigotoNow = KikakuMode = 0;
    if (InfoMode[InfoIndex] == BarPage::Project) {
        InfoIndex = 0;
    }
}

void ProjectEnd::Abandon() {
    Development::LandPoints();
    Close();
}

} // namespace game
