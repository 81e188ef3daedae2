#include "base/constants/buildDef.h"
#include "base/constants/queueTypeDef.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/developer/cheats.h"
#include "state/kingdom/stature.h"
#include "state/player/lord.h"
#include "state/queues/queues.h"
#include "state/research/researchRules.h"
#include "state/research/technologies.h"

namespace {
using cityltCtrl::Building;

/// What the builders work on could end beyond a building's last level.
void finishBuildersWork(Realm& realm) {
    using namespace gQueueTypeDef;
    for (const int64_t type : std::initializer_list<int64_t>{free_build_queue, charge_build_queue, build_star_queue,
                                                             build_star_queue_privilege, glorious_upgrade})
        if (realm.read<Queues>(realm.uid()).find(type)) finishQueue(realm, type);
}

void openArea(Realm& realm, const cityltCtrl::Area& area) {
    auto& open = realm.player<City>().openAreas;
    if (std::ranges::count(open, area.areaid)) return;
    open.push_back(area.areaid);
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_UNLOCK_AREA_SUCCESS{area.areaid});
}

std::optional<int64_t> freeSiteFor(const City& city, const Building& building) {
    if (!building.isbuild || std::ranges::count(city.cells, building.bid, &BuildCell::bid) >= building.bmaxcount) return {};
    return buildLogic::freeSite(building.bid);
}

bool buildAnother(City& city, const Building& building) {
    const auto site = freeSiteFor(city, building);
    if (!site) return false;
    int64_t iid = building.bmaxcount > 1 ? 1 : 0;
    while (city.find(building.bid, iid)) ++iid;
    city.cells.push_back({.index = *site, .bid = building.bid, .iid = iid, .lv = building.initlv});
    return true;
}

/// All of that kind, as far as its levels go.
void setLevels(Realm& realm, const Building& building, int level, std::optional<int> stars) {
    for (BuildCell& cell : realm.player<City>().cells) {
        if (cell.bid != building.bid) continue;
        cell.lv = std::max(building.initlv, std::min(level, building.maxlv));
        if (stars) cell.starLv = std::min(*stars, building.addmaxstarlv);
        realm.post(MESSAGE_CITY_CELL_CHANGED{cell.index});
    }
    realm.post(MESSAGE_BUILD_INFO_UPGRADE{});
    realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
}

ErrCode setBuilding(Realm& realm, int64_t bid, int level, std::optional<int> stars) {
    const Building* building = cityltCtrl::building(bid);
    if (!building || level < building->initlv || level > building->maxlv) return Cheat::misused;
    if (stars && (*stars < 0 || *stars > building->addmaxstarlv)) return Cheat::misused;
    if (const City& city = realm.read<City>(realm.uid()); !city.highest(bid) && !freeSiteFor(city, *building))
        return gErrDef::Err_INDEX_NOT_MATCH;

    finishBuildersWork(realm);
    const PowerChange power(realm);
    if (City& city = realm.player<City>(); !city.highest(bid)) buildAnother(city, *building);
    setLevels(realm, *building, level, stars);
    return Cheat::done;
}

ErrCode setCity(Realm& realm, int level, std::optional<int> stars) {
    if (level < 1 || level > highestCastle || stars.value_or(0) < 0) return Cheat::misused;
    finishBuildersWork(realm);
    const PowerChange power(realm);
    for (const cityltCtrl::Area& area : cityltCtrl::areas())
        if (std::ranges::all_of(area.preCond, [=](auto need) { return need.second <= level; })) openArea(realm, area);
    for (bool built = true; std::exchange(built, false);)  // in rounds, so that every kind finds a site
        for (const Building& building : cityltCtrl::buildings())
            if (building.opens <= level) built |= buildAnother(realm.player<City>(), building);
    for (const Building& building : cityltCtrl::buildings()) {
        const bool isOpen = building.opens <= level;
        setLevels(realm, building, isOpen ? level : building.initlv, isOpen ? stars : 0);
    }
    return Cheat::done;
}

const Cheat oneBuilding("building", "BID LEVEL [STARS]", "sets all buildings of a kind to that level; builds one if none stands",
                        setBuilding);
const Cheat wholeCity("city", "LEVEL [STARS]", "opens and builds all that a castle of level 1 to 130 allows, at that level", setCity);

const Cheat college("college", "", "researches all that suits the castle's level", [](Realm& realm) {
    const PowerChange power(realm);
    auto& levels = realm.player<Technologies>().levels;
    const Queues& queues = realm.read<Queues>(realm.uid());
    const auto hasStars = [&](int64_t tid) {  // the player's buildings may have fewer than usual
        const auto* first = technologyltCtrl::level(tid, 1);
        return !first || std::ranges::all_of(first->starbuild, [&](auto need) {
            return mostStarsOf(realm.read<City>(realm.uid()), need.first) >= need.second;
        });
    };
    for (const auto& [tid, level] : statureOf(castleLevelOf(realm, realm.uid())).research) {
        if (!hasStars(tid)) continue;
        const bool isUnderWay = std::ranges::any_of(queues.running, [tid](const Queue& queue) { return queue.data.technologyID == tid; });
        if (!isUnderWay) levels[tid] = std::max(levels[tid], level);
    }
    return Cheat::done;
});
}  // namespace
