#include "game/app/MyConfig.h"

#include "framework/app/Config.h"

namespace game {

using pelta::Config;

void MyConfig::Apply() {
    Config::PID = 8;
    Config::DEBUG = false;
    Config::PRINT = false;
    Config::LOCALIZE_FONT_SCALE = false;
    Config::ASIA_FONT_SCALE = false;
    Config::TOUCH_EFFECT_FPS = 20;
    Config::FORM_LANGUAGESELECT = true;
}

} // namespace game
