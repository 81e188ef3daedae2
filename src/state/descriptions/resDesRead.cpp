#include "state/descriptions/resDesRead.h"

#include "state/city/buildLogic.h"
#include "state/city/cityltCtrl.h"
#include "state/realm/existing.h"

std::string resDesRead::getIcon(ItemId id, bool hashForm) { return (hashForm ? "#" : "") + publicRead::getIcon(id); }

int resDesRead::getUnLockLevel(ItemId id) {
    const auto bid = buildLogic::getBuildID(id);
    return bid ? existing(cityltCtrl::building(*bid)).opens : 0;
}

bool resDesRead::isStarBuildUnLock(ItemId) { return true; }
