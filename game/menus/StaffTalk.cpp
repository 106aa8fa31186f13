#include "game/menus/StaffTalk.h"

#include "game/media/Pictures.h"
#include "game/sim/Talk.h"

namespace game {

void StaffTalk::Answer(int32_t syain, pelta::StringView text, int32_t back) {
    Talk::AddKaiwa(text, back, 1, 14, 4, SyainName[syain], SyainFaceG[syain], SyainBodyG[syain]);
}

void StaffTalk::ShowMessage(int32_t caption, int32_t back) {
    ModeFormBack = back;
    ModeCaption = caption;
    ModeForm = 15;
}

void StaffTalk::ShowEvent(pelta::StringView text, int32_t width, int32_t picture, int32_t action) {
    Talk::AddKaiwa(text, 0, 0, width, 3);
    EventGraphic = picture;
    Pictures::EventGChange(4, picture);
    EventActionMode = action;
    EventModoriForm = 0;
    ModeForm = 25;
}

} // namespace game
