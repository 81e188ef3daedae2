#include "state/city/cityCtrl.h"

#include <cmath>

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/mainCity.h"
#include "base/records/trade.h"
#include "state/city/buffCtrl.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/construction.h"
#include "state/city/production.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/deeds.h"
#include "state/masteries/masteries.h"
#include "state/masteries/specializationRead.h"
#include "state/queues/queues.h"
#include "state/trade/resourceAid.h"

/// The buff of the item that boosts such a field: gold buys the same.
static int64_t boostBuff(int64_t effect) {
    const auto items = VeskDGetCtrl<buffCtrl>().getBuffItemArray(effect);
    return items.empty() ? 0 : buffltCtrl::getResult(items.front()).value_or(0);
}

std::optional<BuildCell> cityCtrl::getBuildCell(int64_t bid, int64_t iid) const {
    const BuildCell* cell = player<City>().find(bid, iid);
    return cell ? std::optional(withHarvest(realm(), *cell)) : std::nullopt;
}

std::optional<BuildCell> cityCtrl::getBuildCellByIndex(int64_t index) const {
    const BuildCell* cell = player<City>().at(index);
    return cell ? std::optional(withHarvest(realm(), *cell)) : std::nullopt;
}

std::vector<BuildCell> cityCtrl::getBuildCellList(int64_t bid) const {
    std::vector<BuildCell> cells = player<City>().cells;
    if (bid) std::erase_if(cells, [=](const BuildCell& cell) { return cell.bid != bid; });
    for (BuildCell& cell : cells) cell = withHarvest(realm(), cell);
    return cells;
}

cityCtrl::Highest cityCtrl::getBuildMaxLv(int64_t bid) const {
    const BuildCell* cell = player<City>().highest(bid);
    return cell ? Highest{cell->lv, cell->iid} : Highest{};
}

cityCtrl::Highest cityCtrl::getBuildMaxStarLv(int64_t bid) const {
    Highest highest;
    for (const BuildCell& cell : player<City>().cells)
        if (cell.bid == bid && cell.starLv > highest.lv) highest = {cell.starLv, cell.iid};
    return highest;
}

int64_t cityCtrl::getBuildCount(int64_t bid) const { return std::ranges::count(player<City>().cells, bid, &BuildCell::bid); }
int64_t cityCtrl::getResCount(ItemId resource) const { return player<Holdings>().count(resource); }

int64_t cityCtrl::getNormalRes(ItemId resource) const { return getResCount(resource); }
void cityCtrl::sendLeftCanGetResByUid(Uid lord) {
    request("sendLeftCanGetResByUid", {lord}, [=](Realm& realm) -> ErrCode {
        realm.post(MESSAGE_MARKET_REQ_OTHERINFO_BACK{.leftCanGetRes = leftToReceive(realm, lord)});
        return gErrDef::Err_None;
    });
}
int64_t cityCtrl::getDailyResLimit() const { return gConstValue::RES_MAX_EVERYDAY; }
int64_t cityCtrl::getResMaxTotal() const { return gConstValue::RES_MAX_TOTAL; }
int cityCtrl::getDemolishCount() const { return player<City>().demolishedToday(); }
cityCtrl::Place cityCtrl::getCurCityPos() const {
    const Tile tile = tileOf(realm(), realm().uid());
    return {tile.x, tile.y};
}
bool cityCtrl::getCastleUpgradePopStatus() const { return player<City>().castleRaised; }
bool cityCtrl::isAreaOpen(int64_t areaid) const { return std::ranges::count(player<City>().openAreas, areaid); }

void cityCtrl::addBuildReq(int64_t index, int mode, int64_t bid) {
    request("addBuildReq", {index, mode, bid}, [=](Realm& realm) { return beginBuilding(realm, index, mode, bid); });
}

void cityCtrl::upgradeBuildReq(int64_t index, int mode, int64_t bid) {
    request("upgradeBuildReq", {index, mode, bid}, [=](Realm& realm) { return beginUpgrade(realm, index, mode, bid); });
}

void cityCtrl::upgradeBuildStarReq(int64_t index, int mode, int64_t bid) {
    request("upgradeBuildStarReq", {index, mode, bid}, [=](Realm& realm) { return beginStar(realm, index, mode, bid); });
}

void cityCtrl::demolishBuildReq(int64_t index) {
    request("demolishBuildReq", {index}, [=](Realm& realm) { return beginDemolition(realm, index); });
}
void cityCtrl::exchangeBuildReq(int64_t from, int64_t to) {
    request("exchangeBuildReq", {from, to}, [=](Realm& realm) { return exchangeBuildings(realm, from, to); });
}

void cityCtrl::collectResReq(int64_t bid, int64_t iid) {
    request("collectResReq", {bid, iid}, [=](Realm& realm) -> ErrCode {
        BuildCell* cell = realm.player<City>().find(bid, iid);
        const cityltCtrl::Building* building = cityltCtrl::building(bid);
        if (!cell || !building || !building->yields) return gErrDef::Err_BUILD_NOT_FOUND;
        const int64_t room = gConstValue::RES_MAX_TOTAL - countOf(realm, realm.uid(), building->yields);
        if (room <= 0) return gErrDef::Err_RES_TOTAL_MAX;
        const int64_t count = std::min(room, int64_t(withHarvest(realm, *cell).curres));
        if (!count) return gErrDef::Err_RESOUCH_NOT_REACH;
        fillFields(realm);
        cell->curres -= double(count);
        gain(realm, realm.uid(), {{building->yields, count}});
        countDeed(realm, realm.uid(), gDeed::COLLECT, building->yields, count);
        realm.post(MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING{.index = cell->index, .count = count});
        return gErrDef::Err_None;
    });
}

void cityCtrl::speedUpResReq(int64_t bid, int64_t iid, int mode, ItemId item) {
    request("speedUpResReq", {bid, iid, mode, item}, [=](Realm& realm) -> ErrCode {
        const BuildCell* cell = realm.player<City>().find(bid, iid);
        const int64_t effect = buildLogic::getOutputEffect(bid);
        if (!cell || !effect) return gErrDef::Err_BUILD_NOT_FOUND;
        if (realm.player<Buffs>().find(effect, {}, bid, iid)) return gErrDef::Err_RES_BUILD_IS_IN_DOUBLE_BUF;
        Buffs::Running boost;
        boost.effectType = effect;
        boost.source = gBuffSource::CITY;
        boost.bid = bid;
        boost.iid = iid;
        if (mode == BUILD_EXCHANGE_MODE::TOOLS) {
            const auto buff = buffltCtrl::getResult(item);
            if (!buff || buffltCtrl::getEffectType(*buff) != effect) return gErrDef::ERR_ITEM_INVALID;
            if (countOf(realm, realm.uid(), item) < 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
            boost.buffid = *buff;
            spend(realm, realm.uid(), {{item, 1}});
            countDeed(realm, realm.uid(), gDeed::USE_ITEM, item);
        } else {
            const int64_t price = cityltCtrl::getBoostGold(bid, cell->lv, cell->starLv);
            if (countOf(realm, realm.uid(), gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
            boost.buffid = boostBuff(effect);
            spend(realm, realm.uid(), {{gIDDef::GOLD, price}});
        }
        boost.effect = double(buffltCtrl::getEffect(boost.buffid));
        boost.time = buffltCtrl::getTime(boost.buffid);
        startBuff(realm, boost);
        return gErrDef::Err_None;
    });
}

void cityCtrl::openGroundReq(int64_t areaid) {
    request("openGroundReq", {areaid}, [=](Realm& realm) -> ErrCode {
        City& city = realm.player<City>();
        const cityltCtrl::Area* area = cityltCtrl::getOpenGoundInfo(areaid);
        if (!area) return gErrDef::Err_GROUND_AREA_TYPE;
        if (std::ranges::count(city.openAreas, areaid)) return gErrDef::Err_GROUND_AREA_IS_OPEN;
        for (const auto& [bid, lv] : area->preCond)
            if (city.levelOf(bid) < lv) return gErrDef::Err_PRECOND_NOT_REACH;
        for (const auto& [id, count] : area->costRes)
            if (countOf(realm, realm.uid(), id) < count) return gErrDef::Err_RESOUCH_NOT_REACH;
        spend(realm, realm.uid(), area->costRes);
        city.openAreas.push_back(areaid);
        realm.post(MESSAGE_SERVER_MAINCITYVIEW_UNLOCK_AREA_SUCCESS{areaid});
        return gErrDef::Err_None;
    });
}

void cityCtrl::openChargeQueueReq(int64_t count) {
    request("openChargeQueueReq", {count}, [=](Realm& realm) -> ErrCode {
        const int64_t price = count * gConstValue::OPEN_BUILD_CHARGE_QUEUE_GOLD;
        if (count < 1 || count > 1000) return gErrDef::Err_ILLEGAL_PARAMS;
        if (countOf(realm, realm.uid(), gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
        spend(realm, realm.uid(), {{gIDDef::GOLD, price}});
        rentBuilder(realm, count * gConstValue::OPEN_BUILD_CHARGE_QUEUE_TIME);
        return gErrDef::Err_None;
    });
}

void cityCtrl::sendPopCastleLv() {
    Realm::running().perform("sendPopCastleLv", [](Realm& realm) { return realm.player<City>().castleRaised = false, gErrDef::Err_None; });
}

// --- Masteries and drawings

std::optional<Mastery> cityCtrl::getMasteryByMid(int64_t mid) const {
    const auto& known = player<Masteries>().known;
    const auto found = known.find(mid);
    return found == known.end() ? std::nullopt : std::optional(found->second);
}

void cityCtrl::sendReqMasteryUnlock(int64_t mid) {
    request("sendReqMasteryUnlock", {mid}, [=](Realm& realm) { return unlockMastery(realm, mid); });
}
void cityCtrl::sendReqMasteryUpgrade(int64_t mid, int mode) {
    request("sendReqMasteryUpgrade", {mid, mode}, [=](Realm& realm) { return raiseMastery(realm, mid, mode); });
}
void cityCtrl::sendReqMasteryStars(int64_t mid, int64_t buffId) {
    request("sendReqMasteryStars", {mid, buffId}, [=](Realm& realm) { return assignMasteryStar(realm, mid, buffId); });
}
void cityCtrl::sendReqMasteryReset(int64_t mid) {
    request("sendReqMasteryReset", {mid}, [=](Realm& realm) { return resetMastery(realm, mid); });
}

std::optional<DrawingRun> cityCtrl::getDrawingData() const { return player<Masteries>().drawing; }
bool cityCtrl::hasEverDrawn() const { return player<Masteries>().hasDrawn; }
void cityCtrl::sendReqMasteryDrawStart(int64_t seconds, const std::map<ItemId, int64_t>& tools) {
    request("sendReqMasteryDrawStart", {seconds}, [=](Realm& realm) { return startDrawing(realm, seconds, tools); });
}
void cityCtrl::sendReqMasteryDrawReceive() {
    request("sendReqMasteryDrawReceive", {}, [](Realm& realm) { return receiveDrawings(realm); });
}
