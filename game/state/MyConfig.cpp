/*
 * Hands the addresses of the build values to the reflection registry under their names, and flips
 * the debug switches by number key.
 */
#include "game/state/MyConfig.h"

#include "framework/app/Canvas.h"
#include "framework/core/ReflectionUtil.h"

namespace game {

// Members not listed here, such as COIN_SERVER and SAVE_KEY, stay out of this registration, so a
// new one that is to replace a pelta::Config value needs its own line.
void MyConfig::Regist() {
    pelta::ReflectionUtil::Regist<MyConfig>(u"game.MyConfig")
        .Field(u"DEBUG", &DEBUG)
        .Field(u"PTW", &PTW)
        .Field(u"PRINT", &PRINT)
        .Field(u"COUNT_ENABLE", &COUNT_ENABLE)
        .Field(u"DEBUG_CMD", &DEBUG_CMD)
        .Field(u"SHOW_DEBUG", &SHOW_DEBUG)
        .Field(u"SHOW_FPS", &SHOW_FPS)
        .Field(u"SHOW_MEM", &SHOW_MEM)
        .Field(u"APPLI_VERSION", &APPLI_VERSION)
        .Field(u"BUILD_TIMESTAMP", &BUILD_TIMESTAMP)
        .Field(u"PID", &PID)
        .Field(u"APPLI_NAME", &APPLI_NAME)
        .Field(u"OUTPUT_CSV_NAME", &OUTPUT_CSV_NAME)
        .Field(u"LOCALIZE_FONT_SCALE", &LOCALIZE_FONT_SCALE)
        .Field(u"ASIA_FONT_SCALE", &ASIA_FONT_SCALE)
        .Field(u"TOUCH_EFFECT_FPS", &TOUCH_EFFECT_FPS)
        .Field(u"FORM_LANGUAGESELECT", &FORM_LANGUAGESELECT)
        .Field(u"URL_STORE", &URL_STORE);
}

void MyConfig::UpdataDebugFlag() {
    if (!DEBUG) {
        return;
    }
    pelta::Canvas& canvas = pelta::Canvas::GetInstance();
    canvas.DecideKeyState();
    for (int32_t key = 0; key < 10; key++) {
        // Each key has one bit: key 3 is tested with 1 << 3 = 8 and flips debugFlag_[3], so a
        // second pulse turns it back.
        if (canvas.CheckKeyPulse(1 << key)) {
            debugFlag_[key] = !debugFlag_[key];
        }
    }
}

} // namespace game
