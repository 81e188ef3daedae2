#include "state/army/armyLogic.h"

#include <cmath>

#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/prices.h"
#include "engine/store/table.h"
#include "state/army/army.h"
#include "state/army/armyltCtrl.h"
#include "state/army/braveStatue/armorSystemRead.h"
#include "state/army/hospitals.h"
#include "state/army/troopIds.h"
#include "state/battle/battle.h"
#include "state/city/buffs.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/raisedGains.h"
#include "state/commonCheck.h"
#include "state/constantRead.h"
#include "state/items/possessions.h"
#include "state/realm/existing.h"
#include "state/research/technologies.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
const City& city() { return Realm::seen().player<City>(); }
const Army& army() { return Realm::seen().player<Army>(); }

/// What all buildings of a kind give together.
int64_t gainOf(int64_t bid, int gain) {
    int64_t sum = 0;
    for (const BuildCell& cell : city().cells)
        if (cell.bid == bid && cell.state != BUILD_STATE::BUILDING)
            if (const auto* level = cityltCtrl::level(bid, cell.lv)) sum += level->gain(gain);
    return sum;
}

int64_t speedUpOf(int64_t bid, int64_t effect) {
    const int64_t ofTraps = bid == BUILDID::FORTRESS ? ownEffect(researchEffect::TRAP_SPEED_BOOST) : 0;
    return gainOf(bid, gBuildGain::TRAIN_SPEED) + gainOf(BUILDID::MILITARY_TENT, gBuildGain::TRAIN_SPEED) + ownEffect(effect) + ofTraps;
}
double speed(int64_t bid, int64_t effect) { return 1 + double(speedUpOf(bid, effect)) / 1000; }

/// What healing one costs beside a share of its training.
struct HealingExtra {
    std::vector<std::pair<int64_t, int64_t>> costRes;
    COLUMNS(costRes)
};
const engine::Table<HealingExtra> healingExtras("healingExtras");

std::vector<armyLogic::Formation> formations(bool elite) {
    std::map<int64_t, int64_t> numbers;
    for (const auto& [id, count] : army().healthy)
        if (const auto* troop = armyltCtrl::troop(id);
            troop && !serviceFunctions::isTrapID(id) && (troop->barrackID == BUILDID::ELITE_PALACE) == elite)
            numbers[troop->barrackID] += count;
    std::vector<armyLogic::Formation> list;
    for (const auto& [bid, number] : numbers) list.push_back({bid, number});
    return list;
}
}  // namespace

armyLogic::TrainList armyLogic::getCanTrainList(int64_t bid) {
    TrainList trains;
    for (const auto& troop : armyltCtrl::troops()) {
        if (troop.barrackID != bid) continue;
        trains.list.push_back({troop.armyID, isCanTrain(bid, troop.armyID), isStarArmy(troop.armyID)});
        if (trains.list.back().iscantrain && !armyltCtrl::isWarframeArmyID(troop.armyID)) trains.highest = int(trains.list.size()) - 1;
    }
    return trains;
}

bool armyLogic::isCanTrain(int64_t bid, ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    const BuildCell* cell = city().highest(bid);
    if (!troop || !cell || troop->barrackID != bid) return false;
    if (armyltCtrl::isWarframeArmyID(id)) return armorSystemRead::isUnlocked(armorSystemRead::getArmorIdByArmyId(id).value_or(0));
    return cell->lv >= troop->barrackLevel && cell->starLv >= troop->starlv;
}

TrainCost armyLogic::getTrainResCast(int64_t bid, ItemId id) {
    TrainCost cost;
    const auto* troop = armyltCtrl::troop(id);
    if (!troop) return cost;
    const double reduced = 1 - double(ownEffect(gBuffEffect::TRAIN_COST_RESOURCE_REDUCE)) / 1000;
    for (const auto& [resource, count] : troop->costRes) cost._costRes.push_back({resource, double(count) * reduced, ownCount(resource)});
    if (troop->useElitePoint) cost._costElitePointInfo = {troop->useElitePoint, ownCount(gIDDef::ELITE_POINT)};
    cost._costTime = troop->trainingTime / speed(bid, gBuffEffect::TRAIN_SPEED_BOOST);
    return cost;
}

/// Tents let every camp train more at once. A boost adds to that, except to the elite and to traps.
armyLogic::Capacity armyLogic::getMaxTrainCount(int64_t bid) {
    const int64_t tents = bid == BUILDID::FORTRESS ? 0 : gainOf(BUILDID::MILITARY_TENT, gBuildGain::TRAIN_COUNT);
    const int64_t base = gainOf(bid, gBuildGain::TRAIN_COUNT) + tents;
    const bool isBoosted = army().boostedTrainings > 0 && bid != BUILDID::FORTRESS && bid != BUILDID::ELITE_PALACE;
    const int64_t add = isBoosted ? constantRead::getConstValue("SINGLE_TRAIN_ADD_COUNT") : 0;
    return {base + add, base, add};
}

int64_t armyLogic::getTrainSpeed(int64_t bid) { return speedUpOf(bid, gBuffEffect::TRAIN_SPEED_BOOST); }

int64_t armyLogic::getMaxTrapBuildCount(ItemId) {
    int64_t traps = 0;
    for (const auto& [id, count] : army().healthy)
        if (serviceFunctions::isTrapID(id)) traps += count;
    return std::clamp<int64_t>(getTotalTrapCapacity().total - traps, 0, getMaxTrainCount(BUILDID::FORTRESS).total);
}

armyLogic::Capacity armyLogic::getTotalTrapCapacity() {
    const int64_t base = gainOf(BUILDID::FORTRESS, gBuildGain::TRAPS),
                  total = raisedGain(Realm::seen(), Realm::seen().uid(), gBuildGain::TRAPS, base);
    return {total, base, total - base};
}

armyLogic::Capacity armyLogic::getHostpitalMaxCapacity() {
    const Beds beds = bedsOf(Realm::seen(), Realm::seen().uid());
    return {beds.all(), beds.base, beds.more};
}

bool armyLogic::hasBedsForAll() { return hospitalOf(Realm::seen(), Realm::seen().uid()) != 0; }

// --- Promotion

std::optional<ItemId> armyLogic::promotionOf(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    if (!troop || serviceFunctions::isTrapID(id)) return {};
    std::optional<ItemId> best;
    for (const Trainable& each : getCanTrainList(troop->barrackID).list)
        if (each.iscantrain && each.armyid > id && !armyltCtrl::isWarframeArmyID(each.armyid) &&
            existing(armyltCtrl::troop(each.armyid)).armyType == troop->armyType)
            best = each.armyid;
    return best;
}

int64_t armyLogic::getMaxPromoteCount(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    const auto found = army().healthy.find(id);
    return troop && found != army().healthy.end() ? std::min(found->second, getMaxTrainCount(troop->barrackID).total) : 0;
}

std::vector<ItemStack> armyLogic::getPromptResCanBuy(ItemId id, ItemId targetId, int64_t count) {
    const auto *from = armyltCtrl::troop(id), *to = armyltCtrl::troop(targetId);
    std::vector<ItemStack> needs;
    if (!from || !to) return needs;
    for (const ItemStack& cost : to->costRes) {
        int64_t paid = 0;
        for (const ItemStack& before : from->costRes)
            if (before.id == cost.id) paid = before.count;
        if (cost.count > paid) needs.push_back({cost.id, (cost.count - paid) * count});
    }
    if (to->useElitePoint > from->useElitePoint) needs.push_back({gIDDef::ELITE_POINT, (to->useElitePoint - from->useElitePoint) * count});
    return needs;
}

int64_t armyLogic::getPromptTime(ItemId id, ItemId targetId, int64_t count) {
    const auto *from = armyltCtrl::troop(id), *to = armyltCtrl::troop(targetId);
    if (!from || !to) return 0;
    return int64_t(
        std::ceil((to->trainingTime - from->trainingTime) * double(count) / speed(to->barrackID, gBuffEffect::TRAIN_SPEED_BOOST)));
}

int64_t armyLogic::getPromptGold(const std::vector<ItemStack>& needs, int64_t seconds) {
    int64_t gold = serviceFunctions::timeConvertToGold(double(seconds), serviceFunctions::GoldWork::Army);
    for (const auto& [id, count] : needs) gold += serviceFunctions::resConvertToGold(id, count - ownCount(id));
    return gold;
}

bool armyLogic::isDismissible(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    if (!troop || serviceFunctions::isTrapID(id)) return troop;
    const TrainList trains = getCanTrainList(troop->barrackID);
    return trains.highest >= 0 && getArmyLV(trains.list[size_t(trains.highest)].armyid) > getArmyLV(id) + 1;
}

// --- Kinds

int armyLogic::getArmyLV(ItemId id) { return serviceFunctions::isTrapID(id % 1000) ? 0 : armyltCtrl::getArmyTypeAndLv(id).level; }
int armyLogic::getTrapLV(ItemId id) { return serviceFunctions::isTrapID(id) ? armyltCtrl::getArmyTypeAndLv(id).level : 0; }
int armyLogic::getArmyTypeByID(ItemId id) { return armyltCtrl::getSoldierType(id); }

bool armyLogic::isStarArmy(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    return troop && troop->starlv > 0;
}

armyLogic::Strength armyLogic::getArmyShowADH(ItemId id) {
    if (!armyltCtrl::isArmyID(id)) return {};
    using namespace gBuffEffect;
    const double attack = armyltCtrl::withSkills(id, ARMY_ATTR::ATTACK), defence = armyltCtrl::withSkills(id, ARMY_ATTR::DEFENSE),
                 life = armyltCtrl::withSkills(id, ARMY_ATTR::LIFE);
    const auto armyClass = serviceFunctions::getArmyTypeByArmyId(id);
    const auto raised = [](double value, int perMille) { return value * (1000 + perMille) / 1000; };
    if (!armyClass) return {raised(attack, ownEffect(TRAP_ATTACK_BOOST)), defence, life};
    const auto bonus = [&](int ofAll, int ofInfantry) { return ownEffect(ofAll) + ownEffect(ofClass(ofInfantry, *armyClass)); };
    return {raised(attack, bonus(TROOP_ATTACK_BOOST, INFANTRY_ATTACK_BOOST)),
            raised(defence, bonus(TROOP_DEFENSE_BOOST, INFANTRY_DEFENSE_BOOST)), raised(life, bonus(TROOP_HP_BOOST, INFANTRY_HP_BOOST))};
}

double armyLogic::getArmyAttrAndSp(ItemId id, std::string_view column) {
    if (column == ARMY_ATTR::COSTFOOD) return std::round(upkeepOf(Realm::seen(), Realm::seen().uid(), {{id, 1}}) * 100) / 100;
    if (column == ARMY_ATTR::FREE_WEIGHT) {
        constexpr int tenths = 10;
        const int64_t boost = gBuffEffect::SOLDIER_LOAD_BOOST;
        return double(battle::loadOf({{id, tenths}}, {{boost, ownEffect(boost)}})) / tenths;
    }
    const bool isTrapAttack = column == ARMY_ATTR::ATTACK && serviceFunctions::isTrapID(id);
    return isTrapAttack ? getArmyShowADH(id).attack : armyltCtrl::withSkills(id, column);
}

// --- Healing

std::vector<ItemStack> armyLogic::getArmyCureCostRes(ItemId id) {
    std::vector<ItemStack> costs;
    if (const auto* troop = armyltCtrl::troop(id))
        for (const auto& [resource, count] : troop->costRes)
            costs.push_back({resource, int64_t(std::ceil(double(count) * gConstValue::UNIT_ARMY_CURE_COSTRES))});
    if (const HealingExtra* extra = healingExtras.find(id))
        for (const auto& [resource, count] : extra->costRes) costs.push_back({resource, count});
    return costs;
}

double armyLogic::getArmyCureTime(ItemId id, bool) {
    const auto* troop = armyltCtrl::troop(id);
    return troop ? troop->trainingTime * gConstValue::UNIT_ARMY_CURE_TIME /
                       (1 + double(ownEffect(gBuffEffect::CURE_SOLDIER_SPEED_BOOST)) / 1000)
                 : 0;
}

double armyLogic::getAtlantisWarArmyCureTime(ItemId id) { return getArmyCureTime(id); }

bool armyLogic::canPayInLegendCrystals() {
    return commonCheck::isOn("LEGENDARY_CRYSTAL") && commonCheck::isOn("WARFRAME_WEAR") && worldMapDefine::isInLegendLord() &&
           !armorSystemRead::getUnlockArmorIDList().empty() && isUnlockWarTechnology();
}

std::map<ItemId, int64_t> armyLogic::cureWoundedArmyResTransfer(std::map<ItemId, int64_t> needs) {
    constexpr int64_t goldOfACrystal = 2;
    int64_t left = ownCount(gIDDef::LEGEND_CRYSTAL), paid = 0;
    for (auto& [id, count] : needs) {
        const int64_t half = count / 2, crystals = serviceFunctions::resConvertToGold(id, half) / goldOfACrystal;
        if (!crystals || !left) continue;
        const int64_t used = std::min(crystals, left);
        count -= half * used / crystals;
        left -= used, paid += used;
    }
    if (paid) needs[gIDDef::LEGEND_CRYSTAL] += paid;
    return needs;
}

bool armyLogic::isUnlockWarTechnology() { return city().levelOf(BUILDID::MIRACLE) > 30; }

bool armyLogic::isArmyQueueType(int64_t type) {
    using namespace gQueueTypeDef;
    return (chariot_plant_queue <= type && type <= elite_queue) || prompt_army == type;
}

std::vector<armyLogic::Formation> armyLogic::getArmyCateCount() { return formations(false); }
std::vector<armyLogic::Formation> armyLogic::getEliteArmyCateCount() { return formations(true); }
