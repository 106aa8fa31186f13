/*
 * Reads and changes dates by shifting an instant to a zone's wall clock, splitting it into a day
 * and the time within it, and shifting the result back. JCalendar keeps only the instant and the
 * zone, so Get works out a field anew and Set moves the instant by the difference from it.
 * Calendar stores the parts themselves and goes through a temporary JCalendar to bring them into
 * range. The locale constants and the default locale are defined here too.
 */
#include "framework/core/JCalendar.h"

#include <chrono>

#include "framework/core/Config.h"
#include "framework/core/Device.h"
#include "framework/core/JLocale.h"
#include "framework/core/JSystem.h"
#include "framework/core/StringUtil.h"
#include "framework/core/TimeUtil.h"
#include "framework/core/UiThread.h"
#include "platform/engine/Preferences.h"

namespace pelta {
namespace {

using std::chrono::days;
using std::chrono::floor;
using std::chrono::milliseconds;
using std::chrono::months;
using std::chrono::sys_days;
using std::chrono::sys_time;
using std::chrono::year_month_day;
using std::chrono::years;

constexpr int64_t Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

// Rounds down, not towards 0, so that a time before 1970 falls on its own day: -1 belongs to day
// -1, with 86399999 milliseconds gone.
sys_days DayOf(int64_t wall) {
    return floor<days>(sys_time<milliseconds>(milliseconds(wall)));
}
int64_t Millis(sys_days day) {
    return int64_t(day.time_since_epoch().count()) * Day;
}

// Moves by whole months; a day that the month doesn't have becomes its last.
int64_t AddMonths(int64_t wall, int32_t count) {
    sys_days day = DayOf(wall);
    year_month_day moved = year_month_day(day) + months(count);
    // 31 January plus one month is 31 February, which isn't ok, and becomes the 28th or 29th.
    if (!moved.ok()) {
        moved = moved.year() / moved.month() / std::chrono::last;
    }
    // The time of day is carried over unchanged.
    return Millis(sys_days(moved)) + wall - Millis(day);
}

// Milliseconds of one step of a field; 0 for years and months.
int64_t Unit(int32_t field) {
    switch (field) {
    case JCalendar::DATE:
    case JCalendar::DAY_OF_YEAR:
    case JCalendar::DAY_OF_WEEK:
        return Day;
    case JCalendar::AM_PM:
        return 12 * Hour;
    case JCalendar::HOUR:
    case JCalendar::HOUR_OF_DAY:
        return Hour;
    case JCalendar::MINUTE:
        return Minute;
    case JCalendar::SECOND:
        return Second;
    default:
        return field == JCalendar::MILLISECOND ? 1 : 0;
    }
}

} // namespace

JDate::JDate() : time_(JSystem::CurrentTimeMillis()) {}

// The offset is asked for once, here, and kept with the zone.
JTimeZone::JTimeZone(StringView id) : id_(id), utcOffset_(Device::GetUtcOffset(id)) {}
// An exception from the constructor, such as a failed offset lookup, becomes an empty result.
std::optional<JTimeZone> JTimeZone::GetTimeZone(StringView id) {
    try {
        return JTimeZone(id);
    } catch (const std::exception&) {
        return std::nullopt;
    }
}
JTimeZone JTimeZone::GetDefault() {
    return JTimeZone(Device::GetDefaultTimeZone());
}

int32_t JCalendar::Get(int32_t field) const {
    int64_t wall = Wall();
    sys_days day = DayOf(wall);
    year_month_day date(day);
    // Never negative, since DayOf rounds down; the fields from AM_PM on rely on that.
    int64_t time = wall - Millis(day);
    switch (field) {
    case YEAR:
        return int(date.year());
    case MONTH:
        return int32_t(unsigned(date.month())) - 1;
    case DATE:
        return int32_t(unsigned(date.day()));
    case DAY_OF_YEAR:
        // Counted from 1 January of the same year, which is day 1.
        return int32_t((day - sys_days(date.year() / 1 / 1)).count()) + 1;
    case DAY_OF_WEEK:
        return int32_t(std::chrono::weekday(day).c_encoding()) + 1;
    case AM_PM:
        return time >= 12 * Hour ? PM : AM;
    case HOUR:
        // Noon and midnight both give 0, not 12.
        return int32_t(time / Hour % 12);
    case HOUR_OF_DAY:
        return int32_t(time / Hour);
    case MINUTE:
        return int32_t(time / Minute % 60);
    case SECOND:
        return int32_t(time / Second % 60);
    case MILLISECOND:
        return int32_t(time % Second);
    default:
        throw NotSupportedException(Text(u"no such field: ", field));
    }
}

// Any value is allowed, as only the distance from the present one counts: at 10:20, minute 75
// moves by 55 to 11:15. Years and months go through AddMonths because their length varies. An
// unknown field throws in Get, before anything has changed.
void JCalendar::Set(int32_t field, int32_t value) {
    int32_t by = value - Get(field);
    int64_t wall = field == YEAR    ? AddMonths(Wall(), by * 12)
                   : field == MONTH ? AddMonths(Wall(), by)
                                    : Wall() + by * Unit(field);
    date_.SetTime(wall - timezone_.UtcOffset());
}

// The date comes last because the steps before it may shorten the day to fit their month. Set
// first, a 31 would carry out of a February that the calendar still stood in, and the month would
// then be set from March.
void JCalendar::Set(int32_t year, int32_t month, int32_t date) {
    Set(YEAR, year);
    Set(MONTH, month);
    Set(DATE, date);
}

// Larger fields go first: minute 75 carries into the hour, and setting the hour afterwards would
// undo that.
void JCalendar::Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute) {
    Set(year, month, date);
    Set(HOUR_OF_DAY, hourOfDay);
    Set(MINUTE, minute);
}

void JCalendar::Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute,
                    int32_t second) {
    Set(year, month, date, hourOfDay, minute);
    Set(SECOND, second);
}

// Tags are replaced one after another in the whole text, and case matters: "[MM]" is the month,
// "[mm]" the minute. The brackets keep "[M]" from matching inside "[MM]".
String JCalendar::GetString(StringView format) const {
    constexpr StringView English[] = {u"Sun.", u"Mon.", u"Tue.", u"Wed.", u"Thu.", u"Fri.", u"Sat."};
    constexpr StringView Japanese[] = {u"日", u"月", u"火", u"水", u"木", u"金", u"土"};
    String out(format);
    auto put = [&](StringView tag, StringView value) { out = StringUtil::Replace(out, tag, value); };
    // Fills the padded and the plain tag from one value: 7 becomes "07" and "7".
    auto number = [&](StringView two, StringView plain, int32_t value) {
        put(two, StringUtil::Format(value, 2, u'0'));
        put(plain, NumberText(int64_t(value)));
    };
    // From 1 for Sunday to an index from 0, the order of both name tables.
    size_t weekday = size_t(Get(DAY_OF_WEEK) - 1);
    put(u"[YYYY]", StringUtil::Format(Get(YEAR), 4, u'0'));
    put(u"[YY]", StringUtil::Format(Get(YEAR) % 100, 2, u'0'));
    number(u"[MM]", u"[M]", Get(MONTH) + 1);
    number(u"[DD]", u"[D]", Get(DATE));
    number(u"[HH]", u"[H]", Get(HOUR_OF_DAY));
    number(u"[hh]", u"[h]", Get(HOUR));
    put(u"[ap]", Get(AM_PM) == PM ? u"PM" : u"AM");
    number(u"[mm]", u"[m]", Get(MINUTE));
    number(u"[ss]", u"[s]", Get(SECOND));
    put(u"[ms]", StringUtil::Format(Get(MILLISECOND), 3, u'0'));
    put(u"[w]", English[weekday]);
    put(u"[wj]", Japanese[weekday]);
    put(u"[we]", English[weekday]);
    for (StringView tag : {u"[tz]", u"[tzs]", u"[tzd]"}) {
        put(tag, timezone_.GetID());
    }
    // The instant itself, in UTC milliseconds, whatever the zone.
    put(u"[date]", NumberText(GetTimeInMillis()));
    return out;
}

// The temporary calendar starts at the present moment, so the milliseconds must be set as well, or
// those of now would remain. Month 13 of 2024 is passed on as 12 and comes back as month 1 of
// 2025.
void Calendar::Set(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
                   int32_t milisecond) {
    JCalendar calendar;
    calendar.Set(year, month - 1, day, hour, minute, second);
    calendar.Set(JCalendar::MILLISECOND, milisecond);
    Take(calendar);
}

// Reads back what the carrying has settled, so the stored parts agree with each other and the
// weekday fits the date. The shifts by one turn JCalendar's counting into this class's.
void Calendar::Take(const JCalendar& calendar) {
    year_ = int16_t(calendar.Get(JCalendar::YEAR));
    month_ = int8_t(calendar.Get(JCalendar::MONTH) + 1);
    day_ = int8_t(calendar.Get(JCalendar::DATE));
    hour_ = int8_t(calendar.Get(JCalendar::HOUR_OF_DAY));
    minute_ = int8_t(calendar.Get(JCalendar::MINUTE));
    second_ = int8_t(calendar.Get(JCalendar::SECOND));
    milisecond_ = int16_t(calendar.Get(JCalendar::MILLISECOND));
    deyOfWeek_ = int8_t(calendar.Get(JCalendar::DAY_OF_WEEK) - 1);
}

int64_t Calendar::GetTime() const {
    return TimeUtil::GetCalendarTime(year_, month_, day_, hour_, minute_, second_, milisecond_);
}

// Equality compares both codes: CHINA, PRC and SIMPLIFIED_CHINESE are equal, while CHINESE,
// without a country, equals none of them.
const JLocale JLocale::CANADA(u"en", u"CA"), JLocale::CANADA_FRENCH(u"fr", u"CA"),
    JLocale::CHINA(u"zh", u"CN"), JLocale::CHINESE(u"zh"), JLocale::ENGLISH(u"en"),
    JLocale::FRANCE(u"fr", u"FR"), JLocale::FRENCH(u"fr"), JLocale::GERMAN(u"de"),
    JLocale::GERMANY(u"de", u"DE"), JLocale::ITALIAN(u"it"), JLocale::ITALY(u"it", u"IT"),
    JLocale::JAPAN(u"ja", u"JP"), JLocale::JAPANESE(u"ja"), JLocale::KOREA(u"ko", u"KR"),
    JLocale::KOREAN(u"ko"), JLocale::PRC(u"zh", u"CN"), JLocale::ROOT(u""),
    JLocale::SIMPLIFIED_CHINESE(u"zh", u"CN"), JLocale::TAIWAN(u"zh", u"TW"),
    JLocale::TRADITIONAL_CHINESE(u"zh", u"TW"), JLocale::UK(u"en", u"GB"), JLocale::US(u"en", u"US");

const JLocale& JLocale::GetDefault() {
    // The locale is made on the UI thread, which would wait for a worker that makes it, while that waits for
    // the device.
    return *UiThread::Run([] {
        // Made on the first call and kept until the program ends, which is why its address may
        // leave the lambda. A later change of the device's language isn't noticed.
        static const JLocale locale = [] {
            // In the editor a stored preference can stand in for the device's locale; an empty one
            // leaves the device's.
            std::string emulated =
                Config::ENGINE_EDITOR ? platform::Preferences::GetString("LANGUAGE_EMULATION") : "";
            std::vector<String> parts =
                emulated.empty() ? Device::GetDefaultLocale() : StringUtil::Split(ToUtf16(emulated), u"-");
            // A language alone gets an empty country, and parts after the second are dropped, so
            // both indexes below exist.
            parts.resize(2);
            return JLocale(parts[0], parts[1]);
        }();
        return &locale;
    });
}

} // namespace pelta
