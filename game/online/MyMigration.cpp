/*
 * Makes the program's one transfer object when it is first asked for.
 */
#include "game/online/MyMigration.h"

namespace game {

MyMigration& MyMigration::GetInstance() {
    static MyMigration instance;
    return instance;
}

} // namespace game
