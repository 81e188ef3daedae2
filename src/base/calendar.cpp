/*
 * Turns seconds since 1970 into dates, days and weeks and back. Two calendars run side by side:
 * the game's days are cut by plain division at midnight UTC, while weekdays and the player's
 * midnight go through the C library's local time. Most of the functions here build on localDate()
 * for the one and floorDivide() for the other, so a change to either reaches far.
 */
#include "base/calendar.h"

#include <ctime>

#include "engine/loop/loop.h"

static constexpr int64_t day = 86400;

static std::tm localDate(int64_t time) {
    const std::time_t seconds = time;
    std::tm date{};
    localtime_r(&seconds, &date);
    return date;
}

// Stands still within a step, since it counts steps and reads no clock.
double VeskDGetCurrentTime() { return double(engine::stepCount()) * engine::stepSeconds; }

LocalDate VeskDTimeToDate(int64_t time) {
    const std::tm date = localDate(time);
    return {date.tm_year + 1900, date.tm_mon + 1,  date.tm_mday,     date.tm_hour,     date.tm_min,
            date.tm_sec,         date.tm_wday + 1, date.tm_yday + 1, date.tm_isdst > 0};
}
int64_t VeskDDateToTime(const LocalDate& date) {
    // The -1 lets mktime() find out whether summer time applies on that date; isdst of the
    // argument is not used.
    std::tm local{.tm_sec = date.sec,
                  .tm_min = date.min,
                  .tm_hour = date.hour,
                  .tm_mday = date.day,
                  .tm_mon = date.month - 1,
                  .tm_year = date.year - 1900,
                  .tm_isdst = -1};
    return std::mktime(&local);
}

std::string dateText(const char* pattern, int64_t time, bool utc) {
    const std::time_t seconds = time;
    std::tm date{};
    if (utc) gmtime_r(&seconds, &date);
    else localtime_r(&seconds, &date);
    char text[32];
    // strftime() returns 0 when the text and its end mark don't fit into 32 bytes, and the result
    // is then empty.
    return {text, std::strftime(text, sizeof text, pattern, &date)};
}

// Rounds down where / rounds towards 0, so times before 1970 fall into the right day: -1 / 86400
// is 0, but this gives -1. `b` must be above 0.
static int64_t floorDivide(int64_t a, int64_t b) { return a / b - (a % b < 0); }

namespace serviceFunctions {

int64_t getTodayZeroHourUTC(int64_t time) { return floorDivide(time, day) * day; }
int64_t getTomorrowZeroHourUTC(int64_t time) { return getTodayZeroHourUTC(time) + day; }
int64_t getTodayRemainTime() {
    const int64_t now = systemTime();
    return getTomorrowZeroHourUTC(now) - now;
}

std::optional<int64_t> getNextWeekDayUTC(int weekday, int64_t beginTime) {
    if (weekday < gWeekDay::MONDAY || weekday > gWeekDay::SUNDAY) return {};
    const int64_t tomorrow = getTomorrowZeroHourUTC(beginTime);
    // If tomorrow is a 6 and 2 is wanted, (2 - 6 + 7) % 7 = 3 days are added. If 6 is wanted, it
    // is tomorrow itself.
    return tomorrow + (weekday - getWeekDay(tomorrow) + 7) % 7 * day;
}

int64_t getMothhoursUTC() {
    const std::time_t now = systemTime();
    std::tm date{};
    gmtime_r(&now, &date);
    // In December the month becomes 12, which timegm() carries over into January of the next year.
    std::tm next{.tm_mday = 1, .tm_mon = date.tm_mon + 1, .tm_year = date.tm_year};
    return timegm(&next);
}
int64_t getMothRemainTime() { return getMothhoursUTC() - systemTime(); }

bool isSameDay(int64_t time1, int64_t time2) { return getTodayZeroHourUTC(time1) == getTodayZeroHourUTC(time2); }
// Each time is rounded to its day before subtracting, so 86399 and 86400 are one day apart though
// only a second lies between them.
int64_t differDays(int64_t time1, int64_t time2) { return std::abs(floorDivide(time1, day) - floorDivide(time2, day)); }

int getWeekDay(int64_t time) {
    const int sundayIsZero = localDate(time).tm_wday;
    return sundayIsZero ? sundayIsZero : gWeekDay::SUNDAY;
}
int64_t getTodayTimeSec() {
    const std::tm now = localDate(systemTime());
    return now.tm_hour * 3600 + now.tm_min * 60 + now.tm_sec;
}
int64_t getWeehoursUTC() { return getCurDate(systemTime()); }
int64_t getCurDate(int64_t time) {
    std::tm date = localDate(time);
    date.tm_hour = date.tm_min = date.tm_sec = 0;
    // Summer time may have begun or ended since that midnight, so mktime() has to decide it anew
    // instead of taking the flag of `time`.
    date.tm_isdst = -1;
    return std::mktime(&date);
}
bool isInWeehours() { return getTodayTimeSec() == 0; }
bool isInSundayWeehours() { return isInWeehours() && getWeekDay() == gWeekDay::SUNDAY; }

int64_t getTimeZone(bool isdst) {
    const std::tm now = localDate(int64_t(engine::wallSeconds()));
    // tm_gmtoff already contains summer time: 7200 in summer becomes 3600 unless `isdst` asks for
    // all of it.
    const int64_t summer = now.tm_isdst > 0 ? 3600 : 0;
    return now.tm_gmtoff - (isdst ? 0 : summer);
}

std::optional<int64_t> getWeekTime(int64_t time, int dayIndex, bool nextWeek) {
    if (dayIndex < gWeekDay::MONDAY || dayIndex > gWeekDay::SUNDAY) return {};
    // From a Friday, 5, to day 2 is 3 days back, or 4 days ahead with `nextWeek`.
    return time + (dayIndex - getWeekDay(time) + (nextWeek ? 7 : 0)) * day;
}

bool isSameYearWeeks(int startWeekDay, int64_t time1, int64_t time2) {
    std::tm newYear{.tm_mday = 1, .tm_year = localDate(systemTime()).tm_year, .tm_isdst = -1};
    std::tm firstWeek = newYear;
    // Moves to the first such weekday of the current year: if weeks start on 1 and New Year is a
    // 4, (1 - 4 + 7) % 7 = 4 gives 5 January. Times before it get negative week numbers, which
    // floorDivide() keeps apart from week 0.
    firstWeek.tm_mday += (startWeekDay - getWeekDay(std::mktime(&newYear)) + 7) % 7;
    const int64_t begin = std::mktime(&firstWeek);
    return floorDivide(time1 - begin, 7 * day) == floorDivide(time2 - begin, 7 * day);
}

}  // namespace serviceFunctions
