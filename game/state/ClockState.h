#pragma once

#include "game/state/Values.h"

namespace game {

// The game's calendar: 140 ticks a week, 4 weeks a month, 48 weeks a year.
struct ClockState {
    static constexpr int32_t TimeDayWidth = 140;  // ticks a week
    static constexpr int32_t TimeWeekHanbai = 10; // sales steps a week
    static constexpr int32_t GameEndYear = 20;    // the years that a game lasts

    static inline constinit int32_t TimeDay = 12;  // the week since January of the first year
    static inline constinit int32_t TimeHour = 0;  // the tick within the week
    static inline constinit int32_t GameSpeed = 0; // 1: fast

    static int32_t Year(int32_t day = TimeDay) { return day / 48 + 1; }
    static int32_t Month(int32_t day = TimeDay) { return day / 4 % 12 + 1; }
    static int32_t Week(int32_t day = TimeDay) { return day % 4 + 1; }
    // The week in which a game goes on that was saved in this one: the automatic save at its end is loaded
    // for the next.
    static int32_t NextTicksDay(int32_t day = TimeDay, int32_t hour = TimeHour) {
        return day + (hour + 1 >= TimeDayWidth);
    }
    // The first week of a month of a year, both counted from 1.
    static constexpr int32_t WeekOf(int32_t year, int32_t month) { return year * 48 + month * 4 - 52; }
};

} // namespace game
