/*
 * Registers the game's configuration values with the reflection, each under its name.
 */
#include "game/app/MyConfig.h"

#include "framework/core/ReflectionUtil.h"

namespace game {

// This has to run before Main asks for the type, and the type's name must be the same in both
// places.
void MyConfig::Regist() {
    pelta::ReflectionUtil::Regist<MyConfig>(u"game.MyConfig")
        .Field(u"DEBUG", &DEBUG)
        .Field(u"PRINT", &PRINT)
        .Field(u"APPLI_VERSION", &APPLI_VERSION)
        .Field(u"BUILD_TIMESTAMP", &BUILD_TIMESTAMP)
        .Field(u"PID", &PID)
        .Field(u"APPLI_NAME", &APPLI_NAME)
        .Field(u"OUTPUT_CSV_NAME", &OUTPUT_CSV_NAME)
        .Field(u"LOCALIZE_FONT_SCALE", &LOCALIZE_FONT_SCALE)
        .Field(u"ASIA_FONT_SCALE", &ASIA_FONT_SCALE)
        .Field(u"TOUCH_EFFECT_FPS", &TOUCH_EFFECT_FPS)
        .Field(u"FORM_LANGUAGESELECT", &FORM_LANGUAGESELECT);
}

} // namespace game
