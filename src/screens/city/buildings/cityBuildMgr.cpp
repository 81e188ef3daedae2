#include "screens/city/buildings/cityBuildMgr.h"

#include "screens/city/mainCityView.h"

cityBuildBaseEntity* CityBuildMgr::getBuildByIndex(int64_t buildIndex) const {
    return mainCity ? mainCity->getBuildByIndex(buildIndex) : nullptr;
}

cityBuildBaseEntity* CityBuildMgr::getBuildByBid(int64_t bid, std::optional<int64_t> iid) const {
    const auto index = mainCity ? mainCity->getBuildIndexByBid(bid, iid) : std::nullopt;
    return index ? mainCity->getBuildByIndex(*index) : nullptr;
}
