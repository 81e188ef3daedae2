#pragma once
#include <cstdint>
#include <optional>

class cityBuildBaseEntity;
class mainCityView;

/// The buildings of the city that is shown, for screens outside of it; nothing while none is.
class CityBuildMgr {
public:
    void initWithData(mainCityView* city) { mainCity = city; }
    void clean() { mainCity = nullptr; }
    cityBuildBaseEntity* getBuildByIndex(int64_t buildIndex) const;
    cityBuildBaseEntity* getBuildByBid(int64_t bid, std::optional<int64_t> iid = {}) const;
    mainCityView* mainCity = nullptr;
};
inline CityBuildMgr cityBuildMgr;
