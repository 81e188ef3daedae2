#include "state/league/leagueTimes.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "engine/store/table.h"

namespace {
const engine::Table<LeagueTime> times("leagueTimes");
}

const std::vector<LeagueTime>& leagueTimes() { return times.rows(); }

const LeagueTime* leagueTime(int number) { return findIn(leagueTimes(), number, &LeagueTime::number); }

int pinnacleTime(bool again) {
    int number = 0;
    for (const LeagueTime& time : leagueTimes())
        if (time.type == gPyramidWarMatchTimeType::PINNACLE_TIME && (!number || again)) number = time.number;
    return number;
}
