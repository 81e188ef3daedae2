#include "state/city/buildLogic.h"

#include <algorithm>
#include <cmath>

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/prices.h"
#include "base/text/i18n.h"
#include "state/city/buffCtrl.h"
#include "state/city/buffs.h"
#include "state/city/buildCosts.h"
#include "state/city/buildFacts.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/production.h"
#include "state/constantRead.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/items/possessions.h"
#include "state/masteries/specializationRead.h"
#include "state/player/vip.h"
#include "state/queues/queues.h"
#include "state/realm/existing.h"
#include "state/wars/nebulaActivityCtrl.h"
#include "state/worldMap/marches/limits.h"

namespace {

const City& city() { return Realm::seen().player<City>(); }
const Queues& queues() { return Realm::seen().player<Queues>(); }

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
    std::ranges::copy_if(BUILD_INDEX, std::back_inserter(sites), [=](int index) { return VeskDGetBuildTypeByIndex(index) == buildType; });
    return sites;
}

// --- What a level needs

int starsOf(int64_t bid) {
    int stars = 0;
    for (const BuildCell& cell : city().cells)
        if (cell.bid == bid) stars = std::max(stars, cell.starLv);
    return stars;
}

std::vector<Requirement::Tool> toolsFor(const std::vector<ItemStack>& costs) {
    std::vector<Requirement::Tool> tools;
    for (const auto& [id, count] : costs) tools.push_back({id, count});
    return tools;
}

int64_t afterBoost(int64_t seconds) {
    return int64_t(std::ceil(double(seconds) * 1000 / double(1000 + ownEffect(gBuffEffect::BUILD_SPEED_BOOST))));
}

Requirement requirementOf(const cityltCtrl::Level& level, BuildWork work) {
    Requirement needs;
    for (const auto& [id, count] : level.costRes) needs._retCostRes.push_back({id, count});
    needs._retCostWEs = toolsFor(level.costWE);
    (work == BuildWork::Star ? needs._retCostItems : needs._retCostTools) = toolsFor(level.costItems);
    if (level.nebulatower)
        needs._retPreNebulaTower = {level.nebulatower, VeskDGetCtrl<nebulaActivityCtrl>().getTowerLv() >= level.nebulatower};
    for (const auto& [bid, lv] : level.preCond) needs._retPreCond.push_back({bid, int(lv), city().levelOf(bid) >= lv});
    for (const auto& [bid, star] : level.prestart) needs._retPreStar.push_back({bid, int(star), starsOf(bid) >= star});
    needs._costtime = afterBoost(level.costTime);
    if (work != BuildWork::Star) needs._buildQueueList = busyBuilders(needs._costtime);
    const bool isStatue = level.id / 1000 == BUILDID::STAR_BRAVE_STATUE;
    return priced(std::move(needs), work, offersFor(work, isStatue), edition(), ownCount);
}

bool reached(const auto& needs) {
    return std::ranges::all_of(needs, [](const auto& need) { return need.isreach; });
}

bool isExchangeable(const Requirement::Tool& tool) {
    return canExchangeBadges(Realm::running(), Realm::running().uid(), {tool.toolid, tool.toolcount - tool.curcount});
}

/// What of the needs is missing. `busy` says whether somebody could do the work.
ErrCode checkNeeds(int mode, const Requirement& needs, ErrCode busy, int64_t freeTime) {
    if (!reached(needs._retPreCond)) return gErrDef::Err_PRECOND_NOT_REACH;
    if (needs._retPreNebulaTower && !needs._retPreNebulaTower->isreach) return gErrDef::Err_PRECOND_NOT_REACH;
    if (!reached(needs._retPreStar)) return gErrDef::Err_PER_STAR_NOT_REACH;
    if (mode == OPERATE_MODE::FREE && needs._costtime > freeTime) return gErrDef::Err_QUEUE_FREE_TIME_NOT_REACH;
    const bool withGold = mode == OPERATE_MODE::GOLD_REPLACE || mode == OPERATE_MODE::IMMEDIATELY;
    if (busy && (mode == OPERATE_MODE::NORMAL || mode == OPERATE_MODE::GOLD_REPLACE)) return busy;
    for (const auto* tools : {&needs._retCostTools, &needs._retCostWEs, &needs._retCostItems})
        for (const auto& tool : *tools)
            if (!tool.isreach && !(withGold && isExchangeable(tool))) return gErrDef::Err_TOOLS_NOT_REACH;
    if (!withGold) return reached(needs._retCostRes) ? gErrDef::Err_None : gErrDef::Err_RESOUCH_NOT_REACH;
    const int64_t gold =
        mode == OPERATE_MODE::IMMEDIATELY ? needs._immediatelyGold : needs._resToGold + needs._toolToGold + needs._WEToGold;
    return ownCount(gIDDef::GOLD) < gold ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_None;
}

ErrCode checkPayment(int mode, const Requirement& needs) {
    return checkNeeds(mode, needs, builderFor(needs._costtime), buildLogic::getFreeSpeedUpTime());
}

/// Whether a building may stand there.
ErrCode siteFor(int64_t index, const cityltCtrl::Building& building) {
    const bool outer = building.btype == BUILD_TYPE::OUTER;
    const auto sites = citySites(building.btype);
    if (std::ranges::find(sites, index) == sites.end()) return gErrDef::Err_INDEX_NOT_MATCH;
    for (const cityltCtrl::Area& area : cityltCtrl::areas())
        if (outer && std::ranges::count(area.sites, index) && !std::ranges::count(city().openAreas, area.areaid))
            return gErrDef::Err_GROUND_INDEX_UNLOCK;
    return gErrDef::Err_None;
}

const cityltCtrl::Level* nextLevel(const BuildCell* cell) {
    return cell && existing(cityltCtrl::building(cell->bid)).isupgrade ? cityltCtrl::level(cell->bid, cell->lv + 1) : nullptr;
}
}  // namespace

buildLogic::Check buildLogic::isCanBuild(int64_t bid) {
    const cityltCtrl::Building* building = cityltCtrl::building(bid);
    if (!building || !building->isbuild) return {};
    const Requirement needs = requirementOf(existing(cityltCtrl::level(bid, building->initlv)), BuildWork::Build);
    const bool room = std::ranges::count(city().cells, bid, &BuildCell::bid) < building->bmaxcount;
    return {room && checkPayment(OPERATE_MODE::NORMAL, needs) == gErrDef::Err_None, needs};
}

buildLogic::Check buildLogic::isCanUpgrade(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    const cityltCtrl::Level* next = nextLevel(cell);
    if (!next) return {};
    const Requirement needs = requirementOf(*next, BuildWork::Upgrade);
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

// --- Stars

namespace {
const cityltCtrl::Level* nextStar(const BuildCell* cell) { return cell ? cityltCtrl::starLevel(cell->bid, cell->starLv + 1) : nullptr; }
}  // namespace

buildLogic::Check buildLogic::isCanUpgradeStar(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    const cityltCtrl::Level* next = nextStar(cell);
    if (!next) return {};
    Requirement needs = requirementOf(*next, BuildWork::Star);
    if (bid != BUILDID::STAR_BRAVE_STATUE)
        for (const int64_t type : gQueueTypeDef::starQueues)
            if (const Queue* queue = queues().find(type)) needs._buildStarQueueList.push_back(*queue);
    return {!cell->stateEx && isBuildingStarUnlock(bid, iid) && checkUpgradeStarCond(OPERATE_MODE::NORMAL, needs) == gErrDef::Err_None,
            needs};
}

ErrCode buildLogic::checkUpgradeStarCond(int mode, const Requirement& requirement) {
    return checkNeeds(
        mode, requirement,
        requirement._buildStarQueueList.size() < std::size(gQueueTypeDef::starQueues) ? gErrDef::Err_None : gErrDef::Err_QUEUE_BUSY,
        getFreeStrongTime());
}

ErrCode buildLogic::upgradeStar(int64_t index, int mode, const Requirement& requirement, int64_t bid) {
    const BuildCell* cell = city().at(index);
    if (!cell) return gErrDef::Err_BUILD_NOT_FOUND;
    if (cell->bid != bid) return gErrDef::Err_INDEX_NOT_MATCH;
    if (cell->stateEx != BUILD_STAR_STATE::NORMAL) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    if (!nextStar(cell)) return gErrDef::Err_BUILD_STAR_LEVEL_MAC;
    if (!isBuildingStarUnlock(bid, cell->iid)) return gErrDef::Err_BUILDING_LV_LOCK;
    return checkUpgradeStarCond(mode, requirement);
}

bool buildLogic::isBuildingStarUnlock(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    if (!cell || !cityltCtrl::isOpenStar(bid)) return false;
    return bid == BUILDID::STAR_BRAVE_STATUE ? starsOf(BUILDID::CASTLE) >= CASTLE_STARLV56_LIMITED : cell->lv >= CASTLE_LV90_LIMITED;
}

bool buildLogic::buildStarLvIsFull(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    return cell && !nextStar(cell);
}

double buildLogic::getUpgradeStarCostReducePercent() { return offersFor(BuildWork::Star).technology; }

// --- Masteries

buildLogic::Check buildLogic::isCanMasteryUpgrade(int64_t bid, int lv) {
    if (lv < 1 || lv > specializationRead::getMasteryMaxLv(bid)) return {};
    Requirement needs;
    for (const auto& [id, count] : specializationRead::getCosts(lv)) {
        if (gIDDef::contains(id)) needs._retCostRes.push_back({id, count});
        else needs._retCostTools.push_back({id, count});
    }
    const int building = specializationRead::getCondBuildingLv(bid, lv);
    const int64_t rated = specializationRead::getRatedBuilding(bid);
    needs._retPreCond.push_back({rated, building, city().levelOf(rated) >= building});
    for (const Queue& queue : queues().running) {
        const BuildCell* cell = queue.data.bid == bid ? city().find(bid, queue.data.iid) : nullptr;
        if (cell && cell->state == BUILD_STATE::DEMOLISHING && queue.qtype == getQueueType(bid, cell->iid))
            needs._buildQueueList.push_back(queue);
    }
    if (const Queue* queue = queues().find(gQueueTypeDef::build_mastery)) needs._masteryQueueList.push_back(*queue);
    needs._costtime = getMasteryUpgradeTime(specializationRead::getCondTime(bid, lv));
    needs = priced(std::move(needs), BuildWork::Mastery, offersFor(BuildWork::Mastery), edition(), ownCount);
    return {checkMasteryCond(OPERATE_MODE::NORMAL, needs) == gErrDef::Err_None, needs};
}

ErrCode buildLogic::checkMasteryCond(int mode, const Requirement& requirement) {
    if (!requirement._buildQueueList.empty()) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    return checkNeeds(mode, requirement,
                      requirement._masteryQueueList.empty() ? gErrDef::Err_None : gErrDef::Err_BUILD_MASTERY_IS_UPGRADING,
                      getFreeStrongTime());
}

int64_t buildLogic::getMasteryUpgradeTime(int64_t seconds) {
    return int64_t(std::ceil(double(seconds) * 1000 / double(1000 + ownEffect(gBuffEffect::MASTERY_UPGRADE_SPEED_ADD))));
}

// --- Demolition

bool buildLogic::checkDemolishQueue(int64_t bid) {
    return std::ranges::any_of(city().cells,
                               [=](const BuildCell& cell) { return cell.bid == bid && cell.state == BUILD_STATE::DEMOLISHING; });
}

buildLogic::DemolishCheck buildLogic::isCanDemolish(int64_t bid, int64_t iid) {
    const BuildCell* cell = city().find(bid, iid);
    if (!cell) return {gErrDef::Err_BUILD_NOT_FOUND};
    if (!existing(cityltCtrl::building(bid)).isdemolish) return {gErrDef::Err_BUILD_CANNOT_DEMOLISH};
    if (cell->state != BUILD_STATE::NORMAL || cell->stateEx) return {gErrDef::Err_BUILDSTATE_NOT_NORMAL};
    if (const Queue* mastery = queues().find(gQueueTypeDef::build_mastery); mastery && mastery->data.bid == bid)
        return {gErrDef::Err_BUILD_MASTERY_IS_UPGRADING};
    if (city().demolishedToday() >= City::demolitionsADay) return {gErrDef::Err_DEMOLISH_CANNOT_DEMOLISH};
    const int64_t time =
        int64_t(double(existing(cityltCtrl::level(bid, cell->lv)).costTime) * gConstValue::BUILD_DEMOLISH_TIME_COEFFICIENT);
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

buildLogic::WarLevel buildLogic::isBuildIDWarLv(int64_t bid, int level) {
    return cityltCtrl::isOpenWL(bid) ? isBuildWarLv(level) : WarLevel{};
}
int buildLogic::transformBuildLvToWarLv(int level) { return warLevelOf(level); }
std::string buildLogic::getBuildLvStr(int level) {
    const ShownLevel shown = VeskDGetBuildWarLv(level);
    return shown.isShowWarLv ? i18n("common_text_1948", {{"lv", shown.des}}) : i18n("common_text_420", {{"level", shown.des}});
}

// --- Builders

int64_t buildLogic::getFreeSpeedUpTime(std::optional<int>) {
    return gConstValue::BUILD_FREE_SPEEDUP_TIME + vipFreeTime() + ownEffect(gBuffEffect::INSTANT_BUILD_SPEED_BOOST);
}
int64_t buildLogic::getFreeStrongTime() { return getFreeSpeedUpTime(); }

std::optional<buildLogic::IdleBuilder> buildLogic::getIdleBuildQueue() {
    if (!queues().find(gQueueTypeDef::free_build_queue))
        return IdleBuilder{gQueueTypeDef::free_build_queue, std::numeric_limits<int32_t>::max()};
    const int64_t rented = city().builderUntil - serverTime();
    if (rented <= 0 || queues().find(gQueueTypeDef::charge_build_queue)) return {};
    return IdleBuilder{gQueueTypeDef::charge_build_queue, rented};
}

std::vector<BuildCell> buildLogic::worksWaiting() {
    const auto waitsForNothing = [](const cityltCtrl::Level* next) {
        if (!next) return false;
        const Requirement needs = requirementOf(*next, BuildWork::Upgrade);
        return reached(needs._retPreCond) && reached(needs._retPreStar) && (!needs._retPreNebulaTower || needs._retPreNebulaTower->isreach);
    };
    std::vector<BuildCell> works;
    std::ranges::copy_if(city().cells, std::back_inserter(works), [&](const BuildCell& cell) {
        return cell.state == BUILD_STATE::NORMAL && isBuildingUnlock(cell.bid, cell.iid) && waitsForNothing(nextLevel(&cell));
    });
    for (const cityltCtrl::Building& building : cityltCtrl::buildings())
        if (std::ranges::count(city().cells, building.bid, &BuildCell::bid) < building.bmaxcount && freeSite(building.bid) &&
            waitsForNothing(cityltCtrl::level(building.bid, building.initlv)))
            works.push_back({.bid = building.bid});
    return works;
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
        if (!building.isbuild || building.btype != buildType ||
            std::ranges::count(city().cells, building.bid, &BuildCell::bid) >= building.bmaxcount)
            continue;
        const cityltCtrl::Level& first = existing(cityltCtrl::level(building.bid, building.initlv));
        list.push_back(
            {building.bid, std::ranges::all_of(first.preCond, [](const auto& need) { return city().levelOf(need.first) >= need.second; })});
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

int64_t buildLogic::getOutputEffect(int64_t bid) {
    static constexpr std::pair<int, int> effects[] = {
        {BUILDID::FARM, gBuffEffect::FOOD_OUTPUT_BOOST},
        {BUILDID::SAWMILL, gBuffEffect::WOOD_OUTPUT_BOOST},
        {BUILDID::IRON_MINE, gBuffEffect::IRON_OUTPUT_BOOST},
        {BUILDID::STEEL, gBuffEffect::MITHRIL_OUTPUT_BOOST},
        {BUILDID::CRYSTAL_MINE, gBuffEffect::CRYSTAL_OUTPUT_BOOST},
    };
    for (const auto& [building, effect] : effects)
        if (building == bid) return effect;
    return 0;
}

buildLogic::Total buildLogic::getResOututMaxCount(int64_t bid, int, int64_t iid) { return {roomInField(Realm::seen(), bid, iid)}; }

Output buildLogic::getResOutputHourAddPercent(int64_t bid) {
    const auto share = [effect = getOutputEffect(bid)](std::optional<int> source) {
        const auto& buffs = VeskDGetCtrl<buffCtrl>();
        return (buffs.getBuffEffect(effect, source).value_or(0) +
                buffs.getBuffEffect(gBuffEffect::RESOURCE_OUTPUT_BOOST, source).value_or(0)) /
               1000;
    };
    Output shares;
    shares.tech_count = share(gBuffSource::TECHNOLOGY);
    shares.vip_count = share(gBuffSource::VIP);
    shares.skill_count = share(gBuffSource::SKILL);
    shares.build_count = share(gBuffSource::BUILD_MASTERY) + share(gBuffSource::BUILD_STAR);
    shares.wargem_count = share(gBuffSource::WAR_GEM);
    shares.totaladd = shares.total = share({});
    shares.activity_count =
        shares.total - shares.tech_count - shares.vip_count - shares.skill_count - shares.build_count - shares.wargem_count;
    return shares;
}

Output buildLogic::getResOutputHour(int64_t bid, int lv, int64_t iid) {
    return getResOutputHour(bid, lv, iid, getResOutputHourAddPercent(bid));
}

Output buildLogic::getResOutputHour(int64_t bid, int lv, int64_t iid, const Output& shares) {
    const cityltCtrl::Level* level = cityltCtrl::level(bid, lv);
    const double base = level ? double(level->gain(gBuildGain::OUTPUT)) : 0;
    Output output = shares;
    for (double* part : {&output.totaladd, &output.tech_count, &output.vip_count, &output.skill_count, &output.build_count,
                         &output.wargem_count, &output.activity_count})
        *part *= base;
    const auto boost = VeskDGetCtrl<buffCtrl>().getResourceBoostBuff(getOutputEffect(bid), bid, iid);
    output.baseoutput = base;
    output.add_tool = boost ? 1 + boost->effect / 1000 : 1;
    output.total = (base + output.totaladd) * output.add_tool;
    return output;
}

int64_t buildLogic::getLongHarvestTime() {
    double longest = 0;
    for (const BuildCell& cell : city().cells) {
        if (!getOutBuildIsResBuild(cell.bid) || cell.state != BUILD_STATE::NORMAL) continue;
        const double perHour = getResOutputHour(cell.bid, cell.lv, cell.iid).total,
                     room = double(getResOututMaxCount(cell.bid, cell.lv, cell.iid).total) - withHarvest(Realm::seen(), cell).curres;
        if (perHour > 0) longest = std::max(longest, room / perHour * 3600);
    }
    return int64_t(std::ceil(longest));
}

// --- What else buildings give

static int64_t gainOf(int64_t bid, int gain) {
    const cityltCtrl::Level* level = cityltCtrl::level(bid, city().levelOf(bid));
    return level ? level->gain(gain) : 0;
}

buildLogic::Marches buildLogic::getExpQueueCount() {
    const auto& buffs = VeskDGetCtrl<buffCtrl>();
    Marches marches;
    marches.tech_add = int(buffs.getBuffEffect(cityltCtrl::marchesEffect, gBuffSource::TECHNOLOGY).value_or(0));
    marches.vip_add = int(buffs.getBuffEffect(cityltCtrl::marchesEffect, gBuffSource::VIP).value_or(0));
    marches.total = marchQueuesOf(Realm::seen(), Realm::seen().uid());
    return marches;
}

buildLogic::MarchTroops buildLogic::getExpArmyCount() {
    const int64_t base = gainOf(BUILDID::CASTLE, gBuildGain::MARCH_TROOPS) + gainOf(BUILDID::DRILL_GROUDS, gBuildGain::MARCH_TROOPS);
    const auto raisedBy = [&](int source) {
        return int64_t(double(base) * VeskDGetCtrl<buffCtrl>().getBuffEffect(gBuffEffect::MARCH_LIMIT_BOOST, source).value_or(0) / 1000);
    };
    return {marchCapacityOf(Realm::seen(), Realm::seen().uid()), base + raisedBy(gBuffSource::TECHNOLOGY) + raisedBy(gBuffSource::VIP)};
}

buildLogic::Total buildLogic::getEmbassyReinforcements() { return {embassyRoomOf(Realm::seen(), Realm::seen().uid())}; }
buildLogic::Total buildLogic::getHallofwarCapacity() { return {rallyRoomOf(Realm::seen(), Realm::seen().uid())}; }
buildLogic::Share buildLogic::getMarketRate() { return {double(marketTaxOf(Realm::seen(), Realm::seen().uid())) / 1000}; }
buildLogic::Total buildLogic::getMarketWeight() { return {marketLoadOf(Realm::seen(), Realm::seen().uid())}; }
int64_t buildLogic::getArmorMaxForgNum() { return std::max<int64_t>(1, starsOf(BUILDID::STAR_BRAVE_STATUE) * 10); }

/// A place on the screen: in its middle, just above the panel.
buildLogic::Offset buildLogic::getBuildStarJumpOffset(int64_t index) {
    return VeskDGetBuildTypeByIndex(index) == BUILD_TYPE::OUTER ? Offset{320, 640} : Offset{320, 600};
}

bool buildLogic::checkKingdomLevel(int lv) { return lv <= constantRead::getConstValue("KINGDOM_LEVEL", 10); }
