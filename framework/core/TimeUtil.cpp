/*
 * Gives the game's current time, puts durations into text and converts between milliseconds and
 * calendar fields. The clock-like and the short worded forms take their parts from
 * GetTimeElements, while GetTimeTextUnit counts its own units because it has to round up. The
 * calendar methods share one time zone, which is looked up at first need unless it was set before.
 */
#include "framework/core/TimeUtil.h"

#include "framework/core/ClockTime.h"
#include "framework/core/PlayerLanguage.h"
#include "framework/core/StringUtil.h"
#include "framework/core/UiThread.h"

namespace pelta {
namespace {

String Two(int64_t value) {
    return StringUtil::Format(value, 2, u'0');
}

// A unit's pattern, where <0> stands for the count, and its length. CountUnits fills in the count.
struct Unit {
    StringView text;
    int64_t seconds;
    int64_t count = 0;
};

// Counts the units of a time that is rounded up to the last of so many, from the largest that it reaches.
void CountUnits(std::span<Unit> units, int64_t seconds, int32_t unitMax) {
    size_t first = 0;
    // Stops at the smallest unit at the latest, so a time of 0 is still counted in seconds.
    while (first + 1 < units.size() && seconds < units[first].seconds) {
        first++;
    }
    // For 3661 seconds and two units, the hour is first and the minute last, so the time becomes
    // 3720: 1 hour and 2 minutes. A limit below 1 counts as 1.
    size_t last = std::min(first + size_t(std::max(unitMax, 1)) - 1, units.size() - 1);
    int64_t rounded = (seconds + units[last].seconds - 1) / units[last].seconds * units[last].seconds;
    // Starts again at the largest unit because rounding can carry: 3599 seconds in one unit become
    // 3600, which is 1 hour and not 60 minutes.
    for (Unit& unit : units) {
        unit.count = rounded / unit.seconds;
        rounded %= unit.seconds;
    }
}

} // namespace

const JTimeZone& TimeUtil::TimeZone() {
    // The check and the assignment happen in one step given to UiThread::Run. The address stays
    // good because the zone lives in a static member, but a later SetTimeZone changes what the
    // reference shows.
    return *UiThread::Run([] {
        if (!timezone_) {
            timezone_ = JTimeZone::GetDefault();
        }
        return &*timezone_;
    });
}

int64_t TimeUtil::GetTimeMillis() {
    return ClockTime::GetTime() + TimeOffset;
}

float TimeUtil::GetTimeMillisF() {
    // Set by the first call, so results start near 0. A steady clock doesn't jump when the system
    // time is changed.
    static const auto begin = std::chrono::steady_clock::now();
    return std::chrono::duration<float, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

String TimeUtil::GetTimeText(int64_t time, bool digital) {
    TimeElements t = GetTimeElements(time);
    if (digital) {
        String clock = Text(Two(t.Hour()), u':', Two(t.Minute()), u':', Two(t.Second()));
        return t.Days() > 0 ? Text(t.Days(), u"d ", clock) : clock;
    }
    // The largest unit, and the next one where it isn't 0.
    const struct {
        StringView unit, next;
        int32_t count;
    } units[] = {{u"<0>日", u"と<0>時間", t.Days()},
                 {u"<0>時間", u"と<0>分", t.Hour()},
                 {u"<0>分", u"と<0>秒", t.Minute()},
                 {u"<0>秒", u"", t.Second()}};
    // Stops at the seconds even when they are 0, so an empty duration still has words. One day and
    // 5 minutes gives just the day, because the hours next to it are 0.
    size_t i = 0;
    while (i < 3 && units[i].count == 0) {
        i++;
    }
    auto words = [](StringView unit, int64_t count) { return PlayerLanguage::LT(unit, NumberText(count)); };
    String text = words(units[i].unit, units[i].count);
    return i < 3 && units[i + 1].count != 0 ? text + words(units[i].next, units[i + 1].count) : text;
}

String TimeUtil::GetTimeDigital(int64_t time, bool hour, bool minute) {
    TimeElements t = GetTimeElements(time);
    if (t.Days() > 0) {
        return GetTimeText(time, true);
    }
    // The leading part isn't padded: 65 seconds give "1:05". With neither flag, 5 seconds give
    // "05".
    if (t.Hour() != 0 || hour) {
        return Text(t.Hour(), u':', Two(t.Minute()), u':', Two(t.Second()));
    }
    return t.Minute() != 0 || minute ? Text(t.Minute(), u':', Two(t.Second())) : Two(t.Second());
}

String TimeUtil::GetTimeTextUnit(int64_t time, bool useDay, int32_t unitMax, bool fig, char16_t fill) {
    Unit all[] = {{u"<0>日", 86400}, {u"<0>時間", 3600}, {u"<0>分", 60}, {u"<0>秒", 1}};
    std::span<Unit> units = std::span(all).subspan(useDay ? 0 : 1);
    // The part below a second is dropped first, so 1999 ms count as 1 second, and rounding up
    // works on whole seconds.
    CountUnits(units, std::max<int64_t>(time, 0) / 1000, unitMax);
    String text;
    int32_t shown = 0;
    for (const Unit& unit : units) {
        bool last = &unit == &units.back();
        // Leading zeros are skipped, but the last unit shows if nothing else did. One hour with
        // `fig` and two units also shows its 0 minutes; without `fig` it shows the hour alone.
        if (shown >= unitMax || !(unit.count != 0 || (fig && shown > 0) || (shown == 0 && last))) {
            continue;
        }
        if (!text.empty() && !PlayerLanguage::Japanese()) {
            text += u' ';
        }
        String count = fig && shown > 0 ? StringUtil::Format(unit.count, 2, fill) : NumberText(unit.count);
        text += StringUtil::Replace(PlayerLanguage::TranslateText(unit.text, true), u"<0>", count);
        shown++;
    }
    return text;
}

Calendar TimeUtil::GetCalendar(int64_t time) {
    JCalendar calendar(TimeZone());
    calendar.SetTimeInMillis(std::max<int64_t>(time, 0));
    return Calendar(calendar);
}

int64_t TimeUtil::GetCalendarTime(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute,
                                  int32_t second, int32_t ms) {
    JCalendar calendar(TimeZone());
    calendar.SetTimeInMillis(GetTimeMillis());
    // Months count from 1 for the caller and from 0 in the calendar. This call has no place for
    // the milliseconds, so they are set by the next one.
    calendar.Set(year, month - 1, day, hour, minute, second);
    calendar.Set(JCalendar::MILLISECOND, ms);
    return calendar.GetTimeInMillis();
}

} // namespace pelta
