#include "state/league/leagueTimes.h"

#include <algorithm>

#include "app/constdef/pyramidWarDef.h"
#include "engine/store/table.h"

namespace {
const engine::Table<LeagueTime> times("leagueTimes");
}

void LeagueTime::read(const engine::Cells& cells) { cells("number", number), cells("type", type), cells("day", day), cells("hour", hour); }

const std::vector<LeagueTime>& leagueTimes() { return times.rows(); }

const LeagueTime* leagueTime(int number) {
    const auto found = std::ranges::find(leagueTimes(), number, &LeagueTime::number);
    return found == leagueTimes().end() ? nullptr : &*found;
}

int pinnacleTime(bool again) {
    int number = 0;
    for (const LeagueTime& time : leagueTimes())
        if (time.type == gPyramidWarMatchTimeType::PINNACLE_TIME && (!number || again)) number = time.number;
    return number;
}
