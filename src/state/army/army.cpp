#include "state/army/army.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/prices.h"
#include "state/army/hospitals.h"
#include "state/battle/battle.h"
#include "state/items/possessions.h"
#include "state/kingdom/effectsInForce.h"
#include "state/kingdom/lords.h"
#include "state/queues/queues.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/marches/marches.h"

/// They may make soldiers stronger, or more of them march.
static const AfterChange<EffectsInForce> afterBonus(postOnceTo<MESSAGE_ARMY_INFO_UPDATE>);

static void addTo(Army::Counts& sum, const Army::Counts& more) {
    for (const auto& [id, count] : more) sum[id] += count;
}

Army::Counts healthyTroopsOf(const Realm& realm, Uid lord) {
    Army::Counts troops = troopsAwayOf(realm, lord);
    addTo(troops, troopsOf(realm, lord));
    return troops;
}

Army::Counts wholeArmyOf(const Realm& realm, Uid lord) {
    Army::Counts troops = healthyTroopsOf(realm, lord);
    addTo(troops, realm.read<Army>(lord).wounded);
    addTo(troops, woundedAwayOf(realm, lord));
    for (const auto& [war, wounded] : realm.read<WarHospitals>(lord).wounded) addTo(troops, wounded);
    const Queues& queues = realm.read<Queues>(lord);
    for (const Queue& queue : queues.running) addTo(troops, queue.data.army);
    if (const Queue* promotion = queues.find(gQueueTypeDef::prompt_army)) troops[promotion->data.armyid] += promotion->data.count;
    return troops;
}

int64_t armyPower(const Realm& realm, Uid lord) {
    Army::Counts troops = healthyTroopsOf(realm, lord);
    if (const Queue* promotion = realm.read<Queues>(lord).find(gQueueTypeDef::prompt_army))
        troops[promotion->data.armyid] += promotion->data.count;
    return battle::powerOf(troops);
}

static bool isNeverSold(ItemId id) { return id == gIDDef::ELITE_POINT || id == gIDDef::METEOR_CRYSTAL; }

ErrCode payForTroops(Realm& realm, int mode, const std::vector<ItemStack>& needs, double seconds) {
    std::vector<ItemStack> costs;
    int64_t gold = mode == OPERATE_MODE::IMMEDIATELY ? serviceFunctions::timeConvertToGold(seconds, serviceFunctions::GoldWork::Army) : 0;
    for (const auto& [id, count] : needs) {
        const int64_t held = countOf(realm, realm.uid(), id);
        if (held < count && (mode == OPERATE_MODE::NORMAL || isNeverSold(id))) return gErrDef::Err_RESOUCH_NOT_REACH;
        gold += serviceFunctions::resConvertToGold(id, count - held);
        if (const int64_t paid = std::min(held, count)) costs.push_back({id, paid});
    }
    if (countOf(realm, realm.uid(), gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    if (gold) costs.push_back({gIDDef::GOLD, gold});
    if (!costs.empty()) spend(realm, realm.uid(), costs);
    return gErrDef::Err_None;
}
