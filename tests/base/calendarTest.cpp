#include <gtest/gtest.h>

#include "base/calendar.h"
#include "engine/time/zone.h"

using namespace serviceFunctions;

namespace {
constexpr int64_t tuesday = 1700000000;  // 2023-11-14 22:13:20 UTC

class Calendar : public testing::Test {
protected:
    void live(const char* zone, int64_t now) {
        liveIn(zone);
        setServerClock([now] { return now; });
    }
};
}  // namespace

TEST_F(Calendar, GameDaysBeginAtMidnightUtcEverywhere) {
    for (const char* zone : {"UTC0", "EAST-3", "INDIA-5:30", "WEST+5"}) {
        SCOPED_TRACE(zone);
        live(zone, tuesday);
        EXPECT_EQ(getTodayZeroHourUTC(), 1699920000);
        EXPECT_EQ(getTomorrowZeroHourUTC(), 1700006400);
        EXPECT_EQ(getTodayRemainTime(), 6400);
        EXPECT_EQ(getMothRemainTime(), 1388800);
        if (zone == std::string_view("WEST+5")) continue;  // its weekdays begin later
        EXPECT_EQ(getNextWeekDayUTC(gWeekDay::WEDNESDAY), 1700006400);
        EXPECT_EQ(getNextWeekDayUTC(gWeekDay::SUNDAY), 1700352000);
        EXPECT_EQ(getNextWeekDayUTC(gWeekDay::TUESDA), 1700524800);
        EXPECT_EQ(getNextWeekDayUTC(gWeekDay::WEDNESDAY, 1700006400), 1700006400 + 604800) << "never the same day";
    }
    EXPECT_EQ(getNextWeekDayUTC(gWeekDay::WEDNESDAY), 1700092800) << "in the west it is still Tuesday at the midnight before";
    for (int weekday : {0, 8}) EXPECT_FALSE(getNextWeekDayUTC(weekday)) << weekday;
    live("UTC0", 1702000000);
    EXPECT_EQ(getMothhoursUTC(), 1704067200) << "from December to January";
    live("UTC0", 1700006400);
    EXPECT_EQ(getTodayRemainTime(), 86400);
}

TEST_F(Calendar, CountsMidnightsBetweenTimes) {
    EXPECT_TRUE(isSameDay(tuesday, 1700006399));
    EXPECT_FALSE(isSameDay(tuesday, 1700006400));
    EXPECT_FALSE(isSameDay(tuesday, tuesday + 366 * 86400));
    EXPECT_EQ(differDays(tuesday, tuesday), 0);
    EXPECT_EQ(differDays(1700006399, 1700006400), 1);
    EXPECT_EQ(differDays(tuesday + 3 * 86400, tuesday), 3);
}

TEST_F(Calendar, ThePlayersDaysFollowHisClock) {
    live("EAST-3", tuesday);  // there it is Wednesday, 01:13:20
    EXPECT_EQ(getWeekDay(), gWeekDay::WEDNESDAY);
    EXPECT_EQ(getTodayTimeSec(), 4400);
    EXPECT_EQ(getWeehoursUTC(), 1699995600);
    EXPECT_EQ(getTimeZone(), 10800);
    EXPECT_EQ(getWeekTime(tuesday, gWeekDay::MONDAY), 1699827200);
    EXPECT_EQ(getWeekTime(tuesday, gWeekDay::SUNDAY, true), 1700950400);
    EXPECT_FALSE(getWeekTime(tuesday, 8));
    const int64_t monday = 1700427600;  // the next one, 00:00 there
    EXPECT_TRUE(isSameYearWeeks(gWeekDay::MONDAY, tuesday, monday - 1));
    EXPECT_FALSE(isSameYearWeeks(gWeekDay::MONDAY, tuesday, monday));
    live("EAST-3", monday);
    EXPECT_TRUE(isInWeehours());
    EXPECT_FALSE(isInSundayWeehours());
    live("EAST-3", monday - 86400);
    EXPECT_TRUE(isInSundayWeehours());
}

TEST_F(Calendar, DatesAreReadAndWrittenWhereThePlayerIs) {
    live("EAST-3", tuesday);
    const LocalDate date = VeskDTimeToDate(tuesday);
    EXPECT_EQ(std::tie(date.year, date.month, date.day, date.hour, date.min, date.sec, date.wday), std::tuple(2023, 11, 15, 1, 13, 20, 4));
    EXPECT_EQ(VeskDDateToTime(date), tuesday);
    EXPECT_EQ(VeskDDateToTime({.year = 2023, .month = 11, .day = 31}), VeskDDateToTime({.year = 2023, .month = 12, .day = 1}));
    std::vector<int64_t> heard;
    const auto hear = [&](int64_t now) { heard.push_back(now); };
    sameDayDo(tuesday - 1, hear);
    notSameDayDo(tuesday - 1, hear);
    notSameDayDo(tuesday - 86400, hear);
    EXPECT_EQ(heard, (std::vector{tuesday, tuesday}));
}

TEST_F(Calendar, EveryPlayerHasTheDateOfHisPlace) {
    const struct {
        const char* zone;
        int64_t time;
        const char* date;
        int64_t midnight;
    } cases[] = {
        {kathmandu, tuesday, "2023-11-15 03:58", 1699985700},
        {kiritimati, tuesday, "2023-11-15 12:13", 1699956000},
        {newYork, tuesday, "2023-11-14 17:13", 1699938000},
        {newYork, 1741546800, "2025-03-09 15:00", 1741496400},  // 14 hours after midnight: summer time began in that night
    };
    for (const auto& each : cases) {
        live(each.zone, each.time);
        EXPECT_EQ(dateText("%Y-%m-%d %H:%M", each.time), each.date);
        EXPECT_EQ(getWeehoursUTC(), each.midnight) << each.date;
    }
}
