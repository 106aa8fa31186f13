#pragma once

#include <optional>

#include "framework/core/JCalendar.h"

namespace pelta {

// The game's time: the trusted clock plus an offset, and durations in words. A negative duration counts as 0.
class TimeUtil {
public:
    static inline int64_t TimeOffset = 0; // milliseconds
    static const JTimeZone& TimeZone();
    static void SetTimeZone(const JTimeZone& zone) { timezone_ = zone; }

    static int64_t GetTimeMillis();
    // Milliseconds since the first call, for measuring.
    static float GetTimeMillisF();

    // "1日と2時間" in the player's language, or "1d 02:03:04".
    static String GetTimeText(int64_t time, bool digital = false);
    // "1:05"; hours and minutes can be asked for even where they are 0.
    static String GetTimeDigital(int64_t time, bool hour, bool minute);
    // At most `unitMax` units, rounded up. With `fig`, units after the first show even when they are 0,
    // padded to two places with `fill`.
    static String GetTimeTextUnit(int64_t time, bool useDay, int32_t unitMax, bool fig, char16_t fill);
    static TimeElements GetTimeElements(int64_t time) { return TimeElements(std::max<int64_t>(time, 0)); }

    static Calendar GetCalendar() { return GetCalendar(GetTimeMillis()); }
    static Calendar GetCalendar(int64_t time);
    static int64_t GetCalendarTime(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute,
                                   int32_t second, int32_t ms);

private:
    static inline std::optional<JTimeZone> timezone_;
};

} // namespace pelta
