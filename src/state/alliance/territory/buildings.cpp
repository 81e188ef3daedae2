#include "state/alliance/territory/buildings.h"

#include <cmath>

#include "base/constants/buffDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/lists.h"
#include "base/records/territory.h"
#include "base/records/worldmap.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/land.h"
#include "state/chat/rules/happenings.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gAllianceBuildingStatus;

namespace {
constexpr double pointsOfSoldier = 0.001;  // each second
constexpr int64_t fireLasts = 2 * span::hour;
constexpr double burnedInAnHour = 0.3, regainedInAnHour = 0.1;  // of the whole durability

Marches buildersAt(const Realm& realm, int64_t id) {
    Marches builders = marchesAt(realm, id);
    std::erase_if(builders, [](const MarchRecord* march) { return march->purpose != worldMapDefine::worldMapTipButtonType_jianzao; });
    return builders;
}

void tellOfChange(Realm& realm, const LandBuilding& building) {
    postToAlliance(realm, building.aid, MESSAGE_ALLIANCE_BUILDING_CHANGE{building.bid, building.id});
    if (building.bid == gAllianceBuilding::PALACE) postToAlliance(realm, building.aid, MESSAGE_ALLIANCE_GUIDE_UPDATE{});
}

std::optional<int64_t> nextTurnOf(const LandBuilding& building) {
    switch (building.status) {
        case BUILDING:
        case BUILD:
            return building.work.reaches(double(constructionPointsOf(building.bid)));
        case BURNING:
            return std::min(building.ends, building.durability.reaches(0).value_or(building.ends));
        case RECOVERING:
            return building.durability.reaches(double(durabilityOf(building.bid)));
        case COMPLETE:
            return building.ends;
        default:
            return {};
    }
}

void turn(Realm& realm, int64_t id);
const Event buildingTurns("landBuildingTurns", turn);

void expectTurn(Realm& realm, const LandBuilding& building) {
    if (const auto time = nextTurnOf(building)) buildingTurns.at(realm, std::max(realm.now(), *time), building.id);
    else buildingTurns.cancel(realm, building.id);
}

/// The map shows it, its alliance hears of it, and what follows is expected.
void enter(Realm& realm, LandBuilding& building, int status) {
    building.status = status;
    if (auto object = findObject(realm, building.id); object && object->status != status) {
        object->status = status;
        updateObject(realm, *object);
    }
    expectTurn(realm, building);
    tellOfChange(realm, building);
}

void recover(Realm& realm, LandBuilding& building) {
    building.durability.turn(realm.now(), regainedInAnHour * double(durabilityOf(building.bid)) / span::hour);
    building.ends = 0;
    enter(realm, building, RECOVERING);
}

/// Another alliance's officers lay out the next one on the same spot.
void renew(Realm& realm, LandBuilding& building) {
    building.ends += existing(allianceBuildingltCtrl::findResource(building.bid)).lasts * span::hour;
    expectTurn(realm, building);
}

void turn(Realm& realm, int64_t id) {
    const LandBuilding* found = findLandBuilding(realm, id);
    if (!found) return;
    if (found->isUnderConstruction()) return finishBuilding(realm, id);
    if (found->status == RECOVERING) return restoreBuilding(realm, id);
    const bool outlastsFire = found->status == BURNING && found->durability.at(realm.now()) >= 1;
    if (outlastsFire) return recover(realm, realm.of<LandBuilding>(id));
    if (found->isResource() && found->aid != allianceIdOf(realm, realm.uid())) return renew(realm, realm.of<LandBuilding>(id));
    const MapObject lost = objectOfBuilding(*found);
    found->isResource() ? logTakingDown(realm, lost) : logDemolition(realm, {}, lost);
    destroyBuilding(realm, id);
}

void complete(Realm& realm, LandBuilding& building) {
    building.status = building.isResource() ? COMPLETE : PERFECT;
    building.work = {double(constructionPointsOf(building.bid)), 0, realm.now()};
    building.durability = {double(durabilityOf(building.bid)), 0, realm.now()};
    if (const auto* resource = allianceBuildingltCtrl::findResource(building.bid))
        building.ends = realm.now() + resource->lasts * span::hour;
}

void enrol(Realm& realm, const LandBuilding& building) {
    Territory& territory = realm.of<Territory>(building.aid);
    territory.buildings.push_back(building.id);
    if (!building.isFlag()) territory.unique[building.bid] = building.id;
}
void strikeOff(Realm& realm, const LandBuilding& building) {
    Territory& territory = realm.of<Territory>(building.aid);
    std::erase(territory.buildings, building.id);
    if (const auto known = territory.unique.find(building.bid); known != territory.unique.end() && known->second == building.id)
        territory.unique.erase(known);
}

const LandBuilding* put(Realm& realm, const MapObject& object, int64_t mapId, Tile tile) {
    const auto placed = putObject(realm, object, mapId, tile);
    if (!placed) return nullptr;
    LandBuilding& building = realm.of<LandBuilding>(placed->id);
    building = {.id = placed->id,
                .aid = placed->aid,
                .bid = placed->classId,
                .status = placed->status,
                .mapId = mapId,
                .tile = tile,
                .created = realm.now()};
    enrol(realm, building);
    if (building.isUnderConstruction()) building.work.since = building.durability.since = realm.now();
    else complete(realm, building);
    expectTurn(realm, building);
    tellOfChange(realm, building);
    return &building;
}

const MarchListener hearOfBuilders([](Realm& realm, const MarchRecord& march, MarchListener::Change) {
    if (march.purpose != worldMapDefine::worldMapTipButtonType_jianzao) return;
    if (march.stage == MarchRecord::Stage::AtWork || march.hasJustTurned()) followCrew(realm, march.goal.id);
});

/// One that burns gives nothing. It is asked all the time, and alliances have hundreds of flags.
const AllianceEffectSource ofBuildings([](const Realm& realm, int64_t aid, EffectSum& sum) {
    for (const auto& [bid, id] : realm.read<Territory>(aid).unique) {
        const auto* kind = allianceBuildingltCtrl::findKind(bid);
        if (!kind || !std::ranges::any_of(kind->effects, [&](const auto& effect) { return sum.wants(effect.first); })) continue;
        const int status = realm.read<LandBuilding>(id).status;
        if (status == PERFECT || status == RECOVERING) sum.add(gBuffSource::ALLIANCE_STRONGHOLD, kind->effects);
    }
});
}  // namespace

std::optional<int64_t> Course::reaches(double goal) const {
    if (value == goal) return since;
    if (perSecond == 0 || (goal > value) != (perSecond > 0)) return {};
    return since + int64_t(std::ceil((goal - value) / perSecond));
}

// --- Looking

const LandBuilding* findLandBuilding(const Realm& realm, int64_t id) { return realm.find<LandBuilding>(id); }

LandBuildings landBuildingsOf(const Realm& realm, int64_t aid) {
    LandBuildings buildings;
    for (const int64_t id : realm.read<Territory>(aid).buildings) buildings.push_back(&realm.read<LandBuilding>(id));
    return buildings;
}

const LandBuilding* landBuildingOf(const Realm& realm, int64_t aid, int64_t bid) {
    if (bid != gAllianceBuilding::FLAG) {
        const auto& unique = realm.read<Territory>(aid).unique;
        const auto found = unique.find(bid);
        return found == unique.end() ? nullptr : &realm.read<LandBuilding>(found->second);
    }
    const LandBuildings buildings = landBuildingsOf(realm, aid);
    const auto* flag = findIf(buildings, &LandBuilding::isFlag);
    return flag ? *flag : nullptr;
}

int64_t flagCountOf(const Realm& realm, int64_t aid) { return std::ranges::count_if(landBuildingsOf(realm, aid), &LandBuilding::isFlag); }

MapObject objectOfBuilding(const LandBuilding& building) {
    MapObject object = newLandObject(building.aid, building.bid);
    object.id = building.id, object.mapId = building.mapId, object.status = building.status;
    object.x = building.tile.x, object.y = building.tile.y;
    return object;
}

int64_t durabilityOf(int64_t bid) {
    const auto* kind = allianceBuildingltCtrl::findKind(bid);
    return kind ? kind->durability : 1;
}

int64_t constructionPointsOf(int64_t bid) {
    if (const auto* kind = allianceBuildingltCtrl::findKind(bid)) return kind->points;
    const auto* resource = allianceBuildingltCtrl::findResource(bid);
    return resource ? resource->points : 1;
}

int64_t constructionEndOf(const LandBuilding& building) {
    return building.isUnderConstruction() ? building.work.reaches(double(constructionPointsOf(building.bid))).value_or(0) : 0;
}

int64_t closingTimeOf(const LandBuilding& building) {
    if (building.status == COMPLETE) return building.ends;
    const int64_t falls = building.status == BURNING ? building.durability.reaches(0).value_or(0) : 0;
    return falls <= building.ends ? falls : 0;
}

std::optional<int64_t> roomAtBuilding(const LandBuilding& building) {
    int64_t room = 0;
    if (const auto* kind = allianceBuildingltCtrl::findKind(building.bid))
        room = building.isUnderConstruction() ? kind->crew : kind->guards;
    else if (const auto* resource = allianceBuildingltCtrl::findResource(building.bid); resource && building.isUnderConstruction())
        room = resource->crew;
    return room ? std::optional(room) : std::nullopt;
}

// --- What befalls them

const LandBuilding* beginBuilding(Realm& realm, int64_t aid, int64_t bid, int64_t mapId, Tile tile) {
    return put(realm, newLandObject(aid, bid), mapId, tile);
}
const LandBuilding* standBuilding(Realm& realm, int64_t aid, int64_t bid, int64_t mapId, Tile tile) {
    return put(realm, finishedBuilding(newLandObject(aid, bid)), mapId, tile);
}

void finishBuilding(Realm& realm, int64_t id) {
    const LandBuilding* found = findLandBuilding(realm, id);
    if (!found || !found->isUnderConstruction()) return;
    const Marches builders = buildersAt(realm, id);
    LandBuilding& building = realm.of<LandBuilding>(id);
    complete(realm, building);
    if (const auto object = findObject(realm, id)) updateObject(realm, finishedBuilding(*object));
    expectTurn(realm, building);
    tellOfChange(realm, building);
    if (building.isFlag())
        for (const MarchRecord* march : builders) ++realm.of<Territory>(building.aid).flagsBuilt[march->lord];
    for (const MarchRecord* march : builders) sendHome(realm, changeMarch(realm, march->id), MarchEnding::Built);
    if (building.isResource()) {
        if (const auto object = findObject(realm, id)) tellOfFinishedMine(realm, *object);
        postToAlliance(realm, building.aid, MESSAGE_ALLIANCE_BUILD_INFOLIST_REFRESH{});
    } else {
        countMines(realm, building.aid);
    }
}

void followCrew(Realm& realm, int64_t id) {
    const LandBuilding* found = findLandBuilding(realm, id);
    if (!found || !found->isUnderConstruction()) return;
    LandBuilding& building = realm.of<LandBuilding>(id);
    building.work.turn(realm.now(), pointsOfSoldier * double(soldiersIn(buildersAt(realm, id))));
    expectTurn(realm, building);
    tellOfChange(realm, building);
}

void setOnFire(Realm& realm, int64_t id) {
    const LandBuilding* found = findLandBuilding(realm, id);
    if (!found || found->isUnderConstruction() || found->isResource()) return;
    LandBuilding& building = realm.of<LandBuilding>(id);
    building.durability.turn(realm.now(), -burnedInAnHour * double(durabilityOf(building.bid)) / span::hour);
    building.ends = realm.now() + fireLasts;
    enter(realm, building, BURNING);
}

void restoreBuilding(Realm& realm, int64_t id) {
    const LandBuilding* found = findLandBuilding(realm, id);
    if (!found || (found->status != BURNING && found->status != RECOVERING)) return;
    LandBuilding& building = realm.of<LandBuilding>(id);
    building.durability = {double(durabilityOf(building.bid)), 0, realm.now()};
    building.ends = 0;
    enter(realm, building, PERFECT);
}

void destroyBuilding(Realm& realm, int64_t id) {
    const LandBuilding* found = findLandBuilding(realm, id);
    if (!found) return;
    const int64_t aid = found->aid;
    const bool heldLand = !found->isResource(), isClosed = heldLand && !found->isFlag();
    if (isClosed) realm.of<Territory>(aid).closedUntil[found->bid] = realm.now() + TIME_LIMITED_4_HOURS * span::hour;
    removeBuilding(realm, id);
    if (heldLand) surveyLand(realm, aid);
}

void removeBuilding(Realm& realm, int64_t id) {
    const LandBuilding* found = findLandBuilding(realm, id);
    if (!found) return;
    const LandBuilding gone = *found;
    buildingTurns.cancel(realm, id);
    strikeOff(realm, gone);
    realm.drop<LandBuilding>(id);
    removeObject(realm, id);
    tellOfChange(realm, gone);
    postToAlliance(realm, gone.aid, MESSAGE_ALLIANCE_BUILDING_DESTROY{id});
    if (gone.isResource()) postToAlliance(realm, gone.aid, MESSAGE_ALLIANCE_BUILD_INFOLIST_DEMOLISH{gone.bid, gone.bid});
}

void cedeBuilding(Realm& realm, int64_t id, int64_t aid) {
    LandBuilding& building = realm.of<LandBuilding>(id);
    strikeOff(realm, building);
    building.aid = aid;
    enrol(realm, building);
    if (auto object = findObject(realm, id)) object->aid = aid, updateObject(realm, *object);
}

bool bringBuildingTo(Realm& realm, int64_t id, int status) {
    const LandBuilding before = existing(findLandBuilding(realm, id));
    if (status == DESTROY) {
        destroyBuilding(realm, id);
        return true;
    }
    if (status == (before.isResource() ? BUILD : BUILDING)) {
        LandBuilding& building = realm.of<LandBuilding>(id);
        building.work = {0, 0, realm.now()};
        enter(realm, building, status);
        return true;
    }
    finishBuilding(realm, id);
    if (before.isResource()) return status == COMPLETE;
    if (status == PERFECT) restoreBuilding(realm, id);
    if (status == BURNING || status == RECOVERING) setOnFire(realm, id);
    if (status == RECOVERING) {
        LandBuilding& building = realm.of<LandBuilding>(id);
        building.durability.value /= 2;
        recover(realm, building);
    }
    return status == PERFECT || status == BURNING || status == RECOVERING;
}
