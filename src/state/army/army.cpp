#include "state/army/army.h"

#include "state/army/armyltCtrl.h"

int64_t armyPower(const Realm& realm, Uid lord) {
    int64_t power = 0;
    for (const auto& [id, count] : realm.read<Army>(lord).healthy)
        if (const auto* troop = armyltCtrl::troop(id)) power += troop->power * count;
    return power / 10;
}
