#pragma once
#include "state/alliance/allianceDesRead.h"
#include "state/items/limitTimeDiscountShopAPI.h"

/// The sale, as long as the player can go there: not while he is away in another kingdom.
inline limitTimeDiscountShopAPI::Activity openSale() {
    if (allianceDesRead::isPlayerMigrated(true)) return {};
    return VeskDGetCtrl<limitTimeDiscountShopAPI>().getActivityInfo();
}
