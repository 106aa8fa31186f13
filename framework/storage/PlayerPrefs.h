#pragma once

#include "framework/core/Text.h"

namespace pelta {

// Small settings that outlive the run. Those of a hosted module lie apart from the game's.
class PlayerPrefs {
public:
    static String GetKey(StringView key); // under which the setting is stored

    static int32_t GetInt(StringView key, int32_t defaultValue = 0);
    static float GetFloat(StringView key, float defaultValue = 0);
    static String GetString(StringView key, StringView defaultValue = {});
    static void SetInt(StringView key, int32_t value);
    static void SetFloat(StringView key, float value);
    static void SetString(StringView key, StringView value);
    static bool HasKey(StringView key);
    static void DeleteKey(StringView key);
    static void Save();
    // The settings of the game, or of the module that runs. Not while several packages share them.
    static void DeleteAll();
};

} // namespace pelta
