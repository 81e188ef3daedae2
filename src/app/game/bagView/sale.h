#pragma once
#include "engine/phone/phone.h"
#include "state/items/limitTimeDiscountShopAPI.h"

/// The sale, as long as the player can go there: not while he is away in another kingdom.
inline limitTimeDiscountShopAPI::Activity openSale() {
    const auto away = [](const char* migration) {
        return engine::ask("allianceDesRead", migration).value_or(false).truth().value_or(false);
    };
    if (away("getPlayerConquestWarMigration") || away("getPlayerBattleGroundMigration")) return {};
    return VeskDGetCtrl<limitTimeDiscountShopAPI>().getActivityInfo();
}
