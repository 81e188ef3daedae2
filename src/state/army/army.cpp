#include "state/army/army.h"

#include "state/army/armyltCtrl.h"
#include "state/worldmap/marches/marches.h"

Army::Counts healthyTroopsOf(const Realm& realm, Uid lord) {
    Army::Counts troops = troopsAwayOf(realm, lord);
    for (const auto& [id, count] : realm.read<Army>(lord).healthy) troops[id] += count;
    return troops;
}

int64_t armyPower(const Realm& realm, Uid lord) {
    int64_t power = 0;
    for (const auto& [id, count] : healthyTroopsOf(realm, lord))
        if (const auto* troop = armyltCtrl::troop(id)) power += troop->power * count;
    return power / 10;
}
