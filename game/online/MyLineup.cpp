/*
 * Makes the program's one lineup object when it is first asked for.
 */
#include "game/online/MyLineup.h"

namespace game {

MyLineup& MyLineup::GetInstance() {
    static MyLineup instance;
    return instance;
}

} // namespace game
