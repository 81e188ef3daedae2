#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/worldmap.h"

// Small questions about maps, marches and their goals, for the screens that list them.

namespace kingdomMapUtil {
/// The alliance against which a march of `fromAid` goes. Where the goal names none, a stranger's march is meant for the viewer's.
int64_t getTargetAid(const MapEnd& target, int64_t fromAid, int64_t selfAid);
int64_t getArmyCount(const std::vector<TroopCount>& army);
}  // namespace kingdomMapUtil

namespace queueTimeUtil {
/// Server time at which its present status ends, and the seconds until then.
inline int64_t getFinishTime(const March& march) { return march.statusEndTime; }
int64_t getRemainTime(const March& march);
/// Seconds of that whole status.
inline int64_t getTotalTime(const March& march) { return std::max<int64_t>(0, march.statusEndTime - march.statusStartTime); }
}  // namespace queueTimeUtil

namespace mapObjUtil {
/// It takes reinforcements although it names no room for them: anything but a city, whose embassy decides.
bool isAllowArmyEmpty(std::optional<int> objType = {});
}  // namespace mapObjUtil

namespace worldMapWarDef {
/// The name of a battlefield; none for a kingdom.
std::optional<std::string> getKingdomNameByKid(int64_t mapId);
/// The war list has a tab for rallies against bosses: only where there are any.
bool showWarViewActivityTag();
}  // namespace worldMapWarDef
