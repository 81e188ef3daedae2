#include "state/queues/queueCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/prices.h"
#include "state/alliance/allianceHelp.h"
#include "state/army/armyLogic.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/queues/queues.h"
#include "state/research/technologyCtrl.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/worldMap/worldMapDefine.h"

std::optional<Queue> queueCtrl::queryQueue(int64_t type) const {
    const Queue* queue = player<Queues>().find(type);
    return queue ? std::optional(*queue) : std::nullopt;
}
double queueCtrl::secondsLeft(int64_t type) const {
    const Queue* queue = player<Queues>().find(type);
    return queue ? double(std::max<int64_t>(0, queue->remaining())) : 0;
}
int64_t queueCtrl::getBuilderStay() const { return std::max<int64_t>(0, player<City>().builderUntil - serverTime()); }

bool queueCtrl::isNeedReqHelp(int64_t type) const { return VeskDGetCtrl<allianceHelp>().getCanBeHelped(type); }

bool queueCtrl::isHospitalQueue(int64_t type) {
    using namespace gQueueTypeDef;
    return type == hostpital_queue || type == radiance_war_hostpital_queue || type == atlantis_war_hostpital_queue ||
           type == nebula_war_hostpital_queue || type == war_hospital_queue;
}

bool queueCtrl::isTooLate(const Queue& queue, int64_t saved) {
    const bool isForWar = isHospitalQueue(queue.qtype) && !queue.data.bid;
    return isForWar && worldMapDefine::isFoughtOut(double(std::max<int64_t>(0, queue.remaining() - saved)));
}

int queueCtrl::getSpeedUpType(int64_t type) {
    using namespace gQueueTypeDef;
    static const std::pair<std::vector<int64_t>, int> families[] = {
        {{free_build_queue, charge_build_queue, build_star_queue, build_star_queue_privilege, glorious_upgrade},
         gAbbrSpeedUpType::BUILD_UPGRADE},
        {{hostpital_queue, war_hospital_queue}, gAbbrSpeedUpType::CURE},
        {{radiance_war_hostpital_queue}, gAbbrSpeedUpType::CURE_WAR},
        {{atlantis_war_hostpital_queue}, gAbbrSpeedUpType::ATLANTIS_WAR_CURE},
        {{nebula_war_hostpital_queue}, gAbbrSpeedUpType::NEBULA_WAR_CURE},
        {{chariot_plant_queue, stables_queue, range_queue, barracks_queue, elite_queue}, gAbbrSpeedUpType::TRAIN_TROOP},
        {{frotress_queue}, gAbbrSpeedUpType::BUILD_TRAP},
        {{technology_upgrade_queue, war_tech_research, nebula_palace_technology}, gAbbrSpeedUpType::TECH},
        {{build_mastery}, gAbbrSpeedUpType::MASTERY_UPGRADE},
        {{miraculous_weapon_unlock}, gAbbrSpeedUpType::GENERAL},
        {{endless_treasure_queue}, gAbbrSpeedUpType::ENDLESS_TREASURE},
        {{armor_forging}, gAbbrSpeedUpType::WARFRAME_FORG},
        {{craft_study}, gAbbrSpeedUpType::CRAFT_STUDY},
    };
    for (const auto& [types, family] : families)
        if (std::ranges::count(types, type)) return family;
    return prompt_army == type ? gAbbrSpeedUpType::TRAIN_TROOP : 0;
}

bool queueCtrl::shortens(int items, int work) {
    using namespace gAbbrSpeedUpType;
    return items && work && (items == work || (items == GENERAL && work != ENDLESS_TREASURE));
}

std::optional<Queue> queueCtrl::longestWorkFor(int items) const {
    std::optional<Queue> longest;
    for (const Queue& queue : player<Queues>().running)
        if (shortens(items, getSpeedUpType(queue.qtype)) && (!longest || queue.remaining() > longest->remaining())) longest = queue;
    return longest;
}

static const IdleRule nothingRuns([](const Realm& realm, Uid lord, ItemId id) -> ErrCode {
    const int items = backpackltCtrl::getSpeedUpType(id);
    const auto isShortened = [=](const Queue& queue) { return queueCtrl::shortens(items, queueCtrl::getSpeedUpType(queue.qtype)); };
    const bool helps = !items || std::ranges::any_of(realm.read<Queues>(lord).running, isShortened);
    return helps ? gErrDef::Err_None : itemErrors::nothingRuns;
});

/// Soldiers, traps and the wounded take their whole time.
int64_t queueCtrl::getFreeTime(int64_t type) {
    using namespace gAbbrSpeedUpType;
    switch (getSpeedUpType(type)) {
        case BUILD_UPGRADE:
        case MASTERY_UPGRADE:
            return buildLogic::getFreeSpeedUpTime();
        case TECH:
        case CRAFT_STUDY:
            return VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime(type);
        default:
            return 0;
    }
}

bool queueCtrl::isFree(const Queue& queue) {
    const int64_t free = getFreeTime(queue.qtype);
    return free > 0 && queue.remaining() <= free;
}

int64_t queueCtrl::getSpeedUpGold(const Queue& queue) {
    if (isFree(queue)) return 0;
    using namespace gAbbrSpeedUpType;
    using enum serviceFunctions::GoldWork;
    static const std::set<int> ofArmy{TRAIN_TROOP, BUILD_TRAP, CURE, CURE_WAR, ATLANTIS_WAR_CURE, NEBULA_WAR_CURE, WARFRAME_FORG};
    const auto work = ofArmy.contains(getSpeedUpType(queue.qtype))   ? Army
                      : queue.qtype == gQueueTypeDef::stuff_workshop ? MaterialFactory
                                                                     : Any;
    return serviceFunctions::timeConvertToGold(double(queue.remaining()), work);
}

int64_t queueCtrl::secondsSavedBy(ItemId item) {
    const auto& saves = backpackltCtrl::getResult(item);
    return saves.empty() ? 0 : saves.front().count;
}

std::vector<ItemStack> queueCtrl::neededSpeedUps(std::vector<ItemStack> items, int64_t seconds) {
    int64_t spare = -seconds;
    for (const ItemStack& item : items) spare += item.count * secondsSavedBy(item.id);
    std::ranges::stable_sort(items, std::greater(), [](const ItemStack& item) { return secondsSavedBy(item.id); });
    for (ItemStack& item : items) {
        const int64_t each = secondsSavedBy(item.id), kept = each > 0 ? std::clamp<int64_t>(spare / each, 0, item.count) : 0;
        item.count -= kept;
        spare -= kept * each;
    }
    std::erase_if(items, [](const ItemStack& item) { return item.count == 0; });
    return items;
}

static ErrCode shorten(Realm& realm, Queue& queue, const std::vector<ItemStack>& items) {
    const int family = queueCtrl::getSpeedUpType(queue.qtype);
    int64_t seconds = 0;
    for (const auto& [id, count] : items) {
        if (!queueCtrl::shortens(backpackltCtrl::getSpeedUpType(id), family)) return gErrDef::Err_SPEED_ITEM_TYPE_ERROR;
        if (count < 1 || countOf(realm, realm.uid(), id) < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        seconds += queueCtrl::secondsSavedBy(id) * count;
    }
    if (items.empty()) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const auto needed = queueCtrl::neededSpeedUps(items, queue.remaining());
    spend(realm, realm.uid(), needed);
    for (const auto& [id, count] : needed) countDeed(realm, realm.uid(), gDeed::USE_ITEM, id, count);
    queue.endTime -= seconds;
    return gErrDef::Err_None;
}

void queueCtrl::speedUpQueueReq(int64_t type, int kind, std::vector<ItemStack> items) {
    request("speedUpQueueReq", {type, kind}, [=](Realm& realm) -> ErrCode {
        Queue* queue = realm.player<Queues>().find(type);
        if (!queue) return gErrDef::Err_QUEUE_NOT_FOUND;
        const bool arms = armyLogic::isArmyQueueType(type) || type == gQueueTypeDef::armor_forging;
        if (arms && worldMapDefine::isInWarForbidSoldier(true)) return gErrDef::Err_PRECOND_NOT_REACH;
        if (isTooLate(*queue, queue->remaining())) return battleErrors::healsForNothing;
        if (kind == SPEEDUP_TYPE::TOOLS) {
            if (const ErrCode err = shorten(realm, *queue, items)) return err;
        } else if (kind == SPEEDUP_TYPE::GOLD) {
            const int64_t price = getSpeedUpGold(*queue);
            if (countOf(realm, realm.uid(), gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
            if (const ErrCode err = allowBuyingOff(realm, type)) return err;
            if (price) spend(realm, realm.uid(), {{gIDDef::GOLD, price}});
            queue->endTime = realm.now();
        } else {
            if (!isFree(*queue)) return gErrDef::Err_QUEUE_FREE_TIME_NOT_REACH;
            queue->endTime = realm.now();
        }
        const bool done = queue->endTime <= realm.now();
        realm.post(MESSAGE_ITEM_SPEED_UP_BACK{type});
        if (done) finishQueue(realm, type);
        return gErrDef::Err_None;
    });
}

void queueCtrl::cancelQueueReq(int64_t type) {
    request("cancelQueueReq", {type}, [=](Realm& realm) -> ErrCode {
        if (!realm.player<Queues>().find(type)) return gErrDef::Err_QUEUE_NOT_FOUND;
        return cancelQueue(realm, type) ? gErrDef::Err_None : gErrDef::Err_QUEUE_CANNOT_CANCEL;
    });
}
