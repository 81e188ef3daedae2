#include "state/city/construction.h"

#include <algorithm>

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "state/army/braveStatue/statueWork.h"
#include "state/city/buildFacts.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/effects.h"
#include "state/player/lord.h"
#include "state/purchases/privilegeGiftCtrl.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/queues/queues.h"
#include "state/realm/existing.h"
#include "state/realm/lasting.h"
#include "state/realm/postOnce.h"

namespace {
/// A building reaches a level, or its first one.
void raise(Realm& realm, BuildCell& cell, int levels) {
    const PowerChange power(realm);
    const cityltCtrl::Level* reached = cityltCtrl::level(cell.bid, cell.lv + levels);
    if (reached) cell.lv += levels;  // a save may be further than the tables go
    cell.state = BUILD_STATE::NORMAL;
    if (reached) gainExperience(realm, realm.uid(), reached->exp);
    if (cell.bid == BUILDID::CASTLE) {
        realm.player<City>().castleRaised = true;
        realm.post(MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP{});
    }
    countDeed(realm, realm.uid(), gDeed::BUILD, cell.bid);
    if (const int64_t gift = privilegeGiftRead::giftFor(cell.bid, cell.lv)) {
        LevelGifts& gifts = realm.player<LevelGifts>();
        const int64_t before = privilegeGiftRead::latestGift(cell.bid, cell.lv - 1);
        if (before && std::ranges::find(gifts.bought, before) == gifts.bought.end()) gifts.left.push_back(before);
        realm.post(MESSAGE_SERVER_LEVEL_GIFT{cell.bid, cell.lv, gift});
    }
    realm.post(MESSAGE_BUILD_INFO_UPGRADE{});
    postOnce<MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE>(realm);
}

bool atOnce(int mode) { return mode == OPERATE_MODE::IMMEDIATELY || mode == OPERATE_MODE::FREE; }

/// Gives the work to an idle builder. A check has found one. What waits for a builder learns that he is busy.
Queue& startBuilder(Realm& realm, const BuildCell& cell, int64_t seconds) {
    postOnce<MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE>(realm);
    return realm.player<Queues>().start(buildLogic::getIdleBuildQueue().value().queueType, seconds, {.bid = cell.bid, .iid = cell.iid});
}

int operationOf(int state) {
    if (state == BUILD_STATE::BUILDING) return BUILD_OPERATE_TYPE::BUILD;
    return state == BUILD_STATE::DEMOLISHING ? BUILD_OPERATE_TYPE::DEMOLISH : BUILD_OPERATE_TYPE::UPGRADE;
}

/// The builder is idle again, also for all other buildings.
void postEnd(Realm& realm, int operation, const Queue& queue) {
    postOnce<MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE>(realm);
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{operation, queue.data.bid, queue.data.iid});
    realm.post(MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK{operation, queue.data.bid, queue.data.iid});
}

void giveBack(Realm& realm, const Queue& queue, const cityltCtrl::Level* level) {
    if (!level) return;
    std::vector<ItemStack> usual = level->costRes;
    for (const auto* goods : {&level->costItems, &level->costWE}) usual.insert(usual.end(), goods->begin(), goods->end());
    refundHalf(realm, queue, std::move(usual));
}

void removeCell(City& city, int64_t index) {
    std::erase_if(city.cells, [=](const BuildCell& cell) { return cell.index == index; });
}

/// The site is free again, also where nothing counted down.
void postFreed(Realm& realm, int64_t index) {
    if (!realm.player<City>().at(index)) realm.post(MESSAGE_CITY_CELL_CHANGED{index});
}

void workDone(Realm& realm, const Queue& queue, int64_t) {
    City& city = realm.player<City>();
    BuildCell* cell = city.find(queue.data.bid, queue.data.iid);
    if (!cell) return;
    const int64_t index = cell->index;
    const int operation = operationOf(cell->state);
    if (operation == BUILD_OPERATE_TYPE::DEMOLISH) {
        const PowerChange power(realm);
        removeCell(city, cell->index);
    } else {
        raise(realm, *cell, operation == BUILD_OPERATE_TYPE::UPGRADE);
    }
    postEnd(realm, operation, queue);
    postFreed(realm, index);
}

void workCancelled(Realm& realm, const Queue& queue, int64_t) {
    City& city = realm.player<City>();
    BuildCell* cell = city.find(queue.data.bid, queue.data.iid);
    if (!cell) return;
    const int64_t index = cell->index;
    const int operation = operationOf(cell->state);
    if (operation != BUILD_OPERATE_TYPE::DEMOLISH) {
        giveBack(realm, queue, cityltCtrl::level(cell->bid, cell->lv + (operation == BUILD_OPERATE_TYPE::UPGRADE)));
    }
    if (operation == BUILD_OPERATE_TYPE::BUILD) removeCell(city, cell->index);
    else cell->state = BUILD_STATE::NORMAL;
    postEnd(realm, QUEUE_OPERATE_TYPE::CANCLE, queue);
    postFreed(realm, index);
}
const QueueOwner owner({gQueueTypeDef::free_build_queue, gQueueTypeDef::charge_build_queue}, {workDone, workCancelled});

// --- Stars

int64_t starQueueFor(Realm& realm, int64_t bid) {
    if (bid == BUILDID::STAR_BRAVE_STATUE) return gQueueTypeDef::glorious_upgrade;
    return gQueueTypeDef::starQueues[realm.player<Queues>().find(gQueueTypeDef::build_star_queue) ? 1 : 0];
}

void raiseStar(Realm& realm, BuildCell& cell) {
    const PowerChange power(realm);
    ++cell.starLv;
    countDeed(realm, realm.uid(), gDeed::STAR, cell.bid);
    cell.stateEx = BUILD_STAR_STATE::NORMAL;
    realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
}

/// Builders may still be at work on the same building: nothing is said of theirs.
void postStarEnd(Realm& realm, const BuildCell& cell) {
    if (cell.bid == BUILDID::STAR_BRAVE_STATUE)
        realm.post(MESSAGE_MAINCITYVIEW_STATUEBRAVE_QUEQUE_CALLBACK{cell.index, cell.bid, cell.iid});
    else realm.post(MESSAGE_MAINCITYVIEW_BUILDSTAR_QUEQUE_CALLBACK{cell.index, cell.bid, cell.iid});
}

void starDone(Realm& realm, const Queue& queue, int64_t) {
    BuildCell* cell = realm.player<City>().find(queue.data.bid, queue.data.iid);
    if (!cell) return;
    raiseStar(realm, *cell);
    postStarEnd(realm, *cell);
}

void starCancelled(Realm& realm, const Queue& queue, int64_t) {
    BuildCell* cell = realm.player<City>().find(queue.data.bid, queue.data.iid);
    if (!cell) return;
    giveBack(realm, queue, cityltCtrl::starLevel(cell->bid, cell->starLv + 1));
    cell->stateEx = BUILD_STAR_STATE::NORMAL;
    postStarEnd(realm, *cell);
}
const QueueOwner stars({gQueueTypeDef::build_star_queue, gQueueTypeDef::build_star_queue_privilege, gQueueTypeDef::glorious_upgrade},
                       {starDone, starCancelled});

/// A damaged save may have lost the queues. What was paid for is done then, since nothing else would free the buildings.
const AtLogin finishLostWork("buildingsWithoutQueue", [](Realm& realm) {
    const std::vector<Queue>& running = realm.read<Queues>(realm.uid()).running;
    const auto isWorkedOn = [&](const BuildCell& cell, std::initializer_list<int64_t> types) {
        return std::ranges::any_of(running, [&](const Queue& queue) {
            return queue.data.bid == cell.bid && queue.data.iid == cell.iid && std::ranges::count(types, queue.qtype);
        });
    };
    using namespace gQueueTypeDef;
    for (const BuildCell& cell : std::vector(realm.read<City>(realm.uid()).cells)) {
        const Queue lost{.data = {.bid = cell.bid, .iid = cell.iid}};
        const bool isBuilt = cell.state >= BUILD_STATE::BUILDING && cell.state <= BUILD_STATE::DEMOLISHING;
        const bool getsStar = cell.stateEx != BUILD_STAR_STATE::NORMAL;
        if (isBuilt && !isWorkedOn(cell, {free_build_queue, charge_build_queue})) workDone(realm, lost, realm.now());
        if (getsStar && !isWorkedOn(cell, {build_star_queue, build_star_queue_privilege, glorious_upgrade}))
            starDone(realm, lost, realm.now());
    }
});

const EffectSource braveStatue([](const Realm& realm, Uid lord, EffectSum& sum) {
    static constexpr std::pair<int64_t, int64_t> effects[] = {{gBuffEffect::TROOP_ATTACK_BOOST, statueBoostPerStar},
                                                              {gBuffEffect::TROOP_DEFENSE_BOOST, statueBoostPerStar},
                                                              {gBuffEffect::TROOP_HP_BOOST, statueBoostPerStar}};
    if (const BuildCell* statue = realm.read<City>(lord).highest(BUILDID::STAR_BRAVE_STATUE))
        sum.add(gBuffSource::BUILD_STAR, effects, statue->starLv);
});

/// What is accepted: the site looks anew, and the panels go on.
void accept(Realm& realm, const BuildCell& cell) {
    realm.post(MESSAGE_CITY_CELL_CHANGED{cell.index});
    realm.post(MESSAGE_CHEAT_BUILD_SUCCESS{cell.bid});
}
}  // namespace

std::vector<ItemStack> costsOf(const Requirement& needs) {
    std::vector<ItemStack> price;
    for (const auto& resource : needs._retCostRes) price.push_back({resource.resid, resource.rescount});
    for (const auto* tools : {&needs._retCostTools, &needs._retCostWEs, &needs._retCostItems})
        for (const auto& tool : *tools) price.push_back({tool.toolid, tool.toolcount});
    return price;
}

void payForWork(Realm& realm, int mode, const Requirement& needs) {
    std::vector<ItemStack> costs;
    for (const auto& resource : needs._retCostRes) costs.push_back({resource.resid, std::min(resource.rescount, resource.curcount)});
    for (const auto* tools : {&needs._retCostTools, &needs._retCostWEs, &needs._retCostItems})
        for (const auto& tool : *tools) costs.push_back({tool.toolid, std::min(tool.toolcount, tool.curcount)});
    for (const auto& badge : needs._retCostWEs) exchangeBadges(realm, realm.uid(), {badge.toolid, badge.toolcount - badge.curcount});
    if (mode == OPERATE_MODE::GOLD_REPLACE) costs.push_back({gIDDef::GOLD, needs._resToGold + needs._toolToGold + needs._WEToGold});
    if (mode == OPERATE_MODE::IMMEDIATELY) costs.push_back({gIDDef::GOLD, needs._immediatelyGold});
    std::erase_if(costs, [](const ItemStack& cost) { return cost.count <= 0; });
    if (!costs.empty()) spend(realm, realm.uid(), costs);
}

ErrCode beginBuilding(Realm& realm, int64_t index, int mode, int64_t bid) {
    const Requirement needs = buildLogic::isCanBuild(bid).requirement.value_or(Requirement{});
    if (const ErrCode err = buildLogic::build(index, mode, needs, bid)) return err;
    payForWork(realm, mode, needs);
    City& city = realm.player<City>();
    const cityltCtrl::Building& building = existing(cityltCtrl::building(bid));
    int64_t iid = 0;
    if (building.bmaxcount > 1)
        for (iid = 1; city.find(bid, iid);) ++iid;
    BuildCell& cell =
        city.cells.emplace_back(BuildCell{.index = index, .bid = bid, .iid = iid, .lv = building.initlv, .state = BUILD_STATE::BUILDING});
    if (atOnce(mode)) raise(realm, cell, 0);
    else startBuilder(realm, cell, needs._costtime).due = costsOf(needs);
    accept(realm, cell);
    return gErrDef::Err_None;
}

ErrCode beginUpgrade(Realm& realm, int64_t index, int mode, int64_t bid) {
    BuildCell* cell = realm.player<City>().at(index);
    const Requirement needs = cell ? buildLogic::isCanUpgrade(cell->bid, cell->iid).requirement.value_or(Requirement{}) : Requirement{};
    if (const ErrCode err = buildLogic::upgrade(index, mode, needs, bid)) return err;
    payForWork(realm, mode, needs);
    if (atOnce(mode)) {
        raise(realm, *cell, 1);
    } else {
        cell->state = BUILD_STATE::UPGRADEING;
        startBuilder(realm, *cell, needs._costtime).due = costsOf(needs);
    }
    accept(realm, *cell);
    return gErrDef::Err_None;
}

ErrCode beginStar(Realm& realm, int64_t index, int mode, int64_t bid) {
    BuildCell* cell = realm.player<City>().at(index);
    const Requirement needs = cell ? buildLogic::isCanUpgradeStar(cell->bid, cell->iid).requirement.value_or(Requirement{}) : Requirement{};
    if (bid == BUILDID::STAR_BRAVE_STATUE && statueWorkOf(realm)) return gErrDef::Err_QUEUE_BUSY;
    if (const ErrCode err = buildLogic::upgradeStar(index, mode, needs, bid)) return err;
    payForWork(realm, mode, needs);
    if (atOnce(mode)) {
        raiseStar(realm, *cell);
    } else {
        cell->stateEx = BUILD_STAR_STATE::UPGRADEING;
        realm.player<Queues>().start(starQueueFor(realm, bid), needs._costtime, {.bid = bid, .iid = cell->iid}).due = costsOf(needs);
    }
    accept(realm, *cell);
    return gErrDef::Err_None;
}

ErrCode beginDemolition(Realm& realm, int64_t index) {
    BuildCell* cell = realm.player<City>().at(index);
    if (!cell) return gErrDef::Err_BUILD_NOT_FOUND;
    const auto check = buildLogic::isCanDemolish(cell->bid, cell->iid);
    if (check.err) return check.err;
    City& city = realm.player<City>();
    city.demolished = city.demolishedToday() + 1;
    city.demolishedOn = realm.now() / 86400;
    cell->state = BUILD_STATE::DEMOLISHING;
    startBuilder(realm, *cell, check.requirement._demolishTime);
    realm.post(MESSAGE_CITY_CELL_CHANGED{index});
    return gErrDef::Err_None;
}

static const ItemUseRule useBuilder(gItemEffectDef::ADD_BUILD_QUEUE, [](Realm& realm, ItemId id, int64_t count) -> ErrCode {
    rentBuilder(realm, backpackltCtrl::getResult(id).at(0).count * count);
    return gErrDef::Err_None;
});

static std::string nameOfBuilder(int64_t) { return i18n("common_text_builderTitle"); }
static const Lasting secondBuilder(
    "builderLeaves",
    +[](const City& city) {
        return std::vector<Temporary>(city.builderUntil > City::builderHasLeft, {nameOfBuilder, 0, city.builderUntil});
    },
    [](Realm& realm, Uid lord) {
        realm.of<City>(lord).builderUntil = City::builderHasLeft;
        return std::vector<Temporary>{{nameOfBuilder}};
    });

void rentBuilder(Realm& realm, int64_t seconds) {
    City& city = realm.player<City>();
    city.builderUntil = std::max(city.builderUntil, realm.now()) + seconds;
    realm.post(MESSAGE_BUILDER_OPEN{});
}

/// Only resting buildings that may stand anywhere in the fields, and only on open ground.
ErrCode exchangeBuildings(Realm& realm, int64_t from, int64_t to) {
    City& city = realm.player<City>();
    BuildCell *first = city.at(from), *second = city.at(to);
    const auto may = [](const BuildCell* cell) {
        const auto* building = cell ? cityltCtrl::building(cell->bid) : nullptr;
        return building && building->isexchange && cell->state == BUILD_STATE::NORMAL;
    };
    const auto field = [&city](int64_t index) {
        if (!std::ranges::count(BUILD_INDEX, index) || !VeskDGetBuildTypeByIndex(index)) return false;
        return std::ranges::none_of(cityltCtrl::areas(), [&](const auto& area) {
            return std::ranges::count(area.sites, index) && !std::ranges::count(city.openAreas, area.areaid);
        });
    };
    if (from == to || !field(from) || !field(to)) return gErrDef::Err_INDEX_NOT_MATCH;
    if (!first) return gErrDef::Err_BUILD_NOT_FOUND;
    if (!may(first) || (second && !may(second))) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    if (!countOf(realm, realm.uid(), buildersCrane)) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    spend(realm, realm.uid(), {{buildersCrane, 1}});
    first->index = to;
    if (second) second->index = from;
    for (const int64_t index : {from, to}) realm.post(MESSAGE_CITY_CELL_CHANGED{index});
    return gErrDef::Err_None;
}
