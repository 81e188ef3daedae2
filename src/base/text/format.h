#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// How times and amounts are written.

/// As short as it can be without losing anything up to 14 digits: 12, 0.5.
std::string numberText(double number);

// --- Durations in seconds. Less than nothing gives an empty text.

/// 01:02:03, from a day on "2d 01:02:03", with the language's own letter.
std::string VeskDConvertSecondToString(double seconds);
/// All hours together: 49:02:03.
std::string VeskDConvertSecondToStringNoDay(double seconds);
/// Below an hour 02:03.
std::string VeskDConvertSecondToStringNoDayNoHour(double seconds);
/// For sentences, in its two largest units: "3 hours 20 minutes".
std::string durationInWords(int64_t seconds);
struct DaysAndHours {
    int64_t days, rest, hours;  // rest: seconds beyond the days, a whole day when exactly one is left; hours: all together
    bool operator==(const DaysAndHours&) const = default;
};
DaysAndHours VeskDConverSecondToDayAndHours(int64_t seconds);  // for notices of what ends in days
/// Until the game's day ends.
int64_t VeskDTodayLeftSeconds();

// --- How long ago, in whole seconds, minutes, hours or days

struct AgoStyle {
    bool isEnglishStyle = false;  // only the unit's letter, in the player's language: 5m
    bool appendPostfix = false;   // says "ago" too
};
std::string VeskDConverSecondToDate(int64_t seconds, AgoStyle style = {});     // a duration in its largest whole unit
std::string VeskDConverSecondToDateByTime(int64_t time, AgoStyle style = {});  // how long ago that was
/// After two days the date, without the year while it is this one.
std::string VeskDConvertTimeToDate(int64_t time, AgoStyle style = {});
/// 2023-11-14, by the player's calendar.
std::string VeskDConvertTimeToYear(int64_t time);
/// 2023-11-14 22:13:20, by the server's: the sentence around it says so.
std::string VeskDConverTimeStr(int64_t time);
/// The same where it stands alone: 2023-11-14 22:13:20 (UTC).
std::string utcTimeText(int64_t time);

// --- Amounts

/// 1,234,567.
std::string formatnumberthousands(int64_t number);
/// From 1000 on 1.2K, 1.2M or 1.2B: cut off after so many places, or rounded with `isCeil`.
std::string VeskDConvertNumberWithUnit(double number, bool isCeil = false, int decimal = 1);
/// Halves away from zero.
double VeskDRounding(double number, int places = 0);
/// As it would be written with so many places.
double VeskDPreciseDecimal(double number, int places = 0);
/// Down to a whole number; what lies a hair below one is that one.
namespace serviceFunctions {
int64_t getIntPart(double number);
}
/// Up to 99, then "99+": for badges.
std::string VeskDConvertNum(int64_t number);
/// How many there are, or how often: ×1,234.
std::string timesText(int64_t count);
/// What an hour brings or costs, with the language's own letter: 1,234/h.
std::string perHourText(std::string_view amount);
inline std::string perHourText(int64_t amount) { return perHourText(formatnumberthousands(amount)); }

// --- Names

/// A player's or an alliance's name behind the alliance's tag, if there is one: [ABC] Sami. The tag stays in front in every text.
std::string formatPlayerName(const std::string& allianceAbbr, const std::string& nickName);
/// A name beside numbers or other names reads as it does alone, and they keep their places.
std::string isolated(const std::string& name);

// --- Versions

/// This client's.
inline constexpr std::string_view GAME_VERSION = "1.0.0";
struct VersionComparison {
    int result;        // VERSION_RESULT of the client's version
    bool needsUpdate;  // older in one of the first two numbers
    int compared;      // numbers that were looked at
    bool operator==(const VersionComparison&) const = default;
};
/// Nothing when either is no version or has other parts.
std::optional<VersionComparison> VeskDCompareGameVersion(std::string_view version, std::string_view client = GAME_VERSION);
