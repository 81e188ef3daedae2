#include <gtest/gtest.h>

#include "screens/league/pinnacle/alliancePBLScheduleView.h"

TEST(PinnacleSchedule, HasMoreWeeksForMoreLegions) {
    constexpr int64_t begins = 1700000000, day = 86400;
    const std::pair<int, std::vector<int64_t>> cases[] = {{64, {8, 15, 16, 22, 23, 29, 36, 43, 50}},
                                                          {512, {8, 15, 16, 22, 23, 29, 30, 36, 37, 43, 44, 50, 57, 64, 71}},
                                                          {100, {8, 15, 16, 22, 29, 36, 43}}};
    for (const auto& [legions, days] : cases) {
        std::vector<int64_t> expected;
        for (const int64_t each : days) expected.push_back(begins + each * day);
        EXPECT_EQ(alliancePBLScheduleView::datesOf(begins, legions), expected) << legions << " legions";
    }
}
