// The wounded and how they are healed.
#include "state/army/hospitals.h"

#include <numeric>

#include "base/constants/armyDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "base/prices.h"
#include "base/records/league.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/troopIds.h"
#include "state/battle/battle.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/raisedGains.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/player/lord.h"
#include "state/queues/queues.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/wars/radianceWarUtil.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gKingdomClassType;
using namespace gQueueTypeDef;

namespace {
constexpr int64_t pyramidRest = 10 * span::minute;  // until its hospital heals at once again

Army::Counts& changeWounded(Realm& realm, Uid lord, int hospital) {
    return hospital ? realm.of<WarHospitals>(lord).wounded[hospital] : realm.of<Army>(lord).wounded;
}

void take(Army::Counts& from, const Army::Counts& troops) {
    for (const auto& [id, count] : troops)
        if ((from[id] -= count) == 0) from.erase(id);
}

void takeWounded(Realm& realm, int hospital, const Army::Counts& troops) { take(changeWounded(realm, realm.uid(), hospital), troops); }

bool lieIn(const Army::Counts& wounded, const Army::Counts& troops) {
    return !troops.empty() && std::ranges::all_of(troops, [&](const auto& kind) {
        const auto found = wounded.find(kind.first);
        return kind.second > 0 && found != wounded.end() && kind.second <= found->second;
    });
}

/// What is healed for a war names no building, and ends with it.
int hospitalWith(const Realm& realm, const Queue& queue) { return queue.data.bid ? 0 : hospitalOf(realm, realm.uid()); }

void hospitalsChanged(Realm& realm) {
    realm.post(MESSAGE_ARMY_INFO_UPDATE{});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW{});
}

void discharge(Realm& realm, const Army::Counts& troops) {
    const PowerChange power(realm);
    changeTroops(realm, realm.uid(), troops);
    for (const auto& [id, count] : troops) countDeed(realm, realm.uid(), gDeed::HEAL, id, count);
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW{});
}

void healed(Realm& realm, const Queue& queue, int64_t) { discharge(realm, queue.data.army); }

void healingCancelled(Realm& realm, const Queue& queue, int64_t) {
    const int hospital = hospitalWith(realm, queue);
    addWounded(realm, realm.uid(), hospital, queue.data.army);
    if (!hospital) refund(realm, realm.uid(), healingCostsOf(queue.data.army, false), gConstValue::CANCEL_ARMY_CURE_BACKRES_RATE);
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{QUEUE_OPERATE_TYPE::CANCLE, queue.data.bid, queue.data.iid});
    hospitalsChanged(realm);
}
const QueueOwner healing({hostpital_queue, radiance_war_hostpital_queue, atlantis_war_hostpital_queue, nebula_war_hostpital_queue,
                          war_hospital_queue},
                         {healed, healingCancelled});

const QueueOwner pyramidRests({hostpital_pyramidwar_cd_queue},
                              {[](Realm& realm, const Queue&, int64_t) { realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_HOSPITALCDCHANGE{}); }});

/// A war heals at once for gold, the radiance war for stones from its quarries.
ErrCode payInWar(Realm& realm, int hospital, int mode, double seconds) {
    if (mode != OPERATE_MODE::IMMEDIATELY) return gErrDef::Err_None;
    if (hospital != radiance) return payForTroops(realm, mode, {}, seconds);
    const ItemStack price{radianceWarDef::RADIANCE_QUARRY, radianceWarUtil::quarryFor(seconds)};
    if (countOf(realm, realm.uid(), price.id) < price.count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    spend(realm, realm.uid(), {price});
    return gErrDef::Err_None;
}

ErrCode heal(Realm& realm, int hospital, const Army::Counts& troops, int mode) {
    const BuildCell* building = realm.player<City>().highest(BUILDID::HOSTPITAL);
    if (!building || !lieIn(woundedIn(realm, realm.uid(), hospital), troops)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (hospital && worldMapDefine::isFoughtOut()) return battleErrors::healsForNothing;
    const bool isAtOnce = mode == OPERATE_MODE::IMMEDIATELY, pyramidRestsAfter = isAtOnce && hospital == pyramid;
    Queues& queues = realm.player<Queues>();
    const int64_t queue = healingQueueOf(hospital);
    if (queues.find(pyramidRestsAfter ? hostpital_pyramidwar_cd_queue : queue) && (!isAtOnce || pyramidRestsAfter))
        return gErrDef::Err_QUEUE_BUSY;
    const double seconds = healingTimeOf(hospital, troops);
    if (const ErrCode err =
            hospital ? payInWar(realm, hospital, mode, seconds) : payForTroops(realm, mode, healingCostsOf(troops, !isAtOnce), seconds))
        return err;
    takeWounded(realm, hospital, troops);
    if (isAtOnce) discharge(realm, troops);
    else if (hospital) queues.start(queue, int64_t(std::ceil(seconds)), {.army = troops});
    else queues.start(queue, int64_t(std::ceil(seconds)), {.bid = building->bid, .iid = building->iid, .army = troops});
    if (pyramidRestsAfter) {
        queues.start(hostpital_pyramidwar_cd_queue, pyramidRest, {});
        realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_HOSPITALCDCHANGE{});
    }
    for (const BuildCell& cell : realm.player<City>().cells)  // all of them work on it
        if (cell.bid == building->bid) realm.post(MESSAGE_CITY_CELL_CHANGED{cell.index});
    hospitalsChanged(realm);
    return gErrDef::Err_None;
}

int64_t countAll(const Army::Counts& troops) {
    return std::accumulate(troops.begin(), troops.end(), int64_t{0}, [](int64_t so, const auto& kind) { return so + kind.second; });
}
}  // namespace

int hospitalOf(const Realm& realm, Uid lord) {
    using namespace gPlayerBattleGround;
    switch (realm.read<MapMode>(lord).ground) {
        case PYRAMID:
            return pyramid;
        case RUINS:
            return remains;
        case DEVIL_VALLEY:
            return newTrial;
        case RADIANCE:
            return radiance;
        case ATLANTIS:
            return atlantis;
        case NEBULA:
            return nebula;
        default:
            return 0;
    }
}

static int64_t bedsAt(int hospitalLevel) {
    const auto* level = cityltCtrl::level(BUILDID::HOSTPITAL, hospitalLevel);
    return level ? level->gain(gBuildGain::CAPACITY) : 0;
}

Beds bedsOf(const Realm& realm, Uid lord) {
    constexpr int hospitalsOfASimulatedLord = 4;
    Beds beds;
    if (isSimulated(lord)) beds.base = hospitalsOfASimulatedLord * bedsAt(buildingLevelOf(realm, lord, BUILDID::HOSTPITAL));
    else
        for (const BuildCell& cell : realm.read<City>(lord).cells)
            if (cell.bid == BUILDID::HOSTPITAL && cell.state != BUILD_STATE::BUILDING) beds.base += bedsAt(cell.lv);
    beds.more = raisedGain(realm, lord, gBuildGain::CAPACITY, beds.base) - beds.base;
    return beds;
}

const Army::Counts& woundedIn(const Realm& realm, Uid lord, int hospital) {
    if (!hospital) return realm.read<Army>(lord).wounded;
    return valueIn(realm.read<WarHospitals>(lord).wounded, hospital);
}

Army::Counts allWoundedIn(const Realm& realm, Uid lord, int hospital) {
    Army::Counts all = woundedIn(realm, lord, hospital);
    if (const Queue* treatment = realm.read<Queues>(lord).find(healingQueueOf(hospital)))
        for (const auto& [id, count] : treatment->data.army) all[id] += count;
    return all;
}

void addWounded(Realm& realm, Uid lord, int hospital, const Army::Counts& troops) {
    Army::Counts& wounded = changeWounded(realm, lord, hospital);
    for (const auto& [id, count] : troops) wounded[id] += count;
}

/// That share of what is left of it falls away.
static void shorten(Realm& realm, Uid lord, Queue& treatment, double share) {
    treatment.endTime -= int64_t(double(treatment.remaining()) * share);
    realm.postTo(lord, MESSAGE_ITEM_SPEED_UP_BACK{treatment.qtype});
}

void hastenTreatment(Realm& realm, Uid lord, int64_t perMille) {
    const int64_t queue = healingQueueOf(hospitalOf(realm, lord));
    if (realm.read<Queues>(lord).find(queue))
        shorten(realm, lord, *realm.of<Queues>(lord).find(queue), double(perMille) / double(1000 + perMille));
}

/// Some go back to those who wait, so that the others are well sooner.
static void takeFromTreatment(Realm& realm, int hospital, Queue& treatment, const Army::Counts& troops) {
    const double before = healingTimeOf(hospital, treatment.data.army);
    take(treatment.data.army, troops);
    addWounded(realm, realm.uid(), hospital, troops);
    shorten(realm, realm.uid(), treatment, 1 - healingTimeOf(hospital, treatment.data.army) / before);
    if (treatment.data.army.empty()) finishQueue(realm, treatment.qtype);
}

bool healStrongest(Realm& realm, int64_t most) {
    const int hospital = hospitalOf(realm, realm.uid());
    const Army::Counts waiting = woundedIn(realm, realm.uid(), hospital);
    const Army::Counts healed = battle::takeBeds(allWoundedIn(realm, realm.uid(), hospital), most);
    if (healed.empty()) return false;
    Army::Counts underTreatment;
    for (const auto& [id, count] : healed)
        if (const int64_t more = count - valueIn(waiting, id); more > 0) underTreatment[id] = more;
    if (!underTreatment.empty()) takeFromTreatment(realm, hospital, *realm.player<Queues>().find(healingQueueOf(hospital)), underTreatment);
    takeWounded(realm, hospital, healed);
    discharge(realm, healed);
    return true;
}

/// What stands over the player's hospitals is told anew: they heal for another war, or for none.
static void tellHospitals(Realm& realm, Uid lord) {
    if (isSimulated(lord)) return;
    for (const BuildCell& cell : realm.read<City>(lord).cells) {
        if (cell.bid != BUILDID::HOSTPITAL) continue;
        realm.postTo(lord, MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{QUEUE_OPERATE_TYPE::CANCLE, cell.bid, cell.iid});
        realm.postTo(lord, MESSAGE_CITY_CELL_CHANGED{cell.index});
    }
}

void leaveWarHospital(Realm& realm, Uid lord) {
    tellHospitals(realm, lord);
    const int hospital = hospitalOf(realm, lord);
    if (!hospital) return;
    Army::Counts healthy = woundedIn(realm, lord, hospital);
    Queues& queues = realm.of<Queues>(lord);
    if (const Queue* treatment = queues.find(healingQueueOf(hospital))) {
        for (const auto& [id, count] : treatment->data.army) healthy[id] += count;
        std::erase_if(queues.running, [&](const Queue& queue) { return &queue == treatment; });
    }
    realm.drop<WarHospitals>(lord);
    if (!healthy.empty()) changeTroops(realm, lord, healthy);
    realm.postTo(lord, MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW{});
}

int64_t healingQueueOf(int hospital) {
    return hospital == radiance   ? radiance_war_hostpital_queue
           : hospital == atlantis ? atlantis_war_hostpital_queue
           : hospital == nebula   ? nebula_war_hostpital_queue
           : hospital             ? war_hospital_queue
                                  : hostpital_queue;
}

double healingTimeOf(int hospital, const Army::Counts& troops) {
    const bool isCrossWar = hospital == atlantis || hospital == nebula;
    double seconds = 0;
    for (const auto& [id, count] : troops)
        seconds +=
            double(count) * (isCrossWar ? armyLogic::getAtlantisWarArmyCureTime(id) : armyLogic::getArmyCureTime(id, hospital == radiance));
    return seconds;
}

std::vector<ItemStack> healingCostsOf(const Army::Counts& troops, bool withCrystals) {
    std::map<ItemId, int64_t> needs;
    for (const auto& [id, count] : troops)
        for (const ItemStack& cost : armyLogic::getArmyCureCostRes(id)) needs[cost.id] += cost.count * count;
    if (withCrystals && armyLogic::canPayInLegendCrystals()) needs = armyLogic::cureWoundedArmyResTransfer(std::move(needs));
    std::vector<ItemStack> costs;
    for (const auto& [id, count] : needs)
        if (count) costs.push_back({id, count});
    return costs;
}

const UselessRule crystalsPayNowhere([](const Realm&, Uid, ItemId id) -> ErrCode {
    return id == gIDDef::LEGEND_CRYSTAL && !armyLogic::canPayInLegendCrystals() ? gErrDef::ERR_MODULE_SWITCH_CLOSE : gErrDef::Err_None;
});

// --- What the client asks

/// None named is the one where his wounded go now.
static int hospitalOfWar(const Realm& realm, std::optional<int> warType) {
    return warType == normal ? 0 : warType.value_or(hospitalOf(realm, realm.uid()));
}
armyCtrl::Counts armyCtrl::getWoundedArmy(std::optional<int> warType) const {
    return woundedIn(realm(), realm().uid(), hospitalOfWar(realm(), warType));
}
int64_t armyCtrl::getComingWoundedCount(std::optional<int> warType) const {
    const bool isTheirs = hospitalOfWar(realm(), warType) == hospitalOf(realm(), realm().uid());
    return isTheirs ? countAll(woundedAwayOf(realm(), realm().uid())) : 0;
}

std::string armyCtrl::whyNoneToHeal(std::optional<int> warType) const {
    if (!getWoundedArmy(warType).empty()) return "";
    if (getCuringArmyCount(healingQueueOf(hospitalOfWar(realm(), warType)))) return i18n("common_text_768");
    const int64_t coming = getComingWoundedCount(warType);
    return coming ? i18n("common_text_woundedComing", {{"num", coming}}) : i18n("common_text_409");
}

std::optional<int64_t> armyCtrl::getCuringArmyCount(int64_t queueType) const {
    const Queue* queue = player<Queues>().find(queueType);
    return queue ? std::optional(countAll(queue->data.army)) : std::nullopt;
}

int64_t armyCtrl::getHostpitalPyramidWarCDQueueTime() const {
    const Queue* queue = player<Queues>().find(hostpital_pyramidwar_cd_queue);
    return queue ? queue->remaining() : 0;
}

void armyCtrl::cureWoundedArmyReq(const Counts& troops, int mode, std::optional<int> warType) {
    request("cureWoundedArmyReq", {mode}, [=](Realm& realm) { return heal(realm, hospitalOfWar(realm, warType), troops, mode); });
}

void armyCtrl::fireArmyReq(ItemId id, int64_t count, int which) {
    request("fireArmyReq", {id, count, which}, [=](Realm& realm) -> ErrCode {
        const bool areWounded = which == ARMY_OPTYPE::WOUNDED_ARMY;
        const int hospital = hospitalOf(realm, realm.uid());
        const Counts& from = areWounded ? woundedIn(realm, realm.uid(), hospital) : std::as_const(realm).player<Army>().healthy;
        if (!lieIn(from, {{id, count}})) return gErrDef::Err_ILLEGAL_PARAMS;
        const bool isBarred = !areWounded && !serviceFunctions::isTrapID(id) && worldMapDefine::isInWarForbidSoldier(true);
        if (isBarred || !armyLogic::isDismissible(id)) return gErrDef::Err_PRECOND_NOT_REACH;
        const PowerChange power(realm);
        if (areWounded) takeWounded(realm, hospital, {{id, count}});
        else if (auto& healthy = realm.player<Army>().healthy; (healthy[id] -= count) == 0) healthy.erase(id);
        hospitalsChanged(realm);
        realm.post(MESSAGE_ARMY_DISMISSAL{});
        return gErrDef::Err_None;
    });
}
