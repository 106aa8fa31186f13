#pragma once

#include "framework/core/Text.h"

namespace game {

// The game's own values of the build configuration. They replace those of the same names in pelta::Config.
struct MyConfig {
    static inline bool DEBUG = false, PRINT = false;
    static inline int32_t APPLI_VERSION = 254;
    static inline pelta::String BUILD_TIMESTAMP = u"22/5/24 12:56";
    static inline int32_t PID = 8;
    static inline pelta::String APPLI_NAME = u"Orchid3en";
    static inline pelta::String OUTPUT_CSV_NAME = u"Pixel Climb Chronicle";
    static inline bool LOCALIZE_FONT_SCALE = false, ASIA_FONT_SCALE = false;
    static inline int32_t TOUCH_EFFECT_FPS = 20;
    static inline bool FORM_LANGUAGESELECT = true;

    static void Regist(); // at the start
};

} // namespace game
