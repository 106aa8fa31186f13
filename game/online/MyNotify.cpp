/*
 * Makes the program's one notification object when it is first asked for.
 */
#include "game/online/MyNotify.h"

namespace game {

MyNotify& MyNotify::GetInstance() {
    static MyNotify instance;
    return instance;
}

} // namespace game
