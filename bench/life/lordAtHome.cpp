#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/questDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "sensibleLord.h"
#include "state/alliance/allianceHelp.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/hospitals.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/construction.h"
#include "state/city/npcTipClient.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/daily/loginRewardCtrl.h"
#include "state/daily/timeRewardCtrl.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/research/researchRules.h"
#include "state/research/technologies.h"

using namespace gQueueTypeDef;

const City& SensibleLord::city() const { return std::as_const(realm_).read<City>(me_); }

double SensibleLord::yieldOf(int64_t bid) const {
    double yield = 0;
    for (const BuildCell& cell : city().cells)
        if (cell.bid == bid && cell.state != BUILD_STATE::BUILDING) yield += buildLogic::getResOutputHour(bid, cell.lv, cell.iid).total;
    return yield;
}

void SensibleLord::harvest() {
    auto& ctrl = VeskDGetCtrl<cityCtrl>();
    for (const BuildCell& cell : ctrl.getBuildCellList())
        if (buildLogic::getOutBuildIsResBuild(cell.bid) && cell.curres >= 1) ctrl.collectResReq(cell.bid, cell.iid);
    for (const auto& area : cityltCtrl::areas())
        if (!ctrl.isAreaOpen(area.areaid)) ctrl.openGroundReq(area.areaid);
    await();
}

void SensibleLord::takePresents() {
    VeskDGetCtrl<loginRewardCtrl>().receiveReward(1);
    VeskDGetCtrl<timeRewardCtrl>().receiveReward();
    auto& thanks = VeskDGetCtrl<npcTipClient>();
    for (const BuildCell& cell : city().cells)
        if (thanks.isWaiting(cell.bid, cell.lv)) thanks.reqTipReward(cell.bid, cell.lv);
    auto& day = VeskDGetCtrl<everydayTaskCtrl>();
    for (int box = 1; box <= int(day.getGoalArray().size()); ++box) day.sendReceiveNormalMsg(box);
    auto& fountain = VeskDGetCtrl<treviFountainCtrl>();
    for (int64_t wish = fountain.getTreviFountainMultipleTimes(); wish > 0; --wish) fountain.multiple(scarcestResource());
    auto& tasks = VeskDGetCtrl<newPlayerTaskCtrl>();
    const int64_t chapter = tasks.getCurChapterID();
    for (const auto& [task, current, state] : tasks.getTaskList(chapter))
        if (state == gQuestStatus::COMMIT) tasks.getTaskRewardReq(task.id);
    if (tasks.isChapterDone()) tasks.getChapterRewardReq(chapter);
    await();
}

/// What comes first for the next level of that building, maybe of another one; nothing while builders are at it.
std::optional<SensibleLord::Work> SensibleLord::wayTo(int64_t bid) const {
    const BuildCell* cell = city().highest(bid);
    const auto site = cell ? cell->index : buildLogic::freeSite(bid);
    const auto needs = (cell ? buildLogic::isCanUpgrade(bid, cell->iid) : buildLogic::isCanBuild(bid)).requirement;
    if (!site || !needs || (cell && cell->state != BUILD_STATE::NORMAL)) return {};
    bool isReady = true;
    for (const auto& other : needs->_retPreCond)
        if (!other.isreach) {
            isReady = false;
            if (const auto first = wayTo(other.bid)) return first;
        }
    return isReady ? std::optional(Work{bid, *site, !cell, *needs}) : std::nullopt;
}

/// The same for one more of them.
std::optional<SensibleLord::Work> SensibleLord::wayToAnother(int64_t bid) const {
    const auto needs = buildLogic::isCanBuild(bid).requirement;
    const auto site = buildLogic::freeSite(bid);
    if (!site || !needs) return {};
    for (const auto& other : needs->_retPreCond)
        if (!other.isreach) return wayTo(other.bid);
    return Work{bid, *site, true, *needs};
}

/// The same for several of them at that level: the highest below it comes next.
std::optional<SensibleLord::Work> SensibleLord::wayToSeveral(int64_t bid, int64_t level) const {
    const BuildCell* next = nullptr;
    for (const BuildCell& cell : city().cells)
        if (cell.bid == bid && cell.state == BUILD_STATE::NORMAL && cell.lv < level && (!next || next->lv < cell.lv)) next = &cell;
    if (!next) return wayToAnother(bid);
    const auto needs = buildLogic::isCanUpgrade(bid, next->iid).requirement;
    return needs ? std::optional(Work{bid, next->index, false, *needs}) : std::nullopt;
}

/// All that builders could begin if it cost nothing.
std::vector<SensibleLord::Work> SensibleLord::possibleWorks() const {
    std::vector<Work> works;
    const auto add = [&](int64_t bid, int64_t site, bool isNew, const buildLogic::Check& check) {
        if (check.requirement && std::ranges::all_of(check.requirement->_retPreCond, &Requirement::Building::isreach))
            works.push_back({bid, site, isNew, *check.requirement});
    };
    for (const BuildCell& cell : city().cells)
        if (cell.state == BUILD_STATE::NORMAL && buildLogic::isBuildingUnlock(cell.bid, cell.iid))
            add(cell.bid, cell.index, false, buildLogic::isCanUpgrade(cell.bid, cell.iid));
    for (const auto& building : cityltCtrl::buildings())
        if (building.isbuild && std::ranges::count(city().cells, building.bid, &BuildCell::bid) < building.bmaxcount)
            if (const auto site = buildLogic::freeSite(building.bid)) add(building.bid, *site, true, buildLogic::isCanBuild(building.bid));
    return works;
}

/// Those that are missing, if they take no more than half of his gold.
void SensibleLord::buyTools(const Requirement& needs) {
    for (const auto* tools : {&needs._retCostItems, &needs._retCostWEs})
        for (const auto& tool : *tools) {
            const int64_t missing = tool.toolcount - tool.curcount;
            const auto good = shopltCtrl::getShopItemByItemID(tool.toolid);
            if (missing > 0 && good && missing * good->price <= ownCount(gIDDef::GOLD) / 2)
                VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(good->shopItemID, missing);
        }
    await();
}

/// With gold for what is missing, if that takes no more than half of his.
bool SensibleLord::begin(const Work& work) {
    const int64_t gold = work.needs._resToGold + work.needs._toolToGold + work.needs._WEToGold;
    if (gold > (isFollower_ ? 0 : ownCount(gIDDef::GOLD) / 2)) return false;
    const int mode = gold ? OPERATE_MODE::GOLD_REPLACE : OPERATE_MODE::NORMAL;
    return act([&](Realm& realm) { return (work.isNew ? beginBuilding : beginUpgrade)(realm, work.site, mode, work.bid); });
}

/// What his chapter asks for goes first, and then the castle. While that is too dear, cheap works keep the builders busy, best those for
/// his wounded and for what he lacks.
void SensibleLord::build() {
    const bool knowsBuilder = !isFollower_ || isAsked("builder") || city().builderUntil;
    if (knowsBuilder && !VeskDGetCtrl<queueCtrl>().getBuilderStay()) VeskDGetCtrl<cityCtrl>().openChargeQueueReq(1), await();
    const auto lacking = buildLogic::getBuildID(scarcestResource());
    const auto priceOf = [&](const Work& work) {
        const bool isUrgent = work.bid == lacking || work.bid == BUILDID::HOSTPITAL;
        return worthOf(costsOf(work.needs)) * (isUrgent ? 0.1 : buildLogic::getOutBuildIsResBuild(work.bid) ? 0.3 : 1);
    };
    while (buildLogic::getIdleBuildQueue()) {
        auto goal = wayToNext();
        if (goal) buyTools(goal->needs);
        if (goal && unpackFor(costsOf(goal->needs))) goal = wayToNext();
        if (goal && begin(*goal)) continue;
        if (goal) {  // while builders are at it, he saves as much for the next one
            saved_.clear();
            for (const auto& [id, count] : costsOf(goal->needs)) saved_[id] = count;
        }
        if (isFollower_) return;
        std::vector<Work> works = possibleWorks();
        std::erase_if(works, [&](const Work& work) { return !canSpare(costsOf(work.needs)); });
        if (works.empty() || !begin(std::ranges::min(works, {}, priceOf))) return;
    }
}

void SensibleLord::addStars() {
    for (const BuildCell& cell : std::vector(city().cells)) {
        const auto needs = buildLogic::isCanUpgradeStar(cell.bid, cell.iid).requirement;
        if (!needs || !std::ranges::all_of(needs->_retPreStar, &Requirement::Star::isreach)) continue;
        buyTools(*needs);
        act([&](Realm& realm) { return beginStar(realm, cell.index, OPERATE_MODE::NORMAL, cell.bid); });
    }
}

/// The cheapest that is open, in the college and in the hall of war.
void SensibleLord::research() {
    std::map<int64_t, std::pair<double, int64_t>> cheapest;  // by queue: its price and the technology
    for (const auto& technology : technologyltCtrl::technologies()) {
        const int64_t queue = technologyltCtrl::queueType(technology);
        if (!technologyltCtrl::tree(technology.category) || VeskDGetCtrl<queueCtrl>().queryQueue(queue)) continue;
        const auto* next = technologyltCtrl::level(technology.tid, realm_.read<Technologies>(me_).level(technology.tid) + 1);
        if (!next || !canSpare(next->resources) || !meetsRequirements(realm_, technology, *next)) continue;
        const std::pair offer(worthOf(next->resources) + double(next->time), technology.tid);
        if (const auto [best, isFirst] = cheapest.emplace(queue, offer); !isFirst) best->second = std::min(best->second, offer);
    }
    for (const auto& [queue, offer] : cheapest) act([&](Realm& realm) { return beginResearch(realm, offer.second, ResearchPay::Goods); });
}

/// The best soldiers of each camp, as long as his farms feed them.
void SensibleLord::train() {
    auto& army = VeskDGetCtrl<armyCtrl>();
    std::vector<int64_t> camps(std::begin(gSoldierCamps), std::end(gSoldierCamps));
    for (const int64_t other : {BUILDID::FORTRESS, BUILDID::ELITE_PALACE})
        if (isAsked("army", other)) camps.push_back(other);
    for (const int64_t camp : camps) {
        if (army.getTrainArmy(camp)) army.getTrainArmyReq(camp), await();
        if (isFollower_ && !isAsked("army", camp)) continue;
        const auto [kinds, best] = armyLogic::getCanTrainList(camp);
        if (best < 0 || upkeepOf(realm_, me_) > 0.6 * yieldOf(BUILDID::FARM)) continue;
        const ItemId kind = kinds[size_t(best)].armyid;
        int64_t count = armyLogic::getMaxTrainCount(camp).total;
        for (const auto& cost : armyLogic::getTrainResCast(camp, kind)._costRes)
            count = std::min(count, int64_t(double(spareOf(cost.resid)) / 4 / std::max(1., cost.rescount)));
        if (count > 0) army.trainArmyReq(camp, kind, count, OPERATE_MODE::NORMAL), await();
    }
}

/// As many as a quarter of his goods pays for.
void SensibleLord::heal() {
    Army::Counts wounded = realm_.read<Army>(me_).wounded;
    double share = 1;
    for (const ItemStack& cost : healingCostsOf(wounded, false))
        share = std::min(share, double(ownCount(cost.id)) / 4 / double(std::max<int64_t>(1, cost.count)));
    for (auto& [kind, count] : wounded) count = int64_t(std::ceil(double(count) * share));
    VeskDGetCtrl<armyCtrl>().cureWoundedArmyReq(wounded, OPERATE_MODE::NORMAL);
    await();
}

/// With his allies, and whatever fits into the time that is left; speed-ups for any work are the builders'.
void SensibleLord::hurry(int64_t queue) {
    auto& queues = VeskDGetCtrl<queueCtrl>();
    const auto work = queues.queryQueue(queue);
    if (!work) return;
    if (auto& allies = VeskDGetCtrl<allianceHelp>(); allies.getCanBeHelped(queue)) allies.reqAllianceHelp(queue);
    int64_t left = work->remaining() - queueCtrl::getFreeTime(queue);
    const int kind = queueCtrl::getSpeedUpType(queue);
    std::vector<BagItem> items = VeskDGetCtrl<backpackCtrl>().getSpeedUpItemList(kind);
    const auto secondsOf = [](const BagItem& item) { return backpackltCtrl::getResult(item.id).at(0).count; };
    std::ranges::sort(items, std::greater(), secondsOf);
    std::vector<ItemStack> used;
    for (const BagItem& item : items) {
        const bool isForAny = backpackltCtrl::getSpeedUpType(item.id) != kind;
        const int64_t count = std::min(item.count, left / secondsOf(item));
        if (count <= 0 || (isForAny && kind != gAbbrSpeedUpType::BUILD_UPGRADE)) continue;
        used.push_back({item.id, count});
        left -= count * secondsOf(item);
    }
    if (!used.empty()) queues.speedUpQueueReq(queue, SPEEDUP_TYPE::TOOLS, used), await();
    if (const auto rest = queues.queryQueue(queue); rest && queueCtrl::isFree(*rest))
        queues.speedUpQueueReq(queue, SPEEDUP_TYPE::FREE), await();
}
