#include "app/common/playerFacts.h"

#include <gtest/gtest.h>

#include "app/records/serverTime.h"

TEST(PlayerFacts, HighLevelsAreShownAsWarLevels) {
    const struct {
        int level;
        bool war;
        int shown;
        const char* text;
    } rows[] = {{25, false, 25, "25"}, {30, false, 30, "30"}, {35, false, 30, "30 (50%)"}, {40, true, 1, "1"}, {49, true, 1, "1 (90%)"}, {50, true, 2, "2"}};
    for (auto& row : rows) {
        const ShownLevel shown = VeskDGetBuildWarLv(row.level);
        EXPECT_EQ(shown.isShowWarLv, row.war) << row.level;
        EXPECT_EQ(shown.textLv, row.shown) << row.level;
        EXPECT_EQ(shown.des, row.text);
    }
}

TEST(PlayerFacts, TheDayHasFourParts) {
    setenv("TZ", "UTC0", 1);
    tzset();
    using namespace gDay;
    const std::pair<int, int> rows[] = {{0, DAY_NIGHT}, {3, DAY_NIGHT}, {4, DAY_DAWN}, {6, DAY_TIME}, {17, DAY_TIME}, {18, DAY_DUSK}, {20, DAY_NIGHT}};
    for (auto [hour, period] : rows) {
        setServerClock([hour] { return 1700006400 + hour * 3600; });
        EXPECT_EQ(VeskDGetDayPeriod(), period) << hour;
    }
    setServerClock({});
    unsetenv("TZ");
    tzset();
}
