#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "base/records/serverTime.h"
#include "engine/time/clock.h"

// Times are whole seconds since 1970. Days of the game begin at midnight UTC; weekdays run from Monday, 1, to Sunday, 7.

namespace gWeekDay {
inline constexpr int MONDAY = 1, TUESDA = 2, WEDNESDAY = 3, THURSDAY = 4, FRIDAY = 5, SATURDAY = 6, SUNDAY = 7;
}

/// This device's time, with parts of a second: to measure with. Rules go by the server's.
inline double VeskDGetSocketTime() { return engine::wallSeconds(); }
/// Since the start, by the steps that were drawn.
double VeskDGetCurrentTime();

/// A time where the player is. Weekdays run from Sunday, 1, here.
struct LocalDate {
    int year = 1970, month = 1, day = 1, hour = 0, min = 0, sec = 0, wday = 0, yday = 0;
    bool isdst = false;
};
LocalDate VeskDTimeToDate(int64_t time);  // what his calendar and clock say then
/// Only the first six count: day 32 is one of the next month.
int64_t VeskDDateToTime(const LocalDate& date);
/// A time as strftime() writes it, by his calendar or with `utc` by the server's.
std::string dateText(const char* pattern, int64_t time, bool utc = false);
inline LocalDate VeskDNowDate() { return VeskDTimeToDate(int64_t(engine::wallSeconds())); }  // what they say now

namespace serviceFunctions {
/// Now, by the server's clock.
inline int64_t systemTime() { return serverTime(); }

// --- The game's days

int64_t getTodayZeroHourUTC(int64_t time = systemTime());     // the midnight with which the day began
int64_t getTomorrowZeroHourUTC(int64_t time = systemTime());  // the midnight with which it ends
/// Seconds until the day ends.
int64_t getTodayRemainTime();
/// The next midnight after `beginTime` at which the player's calendar shows that weekday. Nothing for a weekday that there isn't.
std::optional<int64_t> getNextWeekDayUTC(int weekday, int64_t beginTime = systemTime());
/// The end of the month.
int64_t getMothhoursUTC();
int64_t getMothRemainTime();                                  // seconds until then
bool isSameDay(int64_t time1, int64_t time2 = systemTime());  // both lie between the same two midnights
/// Calls with the time now, if that day is today.
template <class F>
void sameDayDo(int64_t time, F callback) {
    if (isSameDay(time)) callback(systemTime());
}
/// The same if that day is another one.
template <class F>
void notSameDayDo(int64_t time, F callback) {
    if (!isSameDay(time)) callback(systemTime());
}
/// How many midnights lie between two times.
int64_t differDays(int64_t time1, int64_t time2 = systemTime());

// --- The days of the place where the player is

int getWeekDay(int64_t time = systemTime());  // from Monday, 1, to Sunday, 7
int64_t getTodayTimeSec();                    // seconds since his midnight
/// The midnight before.
int64_t getWeehoursUTC();
int64_t getCurDate(int64_t time = int64_t(engine::wallSeconds()));  // the midnight before any time
bool isInWeehours();                                                // only in the second of his midnight
bool isInSundayWeehours();                                          // ... with which a Sunday begins
/// Seconds by which his clock is ahead of UTC; summer time only counts with `isdst`.
int64_t getTimeZone(bool isdst = false);
/// The same hour on another day of the week, or of the next one. Nothing for a day that there isn't.
std::optional<int64_t> getWeekTime(int64_t time, int dayIndex, bool nextWeek = false);
/// Whether both lie in one week, where weeks begin on that day.
bool isSameYearWeeks(int startWeekDay, int64_t time1, int64_t time2 = systemTime());
}  // namespace serviceFunctions
