#include "app/common/phone/notices.h"

#include <gtest/gtest.h>

#include <ctime>

TEST(Notices, QuietHoursHoldOnEveryDay) {
    tm day{};
    day.tm_year = 125, day.tm_mon = 4, day.tm_mday = 10, day.tm_isdst = -1;
    const double midnight = double(mktime(&day));
    struct { double now, after; int begin, end; double expected; } cases[] = {  // hours
        {21, 2, 22, 8, 11},  {7, 0.5, 22, 8, 1}, {15, 22, 12, 14, 23}, {10, 37, 22, 8, 46}, {10, 2, 22, 8, 2}, {12, 1, 9, 9, 1},
    };
    for (const auto& each : cases)
        EXPECT_EQ(noticeModule::afterQuietHours(midnight + each.now * 3600, each.after * 3600, each.begin * 60, each.end * 60), each.expected * 3600)
            << "at " << each.now << " in " << each.after << " h";
}
