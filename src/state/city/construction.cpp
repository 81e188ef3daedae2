#include "state/city/construction.h"

#include <algorithm>

#include "app/constdef/buildDef.h"
#include "app/constdef/constValue.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/constdef/wholeDefine.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/items/possessions.h"
#include "state/queues/queues.h"

namespace {
/// Takes what the work costs in that mode.
void pay(Realm& realm, int mode, const Requirement& needs) {
    std::vector<ItemStack> costs;
    const bool withGold = mode == OPERATE_MODE::GOLD_REPLACE || mode == OPERATE_MODE::IMMEDIATELY;
    for (const auto& resource : needs._retCostRes) costs.push_back({resource.resid, std::min(resource.rescount, resource.curcount)});
    for (const auto* tools : {&needs._retCostTools, &needs._retCostWEs, &needs._retCostItems})
        for (const auto& tool : *tools) costs.push_back({tool.toolid, tool.toolcount});
    if (withGold) costs.push_back({gIDDef::GOLD, mode == OPERATE_MODE::IMMEDIATELY ? needs._immediatelyGold : needs._resToGold});
    std::erase_if(costs, [](const ItemStack& cost) { return cost.count <= 0; });
    spend(realm, costs);
}

/// A building reached a level, or its first one.
void raised(Realm& realm, BuildCell& cell) {
    cell.state = BUILD_STATE::NORMAL;
    if (cell.bid == BUILDID::CASTLE) {
        realm.player<City>().castleRaised = true;
        realm.post(MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP{});
    }
    realm.post(MESSAGE_BUILD_INFO_UPGRADE{});
    realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
}

bool atOnce(int mode) { return mode == OPERATE_MODE::IMMEDIATELY || mode == OPERATE_MODE::FREE; }

/// Gives the work to an idle builder. A check has found one.
void startBuilder(Realm& realm, const BuildCell& cell, int64_t seconds) {
    realm.player<Queues>().start(buildLogic::getIdleBuildQueue()->queueType, seconds, {.bid = cell.bid, .iid = cell.iid});
}

int operationOf(int state) {
    if (state == BUILD_STATE::BUILDING) return BUILD_OPERATE_TYPE::BUILD;
    return state == BUILD_STATE::DEMOLISHING ? BUILD_OPERATE_TYPE::DEMOLISH : BUILD_OPERATE_TYPE::UPGRADE;
}

void postEnd(Realm& realm, int operation, const Queue& queue) {
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{operation, queue.data.bid, queue.data.iid});
    realm.post(MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK{operation, queue.data.bid, queue.data.iid});
}

void removeCell(City& city, int64_t index) {
    std::erase_if(city.cells, [=](const BuildCell& cell) { return cell.index == index; });
}

void workDone(Realm& realm, const Queue& queue, int64_t) {
    City& city = realm.player<City>();
    BuildCell* cell = city.find(queue.data.bid, queue.data.iid);
    if (!cell) return;
    const int operation = operationOf(cell->state);
    if (operation == BUILD_OPERATE_TYPE::DEMOLISH) {
        removeCell(city, cell->index);
        ++city.demolished;
    } else {
        if (operation == BUILD_OPERATE_TYPE::UPGRADE) ++cell->lv;
        raised(realm, *cell);
    }
    postEnd(realm, operation, queue);
}

void workCancelled(Realm& realm, const Queue& queue, int64_t) {
    City& city = realm.player<City>();
    BuildCell* cell = city.find(queue.data.bid, queue.data.iid);
    if (!cell) return;
    const int operation = operationOf(cell->state);
    if (operation != BUILD_OPERATE_TYPE::DEMOLISH) {
        std::vector<ItemStack> back = cityltCtrl::level(cell->bid, cell->lv + (operation == BUILD_OPERATE_TYPE::UPGRADE))->costRes;
        for (ItemStack& stack : back) stack.count = int64_t(double(stack.count) * gConstValue::CANCEL_BUILD_UPGRADE_BACKRES_RATE);
        gain(realm, back);
    }
    if (operation == BUILD_OPERATE_TYPE::BUILD) removeCell(city, cell->index);
    else cell->state = BUILD_STATE::NORMAL;
    postEnd(realm, QUEUE_OPERATE_TYPE::CANCLE, queue);
}
const QueueOwner owner({gQueueTypeDef::free_build_queue, gQueueTypeDef::charge_build_queue}, {workDone, workCancelled});

/// What is accepted: the site looks anew, and the panels go on.
void accept(Realm& realm, const BuildCell& cell) {
    realm.post(MESSAGE_CITY_CELL_CHANGED{cell.index});
    realm.post(MESSAGE_CHEAT_BUILD_SUCCESS{cell.bid});
}
}  // namespace

ErrCode beginBuilding(Realm& realm, int64_t index, int mode, int64_t bid) {
    const Requirement needs = buildLogic::isCanBuild(bid).requirement.value_or(Requirement{});
    if (const ErrCode err = buildLogic::build(index, mode, needs, bid)) return err;
    pay(realm, mode, needs);
    City& city = realm.player<City>();
    const cityltCtrl::Building& building = *cityltCtrl::building(bid);
    int64_t iid = 0;
    if (building.bmaxcount > 1)
        for (iid = 1; city.find(bid, iid);) ++iid;
    BuildCell& cell = city.cells.emplace_back(BuildCell{.index = index, .bid = bid, .iid = iid, .lv = building.initlv, .state = BUILD_STATE::BUILDING});
    if (atOnce(mode)) raised(realm, cell);
    else startBuilder(realm, cell, needs._costtime);
    accept(realm, cell);
    return gErrDef::Err_None;
}

ErrCode beginUpgrade(Realm& realm, int64_t index, int mode, int64_t bid) {
    BuildCell* cell = realm.player<City>().at(index);
    const Requirement needs = cell ? buildLogic::isCanUpgrade(cell->bid, cell->iid).requirement.value_or(Requirement{}) : Requirement{};
    if (const ErrCode err = buildLogic::upgrade(index, mode, needs, bid)) return err;
    pay(realm, mode, needs);
    if (atOnce(mode)) {
        ++cell->lv;
        raised(realm, *cell);
    } else {
        cell->state = BUILD_STATE::UPGRADEING;
        startBuilder(realm, *cell, needs._costtime);
    }
    accept(realm, *cell);
    return gErrDef::Err_None;
}

ErrCode beginDemolition(Realm& realm, int64_t index) {
    BuildCell* cell = realm.player<City>().at(index);
    if (!cell) return gErrDef::Err_BUILD_NOT_FOUND;
    const auto check = buildLogic::isCanDemolish(cell->bid, cell->iid);
    if (check.err) return check.err;
    cell->state = BUILD_STATE::DEMOLISHING;
    startBuilder(realm, *cell, check.requirement._demolishTime);
    realm.post(MESSAGE_CITY_CELL_CHANGED{index});
    return gErrDef::Err_None;
}

void rentBuilder(Realm& realm, int64_t seconds) {
    City& city = realm.player<City>();
    city.builderUntil = std::max(city.builderUntil, realm.now()) + seconds;
    realm.post(MESSAGE_BUILDER_OPEN{});
}
