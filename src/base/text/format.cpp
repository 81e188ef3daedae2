/*
 * Turns numbers, durations, points in time, names and versions into what the player reads.
 * Durations are split by integer division, either into a clock or into units from the table
 * timeUnits; words and unit letters come from i18n(), so these texts follow the language that is
 * in use at the call. Points in time become a duration since then or go through dateText().
 * Amounts start from numberText() or whole numbers and get commas and units afterwards.
 */
#include "base/text/format.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

#include "base/calendar.h"
#include "base/constants/gameDefines.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/text/language.h"

// At most 14 significant digits, without zeros at the end; from 1e14 on this format writes an
// exponent.
std::string numberText(double number) { return fmt::format("{:.14g}", number); }

// --- Durations

static std::string clockText(int64_t hours, int64_t seconds) {
    // Hours come ready from the caller, who decides whether days are taken out of them; minutes
    // and seconds are cut from the whole duration.
    return fmt::format("{:02}:{:02}:{:02}", hours, seconds / 60 % 60, seconds % 60);
}

std::string VeskDConvertSecondToString(double seconds) {
    if (seconds < 0) return "";
    const int64_t whole = seconds, days = whole / 86400;
    const std::string clock = clockText(whole / 3600 % 24, whole);
    return days ? i18n("time_short_d", {{"count", days}}) + " " + clock : clock;
}

std::string VeskDConvertSecondToStringNoDay(double seconds) {
    if (seconds < 0) return "";
    const int64_t whole = seconds;
    return clockText(whole / 3600, whole);
}

std::string VeskDConvertSecondToStringNoDayNoHour(double seconds) {
    const std::string text = VeskDConvertSecondToStringNoDay(seconds);
    // Cuts off the "00:" in front. The check for less than 0 matters: that text is empty, and
    // substr(3) would throw.
    return 0 <= seconds && seconds < 3600 ? text.substr(3) : text;
}

DaysAndHours VeskDConverSecondToDayAndHours(int64_t seconds) {
    // 86400 gives 1 day, rest 86400 and 24 hours, but 172800 gives 2 days, rest 0 and 48 hours.
    return {seconds / 86400, seconds == 86400 ? seconds : seconds % 86400, seconds / 3600};
}

int64_t VeskDTodayLeftSeconds() { return serviceFunctions::getTodayRemainTime(); }

namespace {
struct TimeUnit {
    int64_t length;
    const char *shortKey, *key, *parameter;
    std::string text(int64_t seconds, bool isShort) const {
        return isShort ? i18n(shortKey, {{"count", seconds / length}}) : i18n(key, {{parameter, seconds / length}});
    }
};
// From the largest to the smallest, since the search takes the first that fits. The last must have
// length 1: it takes whatever is left, 0 too, so the search finds a unit in every case.
constexpr TimeUnit timeUnits[] = {
    {86400, "time_short_d", "common_text_227", "day"},
    {3600, "time_short_h", "common_text_226", "hour"},
    {60, "time_short_m", "common_text_445", "count"},
    {1, "time_short_s", "common_text_666", "sec"},
};
const TimeUnit& largestUnitIn(int64_t seconds) {
    return *std::ranges::find_if(timeUnits, [&](const TimeUnit& each) { return seconds >= each.length || each.length == 1; });
}
}  // namespace

std::string durationInWords(int64_t seconds) {
    if (seconds < 0) return "";
    const TimeUnit& unit = largestUnitIn(seconds);
    const std::string first = unit.text(seconds, false);
    // 12000 is 3 hours and a rest of 1200, so 20 minutes. The second unit is the largest in the
    // rest, not the next smaller one: 86405 gives a day and 5 seconds, and 90061 a day and an
    // hour, without the minute and second beyond.
    const int64_t rest = seconds % unit.length;
    return rest == 0 ? first : i18n("time_both", {{"first", first}, {"second", largestUnitIn(rest).text(rest, false)}});
}

// --- How long ago

std::string VeskDConverSecondToDate(int64_t seconds, AgoStyle style) {
    const std::string text = largestUnitIn(seconds).text(seconds, style.isEnglishStyle);
    return style.appendPostfix ? i18n("common_text_228", {{"time", text}}) : text;
}

// A time that is still ahead counts as now.
static int64_t secondsSince(int64_t time) { return std::max<int64_t>(serviceFunctions::systemTime() - time, 0); }

std::string VeskDConverSecondToDateByTime(int64_t time, AgoStyle style) { return VeskDConverSecondToDate(secondsSince(time), style); }

std::string VeskDConvertTimeToDate(int64_t time, AgoStyle style) {
    const int64_t elapsed = secondsSince(time);
    // 172799 seconds are still told as one day; from 172800 on the date stands there.
    if (elapsed < 2 * 86400) return VeskDConverSecondToDate(elapsed, style);
    const bool thisYear = dateText("%Y", time) == dateText("%Y", serviceFunctions::systemTime());
    return dateText(thisYear ? "%m-%d" : "%Y-%m-%d", time);
}

std::string VeskDConvertTimeToYear(int64_t time) { return dateText("%Y-%m-%d", time); }
std::string VeskDConverTimeStr(int64_t time) { return dateText("%Y-%m-%d %H:%M:%S", time, true); }
std::string utcTimeText(int64_t time) { return i18n("alliance_text_46", {{"time", VeskDConverTimeStr(time)}}); }

// --- Amounts

static std::string withThousands(std::string text) {
    const size_t first = text.starts_with('-');
    // Goes from the point, or the end, to the front, so an insertion doesn't move the places still
    // to come: 1234567, 1234,567, 1,234,567. `first` keeps a comma from following the minus sign
    // of -123.
    for (size_t end = std::min(text.find('.'), text.size()); end > first + 3;) text.insert(end -= 3, 1, ',');
    return text;
}

std::string formatnumberthousands(int64_t number) { return withThousands(std::to_string(number)); }

std::string VeskDConvertNumberWithUnit(double number, bool isCeil, int decimal) {
    if (std::abs(number) < 1000) return numberText(number);
    const double far = std::abs(number);
    const auto [size, unit] = far >= 1e9 ? std::pair(1e9, 'B') : far >= 1e6 ? std::pair(1e6, 'M') : std::pair(1e3, 'K');
    const double amount = number / size;
    std::string text = numberText(amount);
    const size_t point = text.find('.');
    // One digit behind the point stays as it is, so 1200 gives 1.2K and 2000 gives 2K.
    if (point != text.npos && text.size() - point > 2) {
        // Half a unit of the last place is taken off so that the rounding in format() cuts
        // instead: 1290 is 1.29, less 0.05 is 1.24, written 1.2K. With isCeil it becomes 1.3K.
        const double cut = isCeil ? 0 : 0.05 / std::pow(10, decimal - 1);
        text = fmt::format("{:.{}f}", amount - cut, decimal);
    }
    // B is the largest unit, so its amount can pass a thousand: 2.5e12 gives 2,500B.
    return (unit == 'B' ? withThousands(text) : text) + unit;
}

int64_t serviceFunctions::getIntPart(double number) {
    const double next = std::ceil(number);
    // 2.9999995 lies within a millionth of 3 and gives 3, 2.5 gives 2. Below zero it goes down as
    // well: -2.5 gives -3.
    return int64_t(next - number <= 0.000001 ? next : next - 1);
}

double VeskDRounding(double number, int places) {
    if (places < 0) return number;
    const double scale = std::pow(10, places);
    return std::round(number * scale) / scale;
}

double VeskDPreciseDecimal(double number, int places) { return std::stod(fmt::format("{:.{}f}", number, std::max(places, 0))); }

std::string VeskDConvertNum(int64_t number) { return number > 99 ? "99+" : std::to_string(number); }
std::string timesText(int64_t count) { return "×" + formatnumberthousands(count); }
std::string perHourText(std::string_view amount) { return i18n("alliance_stronghold_text_speed", {{"var", amount}}); }

// --- Names

std::string formatPlayerName(const std::string& allianceAbbr, const std::string& nickName) {
    return allianceAbbr.empty() ? nickName : i18n("common_text_186", {{"abbr", allianceAbbr}, {"name", nickName}});
}
// Unicode's isolate marks: the name is laid out by itself, in the direction of the player's
// language, and U+2069 ends that.
std::string isolated(const std::string& name) { return (engine::readsRightToLeft() ? "\u2067" : "\u2066") + name + "\u2069"; }

// --- Versions

std::optional<VersionComparison> VeskDCompareGameVersion(std::string_view version, std::string_view client) {
    const auto theirs = VeskDStringSplit(version, "."), ours = VeskDStringSplit(client, ".");
    if (theirs.size() != ours.size()) return {};
    for (size_t i = 0; i < ours.size(); ++i) {
        const auto a = wholeNumber(ours[i]), b = wholeNumber(theirs[i]);
        // Numbers are looked at only up to the first difference, so a later part that is no number
        // goes unnoticed once the result is clear.
        if (!a || !b) return {};
        if (*a > *b) return VersionComparison{VERSION_RESULT::BIGGER, false, int(i) + 1};
        // For the client 1.0.0, version 1.1.0 gives SMALLER with an update needed after 2 numbers;
        // 1.0.3 gives SMALLER without one after 3.
        if (*a < *b) return VersionComparison{VERSION_RESULT::SMALLER, i < 2, int(i) + 1};
    }
    return VersionComparison{VERSION_RESULT::EQUAL, false, int(ours.size())};
}
