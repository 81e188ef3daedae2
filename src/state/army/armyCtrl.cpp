#include "state/army/armyCtrl.h"

#include <cmath>
#include <numeric>

#include "base/constants/armyDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/exaltedPrivilegeDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/prices.h"
#include "base/records/heroes.h"
#include "base/records/mainCity.h"
#include "state/army/army.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/army/braveStatue/armorSystemRead.h"
#include "state/army/presetNames.h"
#include "state/army/troopIds.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/commonCheck.h"
#include "state/constantRead.h"
#include "state/heroes/heroes.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/player/lord.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/queues/queues.h"
#include "state/realm/answers.h"
#include "state/realm/existing.h"
#include "state/research/offerCtrls.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/worldMapDefine.h"

namespace gDeed {
constexpr Deed PROMOTE{"promote"};  // a troop: how many rise to the next tier
constexpr Deed PRESET{"preset"};    // the number of a preset that he sets up
constexpr Deed DEFENCE{"defence"};  // the same of a line-up for the wall
}  // namespace gDeed

namespace {
constexpr int defenceSlots = 4;

int64_t sum(const Army::Counts& counts) {
    return std::accumulate(counts.begin(), counts.end(), int64_t{0}, [](int64_t so, const auto& entry) { return so + entry.second; });
}

Army::Counts only(const Army::Counts& counts, bool traps) {
    Army::Counts some;
    for (const auto& [id, count] : counts)
        if (serviceFunctions::isTrapID(id) == traps) some[id] = count;
    return some;
}

/// Its training began, or its soldiers were collected.
void campChanged(Realm& realm, int64_t bid) {
    if (const BuildCell* cell = realm.player<City>().highest(bid)) realm.post(MESSAGE_CITY_CELL_CHANGED{cell->index});
    realm.post(MESSAGE_UI_PANDECT_ARMY{});
}

std::vector<ItemStack> trainingCosts(int64_t bid, ItemId id, int64_t count) {
    const TrainCost cost = armyLogic::getTrainResCast(bid, id);
    const auto& blessing = VeskDGetCtrl<luckyBlessCtrl>();
    const bool isBlessed = blessing.discountFor(gLuckyBlessActivityEffectType::TRAIN_SOLDIERS) > 0;
    std::vector<ItemStack> costs;
    for (const auto& resource : cost._costRes) {
        const auto full = int64_t(std::ceil(resource.rescount * double(count)));
        costs.push_back({resource.resid, isBlessed ? blessing.getResult(full) : full});
    }
    if (cost._costElitePointInfo) costs.push_back({gIDDef::ELITE_POINT, cost._costElitePointInfo->costElitePoint * count});
    return costs;
}

// --- Boosted trainings and promotions hold more soldiers

const ItemUseRule useBoost(gItemEffectDef::SINGLE_TRAIN_ADD_COUNT, [](Realm& realm, ItemId id, int64_t count) -> ErrCode {
    realm.player<Army>().boostedTrainings += backpackltCtrl::getResult(id).at(0).count * count;
    realm.post(MESSAGE_ARMY_TOOL_UPDATE{});
    return gErrDef::Err_None;
});

/// One is used up by what a camp couldn't hold without it.
void spendBoost(Realm& realm, int64_t bid, int64_t count) {
    const auto room = armyLogic::getMaxTrainCount(bid);
    if (!room.add || count <= room.base) return;
    --realm.player<Army>().boostedTrainings;
    realm.post(MESSAGE_ARMY_TOOL_UPDATE{});
}

// --- Training: the soldiers wait in the building until they are collected

void trained(Realm& realm, const Queue& queue, int64_t) {
    TroopCount& waiting = realm.player<Army>().trained[queue.data.bid];
    waiting = {queue.data.armyid, queue.data.armycount};
    countDeed(realm, realm.uid(), gDeed::TRAIN, waiting.id, waiting.num);
    realm.post(MESSAGE_ARMY_INFO_UPDATE{});
}

void trainingCancelled(Realm& realm, const Queue& queue, int64_t) {
    refundHalf(realm, queue, trainingCosts(queue.data.bid, queue.data.armyid, queue.data.armycount));
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{QUEUE_OPERATE_TYPE::CANCLE, queue.data.bid, queue.data.iid});
}
const QueueOwner training({gQueueTypeDef::chariot_plant_queue, gQueueTypeDef::stables_queue, gQueueTypeDef::range_queue,
                           gQueueTypeDef::barracks_queue, gQueueTypeDef::frotress_queue, gQueueTypeDef::elite_queue},
                          {trained, trainingCancelled});

ErrCode train(Realm& realm, int64_t bid, ItemId id, int64_t count, int mode) {
    const cityltCtrl::Building* building = cityltCtrl::building(bid);
    const BuildCell* cell = realm.player<City>().highest(bid);
    if (count < 1 || !building || !cell) return gErrDef::Err_ILLEGAL_PARAMS;
    if (cell->state != BUILD_STATE::NORMAL) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    if (realm.player<Queues>().find(building->queue) || realm.player<Army>().trained.contains(bid)) return gErrDef::Err_QUEUE_BUSY;
    if (!armyLogic::isCanTrain(bid, id) || armyltCtrl::isWarframeArmyID(id) || worldMapDefine::isInWarForbidSoldier(true))
        return gErrDef::Err_PRECOND_NOT_REACH;
    const bool trap = serviceFunctions::isTrapID(id);
    if (count > (trap ? armyLogic::getMaxTrapBuildCount(id) : armyLogic::getMaxTrainCount(bid).total)) return gErrDef::Err_ILLEGAL_PARAMS;
    const int64_t seconds = int64_t(double(count) * armyLogic::getTrainResCast(bid, id)._costTime);
    const std::vector<ItemStack> price = trainingCosts(bid, id, count);
    if (const ErrCode err = payForTroops(realm, mode, price, seconds)) return err;
    if (!trap) spendBoost(realm, bid, count);
    if (mode == OPERATE_MODE::IMMEDIATELY) {
        const PowerChange power(realm);
        changeTroops(realm, realm.uid(), {{id, count}});
        countDeed(realm, realm.uid(), gDeed::TRAIN, id, count);
        realm.post(MESSAGE_ARMY_TRAIN_IMM_BACK{bid});
        realm.post(MESSAGE_MAINCITYVIEW_TRAIN_ARMY_IMMDIATELY_BACK{bid});
        return gErrDef::Err_None;
    }
    realm.player<Queues>().start(building->queue, seconds, {.bid = bid, .iid = cell->iid, .armyid = id, .armycount = count}).due = price;
    campChanged(realm, bid);
    return gErrDef::Err_None;
}

// --- Promotion

void promoted(Realm& realm, const Queue& queue, int64_t) {
    changeTroops(realm, realm.uid(), {{queue.data.armyid, queue.data.count}});  // as which they counted until now
    const PowerChange power(realm);
    changeTroops(realm, realm.uid(), {{queue.data.armyid, -queue.data.count}, {queue.data.toArmyID, queue.data.count}});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY{});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL{});
}

void promotionCancelled(Realm& realm, const Queue& queue, int64_t) {
    changeTroops(realm, realm.uid(), {{queue.data.armyid, queue.data.count}});
    refund(realm, realm.uid(), armyLogic::getPromptResCanBuy(queue.data.armyid, queue.data.toArmyID, queue.data.count),
           gConstValue::CANCEL_ARMYTRAIN_BACKRES_RATE);
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL{});
}
const QueueOwner promotion({gQueueTypeDef::prompt_army}, {promoted, promotionCancelled});
}  // namespace

// --- Counts

int64_t armyCtrl::getArmyCount(ItemId id, int which) const {
    const Army& army = player<Army>();
    if (which == ARMY_OPTYPE::NORMAL_ARMY) return valueIn(army.healthy, id);
    if (which == ARMY_OPTYPE::WOUNDED_ARMY) return valueIn(army.wounded, id);
    return valueIn(wholeArmyOf(realm(), realm().uid()), id);
}

int64_t armyCtrl::getArmyCountByLv(int type, int lv) const {
    int64_t count = 0;
    for (const auto& [id, number] : player<Army>().healthy)
        if (const auto kind = armyltCtrl::getArmyTypeAndLv(id); kind.type == type && kind.level == lv) count += number;
    return count;
}

std::vector<ItemId> armyCtrl::getArmyIDList() const {
    std::vector<ItemId> ids;
    for (const auto& troop : armyltCtrl::troops())
        if (!serviceFunctions::isTrapID(troop.armyID)) ids.push_back(troop.armyID);
    return ids;
}

armyCtrl::Counts armyCtrl::getArmyList() const { return only(player<Army>().healthy, false); }
armyCtrl::Counts armyCtrl::getTrapList() const { return only(player<Army>().healthy, true); }
int64_t armyCtrl::getTotalArmyCount() const { return sum(only(wholeArmyOf(realm(), realm().uid()), false)); }
int64_t armyCtrl::getInnerCityNormalArmy() const { return sum(getArmyList()); }
int64_t armyCtrl::getTrapTotalCount() const { return sum(getTrapList()); }
int64_t armyCtrl::getTotalWoundedArmyCount() const { return sum(player<Army>().wounded); }

double armyCtrl::getTotalArmyCostFood() const { return upkeepOf(realm(), realm().uid()); }

std::optional<TroopCount> armyCtrl::getTrainArmy(int64_t bid) const {
    const auto& trained = player<Army>().trained;
    const auto found = trained.find(bid);
    return found == trained.end() ? std::nullopt : std::optional(found->second);
}

bool armyCtrl::isCanPromote(ItemId id) const {
    return armyLogic::promotionOf(id).has_value() && getArmyCount(id, ARMY_OPTYPE::NORMAL_ARMY) > 0;
}
bool armyCtrl::isCanWearWarframe(ItemId id) const {
    const auto armour = armorSystemRead::getArmorIdByArmyId(id, true);
    return armour && armorSystemRead::isUnlocked(*armour) && commonCheck::isOn("WARFRAME_WEAR");
}

std::map<int, armyCtrl::Kind> armyCtrl::getWarframeInfo(int64_t bid) const {
    std::map<int, Kind> kinds;
    for (const auto& warframe : armorSystemRead::soldiersArmor())
        if (const auto* wearer = armyltCtrl::troop(warframe.wearer); wearer && wearer->barrackID == bid)
            kinds[wearer->armyType] = {armyltCtrl::getArmyTypeAndLv(warframe.troop).level, warframe.troop};
    return kinds;
}

std::map<int, armyCtrl::Kind> armyCtrl::getTrainMaxLvByBid(int64_t bid) const {
    std::map<int, Kind> highest;
    for (const auto& troop : armyLogic::getCanTrainList(bid).list) {
        if (!troop.iscantrain || armyltCtrl::isWarframeArmyID(troop.armyid)) continue;
        highest[existing(armyltCtrl::troop(troop.armyid)).armyType] = {armyltCtrl::getArmyTypeAndLv(troop.armyid).level, troop.armyid};
    }
    return highest;
}

std::optional<armyCtrl::Boost> armyCtrl::getSingleAddInfo() const {
    return Boost{player<Army>().boostedTrainings, constantRead::getConstValue("SINGLE_TRAIN_ADD_COUNT")};
}

// --- Line-ups

int armyCtrl::getArmyCompileCount() const {
    constexpr int usual = ARMY_COMPILE_RANGE::MAX_TYPE, privileged = 6;
    return VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::ARMY_COMPILE_LIMIT) ? privileged : usual;
}

bool armyCtrl::hasArmyCompile(int index) const {
    const auto& kept = player<Army>().presets;
    const auto found = kept.find(index);
    return found != kept.end() && !found->second.troops.empty();
}

std::optional<std::string> armyCtrl::getArmyCompileName(int index) const {
    const auto& names = player<Army>().presetNames;
    const auto found = names.find(index);
    return found == names.end() ? std::nullopt : std::optional(found->second);
}

int armyCtrl::getActiveDefCompile() const { return player<Army>().activeDefence; }

DefencePreset armyCtrl::getDefCompile(int slot) const {
    const auto& defences = player<Army>().defences;
    return valueIn(defences, slot);
}

void armyCtrl::getArmyCompile(int index) {
    request("getArmyCompile", {index}, [=](Realm& realm) -> ErrCode {
        const auto& kept = realm.player<Army>().presets;
        const auto found = kept.find(index);
        if (found == kept.end()) realm.post(MESSAGE_ARMY_TEAMORGANIZE_BACKDATA{index});
        else realm.post(MESSAGE_ARMY_TEAMORGANIZE_BACKDATA{index, found->second.troops, found->second.heroList, found->second.armsList});
        return gErrDef::Err_None;
    });
}

/// It fits into a march of these leaders, who are his.
static ErrCode checkPreset(const Realm& realm, int index, const Preset& preset) {
    if (index < 1 || index > VeskDGetCtrl<armyCtrl>().getArmyCompileCount()) return gErrDef::Err_ILLEGAL_PARAMS;
    for (const auto& [id, count] : preset.troops)
        if (count < 1 || !armyltCtrl::troop(id) || serviceFunctions::isTrapID(id)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkLineUp(realm, realm.uid(), preset.heroList, preset.armsList)) return err;
    const int64_t room = marchCapacityOf(realm, realm.uid(), preset.heroList, preset.armsList);
    return sum(preset.troops) > room ? marchErrors::tooMany : gErrDef::Err_None;
}

void armyCtrl::setArmyCompile(const Counts& troops, int index, const HeroList& heroes, const ArmsInfo& arms) {
    request("setArmyCompile", {index}, [=](Realm& realm) -> ErrCode {
        const Preset preset{troops, heroes, arms};
        const ErrCode err = checkPreset(realm, index, preset);
        if (!err) realm.player<Army>().presets[index] = preset, countDeed(realm, realm.uid(), gDeed::PRESET, index);
        realm.post(MESSAGE_ARMY_TEAMSET_BACK{err, index});
        return toldByItsScreen(err);
    });
}

void armyCtrl::setArmyCompileName(int index, const std::string& name) {
    request("setArmyCompileName", {index}, [=](Realm& realm) -> ErrCode {
        auto& names = realm.player<Army>().presetNames;
        std::vector<std::string> taken;
        for (const auto& [other, given] : names) taken.push_back(given);
        const bool isKnown = 1 <= index && index <= VeskDGetCtrl<armyCtrl>().getArmyCompileCount();
        if (!isKnown || judgePresetName(name, taken) != PresetNameFault::None) return gErrDef::Err_ILLEGAL_PARAMS;
        names[index] = name;
        realm.post(MESSAGE_WALLS_TROOPNAME_CHANGENAME{{index, name}});
        return gErrDef::Err_None;
    });
}

void armyCtrl::setDefendCompileInfo(int slot, const ArmsInfo& arms, const HeroList& heroes) {
    request("setDefendCompileInfo", {slot}, [=](Realm& realm) -> ErrCode {
        if (slot < 1 || slot > defenceSlots) return gErrDef::Err_ILLEGAL_PARAMS;
        if (const ErrCode err = checkLineUp(realm, realm.uid(), heroes, arms)) return err;
        realm.player<Army>().defences[slot] = {heroes, arms};
        realm.player<Army>().activeDefence = slot;
        countDeed(realm, realm.uid(), gDeed::DEFENCE, slot);
        realm.post(MESSAGE_WALLS_DEFEND_COMPILE_UPDATE{});
        realm.post(MESSAGE_SERVER_HERO_SETSINGLEDENFEND{});
        return gErrDef::Err_None;
    });
}

void useDefence(Realm& realm, int slot) {
    realm.player<Army>().activeDefence = slot;
    realm.post(MESSAGE_WALLS_DEFEND_COMPILE_UPDATE{});
    realm.post(MESSAGE_SERVER_HERO_SETLISTDENFEND{});
}

void armyCtrl::activeDefendCompile(int slot) {
    request("activeDefendCompile", {slot}, [=](Realm& realm) -> ErrCode {
        if (slot < 0 || slot > defenceSlots) return gErrDef::Err_ILLEGAL_PARAMS;
        useDefence(realm, slot);
        return gErrDef::Err_None;
    });
}

// --- Requests

void armyCtrl::trainArmyReq(int64_t bid, ItemId id, int64_t count, int mode) {
    request("trainArmyReq", {bid, id, count, mode}, [=](Realm& realm) {
        const ErrCode err = train(realm, bid, id, count, mode);
        if (err) realm.post(MESSAGE_MAINCITYVIEW_BUILD_TRAIN_FAILED{bid});
        return err;
    });
}

void armyCtrl::getTrainArmyReq(int64_t bid) {
    request("getTrainArmyReq", {bid}, [=](Realm& realm) -> ErrCode {
        auto& trained = realm.player<Army>().trained;
        const auto found = trained.find(bid);
        if (found == trained.end()) return gErrDef::Err_QUEUE_NOT_FOUND;
        const PowerChange power(realm);
        const TroopCount troops = found->second;
        trained.erase(found);
        changeTroops(realm, realm.uid(), {{troops.id, troops.num}});
        campChanged(realm, bid);
        return gErrDef::Err_None;
    });
}

void armyCtrl::promoteArmyReq(ItemId id, int64_t count, int mode) {
    request("promoteArmyReq", {id, count, mode}, [=](Realm& realm) -> ErrCode {
        const auto target = armyLogic::promotionOf(id);
        if (!target || worldMapDefine::isInWarForbidSoldier(true)) return gErrDef::Err_PRECOND_NOT_REACH;
        if (count < 1 || count > armyLogic::getMaxPromoteCount(id)) return gErrDef::Err_ILLEGAL_PARAMS;
        if (mode != OPERATE_MODE::IMMEDIATELY && realm.player<Queues>().find(gQueueTypeDef::prompt_army)) return gErrDef::Err_QUEUE_BUSY;
        const int64_t seconds = armyLogic::getPromptTime(id, *target, count);
        if (const ErrCode err = payForTroops(realm, mode, armyLogic::getPromptResCanBuy(id, *target, count), seconds)) return err;
        spendBoost(realm, existing(armyltCtrl::troop(id)).barrackID, count);
        countDeed(realm, realm.uid(), gDeed::PROMOTE, id, count);
        const PowerChange power(realm);
        changeTroops(realm, realm.uid(), {{id, -count}});
        if (mode == OPERATE_MODE::IMMEDIATELY) changeTroops(realm, realm.uid(), {{*target, count}});
        else realm.player<Queues>().start(gQueueTypeDef::prompt_army, seconds, {.armyid = id, .toArmyID = *target, .count = count});
        realm.post(MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY{});
        realm.post(MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL{});
        return gErrDef::Err_None;
    });
}
