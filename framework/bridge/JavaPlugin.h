#pragma once

#include <vector>

#include "framework/core/Text.h"

namespace pelta {

// The device's locale, time zones and memory. Off the device: Japan's, and offsets from a table.
class JavaPlugin {
public:
    static std::vector<String> GetDefaultLocale(); // language, country
    static String GetDefaultTimeZone();
    // The zone's standard offset from UTC in milliseconds; 0 for one that isn't known.
    static int32_t GetUtcOffset(StringView id);
    // In bytes.
    static int64_t FreeMemory();
    static int64_t TotalMemory();
};

} // namespace pelta
