/*
 * Hands an employee's words to Talk with that person's name, face and body.
 */
#include "game/menus/StaffTalk.h"

#include "game/sim/Talk.h"

namespace game {

void StaffTalk::Answer(int32_t syain, pelta::StringView text, int32_t back) {
    Talk::AddKaiwa(text, back, 1, 14, 4, SyainName[syain], SyainFaceG[syain], SyainBodyG[syain]);
}

} // namespace game
