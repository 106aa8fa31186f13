#pragma once

#include <array>

#include "framework/core/Text.h"
#include "framework/core/Types.h"

namespace game {

// Which build it is, as developers read it on the title.
struct BuildInfo {
    static constexpr pelta::StringView BUILD_TIMESTAMP = u"2022/05/24 12:56:03";
};

// The game's own values of the build configuration. Those that Regist lists replace pelta::Config's of the
// same names.
struct MyConfig {
    static inline bool DEBUG = false, PTW = false;
    static inline bool PRINT = DEBUG, COUNT_ENABLE = DEBUG, DEBUG_CMD = DEBUG;
    static inline bool SHOW_DEBUG = DEBUG && !PTW, SHOW_FPS = DEBUG && !PTW, SHOW_MEM = false;
    static inline int32_t APPLI_VERSION = 254;
    static inline pelta::String BUILD_TIMESTAMP = u"22/5/24 12:56";
    static inline int32_t PID = 8;
    static inline pelta::String APPLI_NAME = u"Orchid3en";
    static inline pelta::String OUTPUT_CSV_NAME = u"Pixel Climb Chronicle";
    static inline bool LOCALIZE_FONT_SCALE = false, ASIA_FONT_SCALE = false;
    static inline int32_t TOUCH_EFFECT_FPS = 20;
    static inline bool FORM_LANGUAGESELECT = true;

    static inline pelta::String SHARE_URL_JP, SHARE_URL_EN; // settings: the page named with shared pictures
    static inline pelta::String URL_STORE;                  // a setting: the store with a page of this game
    static inline pelta::String LANGUAGE_PACK_GUIDE;        // a setting: the page for translators

    // Scrambles what the player has saved. Changed later, it makes all of that unreadable.
    static inline const std::array<uint8_t, 16> SAVE_KEY = {0x5E, 0xC1, 0x27, 0x90, 0x3B, 0xF4, 0x68, 0xAD,
                                                            0x12, 0x7C, 0xE9, 0x46, 0xB3, 0x0F, 0xD8, 0x95};

    // Scrambles the receipts of what was bought, in the same way.
    static inline const std::array<uint8_t, 6> RECEIPT_KEY = {0xA6, 0x39, 0xD1, 0x5C, 0x72, 0xEB};

    // A setting, with a "/" at its end: the server that sums up virtual currency. Debug builds tell the
    // common one.
    static inline pelta::String COIN_SERVER;

    static void Regist(); // at the start

    // In debug builds, the number keys that are down as a screen starts switch these: 1 to 6 hide layers of
    // the main screen, 8 makes time run faster.
    static inline pelta::Table<bool, 10> debugFlag_{};
    static void UpdataDebugFlag();
};

} // namespace game
