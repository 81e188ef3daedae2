#include "state/city/buildLogic.h"

#include <algorithm>

#include "app/common/costs.h"
#include "app/common/playerFacts.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/cityBuildConstDef.h"
#include "app/constdef/constValue.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/constdef/gameIDDef.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/goldPrices.h"
#include "state/items/possessions.h"
#include "state/queues/queues.h"

namespace {
const City& city() { return Realm::running().player<City>(); }
const Queues& queues() { return Realm::running().player<Queues>(); }
int64_t held(ItemId id) { return countOf(Realm::running(), id); }

// --- Builders

constexpr int64_t builders[] = {gQueueTypeDef::free_build_queue, gQueueTypeDef::charge_build_queue};

/// Err_None when a builder could do work of that length.
ErrCode builderFor(int64_t seconds) {
    if (!queues().find(gQueueTypeDef::free_build_queue)) return gErrDef::Err_None;
    if (queues().find(gQueueTypeDef::charge_build_queue)) return gErrDef::Err_QUEUE_BUSY;
    return city().builderUntil - serverTime() < seconds ? gErrDef::Err_CHARGE_QUEUE_TIME_NOT_REACH : gErrDef::Err_None;
}

std::vector<Queue> busyBuilders(int64_t seconds) {
    std::vector<Queue> busy;
    if (builderFor(seconds) == gErrDef::Err_None) return busy;
    for (const int64_t type : builders)
        if (const Queue* queue = queues().find(type)) {
            busy.push_back(*queue);
            if (const BuildCell* cell = city().find(queue->data.bid, queue->data.iid)) busy.back().blv = cell->lv;
        }
    return busy;
}

// --- Sites

/// The sites on which the player may build, the preferred ones first.
std::vector<int64_t> citySites(int buildType) {
    using namespace cityBuildConstDef;
    std::vector<int64_t> sites;
    if (buildType == BUILD_TYPE::INNER) sites.assign(std::begin(preferInnerCityBuildIndex), std::end(preferInnerCityBuildIndex));
    else sites.assign(std::begin(preferOuterCityBuildIndex), std::end(preferOuterCityBuildIndex));
    static constexpr int taken[] = {buildIndexDef::index_Castle, buildIndexDef::index_TurretL, buildIndexDef::index_wall, buildIndexDef::index_TurretR, 1055};
    for (const int index : BUILD_INDEX)
        if (VeskDGetBuildTypeByIndex(index) == buildType && !std::ranges::count(sites, index) && !std::ranges::count(taken, index)) sites.push_back(index);
    return sites;
}

// --- What a level needs

std::vector<Requirement::Tool> toolsFor(const std::vector<ItemStack>& costs) {
    std::vector<Requirement::Tool> tools;
    for (const auto& [id, count] : costs) tools.push_back({id, count, held(id), held(id) >= count});
    return tools;
}

Requirement requirementOf(const cityltCtrl::Level& level) {
    Requirement needs;
    for (const auto& [id, count] : level.costRes) {
        needs._retCostRes.push_back({id, count, held(id), held(id) >= count});
        needs._resToGold += goldForResource(id, count - held(id));
    }
    needs._retCostWEs = toolsFor(level.costWE);
    needs._retCostItems = toolsFor(level.costItems);
    for (const auto& [bid, lv] : level.preCond) needs._retPreCond.push_back({bid, int(lv), city().levelOf(bid) >= lv});
    needs._costtime = level.costTime;
    needs._buildQueueList = busyBuilders(level.costTime);
    needs._immediatelyGold = goldForTime(level.costTime) + needs._resToGold;
    return needs;
}

bool reached(const auto& needs) {
    return std::ranges::all_of(needs, [](const auto& need) { return need.isreach; });
}

ErrCode checkPayment(int mode, const Requirement& needs) {
    if (!reached(needs._retPreCond) || !reached(needs._retPreStar)) return gErrDef::Err_PRECOND_NOT_REACH;
    if (mode == OPERATE_MODE::FREE && needs._costtime > buildLogic::getFreeSpeedUpTime()) return gErrDef::Err_QUEUE_FREE_TIME_NOT_REACH;
    if (mode == OPERATE_MODE::NORMAL || mode == OPERATE_MODE::GOLD_REPLACE)
        if (const ErrCode err = builderFor(needs._costtime)) return err;
    if (!reached(needs._retCostTools) || !reached(needs._retCostWEs) || !reached(needs._retCostItems)) return gErrDef::Err_TOOLS_NOT_REACH;
    const bool withGold = mode == OPERATE_MODE::GOLD_REPLACE || mode == OPERATE_MODE::IMMEDIATELY;
    if (!withGold && !reached(needs._retCostRes)) return gErrDef::Err_RESOUCH_NOT_REACH;
    const int64_t gold = mode == OPERATE_MODE::IMMEDIATELY ? needs._immediatelyGold : needs._resToGold;
    return withGold && held(gIDDef::GOLD) < gold ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_None;
}

/// Whether a building may stand there.
ErrCode siteFor(int64_t index, const cityltCtrl::Building& building) {
    const bool outer = building.btype == BUILD_TYPE::OUTER;
    const auto sites = citySites(building.btype);
    if (std::ranges::find(sites, index) == sites.end()) return gErrDef::Err_INDEX_NOT_MATCH;
    for (const cityltCtrl::Area& area : cityltCtrl::areas())
        if (outer && std::ranges::count(area.sites, index) && !std::ranges::count(city().openAreas, area.areaid)) return gErrDef::Err_GROUND_INDEX_UNLOCK;
    return gErrDef::Err_None;
}

const cityltCtrl::Level* nextLevel(const BuildCell* cell) { return cell ? cityltCtrl::level(cell->bid, cell->lv + 1) : nullptr; }
}  // namespace

buildLogic::Check buildLogic::isCanBuild(int64_t bid) {
    const cityltCtrl::Building* building = cityltCtrl::building(bid);
    if (!building || !building->isbuild) return {};
    const Requirement needs = requirementOf(*cityltCtrl::level(bid, building->initlv));
    const bool room = std::ranges::count(city().cells, bid, &BuildCell::bid) < building->bmaxcount;
    return {room && checkPayment(OPERATE_MODE::NORMAL, needs) == gErrDef::Err_None, needs};
}

buildLogic::Check buildLogic::isCanUpgrade(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    const cityltCtrl::Level* next = nextLevel(cell);
    if (!next) return {};
    const Requirement needs = requirementOf(*next);
    return {cell->state == BUILD_STATE::NORMAL && checkPayment(OPERATE_MODE::NORMAL, needs) == gErrDef::Err_None, needs};
}

ErrCode buildLogic::build(int64_t index, int mode, const Requirement& requirement, int64_t bid) {
    const cityltCtrl::Building* building = cityltCtrl::building(bid);
    if (!building || !building->isbuild) return gErrDef::Err_BUILD_NOT_FOUND;
    if (city().at(index)) return gErrDef::Err_INDEX_HAVE_BUILD;
    if (std::ranges::count(city().cells, bid, &BuildCell::bid) >= building->bmaxcount) return gErrDef::Err_MAX_BUILD;
    if (const ErrCode err = siteFor(index, *building)) return err;
    return checkPayment(mode, requirement);
}

ErrCode buildLogic::upgrade(int64_t index, int mode, const Requirement& requirement, int64_t bid) {
    const BuildCell* cell = city().at(index);
    if (!cell) return gErrDef::Err_BUILD_NOT_FOUND;
    if (cell->bid != bid) return gErrDef::Err_INDEX_NOT_MATCH;
    if (cell->state != BUILD_STATE::NORMAL) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    if (!nextLevel(cell)) return gErrDef::Err_BUILD_LEVEL_MAC;
    if (!isBuildingUnlock(bid, cell->iid)) return gErrDef::Err_BUILDING_LV_LOCK;
    return checkPayment(mode, requirement);
}

buildLogic::DemolishCheck buildLogic::isCanDemolish(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    if (!cell) return {gErrDef::Err_BUILD_NOT_FOUND};
    if (!cityltCtrl::building(bid)->isdemolish) return {gErrDef::Err_BUILD_CANNOT_DEMOLISH};
    if (cell->state != BUILD_STATE::NORMAL) return {gErrDef::Err_BUILDSTATE_NOT_NORMAL};
    const int64_t time = int64_t(double(cityltCtrl::level(bid, cell->lv)->costTime) * gConstValue::BUILD_DEMOLISH_TIME_COEFFICIENT);
    return {builderFor(time), {._demolishTime = time}};
}

// --- Levels

bool buildLogic::isBuildingUnlock(int64_t bid, int64_t) {
    const cityltCtrl::Building* building = cityltCtrl::building(bid);
    return building && city().levelOf(BUILDID::CASTLE) >= building->opens;
}

bool buildLogic::buildLvIsFull(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    return cell && !nextLevel(cell);
}

bool buildLogic::isShowUpgrade(int64_t bid, int64_t iid) { return isBuildingUnlock(bid, iid) && isCanUpgrade(bid, iid).ok; }

buildLogic::WarLevel buildLogic::isBuildWarLv(int level) {
    if (level <= CASTLE_MAXLV_NOWAR) return {};
    return {true, transformBuildLvToWarLv(level), double(level % 10) / 10};
}

buildLogic::WarLevel buildLogic::isBuildIDWarLv(int64_t bid, int level) { return cityltCtrl::isOpenWL(bid) ? isBuildWarLv(level) : WarLevel{}; }
int buildLogic::transformBuildLvToWarLv(int level) { return std::max(0, (level - CASTLE_MAXLV_NOWAR) / 10); }
std::string buildLogic::getBuildLvStr(int level) { return VeskDGetBuildWarLv(level).des; }

// --- Builders

int64_t buildLogic::getFreeSpeedUpTime(std::optional<int>) { return gConstValue::BUILD_FREE_SPEEDUP_TIME; }
int64_t buildLogic::getFreeStrongTime() { return gConstValue::BUILD_FREE_SPEEDUP_TIME; }

std::optional<buildLogic::IdleBuilder> buildLogic::getIdleBuildQueue() {
    if (!queues().find(gQueueTypeDef::free_build_queue)) return IdleBuilder{gQueueTypeDef::free_build_queue, std::numeric_limits<int32_t>::max()};
    const int64_t rented = city().builderUntil - serverTime();
    if (rented <= 0 || queues().find(gQueueTypeDef::charge_build_queue)) return {};
    return IdleBuilder{gQueueTypeDef::charge_build_queue, rented};
}

std::optional<int64_t> buildLogic::getQueueType(int64_t bid, int64_t iid) {
    for (const int64_t type : builders)
        if (const Queue* queue = queues().find(type); queue && queue->data.bid == bid && queue->data.iid == iid) return type;
    return {};
}

// --- Building sites

std::vector<buildLogic::Buildable> buildLogic::getCanBuildList(int buildType) {
    std::vector<Buildable> list;
    for (const cityltCtrl::Building& building : cityltCtrl::buildings()) {
        if (!building.isbuild || building.btype != buildType || std::ranges::count(city().cells, building.bid, &BuildCell::bid) >= building.bmaxcount) continue;
        const cityltCtrl::Level* first = cityltCtrl::level(building.bid, building.initlv);
        list.push_back({building.bid, std::ranges::all_of(first->preCond, [](const auto& need) { return city().levelOf(need.first) >= need.second; })});
    }
    std::ranges::stable_partition(list, &Buildable::iscanbuild);
    return list;
}

std::optional<int64_t> buildLogic::freeSite(int64_t bid) {
    const cityltCtrl::Building* building = cityltCtrl::building(bid);
    if (!building || !building->isbuild) return {};
    for (const int64_t index : citySites(building->btype))
        if (!city().at(index) && siteFor(index, *building) == gErrDef::Err_None) return index;
    return {};
}

// --- Produce

bool buildLogic::getOutBuildIsResBuild(int64_t bid) {
    const cityltCtrl::Building* building = cityltCtrl::building(bid);
    return building && building->yields;
}

std::optional<int64_t> buildLogic::getBuildID(ItemId resource) {
    for (const cityltCtrl::Building& building : cityltCtrl::buildings())
        if (building.yields == resource) return building.bid;
    return {};
}

int64_t buildLogic::getResOututMaxCount(int64_t bid, int lv, int64_t) {
    const cityltCtrl::Level* level = cityltCtrl::level(bid, lv);
    return level ? level->gain(gBuildGain::CAPACITY) : 0;
}

Output buildLogic::getResOutputHour(int64_t bid, int lv, int64_t) {
    const cityltCtrl::Level* level = cityltCtrl::level(bid, lv);
    Output output;
    output.baseoutput = output.total = level ? double(level->gain(gBuildGain::OUTPUT)) : 0;
    return output;
}
