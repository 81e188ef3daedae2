#include "state/alliance/territory/placing.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/price.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/warehouse.h"
#include "state/constantRead.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapTables.h"

using namespace gAllianceBuilding;
using allianceBuildingltCtrl::Cost;
using allianceBuildingltCtrl::Kind;
using allianceBuildingltCtrl::Resource;
using gErrDef::Err_None;

namespace {
ErrCode checkPrice(const Realm& realm, int64_t aid, const Cost& cost) {
    if (alliancePointsOf(realm, aid) < cost.costBonus) return allianceErrors::tooFewPoints;
    const auto stock = warehouseStockOf(realm, aid);
    const auto isCovered = [&](const auto& price) { return stock.contains(price.first) && stock.at(price.first) >= double(price.second); };
    return std::ranges::all_of(cost.costRes, isCovered) ? Err_None : territoryErrors::tooFewResources;
}

void pay(Realm& realm, Uid officer, int64_t bid, const Cost& cost) {
    const int64_t aid = allianceIdOf(realm, officer);
    if (cost.costBonus) addAlliancePoints(realm, aid, -cost.costBonus);
    for (const auto& [resource, count] : cost.costRes) changeStock(realm, aid, resource, -double(count));
    noteSpending(realm, aid, realm.now(), officer, bid, cost);
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_COST_RECORD_BACK{});
}

ErrCode checkGround(const Realm& realm, Uid officer, int64_t bid, Tile tile) {
    MapObject building = newLandObject(allianceIdOf(realm, officer), bid);
    building.mapId = cityPlaceOf(realm, officer).mapId, building.x = tile.x, building.y = tile.y;
    return mayBuild(realm, building) ? Err_None : mapErrors::tileNotAllowed;
}

const LandBuilding& place(Realm& realm, Uid officer, int64_t bid, Tile tile, const Cost& cost) {
    pay(realm, officer, bid, cost);
    const LandBuilding& building =
        existing(beginBuilding(realm, allianceIdOf(realm, officer), bid, cityPlaceOf(realm, officer).mapId, tile));
    logPlacing(realm, officer, objectOfBuilding(building));
    return building;
}

int64_t reachedFor(const Realm& realm, int64_t aid, int64_t condition) {
    switch (condition) {
        case gAllianceBuildCondition::FLAGS:
            return flagCountOf(realm, aid);
        case gAllianceBuildCondition::MEMBERS:
            return std::ssize(membersOf(realm, aid));
        case gAllianceBuildCondition::SCORE:
            return territoryScoreOf(realm, aid);
        default:
            return 0;
    }
}

const AllianceDetail landOfAlliance([](const Realm& realm, Alliance& alliance) {
    alliance.terrScore = territoryScoreOf(realm, alliance.aid);
});
}  // namespace

bool hasAnyPalace(const Realm& realm, int64_t aid) {
    return std::ranges::any_of(std::array{PALACE, PRIMARY_PALACE}, [&](int64_t kind) {
        const LandBuilding* palace = landBuildingOf(realm, aid, kind);
        return palace && !palace->isUnderConstruction();
    });
}

int64_t flagsAllowedTo(const Realm& realm, int64_t aid) {
    constexpr int64_t forAll = 20, forMember = 3;
    return std::min<int64_t>(allianceBuildingltCtrl::getFlagLimit(), forAll + forMember * std::ssize(membersOf(realm, aid)));
}

static ErrCode whyNoFlag(const Realm& realm, int64_t aid) {
    const int64_t flags = flagCountOf(realm, aid);
    if (flags >= allianceBuildingltCtrl::getFlagLimit()) return territoryErrors::allFlagsStand;
    if (flags >= flagsAllowedTo(realm, aid)) return territoryErrors::tooManyFlags;
    if (!hasAnyPalace(realm, aid)) return territoryErrors::needsPalace;
    if (realm.read<Territory>(aid).takenDown.contains(FLAG)) return Err_None;  // it stands at once
    const int64_t sites = std::ranges::count_if(
        landBuildingsOf(realm, aid), [](const LandBuilding* building) { return building->isFlag() && building->isUnderConstruction(); });
    return sites >= constantRead::getConstValue("MAX_IN_BUILDING_FLAG_COUNT", mostFlagSites) ? territoryErrors::tooManySites : Err_None;
}

ErrCode whyNotBuildOnLand(const Realm& realm, int64_t aid, int64_t kind) {
    if (kind == FLAG) return whyNoFlag(realm, aid);
    if (kind == PRIMARY_PALACE && !hasLandBuilding(realm, aid, PALACE)) return territoryErrors::needsMainPalace;
    if (kind != PALACE && kind != PRIMARY_PALACE && !hasAnyPalace(realm, aid)) return territoryErrors::needsPalace;
    if (hasLandBuilding(realm, aid, kind)) return territoryErrors::standsAlready;
    return valueIn(realm.read<Territory>(aid).closedUntil, kind) > realm.now() ? territoryErrors::stillClosed : Err_None;
}

ErrCode buildOnLand(Realm& realm, Uid officer, int64_t kind, Tile tile) {
    if (const ErrCode err = checkPermission(realm, officer, allianceBuildingltCtrl::permissionToBuild(kind))) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (const ErrCode err = whyNotBuildOnLand(realm, aid, kind)) return err;
    const auto cost = allianceBuildingltCtrl::getBuildingCostConfig(kind, kind == FLAG ? flagCountOf(realm, aid) + 1 : 1);
    if (!cost) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkGround(realm, officer, kind, tile)) return err;
    if (const ErrCode err = checkPrice(realm, aid, *cost)) return err;

    const int64_t id = place(realm, officer, kind, tile, *cost).id;
    Territory& territory = realm.of<Territory>(aid);
    territory.closedUntil.erase(kind);
    const auto waiting = territory.takenDown.find(kind);
    if (waiting == territory.takenDown.end()) return Err_None;
    if (--waiting->second <= 0) territory.takenDown.erase(waiting);
    finishBuilding(realm, id);
    return Err_None;
}

ErrCode buildResource(Realm& realm, Uid officer, int64_t bid, Tile tile) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::SET_BUILDING)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    const Resource* resource = allianceBuildingltCtrl::findResource(bid);
    if (!resource) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!meetsConditions(realm, aid, bid)) return territoryErrors::locked;
    if (std::ranges::any_of(landBuildingsOf(realm, aid), &LandBuilding::isResource)) return territoryErrors::oneAtATime;
    if (const ErrCode err = checkGround(realm, officer, bid, tile)) return err;
    const Cost cost{{}, resource->costBonus};
    if (const ErrCode err = checkPrice(realm, aid, cost)) return err;
    place(realm, officer, bid, tile, cost);
    return Err_None;
}

std::vector<BuildCondition> conditionsOf(const Realm& realm, int64_t aid, int64_t bid) {
    std::vector<BuildCondition> conditions;
    if (const Resource* resource = allianceBuildingltCtrl::findResource(bid))
        for (const auto& [id, aim] : resource->conditions) conditions.push_back({id, aim, std::min(aim, reachedFor(realm, aid, id))});
    return conditions;
}
bool meetsConditions(const Realm& realm, int64_t aid, int64_t bid) {
    return std::ranges::all_of(conditionsOf(realm, aid, bid), [](const BuildCondition& each) { return each.cur >= each.aim; });
}

/// A palace finds its place around that tile, all else on the land that the alliance has or beside it.
std::optional<Tile> nearestPlaceFor(const Realm& realm, const MapObject& building) {
    constexpr int aroundPalace = 20;
    std::vector<Tile> tiles;
    const auto consider = [&](const TileArea& area) { area.forEach([&](Tile tile) { tiles.push_back(tile); }); };
    if (building.classId == PALACE || building.classId == PRIMARY_PALACE) consider(building.area().grown(aroundPalace));
    else
        for (const LandBuilding* standing : landBuildingsOf(realm, building.aid))
            if (const int reach = kindOf(objectOfBuilding(*standing)).radioation; reach && standing->mapId == building.mapId)
                consider(objectOfBuilding(*standing).area().grown(reach + 1));
    std::ranges::stable_sort(tiles, {}, [&](Tile tile) { return distanceBetween(tile, building.getTilePoint()); });
    const auto* nearest = findIf(tiles, [&, moved = building](Tile tile) mutable {
        moved.x = tile.x, moved.y = tile.y;
        return mayBuild(realm, moved);
    });
    return nearest ? std::optional(*nearest) : std::nullopt;
}

ErrCode demolishOnLand(Realm& realm, Uid officer, int64_t id) {
    const LandBuilding* building = findLandBuilding(realm, id);
    if (!building || building->aid != allianceIdOf(realm, officer)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkPermission(realm, officer, allianceBuildingltCtrl::permissionToBuild(building->bid))) return err;
    if (building->bid == PALACE && building->status == gAllianceBuildingStatus::BURNING) return territoryErrors::palaceBurns;
    logDemolition(realm, officer, objectOfBuilding(*building));
    destroyBuilding(realm, id);
    return Err_None;
}

ErrCode restoreOnLand(Realm& realm, Uid member, int64_t id, int costType) {
    using namespace gAllianceBuildingRestoreCostType;
    const LandBuilding* building = findLandBuilding(realm, id);
    const int64_t aid = allianceIdOf(realm, member);
    if (!building || building->aid != aid) return gErrDef::Err_ILLEGAL_PARAMS;
    if (building->status != gAllianceBuildingStatus::BURNING && building->status != gAllianceBuildingStatus::RECOVERING)
        return territoryErrors::unharmed;
    const AllianceRecord::Member seat = membershipOf(realm, member);
    if (costType == BONUS) {
        if (!reachesRank(seat.rank, gAllianceRank::R4)) return gErrDef::ERR_NO_PERMISSION;
        if (alliancePointsOf(realm, aid) < restorePoints) return allianceErrors::tooFewPoints;
        addAlliancePoints(realm, aid, -restorePoints);
    } else {
        if (realm.now() - seat.joined < TIME_LIMITED_24_HOURS * span::hour) return territoryErrors::tooNew;
        if (const ErrCode err = takeAllianceFee(realm, member, restoreGold)) return err;
    }
    restoreBuilding(realm, id);
    return Err_None;
}

int64_t territoryScoreOf(const Realm& realm, int64_t aid) {
    int64_t score = 0;
    for (const LandBuilding* building : landBuildingsOf(realm, aid))
        if (const Kind* kind = building->isUnderConstruction() ? nullptr : allianceBuildingltCtrl::findKind(building->bid))
            score += kind->score;
    return score;
}
