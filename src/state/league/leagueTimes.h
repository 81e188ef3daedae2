#pragma once
#include <vector>

#include "engine/store/columns.h"

/// A row of res/tables/leagueTimes.csv: when the battles of a round can be, counted from its first day.
struct LeagueTime {
    int number = 0, type = 0;  // gPyramidWarMatchTimeType
    int day = 0, hour = 0;
    COLUMNS(number, type, day, hour)
};
const std::vector<LeagueTime>& leagueTimes();
const LeagueTime* leagueTime(int number);  // null: there is none
/// The one at which the pinnacle season's groups fight: `again` for the second day of group B.
int pinnacleTime(bool again);
