/*
 * Checks calendars, durations and their texts, above all what happens when a field is set beyond
 * its range. Dates are made in a fixed time zone, so the results don't depend on the machine.
 */
#include <gtest/gtest.h>

#include "framework/core/Config.h"
#include "framework/core/JCalendar.h"
#include "framework/core/TimeUtil.h"
#include "framework/text/Language.h"

namespace pelta {
namespace {

const JTimeZone Tokyo(u"Asia/Tokyo");

// Takes months from 1 to 12, while the calendar counts them from 0.
JCalendar At(int32_t year, int32_t month, int32_t date, int32_t hour = 0, int32_t minute = 0) {
    JCalendar calendar(Tokyo);
    calendar.Set(year, month - 1, date, hour, minute, 0);
    return calendar;
}

TEST(JCalendar, CarriesBeyondAField) {
    JCalendar calendar = At(2025, 1, 31);
    // Setting the month holds the day at the month's end, whereas setting the day to 31 in April,
    // below, carries into May.
    calendar.Set(JCalendar::MONTH, JCalendar::FEBRUARY);
    EXPECT_EQ(calendar.Get(JCalendar::DATE), 28) << "the month's last day";
    calendar = At(2025, 4, 1);
    calendar.Set(JCalendar::DATE, 31);
    EXPECT_EQ(calendar.GetString(u"[M]/[D]"), u"5/1");
    calendar = At(2024, 12, 30);
    calendar.Add(JCalendar::DATE, 3);
    EXPECT_EQ(calendar.GetString(u"[YYYY]-[MM]-[DD]"), u"2025-01-02");
    calendar = At(2025, 1, 1, 10);
    calendar.Set(JCalendar::AM_PM, JCalendar::PM);
    EXPECT_EQ(calendar.Get(JCalendar::HOUR_OF_DAY), 22);
}

TEST(JCalendar, WritesDates) {
    EXPECT_EQ(At(2026, 1, 2).GetString(u"[YY] [M] [D] [w]"), u"26 1 2 Fri.");
    // The twelve-hour clock runs from 00 to 11, so half past noon is hour 00 PM.
    EXPECT_EQ(At(2026, 1, 2, 12, 30).GetString(u"[hh] [ap]"), u"00 PM");
}

TEST(JCalendar, NeverAppliesDaylightSaving) {
    JCalendar summer{JTimeZone(u"America/New_York")};
    summer.Set(2025, JCalendar::JULY, 1, 12, 0);
    // Noon at five hours behind UTC is 17; with daylight saving it would be 16.
    EXPECT_EQ(summer.GetTimeInMillis() / 3600000 % 24, 17);
}

TEST(JCalendar, KeepsWhatIsntSet) {
    JCalendar calendar(Tokyo);
    // The Set with five numbers leaves the seconds alone.
    calendar.Set(JCalendar::SECOND, 42);
    calendar.Set(2025, JCalendar::MAY, 1, 10, 30);
    EXPECT_EQ(calendar.GetString(u"[HH]:[mm]:[ss]"), u"10:30:42");
}

TEST(TimeElements, CarryBeyondAPart) {
    TimeElements time(90061001); // 1 of each
    // 25 hours are one day and one hour, so the day count grows from 1 to 2.
    time.SetHour(25);
    EXPECT_EQ(time.GetTime(), 90061001 + 24 * 3600000);
    EXPECT_EQ(time.Days(), 2);
    EXPECT_EQ(time.Hour(), 1);
}

TEST(JDate, IsEqualOnlyAtTheSameInstant) {
    EXPECT_NE(At(2025, 1, 1, 10).GetTime(), At(2025, 1, 2, 10).GetTime());
}

TEST(Calendar, CarriesDaysOfOtherMonths) {
    // Day 0 of March is the last day of February.
    Calendar calendar(2025, 3, 0);
    EXPECT_EQ(calendar.Month(), 2);
    EXPECT_EQ(calendar.Day(), 28);
    // 28 February 2025 is a Friday, so the move crosses into March.
    calendar.SetDeyOfWeek(1);
    EXPECT_EQ(calendar.Day(), 3) << "the next Monday";
}

TEST(TimeUtil, PutsDurationsInWords) {
    // The words depend on this setting.
    Config::LANGUAGE = Language::JAPANESE;
    struct Case {
        int64_t seconds;
        int32_t units;
        StringView text;
    };
    // The second number limits how many units are written, and the rest is rounded up: 61 seconds
    // in one unit are 2 minutes. 7170 seconds appear twice: two units round them up to 2 hours,
    // three units write them exactly.
    const Case cases[] = {
        {0, 2, u"0秒"},
        {1, 1, u"1秒"},
        {61, 1, u"2分"},
        {7200, 2, u"2時間"},
        {7170, 2, u"2時間"},
        {86400 + 86399, 3, u"2日"},
        {3600 + 59 * 60 + 30, 3, u"1時間59分30秒"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(TimeUtil::GetTimeTextUnit(c.seconds * 1000, true, c.units, false, u' '), c.text)
            << c.seconds;
    }
    EXPECT_EQ(TimeUtil::GetTimeText(90061000, true), u"1d 01:01:01");
    EXPECT_EQ(TimeUtil::GetTimeText(3599000, true), u"00:59:59");
    EXPECT_EQ(TimeUtil::GetTimeText(-5), TimeUtil::GetTimeText(0));
    EXPECT_EQ(TimeUtil::GetTimeDigital(65000, false, false), u"1:05");
    // Minutes of zero are left out, unless the first flag asks for the hours as well.
    EXPECT_EQ(TimeUtil::GetTimeDigital(5000, false, false), u"05");
    EXPECT_EQ(TimeUtil::GetTimeDigital(5000, true, false), u"0:00:05");
}

} // namespace
} // namespace pelta
