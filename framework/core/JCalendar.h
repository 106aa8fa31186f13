#pragma once

#include "framework/core/JDate.h"

namespace pelta {

// An instant read and changed field by field, on the wall clock of a zone. Months count from 0. A value
// beyond a field's range carries into the larger ones.
class JCalendar {
public:
    static constexpr int32_t YEAR = 1, MONTH = 2, DATE = 5, DAY_OF_MONTH = 5, DAY_OF_YEAR = 6,
                             DAY_OF_WEEK = 7, AM_PM = 9, HOUR = 10, HOUR_OF_DAY = 11, MINUTE = 12,
                             SECOND = 13, MILLISECOND = 14;
    static constexpr int32_t AM = 0, PM = 1;
    static constexpr int32_t SUNDAY = 1, MONDAY = 2, TUESDAY = 3, WEDNESDAY = 4, THURSDAY = 5, FRIDAY = 6,
                             SATURDAY = 7;
    static constexpr int32_t JANUARY = 0, FEBRUARY = 1, MARCH = 2, APRIL = 3, MAY = 4, JUNE = 5, JULY = 6,
                             AUGUST = 7, SEPTEMBER = 8, OCTOBER = 9, NOVEMBER = 10, DECEMBER = 11;

    // Now, in the device's zone or the given one.
    JCalendar() : JCalendar(JTimeZone::GetDefault()) {}
    explicit JCalendar(JTimeZone zone) : timezone_(std::move(zone)) {}

    int32_t Get(int32_t field) const;
    void Set(int32_t field, int32_t value);
    // What isn't given stays.
    void Set(int32_t year, int32_t month, int32_t date);
    void Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute);
    void Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute, int32_t second);
    void Add(int32_t field, int32_t value) { Set(field, Get(field) + value); }

    bool After(const JCalendar& when) const { return GetTimeInMillis() > when.GetTimeInMillis(); }
    bool Before(const JCalendar& when) const { return GetTimeInMillis() < when.GetTimeInMillis(); }
    bool operator==(const JCalendar& other) const { return date_ == other.date_; }

    int64_t GetTimeInMillis() const { return date_.GetTime(); }
    void SetTimeInMillis(int64_t millis) { date_.SetTime(millis); }
    const JDate& GetTime() const { return date_; }
    void SetTime(const JDate& date) { date_ = date; }
    const JTimeZone& GetTimeZone() const { return timezone_; }
    void SetTimeZone(const JTimeZone& zone) { timezone_ = zone; }

    // Tags such as "[YYYY]", "[M]", "[DD]", "[hh]", "[ap]", "[ms]", "[wj]" become parts of the date.
    String GetString(StringView format) const;

private:
    int64_t Wall() const { return date_.GetTime() + timezone_.UtcOffset(); }

    JDate date_;
    JTimeZone timezone_;
};

// A date on the wall clock of the device's zone. Months count from 1, weekdays from 0 for Sunday. Setting a
// part beyond its range carries.
class Calendar {
public:
    Calendar(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0,
             int32_t second = 0, int32_t milisecond = 0) {
        Set(year, month, day, hour, minute, second, milisecond);
    }
    explicit Calendar(const JCalendar& calendar) { Take(calendar); }

    void Set(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
             int32_t milisecond);
    int32_t Year() const { return year_; }
    int32_t Month() const { return month_; }
    int32_t Day() const { return day_; }
    int32_t Hour() const { return hour_; }
    int32_t Minute() const { return minute_; }
    int32_t Second() const { return second_; }
    int32_t Milisecond() const { return milisecond_; }
    int32_t DeyOfWeek() const { return deyOfWeek_; }
    void SetYear(int32_t year) { Set(year, month_, day_, hour_, minute_, second_, milisecond_); }
    void SetMonth(int32_t month) { Set(year_, month, day_, hour_, minute_, second_, milisecond_); }
    void SetDay(int32_t day) { Set(year_, month_, day, hour_, minute_, second_, milisecond_); }
    void SetHour(int32_t hour) { Set(year_, month_, day_, hour, minute_, second_, milisecond_); }
    void SetMinute(int32_t minute) { Set(year_, month_, day_, hour_, minute, second_, milisecond_); }
    void SetSecond(int32_t second) { Set(year_, month_, day_, hour_, minute_, second, milisecond_); }
    void SetMilisecond(int32_t milisecond) { Set(year_, month_, day_, hour_, minute_, second_, milisecond); }
    // Forward to the next such day, at most six days.
    void SetDeyOfWeek(int32_t day) { SetDay(day_ + (day - deyOfWeek_ + 7) % 7); }
    // Milliseconds since 1970, in the zone of TimeUtil.
    int64_t GetTime() const;
    bool operator==(const Calendar&) const = default;

private:
    void Take(const JCalendar& calendar);

    int16_t year_;
    int8_t month_, day_, hour_, minute_, second_;
    int16_t milisecond_;
    int8_t deyOfWeek_;
};

// A duration in its parts. Setting a part beyond its range carries.
class TimeElements {
public:
    explicit constexpr TimeElements(int64_t milis) : time_(milis) {}
    constexpr void Set(int64_t milis) { time_ = milis; }
    constexpr int64_t GetTime() const { return time_; }

    constexpr int32_t Days() const { return int32_t(time_ / 86400000); }
    constexpr int32_t Hour() const { return int32_t(time_ / 3600000 % 24); }
    constexpr int32_t Minute() const { return int32_t(time_ / 60000 % 60); }
    constexpr int32_t Second() const { return int32_t(time_ / 1000 % 60); }
    constexpr int32_t Milisecond() const { return int32_t(time_ % 1000); }
    constexpr void SetDays(int32_t days) { time_ += int64_t(days - Days()) * 86400000; }
    constexpr void SetHour(int32_t hour) { time_ += int64_t(hour - Hour()) * 3600000; }
    constexpr void SetMinute(int32_t minute) { time_ += int64_t(minute - Minute()) * 60000; }
    constexpr void SetSecond(int32_t second) { time_ += int64_t(second - Second()) * 1000; }
    constexpr void SetMilisecond(int32_t milisecond) { time_ += milisecond - Milisecond(); }

private:
    int64_t time_;
};

} // namespace pelta
