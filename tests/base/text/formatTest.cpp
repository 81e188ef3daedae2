#include "base/text/format.h"

#include <gtest/gtest.h>

#include "base/constants/gameDefines.h"
#include "base/records/serverTime.h"
#include "base/text/richText.h"
#include "engine/text/language.h"
#include "engine/time/zone.h"

TEST(Format, DurationsAreWrittenLikeClocks) {
    const struct {
        double seconds;
        const char *withDays, *hours, *shortest;
    } rows[] = {
        {0, "00:00:00", "00:00:00", "00:00"},
        {59.7, "00:00:59", "00:00:59", "00:59"},
        {3599, "00:59:59", "00:59:59", "59:59"},
        {3600, "01:00:00", "01:00:00", "01:00:00"},
        {86399, "23:59:59", "23:59:59", "23:59:59"},
        {86400, "1 ي 00:00:00", "24:00:00", "24:00:00"},
        {90061, "1 ي 01:01:01", "25:01:01", "25:01:01"},
        {360000, "4 ي 04:00:00", "100:00:00", "100:00:00"},
        {-1, "", "", ""},
    };
    engine::setLanguage("ar");
    for (auto& row : rows) {
        EXPECT_EQ(VeskDConvertSecondToString(row.seconds), row.withDays);
        EXPECT_EQ(VeskDConvertSecondToStringNoDay(row.seconds), row.hours);
        EXPECT_EQ(VeskDConvertSecondToStringNoDayNoHour(row.seconds), row.shortest);
    }
    EXPECT_EQ(VeskDConverSecondToDayAndHours(86400), (DaysAndHours{1, 86400, 24}));
    EXPECT_EQ(VeskDConverSecondToDayAndHours(86401), (DaysAndHours{1, 1, 24}));
}

TEST(Format, ArabicCountsInItsOwnForms) {
    engine::setLanguage("ar");
    const std::pair<int64_t, const char*> days[] = {{1, "يوم"},       {2, "يومين"},      {3, "3 أيام"},
                                                    {10, "10 أيام"},  {11, "11 يومًا"},   {100, "100 يوم"},
                                                    {102, "102 يوم"}, {103, "103 أيام"}, {1011, "1,011 يومًا"}};
    for (const auto& [count, text] : days) EXPECT_EQ(durationInWords(count * 86400), text);
    EXPECT_EQ(durationInWords(2 * 3600 + 20 * 60 + 5), "ساعتين و20 دقيقة");
    EXPECT_EQ(i18n_html("common_text_227", {{"day", 5, {.bold = true}}}).plain(), "5 أيام");
}

TEST(Format, AgoIsToldInTheLargestWholeUnit) {
    const struct {
        int64_t seconds;
        const char *english, *text;
    } rows[] = {{0, "0s", "0 seconds"},     {59, "59s", "59 seconds"}, {60, "1m", "1 minute"},
                {86399, "23h", "23 hours"}, {86400, "1d", "1 day"},    {200000, "2d", "2 days"}};
    const std::string before = engine::language();
    engine::setLanguage("en");
    for (auto& row : rows) {
        EXPECT_EQ(VeskDConverSecondToDate(row.seconds, {.isEnglishStyle = true}), row.english);
        EXPECT_EQ(VeskDConverSecondToDate(row.seconds), row.text);
    }
    EXPECT_EQ(VeskDConverSecondToDate(125, {.isEnglishStyle = true, .appendPostfix = true}), "2m ago");
    EXPECT_EQ(VeskDConverSecondToDate(125, {.appendPostfix = true}), "2 minutes ago");

    setServerClock([] { return 1700000000; });  // 2023-11-14
    EXPECT_EQ(VeskDConvertTimeToDate(1700000500), "0 seconds") << "a little ahead of the clock";
    EXPECT_EQ(VeskDConvertTimeToDate(1700000000 - 36 * 3600), "1 day");
    EXPECT_EQ(VeskDConvertTimeToDate(1678147200), "03-07");
    EXPECT_EQ(VeskDConvertTimeToDate(1577664000), "2019-12-30");
    EXPECT_EQ(VeskDConverTimeStr(1700000000), "2023-11-14 22:13:20");
    liveIn(newYork);
    EXPECT_EQ(VeskDConvertTimeToDate(1678147200), "03-06");
    setServerClock({});
    engine::setLanguage(before);
}

TEST(Format, LargeAmountsAreShortened) {
    const struct {
        double number;
        const char *cut, *rounded, *twoPlaces;
    } rows[] = {
        {-999, "-999", "-999", "-999"},
        {999, "999", "999", "999"},
        {1000, "1K", "1K", "1K"},
        {1050, "1.0K", "1.1K", "1.05K"},
        {1500, "1.5K", "1.5K", "1.5K"},
        {1999, "1.9K", "2.0K", "1.99K"},
        {12345, "12.3K", "12.3K", "12.34K"},
        {999999, "999.9K", "1000.0K", "999.99K"},
        {1234567, "1.2M", "1.2M", "1.23M"},
        {15000000, "15M", "15M", "15M"},
        {123456789, "123.4M", "123.5M", "123.45M"},
        {1234567890, "1.2B", "1.2B", "1.23B"},
        {-1234, "-1.3K", "-1.2K", "-1.24K"},
        {1.5e12, "1,500B", "1,500B", "1,500B"},
    };
    for (auto& row : rows) {
        EXPECT_EQ(VeskDConvertNumberWithUnit(row.number), row.cut);
        EXPECT_EQ(VeskDConvertNumberWithUnit(row.number, true), row.rounded);
        EXPECT_EQ(VeskDConvertNumberWithUnit(row.number, false, 2), row.twoPlaces);
    }
    EXPECT_EQ(VeskDConvertNum(99), "99");
    EXPECT_EQ(VeskDConvertNum(100), "99+");
}

TEST(Format, RoundsHalvesAwayFromZero) {
    const struct {
        double number;
        int places;
        double expected;
    } rows[] = {{2.5, 0, 3}, {-2.5, 0, -3}, {-2.4, 0, -2}, {1.24, 1, 1.2}, {1.25, 1, 1.3}};
    for (auto& row : rows) EXPECT_DOUBLE_EQ(VeskDRounding(row.number, row.places), row.expected) << row.number;
    EXPECT_DOUBLE_EQ(VeskDPreciseDecimal(3.14159, 2), 3.14);
    for (auto [number, whole] : {std::pair(2.9999995, 3), {2.999, 2}, {-2.5, -3}, {4.0, 4}})
        EXPECT_EQ(serviceFunctions::getIntPart(number), whole) << number;
}

TEST(Format, VersionsAreComparedNumberByNumber) {
    using namespace VERSION_RESULT;
    EXPECT_EQ(VeskDCompareGameVersion("1.3.0", "1.2.3"), (VersionComparison{SMALLER, true, 2}));
    EXPECT_EQ(VeskDCompareGameVersion("1.2.4", "1.2.3"), (VersionComparison{SMALLER, false, 3}));
    EXPECT_EQ(VeskDCompareGameVersion("1.2.3", "1.2.3"), (VersionComparison{EQUAL, false, 3}));
    EXPECT_EQ(VeskDCompareGameVersion("1.1.9", "1.2.3"), (VersionComparison{BIGGER, false, 2}));
    for (const char* version : {"1.2", "1.2.x", ""}) EXPECT_FALSE(VeskDCompareGameVersion(version, "1.2.3")) << version;
}
