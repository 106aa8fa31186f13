#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Key/value settings of this user. A kill at any moment loses at most what wasn't saved yet; the file is
// readable by its owner alone.
class Preferences {
public:
    // For the program's start: where the disk refuses, what is stored is left alone until the program ends.
    // The settings are then those of a first start, and can't be saved.
    static void Load();
    static bool AreLeftAlone();
    // The first use of a setting reads them all, too. Throws Error when the disk refuses, and so does each
    // use until it gives them.
    static int32_t GetInt(std::string_view key, int32_t fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetString(std::string_view key, std::string_view fallback = "");
    static void SetInt(std::string_view key, int32_t value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();
    static std::vector<std::string> Keys();
    // Throws Error where the disk refuses; the old file stands then. Quitting saves too.
    static void Save();
};

} // namespace platform
