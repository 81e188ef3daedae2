// What kingdomMapCtrl answers and asks about marches.
#include "base/constants/errDef.h"
#include "base/lists.h"
#include "state/alliance/territory/describing.h"
#include "state/alliance/territory/warehouse.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/realm/answers.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/marches/raids.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gErrDef;
using namespace gMapObjTypeDef;
using Stage = MarchRecord::Stage;

const MarchRecord* kingdomMapCtrl::getMarch(int64_t id) const { return findMarch(realm(), id); }
Marches kingdomMapCtrl::getOwnMarches() const { return marchesOf(realm(), realm().uid()); }
Marches kingdomMapCtrl::getRallyMembers(int64_t leaderId) const { return membersOfRally(realm(), leaderId); }

Marches kingdomMapCtrl::getMovingMarches(int64_t mapId, TileArea area) const {
    return marchesThat(realm(),
                       [&](const MarchRecord& march) { return march.isMoving() && march.goal.mapId == mapId && march.way.crosses(area); });
}

const MarchRecord* kingdomMapCtrl::getOwnMarchAt(int64_t objectId) const {
    const Marches there = marchesAt(realm(), objectId);
    const auto* own = findIn(there, realm().uid(), &MarchRecord::lord);
    return own ? *own : nullptr;
}

kingdomMapCtrl::Side kingdomMapCtrl::getSideOf(const MarchRecord& march) const {
    const Side side = getSideOf(MapObject{.holder = march.lord});
    if (side != Side::Other || march.stage == Stage::Back || !attacks(march) || whyInVain(realm(), march)) return side;
    return isOnSideOf(realm(), realm().uid(), goalOf(realm(), march)) ? Side::Hostile : side;
}

std::optional<March> kingdomMapCtrl::getQueue(int64_t id) const {
    const MarchRecord* march = getMarch(id);
    return march ? std::optional(marchViewOf(realm(), *march)) : std::nullopt;
}
std::vector<March> kingdomMapCtrl::getSlaveQueueMap(int64_t leaderId) const { return marchViewsOf(realm(), getRallyMembers(leaderId)); }

int kingdomMapCtrl::isHasQueue() const { return int(getOwnMarches().size()); }
bool kingdomMapCtrl::isHasMassQueue() const { return leadsAnyRally(realm(), realm().uid()); }
bool kingdomMapCtrl::hasQueue2AllianceBuild(int64_t iid) const {
    return hasMarchOut(realm(), realm().uid(),
                       [=](const MarchRecord& march) { return march.goal.type == mapObjTypeSuperResource && march.goal.iid == iid; });
}
bool kingdomMapCtrl::hasArmyHelpQueue2Player(Uid lord) const { return hasArmyHelpQueue2Object(cityObjectOf(realm(), lord).id); }
bool kingdomMapCtrl::hasArmyHelpQueue2Object(int64_t instanceID) const {
    return checkNotThere(realm(), realm().uid(), {.id = instanceID}) != Err_None;
}

QueueRoot& kingdomMapCtrl::getQueueRootByWar(bool isWar) const { return QueueRoot::at(isWar || worldMapDefine::isInRadiance()); }
bool kingdomMapCtrl::isHasWarHallQueues(int64_t id) const { return getQueueRootByWar().isHasWarHallQueues(id); }
WatchTower& kingdomMapCtrl::getWatchTowerQueue() const { return WatchTower::ofPlayer(); }
int kingdomMapCtrl::getHallWarCount() const { return int(getQueueRootByWar().getAllWarHallQueue().size()); }

// --- Before he sends one

MarchOrder kingdomMapCtrl::getOrderFor(const DispatchOrder& order) const {
    const auto named = order.instanceID > 0 ? getObject(order.instanceID) : std::nullopt;
    const auto goal = named ? named : getObjectAt(worldMapDefine::ownMapId(), order.toPoint);
    const bool isMeant = goal && (!order.instanceType || goal->type == order.instanceType);
    return {.purpose = order.dispatchType,
            .goal = isMeant ? goal->id : 0,
            .rally = order.otherData.massId,
            .resources = order.otherData.resourceList,
            .terms = order.terms};
}

MarchPlan kingdomMapCtrl::getMarchPlan(const MarchOrder& order) const { return planMarch(realm(), realm().uid(), order); }

kingdomMapCtrl::MarchFigures kingdomMapCtrl::getMarchFigures(const MarchOrder& order, const MapObject& goal) const {
    const Uid lord = realm().uid();
    const MarchBonus bonus(realm(), lord, order.heroes, order.arms);
    const Errand::Rules* errand = Errand::of(order.purpose, goal);
    const int64_t seconds = secondsTo(realm(), lord, order, goal);
    MarchWork work = errand ? errand->workFrom(realm(), realm().now() + seconds, goal, order.troops, bonus) : MarchWork();
    work.yield.count -= landTaxOn(realm(), goal, work.yield);
    return {marchCapacityOf(realm(), lord, order.heroes, order.arms), bonus.loadOf(order.troops), seconds, work.yield, work.seconds};
}

Prospect kingdomMapCtrl::getProspect(const MarchOrder& order) const { return prospectOf(realm(), realm().uid(), order); }

int64_t kingdomMapCtrl::getArmyMoveTime(int objType, int dispatchType, const MarchTroops& army, Tile point) const {
    const MapObject goal = getObjectAt(worldMapDefine::ownMapId(), point).value_or(MapObject{.x = point.x, .y = point.y, .type = objType});
    return getMarchFigures({.purpose = dispatchType, .troops = army}, goal).seconds;
}

ErrCode kingdomMapCtrl::checkRecall(const MarchRecord& march) const { return ::checkRecall(realm(), realm().uid(), march); }
ErrCode kingdomMapCtrl::checkMarchItem(const MarchRecord& march, ItemId item) const {
    return ::checkMarchItem(realm(), realm().uid(), march, item);
}

// --- Requests

std::vector<CityRaid> kingdomMapCtrl::getUnreadRaids() const { return player<CityRaids>().unread; }
void kingdomMapCtrl::markRaidsRead() {
    Realm::running().perform("markRaidsRead", [](Realm& realm) -> ErrCode {
        realm.player<CityRaids>().unread.clear();
        return Err_None;
    });
}

void kingdomMapCtrl::reqDispatch(const MarchOrder& order) {
    request("reqDispatch", {order.purpose, order.goal}, [=](Realm& realm) {
        int64_t id = 0;
        const ErrCode err = startMarch(realm, realm.uid(), order, &id);
        if (!err) realm.post(MESSAGE_WORLD_MAP_MARCH_SENT{id});
        return err;
    });
}

void kingdomMapCtrl::reqBackQueueById(int64_t id) {
    request("reqBackQueueById", {id}, [=](Realm& realm) { return recallMarch(realm, realm.uid(), id); });
}

/// Marches that have left meanwhile are passed over.
void kingdomMapCtrl::reqBackAllQueue(const std::vector<int64_t>& ids) {
    request("reqBackAllQueue", ids, [=](Realm& realm) -> ErrCode {
        for (const int64_t id : ids) {
            const MarchRecord* march = findMarch(realm, id);
            if (const ErrCode err = march ? ::checkRecall(realm, realm.uid(), *march) : 0; err && err != marchErrors::marchGone) return err;
        }
        for (const int64_t id : ids) recallMarch(realm, realm.uid(), id);
        return Err_None;
    });
}

void kingdomMapCtrl::reqUseMarchItem(int64_t id, ItemId item, bool buys) {
    request("reqUseMarchItem", {id, item}, [=](Realm& realm) { return useMarchItem(realm, realm.uid(), id, item, buys); });
}

void kingdomMapCtrl::reqSetQueueForbidSpeed(int64_t id, bool forbid) {
    request("reqSetQueueForbidSpeed", {id, forbid}, [=](Realm& realm) { return forbidSpeedUps(realm, realm.uid(), id, forbid); });
}

void kingdomMapCtrl::reqQueueWatchTowerData(const std::vector<int64_t>& ids) {
    request("reqQueueWatchTowerData", ids, [=](Realm& realm) {
        for (const int64_t id : ids) {
            const March* march = WatchTower::ofPlayer().getWatchTowerData(id);
            realm.post(MESSAGE_SERVER_WATCHTOWER_DETAILBACK{march ? std::optional(*march) : std::nullopt});
        }
        return Err_None;
    });
}

void kingdomMapCtrl::reqArmyHelpNum(Uid lord, int64_t instanceID) {
    request("reqArmyHelpNum", {lord, instanceID}, [=](Realm& realm) {
        auto goal = instanceID > 0 ? findObject(realm, instanceID) : std::nullopt;
        if (!goal && isLord(realm, lord)) goal = cityObjectOf(realm, lord);
        const ErrCode err = !goal                                                  ? marchErrors::goalGone
                            : !mayReinforce(realm, realm.uid(), *goal)             ? marchErrors::notAllied
                            : goal->mapId != cityPlaceOf(realm, realm.uid()).mapId ? Err_NOT_IN_THIS_KINGDOM
                                                                                   : Err_None;
        if (err) return realm.post(MESSAGE_WORLD_MAP_ARMYHELP_REQDATA{err, {}, lord}), toldByItsScreen(err);
        using namespace worldMapDefine;
        const auto* errand = Errand::of(goal->isCity() ? worldMapTipButtonType_shibingYuabzhu : worldMapTipButtonType_xiefang, *goal);
        const int64_t room = errand && errand->room ? errand->room(realm, *goal) : std::numeric_limits<int32_t>::max();
        realm.post(MESSAGE_WORLD_MAP_ARMYHELP_REQDATA{
            Err_None, HelpRoom{soldiersIn(helpersOf(realm, goal->id)), room, goal->x, goal->y, goal->id}, lord});
        return Err_None;
    });
}

void kingdomMapCtrl::reqArmyHelpList() {
    request("reqArmyHelpList", {}, [](Realm& realm) {
        realm.post(MESSAGE_REINFORCEMENTS_ADD{marchViewsOf(realm, marchesAt(realm, cityObjectOf(realm, realm.uid()).id))});
        return Err_None;
    });
}

/// Describes troops of the player's side.
static std::optional<MapBuilding> describeTroopsAt(const Realm& realm, int64_t id) {
    const auto object = findObject(realm, id);
    if (!object || !isOnSideOf(realm, realm.uid(), *object)) return {};
    const Marches guards = marchesAt(realm, id);
    MapBuilding building{.id = id, .guardArmyTotalNum = soldiersIn(guards), .guards = marchViewsOf(realm, guards)};
    const LandBuilding* standing = findLandBuilding(realm, id);
    if (!standing) return building;
    building.guardArmyCapacity = roomAtBuilding(*standing).value_or(0);
    if (const auto work = describeBuilding(realm, *standing).buildingData) {
        building.totalPoint = work->totalPoint, building.surplusPoint = work->surplusPoint;
        building.buildSpeed = work->buildSpeed, building.buildFinishTime = work->buildFinishTime;
    }
    return building;
}

std::optional<MapBuilding> kingdomMapCtrl::getMapBuilding(int64_t id) const { return describeTroopsAt(realm(), id); }

void kingdomMapCtrl::reqMapObjInfo(int x, int y, int64_t id, int64_t kingdomId) {
    request("reqMapObjInfo", {x, y, id, kingdomId}, [=](Realm& realm) {
        const auto building = objectAt(realm, kingdomId, {x, y});
        if (!building || building->id != id) return realm.post(MESSAGE_SERVER_WORLD_MAP_REQUEST_OBJECT_INFO{}), Err_None;
        if (!isOnSideOf(realm, realm.uid(), *building)) return marchErrors::notAllied;
        realm.post(MESSAGE_SERVER_WORLD_MAP_REQUEST_OBJECT_INFO{describeTroopsAt(realm, id)});
        return Err_None;
    });
}
