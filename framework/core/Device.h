#pragma once

#include <optional>
#include <span>
#include <vector>

#include "framework/core/Text.h"
#include "framework/core/Upcall.h"

namespace pelta {

// What the configuration, the clock and the saves ask of the device. The bridge answers; see PeltaPlugin and
// JavaPlugin.
struct Device {
    static inline Upcall<String()> GetModel, GetPackageName;
    static inline Upcall<int64_t()> FreeMemory, TotalMemory;
    static inline Upcall<int64_t()> GetSerialNumberForUser;

    static inline Upcall<std::vector<String>()> GetDefaultLocale;
    static inline Upcall<String()> GetDefaultTimeZone;
    static inline Upcall<int32_t(StringView timeZone)> GetUtcOffset;
    static inline Upcall<bool(int64_t time, int32_t precision)> SetClockTime;
    static inline Upcall<int64_t()> GetClockTime;

    static inline Upcall<void(StringView key, std::span<const uint8_t> data)> PutPreference;
    static inline Upcall<std::optional<Bytes>(StringView key)> GetPreference;
    static inline Upcall<void(StringView key)> RemovePreference;
    static inline Upcall<std::vector<String>()> GetPreferenceKeys;

    static inline Upcall<int32_t(int32_t type, const std::optional<String>& title,
                                 const std::optional<String>& message, const std::optional<String>& buttons)>
        ShowDialog;
};

} // namespace pelta
