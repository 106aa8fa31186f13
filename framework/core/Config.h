#pragma once

#include <array>
#include <optional>

#include "framework/core/Text.h"

namespace pelta {

struct ReflectionType;

// The build configuration. The game's own values (MyConfig) replace those of their names; see Create.
class Config {
public:
    static constexpr int32_t APPLITYPE_DOCOMO = 0;
    static constexpr int32_t APPLITYPE_SOFTBANK = 1;
    static constexpr int32_t APPLITYPE_ANDROID = 2;
    static constexpr int32_t APPLITYPE_IPHONE = 3;
    static constexpr int32_t APPLITYPE_STEAM = 4;

    // The stores and carriers that builds are made for.
    static constexpr int32_t BUILDTYPE_NORMAL = 0, BUILDTYPE_AMAZON = 1, BUILDTYPE_AU = 2, BUILDTYPE_SUGO = 3,
                             BUILDTYPE_HATCH = 4, BUILDTYPE_ARCADE = 5;

    // Where a band covers the rounded lower corners of screens with a notch.
    static constexpr int32_t SAFEAREA_B_NONE = 0, SAFEAREA_B_PORTRAIT = 1, SAFEAREA_B_LANDSCAPE = 2,
                             SAFEAREA_B_ALL = 3;

    static inline int32_t APPLI_TYPE = APPLITYPE_ANDROID;
    static inline int32_t BUILD_TYPE = BUILDTYPE_NORMAL;
    static inline int32_t APPLI_VERSION = 100; // as servers are told
    static inline String BUILD_TIMESTAMP;
    static inline bool ENGINE_EDITOR = false;
    static inline bool DEBUG = false;
    static inline bool PTW = false; // a debug build without the developers' displays
    static inline bool PRINT = false;
    static inline bool COUNT_ENABLE = false; // counts what is drawn
    // What developers get in debug builds: commands in the game's menus, and what is shown over the screen.
    static inline bool DEBUG_CMD = false, SHOW_DEBUG = false, SHOW_FPS = false, SHOW_MEM = false;
    static inline bool TRACE_URL = true;  // the log has every request's address
    static inline bool MUTE_SE = false;   // the effects' volume is 0 after each start
    static inline bool DEBUG_SLOW = true; // two steps a second while "*" is held
    static inline bool LOG_COMPRESS = false;
    static inline bool USE_HEAP_STORAGE = true;
    static inline bool ICLOUD_V2 = false; // the older version's saves stay in their form
    static inline bool FULLSCREEN = false;
    static inline bool LANDSCAPE_GAME = false;
    static inline bool FRAMEWORK = false; // the framework runs by itself
    static inline bool GUI_DIALOG = false;
    static inline bool GUI_INPUTPANEL = false;
    static inline bool FORM_LANGUAGESELECT = false;
    static inline bool MULTIPLE_PACKAGE = false;
    static inline bool MULTI_USER_ENABLE = false;
    static inline bool USE_ADVERTISING_ID = false; // it is asked for at the start
    static inline bool SAVEDATA_LOCALIZE = false;
    // The banner: whether there is one, its unit, size and place.
    static inline bool ADMOB_ENABLE = false;
    static inline String AD_UNIT_ID;
    static inline int32_t AD_SIZE = 0, AD_LOCATION = 1;
    static inline int32_t LANGUAGE = -1; // -1: that of the device
    static inline bool TRANSLATE = true;
    // The languages that the build offers.
    static inline bool LANG_EN_ENABLE = true, LANG_CN_ENABLE = true, LANG_TW_ENABLE = true,
                       LANG_KR_ENABLE = true, LANG_TH_ENABLE = true, LANG_FR_ENABLE = true,
                       LANG_DE_ENABLE = true, LANG_IT_ENABLE = true, LANG_ES_ENABLE = true,
                       LANG_PT_ENABLE = true, LANG_RU_ENABLE = true, LANG_AR_ENABLE = true,
                       LANG_HI_ENABLE = true, LANG_TR_ENABLE = true;
    static inline int32_t PID = 25;          // the product's number
    static inline String PID_NAME = u"cGlk"; // its key in queries
    static inline String APPLI_NAME = u"pz_android_ja";
    static inline String OUTPUT_CSV_NAME = u"output";
    static inline bool INTERNET = true;
    static inline bool HTTPS = true;
    static inline bool POST_MARK = true;

    // Settings: the maker's hosts, with a "/" at their ends. Without its host, nothing is asked of a server.
    // Debug builds and replays have their own.
    struct Server {
        String Production, Debug;
        const String& InForce() const;
    };
    static inline String APPLI_SERVER, SITE_SERVER, PORTAL_SERVER;
    static inline Server ACCOUNT_SERVER, NOTIFICATION_SERVER, CAMPAIGN_SITE, DESKTOP_SITE;
    // The addresses that Init makes of these settings.
    static inline String PELTA_ACOUNT_SERVER, NUMB_SERVER, PELTA_NOTIFICATION_SERVER;
    static inline String CGI_COMMON_QUERY;
    static inline String URL_PACKAGE, URL_RANKING, URL_REGIST_SCORE, URL_GET_SCORE, URL_DATA, URL_SITE,
        URL_SP, URL_PHP;

    static inline String LANGUAGE_PACK_TRACKER = u"UA-64190315-16"; // where choices of languages are counted
    // Texts of other languages than Japanese are drawn smaller; those of Korean and Chinese hardly.
    static inline bool LOCALIZE_FONT_SCALE = true;
    static inline bool ASIA_FONT_SCALE = false;
    // The font has Hindi in the old 8-bit encoding, not in Unicode.
    static inline bool CHANAKYA_FONT = false;
    // Where a hosted module keeps its things: its name and "/"; empty for the main game.
    static inline String ROOT_FOLDER;
    static inline int32_t TOUCH_EFFECT_FPS = 0; // the ripple of a touch shows for half as many frames
    static inline int32_t SAFEAREA_TYPE_BOTTOM = SAFEAREA_B_NONE;
    static inline String URL_STORE = u"https://play.google.com";
    // Scrambles what passes between the maker's applications; the same in all of them.
    static inline const std::array<uint8_t, 44> INTENT_KEY = {
        0xC7, 0x93, 0x1F, 0x5D, 0x6A, 0xB4, 0x80, 0x2E, 0x15, 0x7F, 0x49, 0xC3, 0x5B, 0xE0, 0xD6,
        0x9A, 0x8E, 0x2C, 0xB3, 0x71, 0x39, 0xDA, 0x64, 0x0F, 0x90, 0x7B, 0x52, 0xE8, 0xA3, 0x1F,
        0xCD, 0x46, 0x64, 0x7E, 0x09, 0xBB, 0xD2, 0xA8, 0xF5, 0x13, 0xB7, 0x60, 0x3E, 0x8C};
    // Draws of the screen, which pictures expire by.
    static inline int32_t checkCount = 0;
    // What was drawn in this frame, with COUNT_ENABLE: how many pictures, texts and shapes, and in pixels
    // what was shown of the pictures, their own sizes, and the size of all that are loaded.
    static inline int32_t drawImageCount = 0, drawStringCount = 0, drawShapeCount = 0, drawImageArea = 0,
                          drawSourceImageArea = 0, createImageArea = 0;

    // Takes over the game's values: its fields that have a counterpart here. A hosted module keeps the
    // switches for developers as they are.
    static void Create(const ReflectionType& config, bool rootApplication = true);
    // Makes the addresses. On carriers' devices they begin where the package came from.
    static void Init(StringView sourceUrl = u"");

    static String GetPlatform(); // the device's model
    // A developer's own setting, a line "key = value" of the file "config.inf" in the device's folder. Values
    // are letters and digits.
    static std::optional<String> GetConfigValue(StringView key);

    // A picture or sound can be asked for by the name of an older format.
    static String ConvertExtension(StringView file);

private:
    static const ReflectionType& Fields();
};

} // namespace pelta
